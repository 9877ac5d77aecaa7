// The contest's countries.
#pragma once

class PassManager {};
