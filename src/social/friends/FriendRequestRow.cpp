/*
 * Shows one friend request and sends the player's answer to it. SetData keeps the sender and the
 * call-back, and Accept or Decline then calls the friend service. Both pass on what EndOfAnswer
 * builds: it locks the two buttons at once and, when the result comes, either reports the request
 * as answered or unlocks the row for another try.
 */
#include "social/friends/FriendRequestRow.h"

#include "account/friends/IFriendService.h"
#include "account/players/PfUserDataClass.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "foundation/services/ServiceLocator.h"
#include "social/friends/FriendPortraits.h"
#include "social/rows/ShownName.h"
#include "ui/popups/NetworkServiceErrorHandler.h"

namespace game {

ENGINE_COMPONENT(FriendRequestRow);

namespace {

IFriendService& Friends() {
  return ServiceLocator::Instance().GetService<IFriendService>();
}

}  // namespace

void FriendRequestRow::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("playerName", playerName);
  f("acceptButton", acceptButton);
  f("declineButton", declineButton);
}

void FriendRequestRow::OnCreate() {
  acceptButton->Clicked.Add(this, &FriendRequestRow::Accept);
  declineButton->Clicked.Add(this, &FriendRequestRow::Decline);
}

void FriendRequestRow::SetData(const PfFriendInfo& sender, std::function<void()> onAnswered) {
  sender_ = sender;
  onAnswered_ = std::move(onAnswered);
  playerName->SetText(ShownName(sender.DisplayName));
  FriendPortraits::Show(Object(), sender.ProfileID);
}

void FriendRequestRow::Accept() {
  // The captures are made before the call goes out, so the buttons are already locked by then. The
  // sender is copied because the row may be gone when the answer comes.
  Friends().AcceptFriend(sender_.ProfileID,
                         [end = EndOfAnswer(), sender = sender_](const AcceptFriendResult& result) {
                           // The new friend is cached before the call-back runs, so that whatever
                           // it rebuilds can already count them. A refused request ends the same
                           // way but adds nobody.
                           if (result.IsSuccess) PfUserDataClass::CacheAcceptedFriend(sender);
                           end(result);
                         });
}

void FriendRequestRow::Decline() {
  Friends().DeclineFriendRequest(sender_.ProfileID, EndOfAnswer());
}

void FriendRequestRow::SetInteractable(bool interactable) {
  acceptButton->SetInteractable(interactable);
  declineButton->SetInteractable(interactable);
}

// The answer to another request makes the rows anew, and the player may leave: the word that this one was lost
// must come all the same.
std::function<void(const FriendActionResult&)> FriendRequestRow::EndOfAnswer() {
  SetInteractable(false);
  // The call-back is held as a copy and runs without the row; only the row itself has to be
  // tested.
  return [row = engine::Ref(this), done = onAnswered_](const FriendActionResult& result) {
    // A request that is refused has been withdrawn, or answered on another device.
    if (result.IsSuccess || result.Error.IsRefusal()) return done();
    // Any other failure leaves the request open, so it can be answered again.
    if (row) row->SetInteractable(true);
    NetworkServiceErrorHandler::CallGenericNoInternetEvent();
  };
}

}  // namespace game
