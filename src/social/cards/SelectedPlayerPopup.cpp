/*
 * Fills and runs the card of one player. Setup copies the leaderboard entry into entry_, and the
 * buttons are offered or hidden from that copy, the remote config and the player's own role.
 * Requests to the friend and group services answer through callbacks that hold a Ref to the card,
 * as it may be gone or show somebody else by then. Closing goes through SlideOut, which drops
 * entry_; OnPopupClosed is raised apart from it, so that a change of role can hold it back until
 * the answer.
 */
#include "social/cards/SelectedPlayerPopup.h"

#include "account/backend/PfProfile.h"
#include "account/backend/RemoteConfigController.h"
#include "account/friends/IFriendService.h"
#include "account/players/PfUserDataClass.h"
#include "account/players/SentRequests.h"
#include "account/teams/IGroupService.h"
#include "account/teams/PfClan.h"
#include "engine/canvas/Button.h"
#include "foundation/services/ServiceLocator.h"
#include "foundation/texts/Localization.h"
#include "social/rows/ProfilePicture.h"
#include "social/rows/ShownName.h"
#include "social/teampane/TeamPaneView.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/texts/UITextLocalizer.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

using engine::Ref;

ENGINE_COMPONENT(SelectedPlayerPopup);

namespace {

IFriendService& Friends() {
  return ServiceLocator::Instance().GetService<IFriendService>();
}

}  // namespace

