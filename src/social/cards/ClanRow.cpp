/*
 * Shows one found team in a list row and can send the request to join it. SetData stores the team
 * and the callbacks, and a tap then hands the row to its selection callback. JoinClan, called from
 * outside, adds the player to an open team or asks a closed one, and reports the answer through
 * the callback. SetData has to run before either.
 */
#include "social/cards/ClanRow.h"

#include "account/backend/PfProfile.h"
#include "account/players/PfUserDataClass.h"
#include "account/teams/IGroupService.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "foundation/services/ServiceLocator.h"
#include "foundation/texts/Localization.h"
#include "social/rows/ListRecords.h"
#include "social/rows/ProfilePicture.h"
#include "social/teampane/TeamPaneView.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(ClanRow);

namespace {

// Describes the player as an ordinary member for joining an open team. The level serves as the
// score too: at level 12 both are 12.
ClanMember PlayerAsMember(const PfProfile& profile) {
  const int level = PfUserDataClass::GetPlayerLevel();
  const AvatarIndexes picture = PfUserDataClass::GetPlayerAvatarIndexes();
  return {.playerId = profile.PlayerID,
          .displayName = *PfUserDataClass::PlayerName,
          .playerRole = static_cast<int>(ClanRole::Member),
          .playerLevel = level,
          .playerScore = level,
          .backgroundIndex = picture.background,
          .frameIndex = picture.frame,
          .profileIndex = picture.profile};
}

}  // namespace

void ClanRow::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("ClanName", ClanName);
  f("ClanScore", ClanScore);
  f("ClanLevelScore", ClanLevelScore);
  f("ClanMemberCount", ClanMemberCount);
  f("logo", logo);
  f("JoinButton", JoinButton);
}

void ClanRow::OnCreate() {
  // The join button and the row as a whole do the same: they select, and neither joins by itself.
  JoinButton->Clicked.Add(this, &ClanRow::OnSelected);
  if (auto* whole = Object().Get<engine::Button>()) whole->Clicked.Add(this, &ClanRow::OnSelected);
}

void ClanRow::SetData(const ClanInfo& data, int dataIndex, SelectedClanDelegate cellViewSelectedClan,
                      OnJoinClanAttemptDelegate joinClanAttemptDelegate,
                      OnJoinClanDelegate joinClanDelegate) {
  // The row keeps a copy, since JoinClan needs the team long after this call. A second SetData
  // replaces the team and all callbacks, so a row can be used again for another team.
  team_ = data.clanData;
  DataIndex = dataIndex;
  selectedClan = std::move(cellViewSelectedClan);
  onJoinClanAttemptDelegate = std::move(joinClanAttemptDelegate);
  onJoinClanDelegate = std::move(joinClanDelegate);

  SetLabel(ClanName, team_.clanName);
  SetLabel(ClanScore, Localization::ConvertInt(team_.clanScore));
  SetLabel(ClanLevelScore, Localization::ConvertInt(team_.clanLevelScore));
  SetLabel(ClanMemberCount, team_.MemberCountText());
  logo->ShowTeam(team_.clanBackground, team_.clanFrame, team_.clanIcon);
}

void ClanRow::OnSelected() {
  // Passes the row itself, so that the receiver can read Team() and later call JoinClan().
  if (selectedClan) selectedClan(*this);
}

void ClanRow::JoinClan() {
  if (onJoinClanAttemptDelegate) onJoinClanAttemptDelegate();
  const ServiceLocator& services = ServiceLocator::Instance();
  // The attempt has been announced by now, so the loading icon is switched off here. The join
  // callback isn't called on this path.
  if (team_.clanId.empty() || !services.Contains<IGroupService>())
    return TeamPaneView::ShowLoadingIcon(false);

  // Captures copies and not the row, which may be destroyed or show another team when the answer
  // comes.
  auto onAnswer = [team = team_, onJoin = onJoinClanDelegate](const JoinClanResult& result) {
    // Only an open team takes the player in at once. A closed one has merely received a request,
    // so the player's own team stays as it was.
    if (result.IsSuccess && team.isOpen) *PfUserDataClass::ClanData = team;
    // Failures are reported as well. A request accepted for sending to a closed team gives true,
    // false and the team's id.
    if (onJoin) onJoin({result.IsSuccess, team.isOpen, team.clanId});
  };
  IGroupService& groups = services.GetService<IGroupService>();
  // A closed team needs only its id; the open path below also sends the player's entity and member
  // details, read at the moment of joining.
  if (!team_.isOpen) return groups.JoinClanRequest(team_.clanId, onAnswer);
  const PfProfile& profile = PfModule::Get<PfProfile>();
  groups.AddUserToClan(team_.clanId, profile.EntityID, PlayerAsMember(profile), onAnswer);
}

}  // namespace game
