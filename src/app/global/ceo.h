// The player's CEO.
#pragma once

class CeoManager {};
