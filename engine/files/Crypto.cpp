#include "engine/files/Crypto.h"

#include <openssl/evp.h>

#include <memory>

#include "engine/core/Errors.h"

namespace Engine {

static const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
static unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string DeriveKey(std::string_view password, std::string_view salt, int iterations, size_t length) {
    std::string key(length, '\0');
    if (!PKCS5_PBKDF2_HMAC_SHA1(password.data(), static_cast<int>(password.size()), Bytes(salt),
                                static_cast<int>(salt.size()), iterations, static_cast<int>(length), Bytes(key)))
        throw Error("no key can be derived");
    return key;
}

static std::string Cipher(std::string_view bytes, std::string_view key, std::string_view start, bool encrypt) {
    if (key.size() != 32 || start.size() != 16) throw Error("AES needs a key of 32 bytes and a start vector of 16");
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    std::string result(bytes.size() + 32, '\0');
    int written = 0, rest = 0;
    bool whole =
        EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, Bytes(key), Bytes(start), encrypt) &&
        EVP_CipherUpdate(context.get(), Bytes(result), &written, Bytes(bytes), static_cast<int>(bytes.size())) &&
        EVP_CipherFinal_ex(context.get(), Bytes(result) + written, &rest);
    if (!whole) throw FormatError("the encrypted data is damaged or its password is another one");
    result.resize(written + rest);
    return result;
}

std::string EncryptAes(std::string_view bytes, std::string_view key, std::string_view start) {
    return Cipher(bytes, key, start, true);
}
std::string DecryptAes(std::string_view bytes, std::string_view key, std::string_view start) {
    return Cipher(bytes, key, start, false);
}

std::string Md5(std::string_view bytes) {
    std::string digest(EVP_MAX_MD_SIZE, '\0'), text;
    unsigned length = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), Bytes(digest), &length, EVP_md5(), nullptr)) throw Error("no MD5");
    for (unsigned char byte : std::string_view(digest).substr(0, length)) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

std::string ToBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // with a closing zero
    text.resize(EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size())));
    return text;
}

std::string FromBase64(std::string_view text) {
    while (!text.empty() && static_cast<unsigned char>(text.back()) <= ' ') text.remove_suffix(1);
    std::string bytes(text.size() / 4 * 3 + 3, '\0');
    int length = EVP_DecodeBlock(Bytes(bytes), Bytes(text), static_cast<int>(text.size()));
    if (length < 0 || text.size() % 4) throw FormatError("this is no Base64 text");
    if (text.ends_with("==")) --length;
    if (text.ends_with("=")) --length;
    bytes.resize(length);
    return bytes;
}

}  // namespace Engine
