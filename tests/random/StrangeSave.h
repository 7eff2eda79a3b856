#pragma once

#include <string>

// A played save with one value that nobody expects: an id that the configuration no longer knows, a number or a date
// far outside, an empty list. The game must be playable with each.
class StrangeSave {
public:
    // Puts change number so-and-so of the save `original` into the game's data folder. Tells what it is; nothing when
    // there are no more.
    static std::string Make(const std::string& original, int number);
};
