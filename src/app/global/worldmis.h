// World missions.
#pragma once

class WorldMissionManager {};
