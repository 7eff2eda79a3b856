#pragma once

#include <string>

namespace Game {

// Content lies beside the program, or above it in a source tree. False when it is nowhere there.
bool FindContent();

// A damaged installation is told once, at the start, and not by a fault on each screen that misses something: a file
// that isn't there, or not in its size. Empty when all is well. Without the list of files ("files" beside the made
// ones) only an empty folder is told. A look at the contents, too, reads a hundred megabytes.
enum class FilesBy { Size, Contents };
std::string DamagedFile(FilesBy what = FilesBy::Size);

}  // namespace Game
