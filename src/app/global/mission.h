// Visitors' orders, daily and main missions.
#pragma once

class MissionManager {};
