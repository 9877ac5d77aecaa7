// The district's buildings and what they make.
#pragma once

class ZoneBuildManager {};
