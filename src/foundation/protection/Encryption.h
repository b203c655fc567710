#pragma once

#include <string>
#include <string_view>

#include "engine/machine/Bytes.h"

namespace game {

// The cipher of the player's record and of the content tables. A cipher text begins with its own random
// initialisation vector, so the same text never looks the same twice.
class Encryption {
 public:
  // The cipher text is Base64.
  static std::string Encrypt(engine::ByteView unencrypted);
  // Throws engine::DataError for what is damaged or was written with another key.
  static std::string Decrypt(std::string_view encrypted);
  // The same for what is no text, such as zipped data.
  static engine::Bytes DecryptStringToBytes(std::string_view encrypted);
};

}  // namespace game
