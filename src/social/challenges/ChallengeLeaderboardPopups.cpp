/*
 * Adds a Facebook login to the challenge leaderboard popups and a zone heading to the area's. A
 * tap on the login locks the popup and starts the flow, whose FinishEvent leads to
 * OnLoginFinished. That unlocks the popup and, after a success, calls OnConnected and loads the
 * Collection scene anew if the player is there.
 */
#include "social/challenges/ChallengeLeaderboardPopups.h"

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"
#include "foundation/objects/Listen.h"
#include "foundation/texts/Localization.h"
#include "services/analytics/Analytics.h"
#include "services/identity/social/FacebookBadge.h"
#include "services/identity/social/FacebookLoginFlowController.h"
#include "social/challenges/ChallengeBoard.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(BrunkosChallengeLeaderboardPopup);
ENGINE_COMPONENT(AreaChallengeLeaderboardPopup);

void ChallengeLeaderboardPopup::Methods(engine::Methods& m) {
  TimedBoardPopup::Methods(m);
  m("HandleFacebookButtonClick", &ChallengeLeaderboardPopup::HandleFacebookButtonClick);
}

void ChallengeLeaderboardPopup::HandleFacebookButtonClick() {
  // Locked until the flow finishes, so that a second tap can't start another login meanwhile.
  SetInteractable(false);
  if (!m_facebookLoginFlowController)
    m_facebookLoginFlowController = std::make_shared<FacebookLoginFlowController>();
  Listen(true, m_facebookLoginFlowController->FinishEvent, this, &ChallengeLeaderboardPopup::OnLoginFinished);
  m_facebookLoginFlowController->StartFlow();
}

void ChallengeLeaderboardPopup::OnLoginFinished(const FacebookLoginFlowController& flow) {
  SetInteractable(true);
  // After a login without success the popup is merely unlocked, and the player can try again.
  if (!flow.isFacebookLoginSuccessful) return;
  OnConnected();
  // The account may have brought another village.
  const std::string scene = engine::World::Instance().ActiveSceneName();
  // In other scenes nothing is reloaded and the popup stays as OnConnected left it.
  if (scene != "Collection") return;
  // Cleared before the load, so that a tap during it no longer reaches listeners of the scene
  // being left.
  for (auto* event : {&PlayButtonClickedEvent, &HomeButtonClickedEvent, &CollectButtonClickedEvent})
    event->Clear();
  shooter::LoadingScreen::LoadLevel(scene);
}

void BrunkosChallengeLeaderboardPopup::Fields(engine::Fields& f) {
  ChallengeLeaderboardPopup::Fields(f);
  // The board is a member of the base, but each popup binds it under a name of its own.
  f("m_brunkosLeaderboard", board_);
}

void AreaChallengeLeaderboardPopup::Fields(engine::Fields& f) {
  ChallengeLeaderboardPopup::Fields(f);
  f("m_facebookButton", m_facebookButton);
  f("m_areaLeaderboard", board_);
  f("m_nonFBStuff", m_nonFBStuff);
  f("m_zoneImage", m_zoneImage);
  f("m_zoneText", m_zoneText);
  f("m_zoneImagesConfigs", m_zoneImagesConfigs);
}

void AreaChallengeLeaderboardPopup::InitPopup(const std::optional<ActiveAreaChallengeData>& state,
                                              const std::string& playerId, bool isVictoryFlow) {
  const std::string titleId = ShowZoneHeader(m_zoneImagesConfigs, m_zoneImage.Get());
  // An empty id leaves the label as it was.
  if (!titleId.empty()) SetLabel(m_zoneText, Localization::GetText(titleId));
  SetShown(m_nonFBStuff, FacebookBadge::IsOffered());
  // Only whether there is a running state matters here, not what it holds.
  Prepare(state.has_value(), playerId, isVictoryFlow);
}

void AreaChallengeLeaderboardPopup::HandlePlayButtonClick() {
  Analytics::Basic_Event("AreaChallengeLeaderboardPopup_Play");
  ChallengeLeaderboardPopup::HandlePlayButtonClick();
}

// Adds the listener when on is true and removes it when false, so the base needs the same value. A
// popup without the Facebook button skips it.
void AreaChallengeLeaderboardPopup::Bind(bool on) {
  ChallengeLeaderboardPopup::Bind(on);
  if (m_facebookButton)
    Listen(on, m_facebookButton->Clicked, this, &AreaChallengeLeaderboardPopup::HandleFacebookButtonClick);
}

// Takes the login part away at once, without waiting for the next InitPopup.
void AreaChallengeLeaderboardPopup::OnConnected() {
  SetShown(m_nonFBStuff, false);
}

}  // namespace game
