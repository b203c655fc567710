#pragma once

#include <string>

#include "engine/base/Event.h"

namespace game {

// Messages that the game's makers show at certain moments of play.
class IAM {
 public:
  // Whoever has messages hears here what is asked for.
  static inline engine::Event<const std::string&> Requested;

  static void Request(const std::string& trigger) { Requested(trigger); }
};

}  // namespace game
