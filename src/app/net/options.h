// Where the client finds its servers, for the programs that take options.
#pragma once

inline constexpr const char* link_options =
    "  --settings FILE     keys and addresses, instead of res/settings/keys.json\n"
    "  --log-packets FILE  writes down what is sent and heard, without secrets\n";

bool linkOption(int argc, char** argv, int& i);  // takes the option at `i` with its value, or leaves it
