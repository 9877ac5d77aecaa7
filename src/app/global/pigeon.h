// The pigeons of the company map.
#pragma once

class PigeonManager {};
