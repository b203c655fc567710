#pragma once

#include <string>

#include "engine/base/Fields.h"

namespace game {

// What is saved of an active quest.
struct QuestStatus {
  std::string id;
  int progress = 0;
  bool seen = false;

  void Fields(engine::Fields& f) {
    f("id", id);
    f("p", progress);
    f("s", seen);
  }
};

}  // namespace game
