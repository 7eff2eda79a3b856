#include "game/data/SecurityUtils.h"

#include <map>
#include <mutex>

#include "engine/core/Log.h"
#include "engine/files/Compression.h"
#include "engine/files/Crypto.h"
#include "game/data/GlobalSettings.h"

namespace Game::SecurityUtils {

namespace {

constexpr int Iterations = 1000;

struct Encryptor {
    std::string key, start;
};

std::u16string ToUtf16(const std::string& text) {
    std::u16string units;
    for (size_t i = 0; i < text.size();) {
        auto lead = static_cast<unsigned char>(text[i++]);
        int more = lead < 0x80 ? 0 : lead < 0xe0 ? 1 : 2;  // the stored material has no characters beyond 16 bits
        char32_t code = more == 0 ? lead : more == 1 ? lead & 0x1f : lead & 0xf;
        for (; more > 0 && i < text.size(); --more) code = code << 6 | (text[i++] & 0x3f);
        units += static_cast<char16_t>(code);
    }
    return units;
}

std::string ToUtf8(const std::u16string& units) {
    std::string text;
    for (char16_t unit : units) {
        if (unit < 0x80) {
            text += static_cast<char>(unit);
            continue;
        }
        if (unit < 0x800)
            text += static_cast<char>(0xc0 | unit >> 6);
        else
            text += {static_cast<char>(0xe0 | unit >> 12), static_cast<char>(0x80 | (unit >> 6 & 0x3f))};
        text += static_cast<char>(0x80 | (unit & 0x3f));
    }
    return text;
}

std::string Reveal(const SecretMaterial& material) {
    return Change(material.text, material.shift, material.key, false);
}

// Deriving takes a while, so each password is derived once.
Encryptor GetEncryptor(const std::string& password) {
    static std::mutex lock;
    static std::map<std::string, Encryptor> cache;
    std::lock_guard guard(lock);
    auto known = cache.find(password);
    if (known != cache.end()) return known->second;
    std::string bytes = Engine::DeriveKey(password, Reveal(GlobalSettings::Keys().Salt), Iterations, 48);
    return cache[password] = {bytes.substr(0, 32), bytes.substr(32)};
}

}  // namespace

std::string Change(const std::string& source, int16_t shift, const std::string& key, bool forward) {
    std::u16string units = ToUtf16(source), keys = ToUtf16(key);
    size_t next = 0;
    for (char16_t& unit : units) {
        int mix = keys.empty() ? 0 : keys[next++ % keys.size()];
        int code = forward ? (unit ^ mix) + shift : unit - shift;
        if (code > 65535)
            code -= 65535;
        else if (code < 0)
            code += 65535;
        unit = static_cast<char16_t>(forward ? code : code ^ mix);
    }
    return ToUtf8(units);
}

std::string Encrypt(const std::string& data, const std::string& password) {
    if (password.empty()) {
        Engine::Log::Error("Trying to save with NULL encryption key. Check the code.");
        return {};
    }
    Encryptor encryptor = GetEncryptor(password);
    return Engine::EncryptAes(Engine::Gzip(data), encryptor.key, encryptor.start);
}

std::string Decrypt(const std::string& data, const std::string& password) {
    if (password.empty()) {
        Engine::Log::Error("Trying to load with NULL decryption key. Check the code.");
        return {};
    }
    Encryptor encryptor = GetEncryptor(password);
    std::string text = Engine::Gunzip(Engine::DecryptAes(data, encryptor.key, encryptor.start));
    return text.starts_with("\xEF\xBB\xBF") ? text.substr(3) : text;
}

std::string SavePassword() { return Reveal(GlobalSettings::Keys().Save); }

std::string EncryptSave(const std::string& text) { return Encrypt(text, SavePassword()); }
std::string DecryptSave(const std::string& bytes) { return Decrypt(bytes, SavePassword()); }

std::string EncryptConfiguration(const std::string& json) {
    return Engine::ToBase64(Encrypt(json, GlobalSettings::Keys().Configuration));
}
std::string DecryptConfiguration(const std::string& text, const std::string& password) {
    return Decrypt(Engine::FromBase64(text), password);
}

}  // namespace Game::SecurityUtils
