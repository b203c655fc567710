#include "foundation/protection/Encryption.h"

#include <unicode/ustring.h>

#include "engine/machine/Crypto.h"
#include "engine/machine/Settings.h"

namespace game {
namespace {

using engine::AesCipher;
using engine::Bytes;
using engine::ByteView;
using engine::ToText;

const Bytes& Key() {
  static const Bytes key = [] {
    Bytes bytes = engine::FromBase64(engine::Settings::Get("ENCRYPTION_KEY"));
    // The setting holds one byte more than the cipher takes.
    if (bytes.size() != 33)
      throw engine::DataError("The setting ENCRYPTION_KEY must hold 33 bytes in Base64");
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
  u_strFromUTF8(nullptr, 0, nullptr, text.data(), static_cast<std::int32_t>(text.size()), &state);
  return state != U_INVALID_CHAR_FOUND;
}

}  // namespace

std::string Encryption::Encrypt(ByteView unencrypted) {
  Bytes encrypted = engine::RandomBytes(AesCipher::kIvSize);
  Bytes cipherText = Cipher().Encrypt(unencrypted, encrypted);
  encrypted.insert(encrypted.end(), cipherText.begin(), cipherText.end());
  return engine::ToBase64(encrypted);
}

Bytes Encryption::DecryptStringToBytes(std::string_view encrypted) {
  Bytes bytes = engine::FromBase64(encrypted);
  if (bytes.size() <= AesCipher::kIvSize) throw engine::DataError("Not a valid encrypted string");
  ByteView iv(bytes.data(), AesCipher::kIvSize);
  ByteView cipherText(bytes.data() + iv.size(), bytes.size() - iv.size());
  return Cipher().Decrypt(cipherText, iv);
}

std::string Encryption::Decrypt(std::string_view encrypted) {
  std::string text = ToText(DecryptStringToBytes(encrypted));
  // The padding only shows damage at the end; elsewhere a changed byte leaves 16 random ones.
  if (!IsUtf8(text)) throw engine::DataError("The encrypted string is damaged");
  return text;
}

}  // namespace game
