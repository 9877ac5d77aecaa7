// Puts a player into the game without the login's screens: for tests, pictures and measurements.
#pragma once

#include <string>

#include "server/server.h"

void logIn(Server& server, const std::string& account);        // a new one gets his role; the first lists have come
void logInToStay(Server& server, const std::string& account);  // and no hub follows, which tells the server to say from now on what changes
