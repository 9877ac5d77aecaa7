#pragma once

// What somebody of the staff does: at his desk, without one, at work. Cards show whoever is arrested by a number of its own.
namespace staff_status {
enum : int { idle, unseated, busy, arrested = 4 };
}
