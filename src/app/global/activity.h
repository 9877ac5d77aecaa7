// Promotions.
#pragma once

class ActivityManager {};
