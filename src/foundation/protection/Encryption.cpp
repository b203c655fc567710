/*
 * Enciphers bytes and texts with one AES key taken from the settings. Every encrypting method goes
 * through Encipher, which puts the initialisation vector in front of the cipher text, and Decrypt
 * for bytes splits the two again. The other forms only add Base64 or the conversion to text around
 * these.
 */
#include "foundation/protection/Encryption.h"

#include <unicode/ustring.h>

#include "engine/data/Crypto.h"
#include "engine/device/Settings.h"

namespace game {
namespace {

using engine::AesCipher;
using engine::Bytes;
using engine::ByteView;

// Read on first use and then kept. If the initialiser throws, the static stays unset and the next
// call tries again.
const Bytes& Key() {
  static const Bytes key = [] {
    Bytes bytes = engine::FromBase64(engine::Settings::Get("ENCRYPTION_KEY"));
    // The setting holds one byte more than the cipher takes.
    if (bytes.size() != 33)
      throw engine::DataError("The setting ENCRYPTION_KEY must hold 33 bytes in Base64");
    // Leaves 32 bytes, the key length of AES-256.
    bytes.pop_back();
    return bytes;
  }();
  return key;
}

const AesCipher& Cipher() {
  static const AesCipher cipher(Key());
  return cipher;
}

bool IsUtf8(const std::string& text) {
  UErrorCode state = U_ZERO_ERROR;
  // Without a destination this only measures, so valid text normally ends in a buffer overflow
  // status. That is why only the invalid character status counts as a failure.
  u_strFromUTF8(nullptr, 0, nullptr, text.data(), static_cast<std::int32_t>(text.size()), &state);
  return state != U_INVALID_CHAR_FOUND;
}

// The result starts out as the random vector alone, which Encrypt reads before the cipher text is
// appended behind it.
Bytes Encipher(ByteView plain) {
  Bytes encrypted = engine::RandomBytes(AesCipher::kIvSize);
  const Bytes cipherText = Cipher().Encrypt(plain, encrypted);
  encrypted.insert(encrypted.end(), cipherText.begin(), cipherText.end());
  return encrypted;
}

}  // namespace

// --- bytes ---

Bytes Encryption::Encrypt(const Bytes& unencrypted) {
  return Encipher(unencrypted);
}

Bytes Encryption::Decrypt(const Bytes& encrypted) {
  // Input just as long as the vector holds no cipher text and is refused as well.
  if (encrypted.size() <= AesCipher::kIvSize) throw engine::DataError("Not a valid encrypted string");
  const ByteView iv(encrypted.data(), AesCipher::kIvSize);
  return Cipher().Decrypt({encrypted.data() + iv.size(), encrypted.size() - iv.size()}, iv);
}

Bytes Encryption::EncryptStringToBytes(std::string_view unencrypted) {
  return Encipher(unencrypted);
}

std::string Encryption::DecryptBytesToString(const Bytes& encrypted) {
  std::string text = engine::ToText(Decrypt(encrypted));
  // The padding only shows damage at the end; elsewhere a changed byte leaves 16 random ones.
  if (!IsUtf8(text)) throw engine::DataError("The encrypted string is damaged");
  return text;
}

// --- Base64 ---

std::string Encryption::Encrypt(std::string_view unencrypted) {
  return engine::ToBase64(Encipher(unencrypted));
}

std::string Encryption::Decrypt(std::string_view encrypted) {
  return DecryptBytesToString(engine::FromBase64(encrypted));
}

std::string Encryption::EncryptBytesToString(const Bytes& unencrypted) {
  return engine::ToBase64(Encipher(unencrypted));
}

Bytes Encryption::DecryptStringToBytes(std::string_view encrypted) {
  return Decrypt(engine::FromBase64(encrypted));
}

}  // namespace game
