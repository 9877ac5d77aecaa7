// Attacks on the company, and its shield.
#pragma once

class HackManager {};
