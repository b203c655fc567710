#pragma once

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace game {

// The village's button that counts down to the next harvest and leads to the store ("Village/Harvest").
class CollectWumpleBerries : public engine::Component {
 public:
  static inline engine::Event<> OnBerriesButtonClick;

  // Dims all but the button until it is tapped.
  void ShowFTUE();
};

// The store's button, which runs the harvest ("Store/Harvest").
class CollectWumpleBerriesShop : public engine::Component {
 public:
  // A harvest has been added and saved.
  static inline engine::Event<> OnBerriesFXEnd;

  // Each time that the store sets up its free items.
  void Init();
};

}  // namespace game
