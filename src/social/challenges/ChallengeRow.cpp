/*
 * Fills a board's row from a slot, and empties it when there is nothing to show. A slot goes
 * through ForceCellContent, which sets the labels and the animator's state; UpdateRank then
 * decides on the star and leaves the prize to the subclass. Rank and animator state are kept in
 * fields, so that OnEnable can apply both again.
 */
#include "social/challenges/ChallengeRow.h"

#include "engine/animation/Animator.h"
#include "engine/canvas/ImageView.h"
#include "events/challenges/ActiveChallenge.h"
#include "events/chests/RewardChestTooltipButton.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "progression/rewards/RewardSystemService.h"
#include "social/challenges/RankedChallenge.h"
#include "social/rows/ShortName.h"
#include "social/rows/ShownName.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(AreaLeaderboardItem);
ENGINE_COMPONENT(BrunkosLeaderboardItem);

namespace {

constexpr int kLastRankWithStar = 100;

}  // namespace

void ChallengeRow::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("playerRank", playerRank);
  f("m_playerRank", m_playerRank);
  f("m_playerName", m_playerName);
  f("m_playerScore", m_playerScore);
  f("m_starIconImage", m_starIconImage);
  f("m_leaderboardAnimator", m_leaderboardAnimator);
  f("m_playerCrowns", m_playerCrowns);
  f("m_playerCrownsObject", m_playerCrownsObject);
  f("m_activePlayerBorderObject", m_activePlayerBorderObject);
  f("m_tooltipButton", m_tooltipButton);
  f("m_activePlayerNameKey", m_activePlayerNameKey);
}

void ChallengeRow::ForceCellContent(const ChallengeSlot* row) {
  // A placeholder empties the row just as null does, but the object is hidden only for a slot
  // marked as the active player's. A newly made slot is both, rank -1 and isActivePlayer true, so
  // it disappears.
  if (!row || row->IsPlaceholder()) {
    ResetData();
    DisableLeaderboardItem();
    if (row && row->isActivePlayer) Object().SetActive(false);
    return;
  }
  // A row is used again for other slots, so this has to undo the hiding above.
  Object().SetActive(true);
  SetState(row->isTimeExpired ? DeactiveState : ActiveState);
  SetLabel(m_playerName, NameOf(*row));
  SetLabel(m_playerScore, Localization::ConvertInt(row->playerScore));
  UpdateRank(row->playerRank);
  SetShown(m_playerCrownsObject, row->playerCrowns >= 1);
  SetLabel(m_playerCrowns, std::to_string(row->playerCrowns));
  m_isActivePlayer = row->isActivePlayer;
  if (!m_activePlayerBorderObject) LogIt::Error(this, "No active player border object");
  SetShown(m_activePlayerBorderObject, m_isActivePlayer);
}

std::string ChallengeRow::NameOf(const ChallengeSlot& row) const {
  // The own row shows the localized text in place of the name, but only if the key exists;
  // otherwise the name is treated like anybody else's.
  if (row.isActivePlayer && Localization::HasTextId(m_activePlayerNameKey))
    return Localization::GetText(m_activePlayerNameKey);
  return ShownName(row.playerName);
}

void ChallengeRow::UpdateRank(int rank) {
  playerRank = rank;
  SetLabel(m_playerRank, std::to_string(rank));
  // Ranks 1 and 100 still get the star; 101 doesn't, nor does 0, which ResetData passes.
  SetShown(m_starIconImage, rank >= 1 && rank <= kLastRankWithStar);
  if (m_tooltipButton) OfferPrize(*m_tooltipButton, rank);
}

void ChallengeRow::ResetData() {
  SetShown(m_activePlayerBorderObject, false);
  SetLabel(m_playerName, "");
  SetLabel(m_playerScore, "");
  // Rank 0 takes the same path as a real one, so an OfferPrize must cope with it.
  UpdateRank(0);
  SetShown(m_playerCrownsObject, false);
}

void ChallengeRow::SetState(State state) {
  currentAnimatorState = state;
  RefreshAnimator();
}

void ChallengeRow::OnEnable() {
  RefreshAnimator();
  // Rank 0 stands for none, so an emptied row doesn't ask for a prize again.
  if (playerRank) UpdateRank(playerRank);
}

void ChallengeRow::RefreshAnimator() {
  if (m_leaderboardAnimator) m_leaderboardAnimator->SetInt("State", currentAnimatorState);
}

void ChallengeRow::HandleFirstLastNameCallback(const std::string& firstName, const std::string& lastName) {
  SetLabel(m_playerName, ShortName(firstName, lastName));
}

void AreaLeaderboardItem::OfferPrize(RewardChestTooltipButton& chest, int rank) const {
  const auto& challenge = *ActiveAreaChallengeData::challengeData;
  const RewardSystemService* rewards = RewardSystemService::Instance();
  // The chest is shown only if both the challenge and the service exist. The return below keeps
  // either from being used while it is missing.
  chest.Object().SetActive(challenge && rewards);
  if (!challenge || !rewards) return;
  const RewardData prize = rewards->GetRewardBasedOnRankForAreaChallenge(*challenge, rank);
  chest.SetRewardData(&prize);
}

void BrunkosLeaderboardItem::OfferPrize(RewardChestTooltipButton& chest, int rank) const {
  chest.SetChestType(RewardSystemService::GetChestTypeForBrunkoRank(rank));
}

}  // namespace game
