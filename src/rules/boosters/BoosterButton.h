#pragma once

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

// One booster: how many the player has or a plus to buy one, a lock until its level, a light while it is on.
class BoosterButton : public engine::Component {
 public:
  engine::Event<> Clicked;
  int requiredLevelToBeatToUnlock = 0;

  int Quantity() const { return m_quantity; }
  void SetQuantity(int quantity);
  bool IsLocked() const { return m_isLocked; }
  void SetIsLocked(bool isLocked);
  // Off whenever it appears; its owner tells it anew.
  bool IsBoosterActive() const;
  void SetIsBoosterActive(bool isActive);
  void ToggleFreeBanner(bool enabled);
  engine::Vec3 TooltipPosition() const;

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void ShowQuantity();
  void HandleClick();
  void OpenLockedToolTip();

  engine::Ref<engine::Button> m_button;
  engine::Ref<engine::Text> m_quantityText;
  engine::Ref<engine::GameObject> m_buyMorePlus, m_quantityBackground, m_boosterActiveHighlight, freeBanner,
      m_lockedArt, m_unlockedArt, m_lockedTooltipPosition;
  int m_quantity = 0;
  bool m_isLocked = false;
};

}  // namespace game
