#pragma once

#include <vector>

#include "engine/objects/GameObject.h"

namespace game {

// Switches off all that is seen of an object and, later, just that on again.
class Visuals {
 public:
  void Hide(const engine::GameObject& top);
  void Show();

 private:
  std::vector<engine::Ref<engine::Component>> hidden_;
};

}  // namespace game
