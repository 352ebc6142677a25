/*
 * Compares md5, Base64, AES and gzip with fixed answers, sends texts there and back, and feeds in
 * input that has to end in an exception. A key of the wrong length raises std::invalid_argument,
 * unreadable data std::runtime_error.
 */
#include "platform/ciphers.hpp"
#include "platform/gzip.hpp"

#include <gtest/gtest.h>

// Answers of the published algorithms.
TEST(Ciphers, GiveTheKnownAnswers) {
    EXPECT_EQ(md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    for (auto [plain, text] : {std::pair("", ""), {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}}) {
        EXPECT_EQ(toBase64(plain), text);
        EXPECT_EQ(fromBase64(text), plain);
    }
    // Each Base64 text here has 24 characters ending in ==, so it decodes to 16 bytes, one AES
    // block.
    AesKey      key{fromBase64("K35EKvaw1ljo7xZHFp7QXU=="), fromBase64("AAECAwQFBgcICQoLDA0ODw==")};
    std::string block = fromBase64("a8R+2d0Pj3geIF4Hy3YEUu=="), secret = fromBase64("dkcsrWLRivdT9S2mMhpLtQ==");
    EXPECT_EQ(aesEncryptZeroPadded(block, key), secret);
    // Only the first block is compared, since padding may add another one behind a text that
    // already fills its block.
    EXPECT_EQ(aesEncrypt(block, key).substr(0, 16), secret);
}

TEST(Ciphers, GiveTextsBackAndRefuseOthers) {
    AesKey key{"0123456789abcdef", "fedcba9876543210"};
    for (std::string text : {"", "はな", "sixteen letters.", "a longer line that fills some blocks"})
        EXPECT_EQ(aesDecrypt(aesEncrypt(text, key), key), text);
    EXPECT_THROW(aesDecrypt("no cipher", key), std::runtime_error);
    EXPECT_THROW(aesEncrypt("text", {"short", "fedcba9876543210"}), std::invalid_argument);
    for (const char* text : {"Zg=", "Z*==", "====="}) EXPECT_THROW(fromBase64(text), std::runtime_error) << text;
}

TEST(Gzip, GivesBytesBackAndRefusesDamagedOrBlownUpOnes) {
    std::string layout(100'000, 'a');
    for (const std::string& bytes : {std::string(), std::string("a\0b", 3), layout}) EXPECT_EQ(gunzip(gzip(bytes)), bytes);

    std::string packed = gzip(layout);
    EXPECT_LT(packed.size(), 1000u);
    // One byte less than the 100,000 that come out: the limit is on the unpacked size.
    EXPECT_THROW(gunzip(packed, 99'999), std::runtime_error);
    EXPECT_THROW(gunzip(packed.substr(0, packed.size() / 2)), std::runtime_error);
    EXPECT_THROW(gunzip("plain text"), std::runtime_error);
    EXPECT_THROW(gunzip(""), std::runtime_error);
    // A gzip stream ends with four bytes of CRC and four of length, so the sixth byte from the end
    // belongs to the CRC.
    packed[packed.size() - 6] ^= 1;   // in the checksum
    EXPECT_THROW(gunzip(packed), std::runtime_error);
}
