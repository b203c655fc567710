/*
 * Shows a chest's tooltip on a tap and hides it on the next release of the pointer, on a drag or
 * when the button is disabled. The tooltip is made on first need, by setting the content or by a
 * tap. All buttons share shown_, through which a tap closes the tooltip opened by another.
 */
#include "events/chests/RewardChestTooltipButton.h"

#include "engine/device/Input.h"
#include "engine/resources/Template.h"
#include "events/chests/RewardChestTooltip.h"
#include "progression/rewards/RewardSystemService.h"

namespace game {

ENGINE_COMPONENT(RewardChestTooltipButton);

void RewardChestTooltipButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_chestType", m_chestType);
  f("m_tooltipAttachPoint", m_tooltipAttachPoint);
  f("m_tooltipInstance", m_tooltipInstance);
}

void RewardChestTooltipButton::OnCreate() {
  // A tooltip that is authored, or was already filled from outside, keeps its content.
  if (!m_tooltipInstance) SetChestType(m_chestType);
}

// A button that is still switched off may be given its chest.
RewardChestTooltip& RewardChestTooltipButton::Tooltip() {
  if (!m_tooltipInstance) {
    engine::GameObject& made =
        engine::Instantiate(engine::Load<engine::Template>("RewardChestTooltip"), m_tooltipAttachPoint.Get());
    made.transform.Reset();
    // The new objects take the attach point's layer, down the whole tree.
    made.SetLayerOfTree(m_tooltipAttachPoint->Layer());
    m_tooltipInstance = made.Get<RewardChestTooltip>();
  }
  return *m_tooltipInstance;
}

void RewardChestTooltipButton::SetChestType(ChestType chestType) {
  // Remembered even without the reward service, so that OnCreate can try again with it.
  m_chestType = chestType;
  if (const RewardSystemService* rewards = RewardSystemService::Instance())
    Tooltip().SetContent(rewards->GetPossibleRewardsForChestType(chestType));
}

void RewardChestTooltipButton::SetRewardData(const RewardData* data) {
  if (const RewardSystemService* rewards = RewardSystemService::Instance(); rewards && data)
    Tooltip().SetContent(rewards->GetPossibleRewardsForChestPool(data->pool));
}

bool RewardChestTooltipButton::IsTooltipOn() const {
  return m_tooltipInstance && m_tooltipInstance->IsOn();
}

void RewardChestTooltipButton::Hide() {
  if (IsTooltipOn()) m_tooltipInstance->SetIsOn(false);
}

void RewardChestTooltipButton::OnPointerClick(const engine::PointerEvent&) {
  if (!IsEnabled()) return;
  // Set before the early return, so that OnLateUpdate leaves this tap to the code here and doesn't
  // close what it has just opened.
  m_wasClicked = true;
  if (IsTooltipOn()) return Hide();
  if (shown_) shown_->SetIsOn(false);
  shown_ = &Tooltip();
  shown_->SetIsOn(true);
}

bool RewardChestTooltipButton::WantsDrag(const engine::PointerEvent&) {
  // The answer false leaves the drag to the list; the tooltip goes, as its chest may scroll away.
  Hide();
  return false;
}

void RewardChestTooltipButton::OnLateUpdate() {
  // The exchange stands first so that the flag is cleared on each pass, released or not. After a
  // tap on the chest it is true and the tooltip stays; a later release elsewhere finds it false
  // and hides it.
  if (!std::exchange(m_wasClicked, false) && engine::Input::WasReleased()) Hide();
}

}  // namespace game
