/*
 * Runs the village button for Brunko's challenge on top of ChallengeButton. A tap goes to the
 * prize if one is due, and otherwise fills the leaderboard popup and hands it to the base class,
 * which listens to it.
 */
#include "village/events/ChallengeModeHUD.h"

#include "engine/objects/Methods.h"
#include "online/GameServices.h"
#include "social/challenges/ChallengeLeaderboardPopups.h"
#include "social/challenges/RankedChallenge.h"
#include "ui/popups/HudPopups.h"
#include "village/hud/CollectionHudManager.h"

namespace game {

ENGINE_COMPONENT(ChallengeModeHUD);

ChallengeModeHUD::ChallengeModeHUD()
    : ChallengeButton({RankedChallenge::Brunko(), "iam.brunkoStartButton", "JumpToBrunkosChallengeReward"}) {}

void ChallengeModeHUD::Methods(engine::Methods& m) {
  m("HandleBrunkosIconClicked", &ChallengeModeHUD::HandleBrunkosIconClicked);
}

void ChallengeModeHUD::OpenBrunkosChallengeLeaderboard(Callback closeCallbackAction) {
  if (LeadsToPrize(std::move(closeCallbackAction))) return;
  auto* popup = GetPopup<BrunkosChallengeLeaderboardPopup>("BrunkosChallengeLeaderboardPopup");
  // The caller is told at once, as no board will close later.
  if (!popup) return TellOfClosing();
  // The tap may come before any state was cached; one that is already held is kept.
  if (!HasState()) CacheState();
  popup->InitPopup(m_activeChallengeData, online::GameServices::Instance().PlayerId(), false);
  OpenBoard(*popup);
}

void ChallengeModeHUD::StartLevel() {
  m_collectionHud->HandleBrunkosChallengeGameplayRequested();
}

}  // namespace game
