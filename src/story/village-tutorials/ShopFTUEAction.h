#pragma once

#include "engine/base/Event.h"
#include "story/village-tutorials/VillageTutorialAction.h"
#include "village/hud/AllInputLocked.h"

namespace game {

class DecorationsPaneView;

// Leads the player through buying the first decoration, after level 2.
class ShopFTUEAction : public VillageTutorialAction {
 public:
  // With the location's key villager, who celebrates.
  static inline engine::Event<const std::string&> OnDecorationPlaced;
  // For the location's goal, with true.
  static inline engine::Event<bool> OnDecorationSetPlaced;

 protected:
  bool IsDue() override;
  engine::Routine Teach() override;

 private:
  DecorationsPaneView& Pane() const;
  void OnCardTapped();
  void OnBuying();
  engine::Routine Celebrate();
  void Release();
  engine::Routine SendOff();

  std::optional<AllInputLocked> lock_;
};

}  // namespace game
