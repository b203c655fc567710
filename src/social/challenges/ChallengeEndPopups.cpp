/*
 * Shows the player's final rank when a challenge has ended. OnIntroStart clears the last showing
 * and starts LookUpRank, whose answer goes through HandleRankReceived into the challenge's
 * PlayerRank and the label. A close asked for during the look-up is kept in wantsToClose_ and
 * carried out once the rank is stored. The area popup adds the zone's heading.
 */
#include "social/challenges/ChallengeEndPopups.h"

#include <algorithm>

#include "engine/canvas/Button.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(ChallengeEndPopup);
ENGINE_COMPONENT(AreaChallengeEndPopup);

void BaseChallengeEndPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_playerRankText", m_playerRankText);
  f("m_loadingScreen", m_loadingScreen);
  f("collectButton", collectButton_);
}

void BaseChallengeEndPopup::OnCreate() {
  ClosePopup::OnCreate();
  if (collectButton_) collectButton_->Clicked.Add(this, &BaseChallengeEndPopup::OnCloseClicked);
}

void BaseChallengeEndPopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  // The popup may open again with a look-up still running, whose answer must not reach the new
  // showing.
  lookUp_.Stop();
  wantsToClose_ = false;
  SetLookingUp(false);
  SetLabel(m_playerRankText, "");
  if (!challenge_.Definition()) return;
  // With the boards off there is nothing to ask, so the rank already stored in the challenge is
  // shown.
  if (!RankedChallenge::AreBoardsOn()) return ShowRank();
  lookUp_ = StartRoutine(LookUpRank());
}

engine::Routine BaseChallengeEndPopup::LookUpRank() {
  SetLookingUp(true);
  std::optional<LeaderboardData> standing;
  try {
    standing = co_await challenge_.LookUpResult(m_playerId);
  } catch (const std::exception& failure) {
    LogIt::Warn(this, std::string("The final rank can't be read: ") + failure.what());
    SetLookingUp(false);
    co_return RankNotFoundEvent(RankNotFound::LookUpFailed);
  }
  HandleRankReceived(standing.has_value(), standing.value_or(LeaderboardData()));
}

void BaseChallengeEndPopup::HandleRankReceived(bool success, const LeaderboardData& standing) {
  SetLookingUp(false);
  if (!success) return RankNotFoundEvent(RankNotFound::NoEntry);
  // A negative rank is stored as 0, so -1 becomes 0 while 7 stays 7.
  challenge_.PlayerRank() = std::max(standing.playerRank, 0);
  ShowRank();
  challenge_.ReportEnd(standing);
  // Comes last, when the rank is stored and the end reported. SetLookingUp(false) above lets this
  // close go through instead of being put off again.
  if (wantsToClose_) OnCloseClicked();
}

void BaseChallengeEndPopup::SetLookingUp(bool isLookingUp) {
  isLookingUp_ = isLookingUp;
  SetShown(m_loadingScreen, isLookingUp);
}

void BaseChallengeEndPopup::ShowRank() {
  SetLabel(m_playerRankText, std::to_string(challenge_.PlayerRank()));
}

void BaseChallengeEndPopup::OnCloseClicked() {
  wantsToClose_ = isLookingUp_;
  if (!isLookingUp_) ClosePopup::OnCloseClicked();
}

void AreaChallengeEndPopup::Fields(engine::Fields& f) {
  BaseChallengeEndPopup::Fields(f);
  f("zoneText", zoneText_);
  f("zones", zones_);
}

void AreaChallengeEndPopup::OnIntroStart() {
  BaseChallengeEndPopup::OnIntroStart();
  if (const auto* zone = ConfigOfCurrentZone(zones_))
    SetLabel(zoneText_, Localization::GetText(zone->eventTextKey));
}

}  // namespace game
