#pragma once

#include <string>
#include <string_view>

#include "engine/data/Crypto.h"

namespace online {

// A ticket or token that nobody can guess.
inline std::string NewSecret() {
  return engine::ToHex(engine::RandomBytes(32));
}

// What is stored in its place. Not for passwords, which can be guessed.
inline std::string HashOfSecret(std::string_view secret) {
  return engine::ToHex(engine::Sha256(secret));
}

}  // namespace online
