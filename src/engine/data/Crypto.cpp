/*
 * Wraps OpenSSL's digests, AES, key derivation and random numbers in functions on bytes, and turns
 * bytes into hex or Base64 and back from Base64. Input sizes that the library takes as int pass
 * through SizeOf first. Base64 is read in two stages: DecodeGroups takes whole groups quickly,
 * then FromBase64 goes sign by sign through the rest, where white space, padding and errors are
 * handled.
 */
#include "engine/data/Crypto.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <climits>
#include <memory>

#include "engine/base/Fields.h"

namespace engine {
namespace {

Bytes Digest(ByteView data, const EVP_MD* kind) {
  Bytes digest(static_cast<std::size_t>(EVP_MD_get_size(kind)));
  if (!EVP_Digest(data.data(), data.size(), digest.data(), nullptr, kind, nullptr))
    throw std::runtime_error("The digest cannot be computed");
  return digest;
}

// Takes 16 digits, indexed by half a byte, the high half first: 0xAF gives digits[10], then
// digits[15].
std::string Hex(ByteView data, const char* digits) {
  std::string text;
  text.reserve(data.size() * 2);
  for (std::uint8_t byte : data) {
    text += digits[byte >> 4];
    text += digits[byte & 15];
  }
  return text;
}

// Gives -1 for whatever is no digit, '=' and white space included; DecodeGroups stops at it.
constexpr int Base64Value(char c) {
  if (c >= 'A' && c <= 'Z') return c - 'A';
  if (c >= 'a' && c <= 'z') return c - 'a' + 26;
  if (c >= '0' && c <= '9') return c - '0' + 52;
  return c == '+' ? 62 : c == '/' ? 63 : -1;
}

constexpr auto kBase64Values = [] {
  std::array<std::int8_t, 256> values{};
  for (int i = 0; i < 256; ++i) values[i] = static_cast<std::int8_t>(Base64Value(static_cast<char>(i)));
  return values;
}();

// Reads up to the first sign that is no digit, in whole groups, and returns their length. Served tables of a
// megabyte pass through here while the player looks on.
std::size_t DecodeGroups(std::string_view text, Bytes& bytes) {
  // Room for all groups at once lets the loop write through a bare pointer; the surplus is cut off
  // at the end.
  bytes.resize(text.size() / 4 * 3);
  std::uint8_t* to = bytes.data();
  std::size_t read = 0;
  for (; read + 4 <= text.size(); read += 4) {
    int values[4];
    for (int i = 0; i < 4; ++i) values[i] = kBase64Values[static_cast<std::uint8_t>(text[read + i])];
    // A single -1 makes the whole OR negative, so one test covers four signs. The group stays
    // unread for the caller.
    if ((values[0] | values[1] | values[2] | values[3]) < 0) break;
    // Four digits of 6 bits make three bytes: "QUJD" has the values 16, 20, 9 and 3 and gives 65,
    // 66 and 67.
    const int bits = values[0] << 18 | values[1] << 12 | values[2] << 6 | values[3];
    for (int shift : {16, 8, 0}) *to++ = static_cast<std::uint8_t>(bits >> shift);
  }
  bytes.resize(read / 4 * 3);
  return read;
}

// The cipher library counts in int.
int SizeOf(ByteView data) {
  // The 64 leave room for the block that a cipher may add, so that the output's length fits an int
  // too.
  if (data.size() > INT_MAX - 64) throw DataError("Too much data for one call");
  return static_cast<int>(data.size());
}

}  // namespace

Bytes Sha256(ByteView data) {
  return Digest(data, EVP_sha256());
}
Bytes Sha512(ByteView data) {
  return Digest(data, EVP_sha512());
}
Bytes Md5(ByteView data) {
  return Digest(data, EVP_md5());
}

std::string ToHex(ByteView data) {
  return Hex(data, "0123456789abcdef");
}
std::string ToUpperHex(ByteView data) {
  return Hex(data, "0123456789ABCDEF");
}

std::string ToBase64(ByteView data) {
  // Each begun group of 3 bytes takes 4 signs: 4 bytes give 6 / 3 * 4 = 8. The zero that
  // EVP_EncodeBlock adds falls on the string's own terminator.
  std::string text((data.size() + 2) / 3 * 4, '\0');
  EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), data.data(), SizeOf(data));
  return text;
}

