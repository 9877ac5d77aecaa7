// Received chat lines, by channel.
#pragma once

class ChatManager {};
