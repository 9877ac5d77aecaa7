// Street booths.
#pragma once

class StallManager {};