void SelectedPlayerPopup::Fields(engine::Fields& f) {
  SocialWindow::Fields(f);
  f("playerName", playerName);
  f("playerScore", playerScore);
  f("scoreKey", scoreKey_);
  f("playerRank", playerRank);
  f("playerID", playerID);
  f("picture", picture);
  f("sendFriendRequestButton", sendFriendRequestButton);
  f("sendFriendRequestText", sendFriendRequestText_);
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

// It may be called again while the card is up. The checks below read entry_, not the parameter, so
// the copy has to come first.
void SelectedPlayerPopup::Setup(const PlayerLeaderboardEntry& entry, bool isWeekly) {
  entry_ = entry;
  playerName->SetText(ShownName(entry.playerName));
  playerScore->SetText(Localization::ConvertInt(entry.score));
  scoreKey_->SetId(isWeekly ? "Card_Score" : "RankingLevel_Text");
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

// SlideOut has dropped entry_ already. The texts and the picture wait for this call, which the
// base makes once the window is out of sight, so they don't go blank while it is still fading.
void SelectedPlayerPopup::ResetData() {
  entry_ = {};
  for (const auto& text : {playerName, playerScore, playerRank, playerID}) text->SetText({});
  picture->Clear();
}

void SelectedPlayerPopup::SlideOut() {
  // Makes the answer to a friendship reading still under way stale, so it can't change the button
  // of a closing card.
  ++readings_;
  // With the id gone, late answers to a friend request or a kick no longer match this card.
  entry_ = {};
  SocialWindow::Hide();
}

// --- friends ---

void SelectedPlayerPopup::CheckFriendRequestButton() {
  const std::string& id = entry_.playerID;
  // An empty id is refused because there would be nobody to ask, and the player's own id because
  // one can't befriend oneself.
  const bool isOffered = RemoteConfigController::GetConfigDataFromBool("EnableFriendSystem") &&
                         !entry_.isFromFriendView && !id.empty() &&
                         id != PfModule::Get<PfProfile>().PlayerID && !PfUserDataClass::IsAcceptedFriend(id);
  SetShown(sendFriendRequestButton, isOffered);
  if (!isOffered) return;
  // The local list gives the button a state at once; ReadFriendship then corrects it from the
  // service.
  ShowFriendRequest(kSentFriendRequests.Contains(id));
  ReadFriendship();
}

// The other may have answered meanwhile, or the player has asked on another device.
void SelectedPlayerPopup::ReadFriendship() {
  // Each reading takes a new number. If this one is 4 and the card closes or starts another,
  // readings_ is 5 and the answer to 4 is dropped. A failed answer leaves the button as the local
  // list had it.
  Friends().CheckFriendStatus(
      entry_.playerID, [card = Ref(this), id = entry_.playerID, reading = ++readings_](const auto& result) {
        if (!card || card->readings_ != reading || !result.IsSuccess) return;
        // Written for false as well as true, so a request that is no longer open stops counting as
        // sent.
        kSentFriendRequests.Set(id, result.IsAsked);
        card->ShowFriendRequest(result.IsAsked);
        SetShown(card->sendFriendRequestButton, !result.IsAccepted());
      });
}

void SelectedPlayerPopup::ShowFriendRequest(bool isSent) {
  sendFriendRequestButton->SetInteractable(!isSent);
  sendFriendRequestText_->SetId(isSent ? "Card_RequestSent" : "Card_AddFriend");
}

void SelectedPlayerPopup::SendFriendRequest() {
  ++readings_;  // What is being read is out of date.
  // Locked until the answer, so that a second tap can't send the request twice. A failure unlocks
  // it through ShowFriendRequest(false).
  sendFriendRequestButton->SetInteractable(false);
  Friends().SendFriendRequest(entry_.playerID, [card = Ref(this), id = entry_.playerID](const auto& result) {
    // Noted before the card is checked, since the request has been sent even if the card is gone
    // or shows another player.
    if (result.IsSuccess) kSentFriendRequests.Set(id, true);
    if (!card || card->entry_.playerID != id) return;
    card->ShowFriendRequest(result.IsSuccess);
    if (!result.IsSuccess) NetworkServiceErrorHandler::CallGenericNoInternetEvent();
  });
}

// --- the player's team ---

void SelectedPlayerPopup::CheckClanMemberButtons() {
  // The comparisons need ClanRole to rise with authority. An Admin who looks at a Member gets
  // promote and kick, but not demote, which is the Owner's alone. Equals get none of the three.
  const ClanRole own = PfUserDataClass::GetPlayerRole();
  const ClanRole other = entry_.role;
  const bool isMate = entry_.isFromClanView;
  SetShown(increaseRoleButton, isMate && own > ClanRole::Member && other == ClanRole::Member);
  SetShown(decreaseRoleButton, isMate && own == ClanRole::Owner && other == ClanRole::Admin);
  SetShown(kickButton, isMate && other < own);
  // Kick locks this button and doesn't unlock it again, so each Setup has to.
  kickButton->SetInteractable(true);
}

// Closes the card at once but raises OnPopupClosed only after the member's role has been updated,
// so that listeners find the new one.
void SelectedPlayerPopup::UpdatePlayerRole(ClanRole role) {
  if (!PfUserDataClass::HasClan()) return Hide();
  // A copy, because SlideOut empties entry_.
  const std::string id = entry_.playerID;
  SlideOut();
  TeamPaneView::ShowLoadingIcon(true);
  ServiceLocator::Instance().GetService<IGroupService>().UpdateMemberRole(
      (*PfUserDataClass::ClanData)->clanId, id, static_cast<int>(role),
      [card = Ref(this), id, role](const UpdateRoleResult& result) {
        result.IsSuccess ? TeamPaneView::ShowLoadingIcon(false) : TeamPaneView::ShowFailure(result.Error);
        // Looked up only now: the member list may have changed during the request, and a pointer
        // taken before it could dangle.
        ClanMember* member = PfClan::GetClanMember(id);
        if (member && result.IsSuccess) member->playerRole = static_cast<int>(role);
        if (card) card->OnPopupClosed();
      });
}

void SelectedPlayerPopup::Kick() {
  // The call needs the member's entityID, which is taken from the team's list. For a player who is
  // no longer in it the card just closes.
  const ClanMember* member = PfClan::GetClanMember(entry_.playerID);
  if (!member || !PfUserDataClass::HasClan()) return Hide();
  // Copied out of the list, since the member may be gone from it before the answer comes.
  const std::string id = member->playerId, entityId = member->entityID;
  kickButton->SetInteractable(false);
  TeamPaneView::ShowLoadingIcon(true);
  ServiceLocator::Instance().GetService<IGroupService>().KickPlayerFromClan(
      (*PfUserDataClass::ClanData)->clanId, entityId, id, [card = Ref(this), id](bool isOut) {
        isOut ? TeamPaneView::ShowLoadingIcon(false) : TeamPaneView::ShowNoInternet();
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
