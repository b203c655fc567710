/*
 * Owns the run's inbox, shows it in the popup, and takes a life from the tap to the saved record.
 * TakeLife sends the claim, OnLifeClaimed sorts out the answer, and AddLifeFrom books a granted
 * life. An answer may come when the popup or this object is gone, so callbacks hold a Ref and look
 * the row up by message id.
 */
#include "social/mailbox/Mailbox.h"

#include "engine/base/PerRun.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "social/mailbox/MailboxPopup.h"
#include "ui/popups/HudPopups.h"
#include "ui/popups/NetworkServiceErrorHandler.h"

namespace game {

namespace {

engine::PerRun<Inbox> s_inbox;

}  // namespace

Inbox& Mailbox::SharedInbox() {
  return *s_inbox;
}

// With a maximum of 5, 4 lives leave room and 5 don't.
bool Mailbox::HasRoomForALife() {
  const HeartService& lives = HeartService::Any();
  return lives.HeartsRemaining() < lives.MaxHearts();
}

void Mailbox::Read() {
  s_inbox->FetchMessages([self = engine::Ref(this)] {
    *MailboxPopup::HeartsInMailbox = s_inbox->CountListedLives();
    // The count above belongs to the run, so it is updated even when this object is gone.
    if (!self) return;
    self->Changed();
    if (self->popup_) self->popup_->Refresh();
  });
}

engine::Routine Mailbox::Show() {
  auto* popup = GetPopup<MailboxPopup>("MailboxPopup");
  if (!popup) co_return;
  popup_ = popup;
  popup->Init(*s_inbox, VuvavedSaveService::Record()->earnedFacebookIncent);
  // AddIfNew keeps a popup that is shown a second time from calling the same handler twice.
  popup->MailItemAcceptClickEvent.AddIfNew(this, &Mailbox::TakeLife);
  popup->FacebookClickEvent.AddIfNew(this, &Mailbox::Connect);
  popup->SendLivesClicked.AddIfNew(popup, &MailboxPopup::DispatchCloseEvent);
  // The click that asks for sending also closes the popup, so it has to be remembered until after
  // the wait below.
  const Latch wantsToSend(popup->SendLivesClicked);
  // Started before the popup is shown, so that its intro finds the reading under way and doesn't
  // claim that there are no messages.
  Read();
  co_await ShowUntilClosed(popup);
  // Marked after closing, so the badges stay while the player looks. This includes lives that the
  // list leaves out.
  for (const Inbox::InboxMessage& message : s_inbox->GetMessages()) s_inbox->MarkMessageAsRead(message.id);
  Changed();
  if (wantsToSend) co_await ShowUntilClosed(GetPopup<ClosePopup>("SendLivesPopup"));
}

void Mailbox::TakeLife(MailItem& item) {
  if (!HasRoomForALife()) return;
  item.SetInteractable(false);
  // By its message, since the rows may be made anew before the answer comes.
  s_inbox->ClaimLife(item.mailId, [self = engine::Ref(this), id = item.mailId,
                                   sender = item.friendUserId](Inbox::Claim claim) {
    if (self) self->OnLifeClaimed(id, sender, claim);
  });
}

void Mailbox::OnLifeClaimed(const std::string& mailId, const std::string& senderId, Inbox::Claim claim) {
  MailItem* item = popup_ ? popup_->FindMailItem(mailId) : nullptr;
  if (item) item->SetInteractable(true);
  if (claim == Inbox::Claim::Unanswered) return NetworkServiceErrorHandler::CallGenericNoInternetEvent();
  const bool isGranted = claim == Inbox::Claim::Granted;
  // The last one may have grown meanwhile; then this one waits on.
  if (isGranted && !HasRoomForALife()) return;
  if (isGranted) AddLifeFrom(mailId, senderId);
  // Reached for a granted life and for one taken elsewhere, since both leave the mailbox.
  --*MailboxPopup::HeartsInMailbox;
  if (item) popup_->RemoveMailItem(*item);
}

void Mailbox::AddLifeFrom(const std::string& mailId, const std::string& senderId) {
  HeartService::Any().AddHeart();
  VuvavedSaveService::Record()->recentHeartsRecieved[senderId] =
      engine::DateTime::UtcNow() + engine::TimeSpan::FromDays(1);
  // Before the record is saved, so that the disk never has the life and the message.
  s_inbox->DeleteMessage(mailId);
  VuvavedSaveService::Instance()->Save(false);
  Analytics::Lives_Event(LifeEffector::RECEIVED, -1);
}

}  // namespace game
