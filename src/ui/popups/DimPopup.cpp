#include "ui/popups/AnimatorPopup.h"

namespace game {

// The layer that dims the game under open popups. What it looks like when it is off is up to its animator.
class DimPopup : public AnimatorPopup {
 protected:
  void OnOutroStart() override { SetIsOn(false); }
  void OnOutroEnd() override {}
};
ENGINE_COMPONENT(DimPopup);

}  // namespace game
