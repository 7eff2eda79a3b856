#pragma once

namespace Tools {

// What is put on a road when a race begins: Models/Traffic, Models/Track and Models/Prizes.
void MakeThings();

}  // namespace Tools