Bytes FromBase64(std::string_view text) {
  Bytes bytes;
  std::uint32_t bits = 0;
  std::size_t digits = 0, padding = 0;
  for (char c : text.substr(DecodeGroups(text, bytes))) {
    if (c == ' ' || c == '\n' || c == '\r' || c == '\t') continue;
    int value = Base64Value(c);
    if (c == '=') {
      ++padding;
    } else if (value < 0 || padding > 0) {
      throw DataError("Not a Base64 text");
    } else {
      bits = bits << 6 | static_cast<std::uint32_t>(value);
      // A group's first digit completes no byte; after the second, third and fourth, 4, 2 and 0
      // bits are left over and shifted out. In "QUI=" 16 and 20 make 1044, and 1044 >> 4 is 65;
      // with 8 it is 66824, and 66824 >> 2 has the low byte 66.
      if (++digits % 4 != 1) bytes.push_back(static_cast<std::uint8_t>(bits >> (8 - digits % 4 * 2) % 8));
    }
  }
  // A last group of one digit would need three signs of padding, so the first test rejects it.
  if (padding > 2 || (digits + padding) % 4 != 0) throw DataError("The Base64 text is incomplete");
  return bytes;
}

AesCipher::AesCipher(ByteView key) : key_(key.begin(), key.end()) {
  if (key_.size() != 16 && key_.size() != 32) throw DataError("A cipher key has 16 or 32 bytes");
}

Bytes AesCipher::Encrypt(ByteView plain, ByteView iv) const {
  return Run(plain, iv, true);
}
Bytes AesCipher::Decrypt(ByteView cipher, ByteView iv) const {
  return Run(cipher, iv, false);
}

Bytes AesCipher::Run(ByteView data, ByteView iv, bool encrypt) const {
  // The library takes the IV as a bare pointer and would read 16 bytes whatever its size.
  if (iv.size() != kIvSize) throw DataError("An initialisation vector has 16 bytes");
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> run(EVP_CIPHER_CTX_new(),
                                                                      EVP_CIPHER_CTX_free);
  // Padding adds 1 to 16 bytes when encrypting: 20 bytes become 32, and so do 16. The result is
  // cut to what was written.
  Bytes result(data.size() + kIvSize);
  int written = 0, last = 0;
  bool done = EVP_CipherInit_ex(run.get(), key_.size() == 16 ? EVP_aes_128_cbc() : EVP_aes_256_cbc(), nullptr,
                                key_.data(), iv.data(), encrypt) &&
              EVP_CipherUpdate(run.get(), result.data(), &written, data.data(), SizeOf(data)) &&
              EVP_CipherFinal_ex(run.get(), result.data() + written, &last);
  // When decrypting, the final step fails if the data isn't whole blocks or its padding doesn't
  // fit.
  if (!done) throw DataError("The data cannot be deciphered: damaged, or enciphered with another key");
  result.resize(static_cast<std::size_t>(written + last));
  return result;
}

Bytes DeriveKey(ByteView password, ByteView salt, int rounds, std::size_t size) {
  Bytes key(size);
  if (!PKCS5_PBKDF2_HMAC_SHA1(reinterpret_cast<const char*>(password.data()), SizeOf(password), salt.data(),
                              SizeOf(salt), rounds, static_cast<int>(size), key.data()))
    throw DataError("No key can be derived from this");
  return key;
}

Bytes RandomBytes(std::size_t count) {
  Bytes bytes(count);
  if (RAND_bytes(bytes.data(), SizeOf(bytes)) != 1)
    throw std::runtime_error("The system gives no random bytes");
  return bytes;
}

void FieldType<Bytes>::Read(Bytes& value, const Json& from, FieldReader& reader) {
  if (!from.IsText() && !from.IsNull()) return reader.Problem("is no Base64 text");
  try {
    // A bad text throws before the assignment, so value keeps what it had.
    value = FromBase64(from.AsText());
  } catch (const DataError&) {
    reader.Problem("is no Base64 text");
  }
}
Json FieldType<Bytes>::Write(const Bytes& value) {
  return ToBase64(value);
}

}  // namespace engine
