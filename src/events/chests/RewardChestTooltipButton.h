#pragma once

#include "content/records/ChestType.h"
#include "engine/canvas/Pointers.h"
#include "engine/objects/Component.h"

namespace game {

class RewardChestTooltip;
struct RewardData;

// On the picture of a chest: a tap tells what it may hold, until the next tap anywhere. The template
// "UI/ChestButton" has one.
class RewardChestTooltipButton : public engine::Component,
                                 public engine::PointerClickHandler,
                                 public engine::DragHandler {
 public:
  void SetChestType(ChestType chestType);
  // By the reward's pool. Null changes nothing.
  void SetRewardData(const RewardData* data);
  bool IsTooltipOn() const;

  void OnPointerClick(const engine::PointerEvent& event) override;
  // A drag is for the list that the chest stands in.
  bool WantsDrag(const engine::PointerEvent&) override;
  void OnDrag(const engine::PointerEvent&) override {}
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnLateUpdate() override;
  void OnDisable() override { Hide(); }

 private:
  RewardChestTooltip& Tooltip();
  void Hide();

  static inline engine::Ref<RewardChestTooltip> shown_;

  ChestType m_chestType = ChestType::None;
  engine::Ref<engine::GameObject> m_tooltipAttachPoint;
  engine::Ref<RewardChestTooltip> m_tooltipInstance;  // Made from "RewardChestTooltip" unless it is authored.
  bool m_wasClicked = false;
};

}  // namespace game
