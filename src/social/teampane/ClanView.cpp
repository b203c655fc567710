/*
 * Shows the team's stored record, then reads its members and brings the stored total of levels
 * into line with them. SetClanData paints the record and calls RefreshMembers; ReadMembers fetches
 * the list, SetMembers ranks it into _data, and CheckGroupLevel compares the sum of levels with
 * the stored one. The record and the member list belong to PfUserDataClass, while _data is the
 * view's own list for the rows. The player can leave the team during any wait, so the code asks
 * again whether there is still a team before it touches Team().
 */
#include "social/teampane/ClanView.h"

#include <algorithm>

#include "account/backend/PfConstants.h"
#include "account/players/PfUserDataClass.h"
#include "account/statistics/PfProgressions.h"
#include "account/statistics/PlayfabUtils.h"
#include "account/teams/IGroupService.h"
#include "account/teams/PfClan.h"
#include "engine/canvas/Button.h"
#include "engine/data/Format.h"
#include "foundation/services/ServiceLocator.h"
#include "foundation/texts/Localization.h"
#include "online/codec/PayloadCodec.h"
#include "social/cards/PopupViewer.h"
#include "social/cards/SelectedPlayerPopup.h"
#include "social/rows/MemberRow.h"
#include "social/rows/ProfilePicture.h"
#include "social/teampane/EditView.h"
#include "social/teampane/TeamPaneView.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "ui/screens/AnswerOf.h"
#include "ui/screens/ScrollController.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(ClanView);

namespace {

using User = PfUserDataClass;

IGroupService& Groups() {
  return ServiceLocator::Instance().GetService<IGroupService>();
}

// Needs HasClan to hold. The reference ends when the record is emptied or emplaced anew, so don't
// keep it across a co_await.
ClanData& Team() {
  return **User::ClanData;
}

// An answer may come after the player has left the team.
bool IsStillIn(const std::string& clanId) {
  return User::HasClan() && Team().clanId == clanId;
}

MemberInfo InfoOf(const ClanMember& member) {
  MemberInfo info;
  // Ranks count from 1 and rows from 0, so rank 1 is row 0. The rank has to be set before this is
  // called, as SetMembers does.
  info.index = member.playerRank - 1;
  info.member = member;
  info.entry = {.playerID = member.playerId,
                .playerName = member.displayName,
                .clanName = Team().clanName,
                .score = member.playerScore,
                .rank = member.playerRank,
                .role = member.Role(),
                .backgroundIndex = member.backgroundIndex,
                .frameIndex = member.frameIndex,
                .avatarIndex = member.profileIndex,
                .isPlayer = member.playerId == User::PlayerId(),
                .isFromClanView = true};
  return info;
}

// No value means that no level is stored, which CheckGroupLevel must tell apart from a stored 0:
// to the latter it adds the whole total, for the former it does nothing.
std::optional<int> GroupLevelOf(const GetStatisticsResult& read) {
  const auto found = read.Statistics.find(PfConstants::GroupLevelScoreKey);
  if (found == read.Statistics.end() || found->second.scores.empty()) return std::nullopt;
  return engine::ParseInt(found->second.scores.front());
}

}  // namespace

void ClanView::Fields(engine::Fields& f) {
  ListContainer::Fields(f);
  f("logo", logo);
  f("clanNameText", clanNameText);
  f("clanIdText", clanIdText);
  f("clanDescriptionText", clanDescriptionText);
  f("clanMemberCountText", clanMemberCountText);
  f("clanScoreText", clanScoreText);
  f("clanLevelScoreText", clanLevelScoreText);
  f("clanRequiredLevelText", clanRequiredLevelText);
  f("clanTypeText", clanTypeText);
  f("editButton", editButton);
  f("leaveButton", leaveButton);
  f("cellViewPrefab", cellViewPrefab);
}

void ClanView::Initialize(UIStateManager& service) {
  ListContainer::Initialize(service);
  View = this;
  editButton->Clicked.Add(this, &ClanView::EditClan);
  leaveButton->Clicked.Add(this, [this] { LeaveClan(); });
  scroller->Object().Get<ScrollController>()->onReload.Add(this, &ClanView::RefreshMembers);
}

