#pragma once

#include "engine/data/Crypto.h"

namespace game {

struct Hasher {
  // Always the same 88 letters for the same name, which can't be told from them.
  static std::string Hash(std::string_view thingToHash) {
    return engine::ToBase64(engine::Sha512(thingToHash));
  }
};

}  // namespace game
