#pragma once

#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class Button;
}

namespace game {

// The tabs along the top of a pane. The chosen one is the one that can't be pressed.
class TopButtonToggles : public engine::Component {
 public:
  // Chooses a tab as a tap would. An index that no tab has changes nothing.
  void SetDefaultButton(int index);
  // Only marks it.
  void UpdateButtonInteractivity(int selectedIndex);

  void Fields(engine::Fields& f) override;

  std::vector<engine::Ref<engine::Button>> buttons;

 protected:
  void OnStart() override;

 private:
  int _currentIndexButton = 0;
};

}  // namespace game
