#include "social/friends/FriendRequestRow.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "foundation/services/ServiceLocator.h"
#include "social/friends/FriendPortraits.h"
#include "social/friends/IFriendService.h"
#include "social/players/PfUserDataClass.h"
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
  SetInteractable(false);
  Friends().AcceptFriend(sender_.ProfileID,
                         [row = engine::Ref(this), sender = sender_](const AcceptFriendResult& result) {
                           if (result.IsSuccess) PfUserDataClass::CacheAcceptedFriend(sender);
                           if (row) row->HandleAnswer(result);
                         });
}

void FriendRequestRow::Decline() {
  SetInteractable(false);
  Friends().DeclineFriendRequest(sender_.ProfileID,
                                 [row = engine::Ref(this)](const RemoveFriendResult& result) {
                                   if (row) row->HandleAnswer(result);
                                 });
}

void FriendRequestRow::SetInteractable(bool interactable) {
  acceptButton->SetInteractable(interactable);
  declineButton->SetInteractable(interactable);
}

// A request that is refused has been withdrawn, or answered on another device.
void FriendRequestRow::HandleAnswer(const FriendActionResult& result) {
  if (result.IsSuccess || result.Error.IsRefusal()) return onAnswered_();
  SetInteractable(true);
  NetworkServiceErrorHandler::CallGenericNoInternetEvent();
}

}  // namespace game
