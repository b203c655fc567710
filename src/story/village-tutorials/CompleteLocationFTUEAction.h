#pragma once

#include "engine/base/Event.h"
#include "story/actions/CollectionAction.h"

namespace game {

// A finished location explains itself, by its goal and its chest: this state has nothing to add.
class CompleteLocationFTUEAction : public CollectionAction {
 public:
  // For the whole village to celebrate.
  static inline engine::Event<> OnPartyTime;

  void Enter() override { Finish(); }
};

}  // namespace game
