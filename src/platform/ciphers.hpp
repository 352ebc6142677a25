#pragma once
#include <string>
#include <string_view>

/// Texts and bytes alike are strings. What is no cipher text or no Base64 throws.

/// Both parts are 16 bytes.
struct AesKey {
    std::string key, vector;
};

/// AES-128 in CBC mode, padded as PKCS7 says.
std::string aesEncrypt(std::string_view plain, const AesKey& key);
std::string aesDecrypt(std::string_view secret, const AesKey& key);
/// The same, filled up with zero bytes to a whole block.
std::string aesEncryptZeroPadded(std::string_view plain, const AesKey& key);

/// 32 lower-case hexadecimal digits.
std::string md5(std::string_view bytes);

std::string toBase64(std::string_view bytes);
std::string fromBase64(std::string_view text);
