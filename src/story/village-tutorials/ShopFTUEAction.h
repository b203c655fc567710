#pragma once

#include "story/village-tutorials/VillageTutorialAction.h"
#include "village/hud/AllInputLocked.h"

namespace game {

class DecorationsPaneView;

// Leads the player through buying the first decoration, after level 2.
class ShopFTUEAction : public VillageTutorialAction {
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