void ClanView::OnShow() {
  ListContainer::OnShow();
  scroller->Reload();
  InitializeView();
}

// --- the team ---

void ClanView::SetClanData() {
  if (!User::HasClan()) return;
  const ClanData& team = Team();
  // Remembers the new id and compares the old one in a single step. Only another team empties the
  // rows; for the same team they stay visible during the reading. The edit button stays hidden
  // until SetMembers knows the player's role.
  if (std::exchange(shownClanId_, team.clanId) != team.clanId) {
    _data.clear();
    SetShown(editButton, false);
    scroller->Reload();
  }
  clanNameText->SetText(team.clanName);
  clanIdText->SetText(team.clanId);
  clanDescriptionText->SetText(team.clanDescription);
  // A first figure from the record, which SetMembers replaces with the number of members it has
  // read.
  ShowMemberCount(team.clanMemberCount);
  clanScoreText->SetText(Localization::ConvertInt(team.clanScore));
  SetLabel(clanLevelScoreText, Localization::ConvertInt(team.clanLevelScore));
  clanRequiredLevelText->SetText(std::to_string(team.playerMinimumLevel));
  clanTypeText->SetText(Localization::GetText(team.isOpen ? "Public_text" : "Private_text"));
  logo->ShowTeam(team.clanBackground, team.clanFrame, team.clanIcon);
  RefreshMembers();
}

void ClanView::ShowMemberCount(int count) {
  clanMemberCountText->SetText(engine::Format("{0}/{1}", count, PfConstants::MaxClanMembersAllowed));
}

void ClanView::EditClan() {
  ShowView(EditView::View);
}

engine::Task<> ClanView::LeaveClan() {
  if (NewPopupService::Instance()->IsTransitioning()) co_return;  // A second tap.
  // HasClan is asked after the popup, since the team may be gone by the time the player confirms,
  // and Team() below needs it.
  if (!co_await IsConfirmed("LeaveTeamPopup") || !User::HasClan()) co_return;
  TeamPaneView::ShowLoadingIcon(true);
  Groups().LeaveClan(Team().clanId, [](const LeaveClanResult& result) {
    result.IsSuccess ? TeamPaneView::BeginAnew() : TeamPaneView::ShowFailure(result.Error);
  });
}

// --- its members ---

void ClanView::RefreshMembers() {
  if (User::HasClan()) ReadMembers(Team().clanId);
}

// The id is taken by value, so the coroutine keeps its own copy. A reference into the record could
// dangle after a wait.
engine::Task<> ClanView::ReadMembers(std::string clanId) {
  TeamPaneView::ShowLoadingIcon(true);
  const auto read =
      co_await AnswerOf<GetClanMembershipsResult>([&](auto done) { Groups().GetClanMembers(clanId, done); });
  if (!read.IsSuccess) co_return TeamPaneView::ShowNoInternet();
  TeamPaneView::ShowLoadingIcon(false);
  if (!IsStillIn(clanId)) co_return;
  // The stored record may still name a team that the player no longer belongs to; the list just
  // read decides.
  const bool isMember = std::ranges::count(read.Members, User::PlayerId(), &ClanMember::playerId) > 0;
  if (!isMember) co_return TeamPaneView::BeginAnew();
  SetMembers(read.Members);
  scroller->Refresh();
  SetShown(emptyNote, _data.empty());
  // Two checks at a time would both add the difference.
  if (!_data.empty() && !isCheckingLevel_) CheckGroupLevel(clanId);
}

void ClanView::SetMembers(std::vector<ClanMember> read) {
  std::vector<ClanMember>& members = User::ClanMembers->emplace(std::move(read));
  User::UpdateOwnRow();
  // Used before the sort, which moves the records about: a pointer into the list could then stand
  // for another member.
  if (const ClanMember* own = PfClan::GetClanMember(User::PlayerId())) {
    SetShown(editButton, own->Role() != ClanRole::Member);
    // Another player may have changed it, and the requests board goes by it.
    User::UpdateStatistic(PfConstants::PlayerRoleMemberKey, own->playerRole);
  }
  // Highest score first, and equal scores keep the order in which they were read. Scores of 40, 70
  // and 40 become 70, 40, 40 with the ranks 1, 2 and 3, so a tie still gives different ranks.
  std::ranges::stable_sort(members, std::greater(), &ClanMember::playerScore);
  _data.clear();
  for (ClanMember& member : members) {
    // Written to the shared list as well, and before InfoOf, which derives the row's index and
    // entry from it.
    member.playerRank = static_cast<int>(_data.size()) + 1;
    _data.push_back(InfoOf(member));
  }
  ShowMemberCount(static_cast<int>(members.size()));
}

