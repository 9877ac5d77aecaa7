// The player's league.
#pragma once

class CommerceManager {};
