// How the workshop shows a console: what it looks like, and what it does for the games that are made for it.
#pragma once

#include <cstdint>
#include <string>

#include "proto/console.pb.h"
#include "stage/node.h"

std::string signedNumber(int64_t value);  // "+0", "-30"

// `"is": "develop/console"`: its template's body, with the trim of its quality.
void showConsole(stage::Node& picture, int type, int quality = 0);

// Four lines, "txt_1" to "txt_4", of a design or of a console: what a game for it takes and brings.
template <class Design>
void showEffects(stage::Node& lines, const Design& design);

// What it adds to the six sides of a game, in markup; those above 0, and no more than `most`.
std::string bonusOf(const LogicMsg_pb::Attributes& attributes, size_t most = 6);
