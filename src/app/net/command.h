// What a command carries. proto/commands.txt says it once for all; the build makes a header for each domain from it
// ("app/net/commands/studio.h"), which a source file includes for the commands that it sends or hears.
#pragma once

#include <google/protobuf/empty.pb.h>

#include <string_view>

namespace GameCmd_pb {
enum GameCmd : int;  // "proto/game_cmd.pb.h" has them all; whoever includes it compiles again for each new one
}
using GameCmd = GameCmd_pb::GameCmd;

// Command<C>::Request and ::Answer, and ::bare if it can be sent without a body. A request that can't be sent, or an answer
// that comes under another command, has no such type. A command without its header included doesn't compile.
template <GameCmd C>
struct Command;

// False if the server refused; its text is shown then, unless quiet. A body that doesn't parse is logged, and false too.
bool readAnswer(google::protobuf::MessageLite& answer, std::string_view body, int error, bool quiet = false);
