/*
 * Fills a ranking row with a team and chooses its logo. SetData keeps a copy of the entry for
 * Data(), compares its id with the player's own team, and leaves place and colours to ShowPlace. A
 * tap passes the row to the stored delegate.
 */
#include "social/rows/TeamBattleLeaderboardGroupRow.h"

#include "account/players/PfUserDataClass.h"
#include "engine/canvas/Text.h"
#include "social/profile/LogoValues.h"
#include "social/profile/PictureLists.h"
#include "social/rows/ProfilePicture.h"
#include "social/rows/ShownScore.h"

namespace game {

ENGINE_COMPONENT(TeamBattleLeaderboardGroupRow);

namespace {

LogoValues RandomLogo() {
  return {.ProfileIndex = QzScriptableObject::Get<ProfileList>()->GetRandomProfile(),
          .BackgroundIndex = QzScriptableObject::Get<ProfileBackgroundList>()->GetRandomBackground(),
          .FrameIndex = QzScriptableObject::Get<ProfileFrameList>()->GetRandomFrame()};
}

}  // namespace

void TeamBattleLeaderboardGroupRow::SetData(const GroupEntryInfo& data, int dataIndex,
                                            Selected cellViewSelected) {
  selectedPlayer = std::move(cellViewSelected);
  DataIndex = dataIndex;
  _data = data;

  const online::EntityLeaderboardRow& entry = data.entry;
  const std::optional<ClanData>& ownTeam = *PfUserDataClass::ClanData;
  const bool isOwn = ownTeam && ownTeam->clanId == entry.entity.id;
  ShowPlace(entry.rank, isOwn);
  textScore->SetText(ShownScore(entry));
  textDisplayName->SetText(entry.displayName);

  std::optional<LogoValues> logo = LogoValues::FromMetadata(entry.metadata);
  // The logo in the entry's metadata comes first, then the known logo of the player's own team,
  // and a random one for other teams. Reading ownTeam here relies on isOwn, which is true only
  // when there is a team.
  if (!logo) logo = isOwn ? LogoValues::Of(*ownTeam) : RandomLogo();
  profilePicture->ShowTeam(logo->BackgroundIndex, logo->FrameIndex, logo->ProfileIndex);
}

void TeamBattleLeaderboardGroupRow::OnSelected() {
  // Calls a copy, because the delegate may refill this row and so replace selectedPlayer while it
  // is still running.
  if (const Selected tell = selectedPlayer) tell(*this);
}

}  // namespace game
