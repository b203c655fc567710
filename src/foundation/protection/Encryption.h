#pragma once

#include <string>
#include <string_view>

#include "engine/data/Bytes.h"

namespace game {

// The cipher of the player's record and of the content tables. A cipher text begins with its own random
// initialisation vector, so the same text never looks the same twice; as a text it is Base64.
//
// Deciphering throws engine::DataError for what is damaged or was written with another key.
class Encryption {
 public:
  static std::string Encrypt(std::string_view unencrypted);
  static std::string Decrypt(std::string_view encrypted);
  // For what is no text, such as zipped data.
  static std::string EncryptBytesToString(const engine::Bytes& unencrypted);
  static engine::Bytes DecryptStringToBytes(std::string_view encrypted);

  // Without Base64.
  static engine::Bytes Encrypt(const engine::Bytes& unencrypted);
  static engine::Bytes Decrypt(const engine::Bytes& encrypted);
  static engine::Bytes EncryptStringToBytes(std::string_view unencrypted);
  static std::string DecryptBytesToString(const engine::Bytes& encrypted);
};

}  // namespace game
