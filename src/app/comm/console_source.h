#pragma once

// What a game is made for, as the "source_type" of a console tells.
namespace console_source {
enum : int { own = 1, licence, platform };  // a console of the company's own, another company's for a while, or one of the world's
}
