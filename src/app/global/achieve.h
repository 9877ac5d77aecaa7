// Achievements.
#pragma once

class AchieveManager {};
