#include <gtest/gtest.h>

#include "engine/core/Errors.h"
#include "engine/files/Compression.h"
#include "engine/files/Crypto.h"
#include "game/data/SecurityUtils.h"

using namespace Game;

static std::string Hex(const std::string& bytes) {
    std::string text;
    for (unsigned char byte : bytes) text += "0123456789abcdef"[byte >> 4], text += "0123456789abcdef"[byte & 15];
    return text;
}

TEST(Security, KeysAndCipherMatchPublishedExamples) {
    EXPECT_EQ(Hex(Engine::DeriveKey("password", "salt", 4096, 20)), "4b007901b765489abead49d926f721d065a429c1");
    EXPECT_EQ(Engine::Md5("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
    std::string key, start;
    for (int i = 0; i < 32; ++i) key += static_cast<char>(i);
    for (int i = 0; i < 16; ++i) start += static_cast<char>(i);
    std::string sealed = Engine::EncryptAes("Sixteen bytes ..", key, start);
    EXPECT_EQ(sealed.size(), 32u);  // a whole block gets a block of padding
    EXPECT_EQ(Engine::DecryptAes(sealed, key, start), "Sixteen bytes ..");
}

TEST(Security, Base64KeepsEveryLength) {
    std::string bytes;
    for (int length = 0; length < 9; ++length, bytes += static_cast<char>(250 + length))
        EXPECT_EQ(Engine::FromBase64(Engine::ToBase64(bytes) + "\n"), bytes);
    EXPECT_EQ(Engine::ToBase64("any carnal pleas"), "YW55IGNhcm5hbCBwbGVhcw==");
    for (const char* broken : {"Y*==", "YW55\xFF"})
        EXPECT_THROW(Engine::FromBase64(broken), Engine::FormatError) << broken;
}

TEST(Security, WhatIsEncryptedComesBackOnlyWithItsPassword) {
    for (std::string text : {std::string(), std::string("Жми на газ"), std::string(300000, 'x')}) {
        std::string sealed = SecurityUtils::Encrypt(text, "one");
        EXPECT_EQ(SecurityUtils::Decrypt(sealed, "one"), text);
        EXPECT_THROW(SecurityUtils::Decrypt(sealed, "another"), Engine::FormatError);
        EXPECT_THROW(SecurityUtils::Decrypt(sealed.substr(0, sealed.size() - 16), "one"), Engine::FormatError);
    }
    EXPECT_EQ(SecurityUtils::Encrypt("text", ""), "");
}

TEST(Security, ASmallFileCantFillTheMemory) {
    for (size_t size : {size_t{1001}, size_t{2} << 20})
        EXPECT_THROW(Engine::Gunzip(Engine::Gzip(std::string(size, 0)), 1000), Engine::FormatError) << size;
    EXPECT_EQ(Engine::Gunzip(Engine::Gzip(std::string(1000, 0)), 1000).size(), 1000u);
}

TEST(Security, ChangedTextsComeBackAndWrapAtTheEnds) {
    EXPECT_EQ(SecurityUtils::Change("abc", 1, "", true), "bcd");
    EXPECT_EQ(SecurityUtils::Change("a", 98, "", false), "\xEF\xBF\xBE");  // 97 - 98 + 65535
    std::string hidden = SecurityUtils::Change("Saltmere 12", 300, "key", true);
    EXPECT_EQ(SecurityUtils::Change(hidden, 300, "key", false), "Saltmere 12");
    std::string password = SecurityUtils::SavePassword();
    EXPECT_EQ(password.size(), 15u);
    for (char c : password) EXPECT_TRUE(isalnum(static_cast<unsigned char>(c)));
}
