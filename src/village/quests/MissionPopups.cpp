/*
 * Fills in the goal level and reward of one popup, and passes on the play button's click as an
 * event in the other. The goal level has to be set before the intro starts, as the text is written
 * then.
 */
#include "village/quests/MissionPopups.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "events/chests/RewardChestTooltipButton.h"
#include "foundation/texts/Strings.h"
#include "ui/texts/UITextLocalizer.h"

namespace game {

ENGINE_COMPONENT(MissionGoalPopup);
ENGINE_COMPONENT(MissionPopup);

void MissionGoalPopup::Fields(engine::Fields& f) {
  ConfirmCancelPopup::Fields(f);
  f("m_missionTextLocalizer", m_missionTextLocalizer);
  f("m_rewardIcon", m_rewardIcon);
  f("m_toolTipButton", m_toolTipButton);
}

void MissionGoalPopup::SetRewardIcon(std::shared_ptr<engine::Sprite> icon) {
  m_rewardIcon->SetSprite(std::move(icon));
}

void MissionGoalPopup::SetRewardToolTipEnabled(bool enabled) {
  m_toolTipButton->SetEnabled(enabled);
}

void MissionGoalPopup::OnIntroStart() {
  ConfirmCancelPopup::OnIntroStart();
  // Fetches the text afresh, with its "[x]", before the level goes in; a text already filled has
  // no mark left to replace.
  m_missionTextLocalizer->RefreshText();
  engine::Text& label = *m_missionTextLocalizer->text();
  label.SetText(Replace(label.GetText(), "[x]", std::to_string(m_goalLevel)));
}

void MissionPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_playButton", m_playButton);
}

void MissionPopup::OnEnable() {
  ClosePopup::OnEnable();
  m_playButton->Clicked.Add(this, &MissionPopup::RequestPlayEvent);
}

void MissionPopup::OnDisable() {
  // The button may be gone before the popup when both are torn down.
  if (m_playButton) m_playButton->Clicked.Remove(this, &MissionPopup::RequestPlayEvent);
  ClosePopup::OnDisable();
}

}  // namespace game
