/*
 * Fills a ranking row with a player, or with a team in a team battle. SetData first stores
 * delegate, index and data, then draws place, score, names, prizes and picture, leaving the shared
 * part to RankedRow. OnSelected reads the stored entry to decide whether a tap counts.
 */
#include "social/rows/TeamBattleLeaderboardRow.h"

#include "events/chests/RewardChestTooltipButton.h"
#include "foundation/texts/Localization.h"
#include "social/rankings/WeeklyPrize.h"
#include "social/rows/ProfilePicture.h"
#include "social/rows/RewardList.h"
#include "social/rows/ShownName.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(TeamBattleLeaderboardRow);

void TeamBattleLeaderboardRow::Fields(engine::Fields& f) {
  RankedRow::Fields(f);
  f("textGroupName", textGroupName);
  f("textScoreKey", textScoreKey);
  f("rewardPicture", rewardPicture);
  f("m_tooltipButton", m_tooltipButton);
  f("nameYAboveTeam", nameYAboveTeam);
  f("nameYAlone", nameYAlone);
}

void TeamBattleLeaderboardRow::SetData(const EntryInfo& data, bool isWeekly, int dataIndex, bool isGroup,
                                       bool hasReward, Selected cellViewSelected) {
  selectedPlayer = std::move(cellViewSelected);
  DataIndex = dataIndex;
  _data = data;
  // The data is stored before this return, so a row without an entry ignores taps even though it
  // still shows its former content.
  if (!data.entry) return;

  const PlayerLeaderboardEntry& entry = *data.entry;
  ShowPlace(entry.rank, entry.isPlayer);
  textScore->SetText(Localization::ConvertInt(entry.score));
  SetLabel(textScoreKey, Localization::GetText(isWeekly ? "Team_Score" : "RankingLevel_Text"));
  ShowNames(entry);

  // Passing null outside team battles hides a picture left over from an earlier use of the row.
  if (rewardPicture)
    rewardPicture->Show(isGroup ? QzScriptableObject::Get<RewardList>()->PictureOfRank(entry.rank) : nullptr);
  ShowWeeklyPrize(entry.rank, hasReward);
  // The same three indices mean different things for teams and players, so the flag has to match
  // the kind of entry.
  if (isGroup) {
    profilePicture->ShowTeam(entry.backgroundIndex, entry.frameIndex, entry.avatarIndex);
  } else {
    profilePicture->ShowPlayer(entry.backgroundIndex, entry.frameIndex, entry.avatarIndex);
  }
}

// Moves the name vertically to make room for the team name below it, or to its place alone when
// clanName is empty. Only y changes; x stays as laid out.
void TeamBattleLeaderboardRow::ShowNames(const PlayerLeaderboardEntry& entry) {
  const bool hasTeam = !entry.clanName.empty();
  textDisplayName->SetText(ShownName(entry.playerName));
  SetLabel(textGroupName, entry.clanName);
  SetShown(textGroupName, hasTeam);
  engine::RectTransform& name = textDisplayName->GetRect();
  name.SetAnchoredPosition({name.AnchoredPosition().x, hasTeam ? nameYAboveTeam : nameYAlone});
}

void TeamBattleLeaderboardRow::ShowWeeklyPrize(int rank, bool hasReward) {
  if (!m_tooltipButton) return;
  // No prize, whether unwanted or not given for this rank, hides the button, so a reused row
  // doesn't offer the last one's prize.
  const std::optional<RewardData> prize = hasReward ? WeeklyPrize::OfRank(rank) : std::nullopt;
  SetShown(m_tooltipButton, prize.has_value());
  if (prize) m_tooltipButton->SetRewardData(&*prize);
}

void TeamBattleLeaderboardRow::OnSelected() {
  if (!_data.entry || _data.entry->isPlayer) return;
  // The copy keeps the delegate alive if it calls SetData on this row, which overwrites
  // selectedPlayer.
  if (const Selected tell = selectedPlayer) tell(*this);
}

}  // namespace game
