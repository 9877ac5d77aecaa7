// What the tutorial's people have to say.
#pragma once

class DialogManager {};
