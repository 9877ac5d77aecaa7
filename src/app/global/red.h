// Red dots.
#pragma once

class RedManager {};
