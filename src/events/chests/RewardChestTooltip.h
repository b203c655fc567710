#pragma once

#include "engine/objects/Component.h"

namespace engine {
class Animator;
class RectTransform;
class Text;
}  // namespace engine

namespace game {

struct PossibleRewards;

// Lists what a chest may hold, a row for each kind.
class RewardChestTooltip : public engine::Component {
 public:
  static constexpr const char* isOnKey = "IsOn";

  bool IsOn() const { return m_isOn; }
  void SetIsOn(bool isOn);

  void SetContent(const PossibleRewards& rewards);

  void Fields(engine::Fields& f) override;

 protected:
  void OnDisable() override { m_isOn = false; }

 private:
  void KeepOnScreen();

  engine::Ref<engine::Animator> m_animator;
  engine::Ref<engine::RectTransform> m_panel;  // Moves aside where it would leave the screen.
  engine::Ref<engine::GameObject> m_coinsRow, m_unlimitedHeartsRow, m_boostersRow, m_npcRow,
      m_wumpleberriesRow;
  engine::Ref<engine::Text> m_coinsText, m_wumpleberriesText, m_boostersText, m_unlimitedHeartsText;
  bool m_isOn = false;
};

}  // namespace game
