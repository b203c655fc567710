#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace engine {
class Animator;
class RectTransform;
class Text;
}  // namespace engine

namespace game {

class CollectNpcGraphicController;
struct PossibleRewards;

// Lists what a chest may hold, a row for each kind.
class RewardChestTooltip : public engine::Component {
 public:
  static constexpr const char* isOnKey = "IsOn";

  bool IsOn() const { return m_isOn; }
  void SetIsOn(bool isOn);

  // With the check, the villager of the running event is listed too.
  void SetContent(const PossibleRewards& rewards, bool checkActiveEventNPC = true);
  // Both fill the character's row, and answer whether it has something to show.
  bool ActiveEventHasNpc();
  bool SetNpcContent(const std::string& npcid);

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
  engine::Ref<engine::Text> m_npcWumpleName, m_npcDecorationName;
  engine::Ref<CollectNpcGraphicController> m_npcWumpleImage, m_npcDecorationImage;
  bool m_isOn = false;
};

}  // namespace game
