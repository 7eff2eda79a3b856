#pragma once

#include <optional>
#include <string>
#include <string_view>

// Files that matter. Whatever happens, a name stands for the whole old content or the whole new one.
namespace Engine {

// Writes beside the file and brings the bytes to the disk before they take the old one's place. With a name for a
// backup, the old file is kept under it. Throws ResourceError; the old files are then as they were.
void WriteSafely(const std::string& path, std::string_view bytes, const std::string& backup = "");

std::optional<std::string> ReadWhole(const std::string& path);  // none when there is no such file; throws ResourceError

}  // namespace Engine
