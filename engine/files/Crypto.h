#pragma once

#include <string>
#include <string_view>

// Bytes travel in strings. Everything here is safe from any thread.
namespace Engine {

// PBKDF2 with HMAC-SHA1.
std::string DeriveKey(std::string_view password, std::string_view salt, int iterations, size_t length);

// AES-256 in CBC mode with PKCS7 padding. The key has 32 bytes, the start vector 16.
std::string EncryptAes(std::string_view bytes, std::string_view key, std::string_view start);
std::string DecryptAes(std::string_view bytes, std::string_view key, std::string_view start);  // throws FormatError

std::string Md5(std::string_view bytes);  // 32 lower-case hexadecimal digits

std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);  // throws FormatError

}  // namespace Engine
