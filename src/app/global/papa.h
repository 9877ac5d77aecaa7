// The story's missions.
#pragma once

class PapaMissionManager {};