// Corrects the stored level by its difference from the sum over the members. With levels of 120,
// 80 and 45 the total is 245; if 230 is stored, 15 is added, and if 260 is stored, -15.
engine::Task<> ClanView::CheckGroupLevel(std::string clanId) {
  int total = 0;
  // Summed before the first wait, because another reading may refill _data during it.
  for (const MemberInfo& info : _data) total += info.member.playerLevel;
  const online::EntityKey entity{clanId, PfConstants::ClanEntityType};
  PfProgressions& scores = PfModule::Get<PfProgressions>();

  // There is no wait between the test in ReadMembers and this line, so no second check can slip
  // in.
  isCheckingLevel_ = true;
  const auto read =
      co_await AnswerOf<GetStatisticsResult>([&](auto done) { scores.GetStatistics(entity, done); });
  if (read.IsSuccess && IsStillIn(clanId)) {
    Team().clanScore = read.ScoreOf(PfConstants::PlayerGroupScoreKey);
    SetLabel(clanScoreText, Localization::ConvertInt(Team().clanScore));
  }
  const std::optional<int> stored = GroupLevelOf(read);
  if (stored && IsStillIn(clanId)) {
    // Must precede the sending of the record below, which takes the new total from here.
    Team().clanLevelScore = total;
    SetLabel(clanLevelScoreText, Localization::ConvertInt(total));
  }
  if (stored && stored != total && IsStillIn(clanId)) {
    PfModule::Get<PfClan>().SetOrUpdateClanData(clanId, online::PlayFabDataModule::PrepareSaveData(Team()),
                                                {});
    co_await UpdateClanGroupLevel(clanId, total - *stored);
  }
  // Cleared only after the addition has been answered. A check begun earlier might still read 230
  // and add the 15 again, which would make 260.
  isCheckingLevel_ = false;
}

// The back-end adds the score to what it has.
engine::Task<> ClanView::UpdateClanGroupLevel(std::string clanId, int scoreToSet) {
  const std::string logo = PlayfabUtils::ToJson(User::GetClanMetadataDictionary());
  // The answer isn't looked at: if the addition failed, the stored level still differs, and the
  // check after a later reading tries again.
  co_await AnswerOf<bool>(
      [&](auto done) { PfModule::Get<PfProgressions>().AddToGroupLevel(clanId, scoreToSet, logo, done); });
}

engine::GameObject& ClanView::CellFor(engine::RecyclingList&, int index) {
  auto& row = TakeRow<MemberRow>(cellViewPrefab, index);
  row.SetData(_data[static_cast<std::size_t>(index)], index,
              [this](MemberRow& tapped) { CellViewSelected(tapped); });
  return row.Object();
}

void ClanView::CellViewSelected(MemberRow& row) {
  SelectOnly(_data, row.DataIndex);
  _selectedMember =
      PopupViewer::ShowSelectedPlayerPopup(_data[static_cast<std::size_t>(row.DataIndex)].entry);
  // Tapping again may bring the same popup. AddIfNew keeps it to one handler; a second would run
  // HandlePopupClosed when _selectedMember is already null.
  if (_selectedMember) _selectedMember->OnPopupClosed.AddIfNew(this, &ClanView::HandlePopupClosed);
}

void ClanView::HandlePopupClosed() {
  // Lets go of the popup and the handler together, so that a later closing of it, opened from
  // another pane, doesn't arrive here.
  std::exchange(_selectedMember, nullptr)->OnPopupClosed.Remove(this, &ClanView::HandlePopupClosed);
  RefreshMembers();
}

}  // namespace game
