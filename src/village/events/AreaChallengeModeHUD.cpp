/*
 * Runs the village button for area challenges on top of ChallengeButton, which does the countdown,
 * the waiting and the handling of the board. This class adds the look of the current zone and
 * chooses what a tap opens: the prize, the advice on the first time, or the leaderboard. The
 * advice's own button comes back to OpenAreaChallengeLeaderboard, which then goes on to the board.
 */
#include "village/events/AreaChallengeModeHUD.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/Methods.h"
#include "events/challenges/ChallengeLists.h"
#include "foundation/texts/Localization.h"
#include "online/GameServices.h"
#include "services/analytics/Analytics.h"
#include "social/challenges/ChallengeLeaderboardPopups.h"
#include "social/challenges/RankedChallenge.h"
#include "ui/popups/HudPopups.h"
#include "ui/widgets/OptionalParts.h"
#include "village/events/AreaChallengeAdvisePopup.h"
#include "village/hud/CollectionHudManager.h"

namespace game {

ENGINE_COMPONENT(AreaChallengeModeHUD);

void AreaChallengeZoneButtonImageConfig::Fields(engine::Fields& f) {
  f("zone", zone);
  f("buttonSprite", buttonSprite);
  f("buttonTextKey", buttonTextKey);
}

// The base gets the challenge to follow, the message to request at each tap and the event that
// sends the village's graph to the prize.
AreaChallengeModeHUD::AreaChallengeModeHUD()
    : ChallengeButton(
          {RankedChallenge::Area(), "iam.areaChallengeStartButton", "JumpToAreaChallengeReward"}) {}

void AreaChallengeModeHUD::Fields(engine::Fields& f) {
  ChallengeButton::Fields(f);
  f("m_zoneButtonText", m_zoneButtonText);
  f("m_zoneButtonImage", m_zoneButtonImage);
  f("m_customizeZoneButtonImage", m_customizeZoneButtonImage);
  f("m_zoneButtonImageConfigs", m_zoneButtonImageConfigs);
}

void AreaChallengeModeHUD::Methods(engine::Methods& m) {
  m("HandleBrunkosIconClicked", &AreaChallengeModeHUD::HandleBrunkosIconClicked);
}

// After a prize, the next zone's challenge is known only some time after the button was set up.
void AreaChallengeModeHUD::OnCreate() {
  ChallengeButton::OnCreate();
  ActiveAreaChallengeData::ChangedEvent.Add(this, &AreaChallengeModeHUD::ShowZone);
}

void AreaChallengeModeHUD::ShowTexts() {
  ChallengeButton::ShowTexts();
  ShowZone();
}

void AreaChallengeModeHUD::ShowZone() {
  const AreaChallengeZoneButtonImageConfig* config = ConfigOfCurrentZone(m_zoneButtonImageConfigs);
  // Without a configuration for the zone, the button keeps its present look. The picture and the
  // text are also each optional within a configuration.
  if (!config || !m_customizeZoneButtonImage || !m_zoneButtonImage) return;
  if (config->buttonSprite) m_zoneButtonImage->SetOverrideSprite(config->buttonSprite);
  if (!config->buttonTextKey.empty())
    SetLabel(m_zoneButtonText, Localization::GetText(config->buttonTextKey));
}

void AreaChallengeModeHUD::OpenAreaChallengeLeaderboard(Callback closeCallbackAction) {
  // The callback is handed over first, so that it is already kept whichever way the tap leads.
  if (LeadsToPrize(std::move(closeCallbackAction))) return;
  if (AreaChallengeManager::IsFirstTimeOnAreaChallenge()) {
    // No callback is passed, because LeadsToPrize has just stored it in this button. When the
    // advice leads on with an empty one, KeepCloseCallback leaves the stored one in place.
    OpenAreaChallengeAdvise();
    return AreaChallengeManager::SetFirstTimeChallengeShowed();
  }
  auto* popup = GetPopup<AreaChallengeLeaderboardPopup>("AreaChallengeLeaderboardPopup");
  // No board will ever report its closing, so whoever waits for it is told now.
  if (!popup) return TellOfClosing();
  popup->InitPopup(m_activeChallengeData, online::GameServices::Instance().PlayerId(), false);
  OpenBoard(*popup);
}

void AreaChallengeModeHUD::OpenAreaChallengeAdvise(Callback closeCallbackAction) {
  auto* popup = GetPopup<AreaChallengeAdvisePopup>("AreaChallengeAdvisePopup");
  Analytics::Basic_Event("AreaChallengeAdvisePopup_open");
  if (!popup) {
    // Without a popup the caller is called back at once and doesn't wait for a closing that can't
    // come.
    if (closeCallbackAction) closeCallbackAction();
    return;
  }
  // An empty callback doesn't overwrite one that the popup still holds.
  if (closeCallbackAction) popup->closeCallback = std::move(closeCallbackAction);
  OpenPopup(popup, Opening::CloseOthers);
}

void AreaChallengeModeHUD::StartLevel() {
  shooter::InputLocker::Reset();
  m_collectionHud->HandleGameplayRequested();
}

}  // namespace game
