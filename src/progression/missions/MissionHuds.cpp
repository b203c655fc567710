/*
 * Drives two mission buttons, one for the goal ahead and one for a finished mission. The first is
 * handed its level and picture through SetUI, while the second fetches its picture whenever it is
 * enabled. Both pass taps on through ClickEvent and leave the response to its listeners.
 */
#include "progression/missions/MissionHuds.h"

#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/sound/AudioClip.h"
#include "progression/missions/MissionService.h"
#include "ui/audio/AudioManager.h"
#include "ui/texts/StringFormattedUITextLocalizer.h"

namespace game {

ENGINE_COMPONENT(MissionGoalHud);
ENGINE_COMPONENT(MissionCompleteHud);

void MissionGoalHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_button", m_button);
  f("m_stringFormattedLocalizer", m_stringFormattedLocalizer);
  f("m_rewardIcon", m_rewardIcon);
}

void MissionGoalHud::OnStart() {
  m_button->Clicked.Add(this, [this] { ClickEvent(); });
}

void MissionGoalHud::SetUI(int rewardAtLevel, std::shared_ptr<engine::Sprite> rewardIcon) {
  // The placeholder is left for the localizer to fill; level 25 makes the format "{0} 25".
  m_stringFormattedLocalizer->SetFormat("{0} " + std::to_string(rewardAtLevel));
  m_rewardIcon->SetSprite(std::move(rewardIcon));
}

void MissionCompleteHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_button", m_button);
  f("m_missionCompleteAnimator", m_missionCompleteAnimator);
  f("m_rewardIcon", m_rewardIcon);
  f("m_sfxClip", m_sfxClip);
}

void MissionCompleteHud::OnEnable() {
  // Fetched on each enabling, since the next mission's reward changes with progress. Animator and
  // sound are optional, the icon view is not.
  if (const MissionService* missions = MissionService::Instance())
    m_rewardIcon->SetSprite(missions->GetMissionRewardIcon());
  if (m_missionCompleteAnimator) m_missionCompleteAnimator->SetTrigger(OPEN_TRIGGER);
  if (m_sfxClip) AudioManager::Instance().PlaySoundEffect(m_sfxClip);
}

void MissionCompleteHud::OnStart() {
  m_button->Clicked.Add(this, &MissionCompleteHud::OnClick);
}

void MissionCompleteHud::OnClick() {
  // Triggered before the listeners run, as they may switch this object off.
  if (m_missionCompleteAnimator) m_missionCompleteAnimator->SetTrigger(REST_TRIGGER);
  ClickEvent();
}

}  // namespace game
