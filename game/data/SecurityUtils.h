#pragma once

#include <string>

// The encrypted form of the save file and of the configuration: gzip, then AES-256-CBC with a key derived from the
// password. Safe from any thread.
namespace Game::SecurityUtils {

// Shifts and mixes the 16-bit characters of a text; backwards it undoes that. Makes the passwords out of their stored
// material.
std::string Change(const std::string& source, int16_t shift, const std::string& key, bool forward);

// None (empty) without a password, which is logged.
std::string Encrypt(const std::string& data, const std::string& password);
std::string Decrypt(const std::string& data, const std::string& password);  // throws FormatError

std::string SavePassword();
std::string EncryptSave(const std::string& text);
std::string DecryptSave(const std::string& bytes);

// The configuration travels as Base64.
std::string EncryptConfiguration(const std::string& json);  // with the built-in password
std::string DecryptConfiguration(const std::string& text, const std::string& password);

}  // namespace Game::SecurityUtils
