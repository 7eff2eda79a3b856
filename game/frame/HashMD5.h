#pragma once

#include <string>

namespace Game::HashMD5 {

std::string Md5Sum(const std::string& text);         // 32 lower-case hexadecimal digits
std::string Md5FileBase64(const std::string& path);  // "" when there is no such file

}  // namespace Game::HashMD5
