#pragma once

// Where somebody of the staff is, as his "status" tells.
namespace staff_status {
enum : int { idle, unseated, busy };  // at his desk, without one, or at work
}
