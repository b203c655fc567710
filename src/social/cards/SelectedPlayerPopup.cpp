#include "social/cards/SelectedPlayerPopup.h"

#include <algorithm>

#include "engine/canvas/Button.h"
#include "foundation/services/ServiceLocator.h"
#include "playerdata/backend/PfProfile.h"
#include "playerdata/backend/RemoteConfigController.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "social/friends/IFriendService.h"
#include "social/players/PfUserDataClass.h"
#include "social/players/SentRequests.h"
#include "social/rows/ProfilePicture.h"
#include "social/rows/ShownName.h"
#include "social/teampane/TeamPaneView.h"
#include "social/teams/IGroupService.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

using engine::Ref;

ENGINE_COMPONENT(SelectedPlayerPopup);

namespace {

constexpr char kFriendRequestsFile[] = "FriendRequests";
using FriendRequests = std::vector<FriendRequestFileData>;

FriendRequests SentFriendRequests() {
  return VuvavedSaveService::Instance()
      ->LoadFromCache<FriendRequests>(kFriendRequestsFile)
      .value_or(FriendRequests());
}

void SaveRequestToLocal(const std::string& friendId) {
  FriendRequests requests = SentFriendRequests();
  requests.push_back({friendId});
  VuvavedSaveService::Instance()->SaveToCache(kFriendRequestsFile, requests, false);
}

// In the cached list of the player's team; null for anybody else.
ClanMember* FindMember(const std::string& playerId) {
  if (!*PfUserDataClass::ClanMembers) return nullptr;
  auto& members = **PfUserDataClass::ClanMembers;
  const auto found = std::ranges::find(members, playerId, &ClanMember::playerId);
  return found == members.end() ? nullptr : &*found;
}

void EndWait(bool isSuccess) {
  isSuccess ? TeamPaneView::ShowLoadingIcon(false) : TeamPaneView::ShowNoInternet();
}

}  // namespace

void SelectedPlayerPopup::Fields(engine::Fields& f) {
  SocialWindow::Fields(f);
  f("playerName", playerName);
  f("playerScore", playerScore);
  f("playerRank", playerRank);
  f("playerID", playerID);
  f("picture", picture);
  f("sendFriendRequestButton", sendFriendRequestButton);
  f("sendLivesButton", sendLivesButton);
  f("increaseRoleButton", increaseRoleButton);
  f("decreaseRoleButton", decreaseRoleButton);
  f("blockPlayerButton", blockPlayerButton);
  f("kickButton", kickButton);
}

void SelectedPlayerPopup::Methods(engine::Methods& m) {
  SocialWindow::Methods(m);
  m("SendFriendRequest", &SelectedPlayerPopup::SendFriendRequest);
  m("Promote", &SelectedPlayerPopup::Promote);
  m("Demote", &SelectedPlayerPopup::Demote);
  m("Kick", &SelectedPlayerPopup::Kick);
}

void SelectedPlayerPopup::Setup(const PlayerLeaderboardEntry& entry) {
  entry_ = entry;
  playerName->SetText(ShownName(entry.playerName));
  playerScore->SetText(std::to_string(entry.score));
  playerRank->SetText(std::to_string(entry.rank));
  playerID->SetText(entry.playerID);
  picture->ShowPlayer(entry.backgroundIndex, entry.frameIndex, entry.avatarIndex);
  CheckFriendRequestButton();
  CheckClanMemberButtons();
  SetShown(sendLivesButton, false);
  SetShown(blockPlayerButton, false);
  Show();
}

void SelectedPlayerPopup::Hide() {
  SlideOut();
  OnPopupClosed();
}

void SelectedPlayerPopup::ResetData() {
  entry_ = {};
  for (const auto& text : {playerName, playerScore, playerRank, playerID}) text->SetText({});
  picture->Clear();
}

void SelectedPlayerPopup::SlideOut() {
  entry_ = {};
  SocialWindow::Hide();
}

// --- friends ---

void SelectedPlayerPopup::CheckFriendRequestButton() {
  const std::string& id = entry_.playerID;
  const bool isOffered = RemoteConfigController::GetConfigDataFromBool("EnableFriendSystem") &&
                         !entry_.isFromFriendView && !id.empty() &&
                         id != PfModule::Get<PfProfile>().PlayerID && !PfUserDataClass::IsAcceptedFriend(id);
  SetShown(sendFriendRequestButton, isOffered);
  if (!isOffered) return;
  sendFriendRequestButton->SetInteractable(
      std::ranges::count(SentFriendRequests(), id, &FriendRequestFileData::FriendId) == 0);
}

void SelectedPlayerPopup::SendFriendRequest() {
  sendFriendRequestButton->SetInteractable(false);
  ServiceLocator::Instance().GetService<IFriendService>().SendFriendRequest(
      entry_.playerID, [card = Ref(this), id = entry_.playerID](const auto& result) {
        if (result.IsSuccess) return SaveRequestToLocal(id);
        if (!card || card->entry_.playerID != id) return;
        card->sendFriendRequestButton->SetInteractable(true);
        NetworkServiceErrorHandler::CallGenericNoInternetEvent();
      });
}

// --- the player's team ---

void SelectedPlayerPopup::CheckClanMemberButtons() {
  const ClanRole own = PfUserDataClass::GetPlayerRole();
  const ClanRole other = entry_.role;
  const bool isMate = entry_.isFromClanView;
  SetShown(increaseRoleButton, isMate && own > ClanRole::Member && other == ClanRole::Member);
  SetShown(decreaseRoleButton, isMate && own == ClanRole::Owner && other == ClanRole::Admin);
  SetShown(kickButton, isMate && other < own);
  kickButton->SetInteractable(true);
}

void SelectedPlayerPopup::UpdatePlayerRole(ClanRole role) {
  if (!PfUserDataClass::HasClan()) return Hide();
  const std::string id = entry_.playerID;
  SlideOut();
  TeamPaneView::ShowLoadingIcon(true);
  ServiceLocator::Instance().GetService<IGroupService>().UpdateMemberRole(
      (*PfUserDataClass::ClanData)->clanId, id, static_cast<int>(role),
      [card = Ref(this), id, role](const UpdateRoleResult& result) {
        EndWait(result.IsSuccess);
        ClanMember* member = FindMember(id);
        if (member && result.IsSuccess) member->playerRole = static_cast<int>(role);
        if (card) card->OnPopupClosed();
      });
}

void SelectedPlayerPopup::Kick() {
  const ClanMember* member = FindMember(entry_.playerID);
  if (!member || !PfUserDataClass::HasClan()) return Hide();
  const std::string id = member->playerId, entityId = member->entityID;
  kickButton->SetInteractable(false);
  TeamPaneView::ShowLoadingIcon(true);
  ServiceLocator::Instance().GetService<IGroupService>().KickPlayerFromClan(
      (*PfUserDataClass::ClanData)->clanId, entityId, id, [card = Ref(this), id](bool isOut) {
        EndWait(isOut);
        if (isOut && *PfUserDataClass::ClanMembers)
          std::erase_if(**PfUserDataClass::ClanMembers,
                        [&id](const ClanMember& listed) { return listed.playerId == id; });
        if (!card) return;
        // It may show somebody else by now.
        if (card->entry_.playerID == id) card->SlideOut();
        card->OnPopupClosed();
      });
}

}  // namespace game
