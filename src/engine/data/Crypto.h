#pragma once

#include "engine/data/Bytes.h"
#include "engine/data/DataError.h"

namespace engine {

Bytes Sha256(ByteView data);
Bytes Sha512(ByteView data);
Bytes Md5(ByteView data);

std::string ToHex(ByteView data);
std::string ToUpperHex(ByteView data);

std::string ToBase64(ByteView data);
// White space is skipped. Throws DataError for anything else that is no complete Base64 text.
Bytes FromBase64(std::string_view text);

// AES in CBC mode with PKCS7 padding, AES-128 or AES-256 by the size of the key.
class AesCipher {
 public:
  static constexpr std::size_t kIvSize = 16;

  // Throws DataError unless the key has 16 or 32 bytes.
  explicit AesCipher(ByteView key);

  // A fresh IV for every text: RandomBytes(kIvSize).
  Bytes Encrypt(ByteView plain, ByteView iv) const;
  // Throws DataError for damaged data and, nearly always, for the wrong key.
  Bytes Decrypt(ByteView cipher, ByteView iv) const;

 private:
  Bytes Run(ByteView data, ByteView iv, bool encrypt) const;
  Bytes key_;
};

// PBKDF2 with HMAC-SHA1.
Bytes DeriveKey(ByteView password, ByteView salt, int rounds, std::size_t size);

// Unpredictable, for keys, IVs and identifiers; Random.h is for play.
Bytes RandomBytes(std::size_t count);

}  // namespace engine
