/*
 * Wraps OpenSSL for AES-128-CBC, MD5 and Base64, with strings as byte buffers. The AES calls all
 * run through aes, which differs only in direction and padding. Each function makes its output
 * large enough for the worst case first, lets the library write into it and then cuts it to the
 * true length.
 */
#include "platform/ciphers.hpp"

#include <openssl/evp.h>

namespace {
constexpr size_t Block = 16;

const unsigned char* raw(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }
unsigned char*       raw(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

enum class Way { Decrypt, Encrypt };

std::string aes(std::string_view from, const AesKey& key, Way way, bool padded) {
    // The library takes bare pointers and reads 16 bytes from each, whatever the strings hold.
    if (key.key.size() != Block || key.vector.size() != Block) throw std::invalid_argument("An AES-128 key and its vector have 16 bytes each");
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes, so 16 bytes of plain text become 32: one more block is room
    // enough.
    std::string to(from.size() + Block, 0);
    int         done = 0, last = 0;
    bool        good = EVP_CipherInit_ex(cipher.get(), EVP_aes_128_cbc(), nullptr, raw(key.key), raw(key.vector), way == Way::Encrypt) &&
                EVP_CIPHER_CTX_set_padding(cipher.get(), padded) &&
                EVP_CipherUpdate(cipher.get(), raw(to), &done, raw(from), int(from.size())) &&
                EVP_CipherFinal_ex(cipher.get(), raw(to) + done, &last);
    if (!good) throw std::runtime_error("This is no text of the given AES key");
    to.resize(done + last);
    return to;
}
}

std::string aesEncrypt(std::string_view plain, const AesKey& key) { return aes(plain, key, Way::Encrypt, true); }
std::string aesDecrypt(std::string_view secret, const AesKey& key) { return aes(secret, key, Way::Decrypt, true); }

std::string aesEncryptZeroPadded(std::string_view plain, const AesKey& key) {
    std::string whole(plain);
    // Rounds up to whole blocks: 17 bytes become 32, while 16 stay 16 and none stay none. Without
    // padding the final call fails on a part of a block.
    whole.resize((plain.size() + Block - 1) / Block * Block);
    return aes(whole, key, Way::Encrypt, false);
}

std::string md5(std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned      size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr)) throw std::runtime_error("MD5 is not available");
    std::string text;
    for (unsigned i = 0; i < size; ++i)
        for (int digit : {digest[i] >> 4, digest[i] & 15}) text += "0123456789abcdef"[digit];
    return text;
}

std::string toBase64(std::string_view bytes) {
    // The encoder also writes a closing zero byte, hence the one more: 4 bytes need 9, of which 8
    // are kept.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, 0);
    text.resize(EVP_EncodeBlock(raw(text), raw(bytes), int(bytes.size())));
    return text;
}

std::string fromBase64(std::string_view text) {
    std::string bytes(text.size() / 4 * 3, 0);
    if (text.size() % 4 != 0 || EVP_DecodeBlock(raw(bytes), raw(text), int(text.size())) < 0) throw std::runtime_error("This is no Base64 text");
    // The decoder writes three bytes for every four characters and counts "=" as zero bits. "TQ=="
    // gives three bytes, and the two signs take two of them away again.
    for (; text.ends_with('='); text.remove_suffix(1)) bytes.pop_back();
    return bytes;
}
