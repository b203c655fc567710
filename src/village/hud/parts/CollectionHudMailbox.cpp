#include "village/hud/parts/CollectionHudMailbox.h"

#include "engine/base/PerRun.h"
#include "foundation/objects/Listen.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "social/mailbox/MailboxPopup.h"
#include "ui/popups/HudPopups.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudFriends.h"
#include "village/hud/parts/CollectionHudLives.h"

namespace game {

ENGINE_COMPONENT(CollectionHudMailbox);

namespace {

engine::PerRun<Inbox> s_inbox;

}  // namespace

void CollectionHudMailbox::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_mailboxBadgeObject", m_mailboxBadgeObject);
  f("m_mailboxBadgeText", m_mailboxBadgeText);
}

void CollectionHudMailbox::OnStart() {
  if (VuvavedSaveService::Record()) InitializeInbox();
}

Inbox& CollectionHudMailbox::SharedInbox() {
  return *s_inbox;
}

void CollectionHudMailbox::InitializeInbox() {
  UpdateMailboxBadge();
  s_inbox->FetchMessages([self = engine::Ref(this)] {
    *MailboxPopup::HeartsInMailbox = s_inbox->CountListedLives();
    if (!self) return;
    self->UpdateMailboxBadge();
    if (self->popup_) self->popup_->Refresh();
  });
}

void CollectionHudMailbox::UpdateMailboxBadge() {
  const std::size_t unread = s_inbox->GetUnreadMessages().size();
  SetShown(m_mailboxBadgeObject, unread > 0);
  SetLabel(m_mailboxBadgeText, std::to_string(unread));
}

void CollectionHudMailbox::OpenMailboxPopup() {
  auto* popup = GetPopup<MailboxPopup>("MailboxPopup");
  if (!popup) return;
  popup_ = popup;
  popup->Init(*s_inbox, VuvavedSaveService::Record()->earnedFacebookIncent);
  ListenTo(*popup, true);
  InitializeInbox();
  OpenPopup(popup);
  Analytics::Basic_Event("collection_inboxOpened");
}

void CollectionHudMailbox::ListenTo(MailboxPopup& popup, bool on) {
  Listen(on, popup.CloseEvent, this, &Self::CloseMailboxPopup);
  Listen(on, popup.SendLivesClicked, this, &Self::OnMailboxPopupSendLivesClicked);
  Listen(on, popup.FacebookClickEvent, this, &Self::ConnectFromActivePopup);
  Listen(on, popup.MailItemAcceptClickEvent, this, &Self::OnMailboxItemAcceptClicked);
}

void CollectionHudMailbox::CloseMailboxPopup() {
  auto* popup = GetPopup<MailboxPopup>("MailboxPopup");
  ListenTo(*popup, false);
  HidePopup(popup);
  for (const Inbox::InboxMessage& message : s_inbox->GetMessages()) s_inbox->MarkMessageAsRead(message.id);
  UpdateMailboxBadge();
  Analytics::Basic_Event("collection_inboxClosed");
}

void CollectionHudMailbox::OnMailboxPopupSendLivesClicked() {
  CloseMailboxPopup();
  Hub().lives->OpenSendLivesPopup();
}

void CollectionHudMailbox::ConnectFromActivePopup() {
  Hub().friends->ConnectFromActivePopup();
}

void CollectionHudMailbox::OnMailboxItemAcceptClicked(MailItem& item) {
  if (Hub().m_heartService->HeartsRemaining() >= Hub().m_heartService->MaxHearts()) return;
  item.SetInteractable(false);
  // By its message, since the rows may be made anew before the answer comes.
  s_inbox->ClaimLife(item.mailId, [self = engine::Ref(this), id = item.mailId,
                                   sender = item.friendUserId](Inbox::Claim claim) {
    if (self) self->OnLifeClaimed(id, sender, claim);
  });
}

void CollectionHudMailbox::OnLifeClaimed(const std::string& mailId, const std::string& senderId,
                                         Inbox::Claim claim) {
  MailItem* item = popup_ ? popup_->FindMailItem(mailId) : nullptr;
  if (item) item->SetInteractable(true);
  if (claim == Inbox::Claim::Unanswered) return NetworkServiceErrorHandler::CallGenericNoInternetEvent();
  const bool isGranted = claim == Inbox::Claim::Granted;
  // The last one may have grown meanwhile; then this one waits on.
  if (isGranted && Hub().m_heartService->HeartsRemaining() >= Hub().m_heartService->MaxHearts()) return;
  if (isGranted) AddLifeFrom(mailId, senderId);
  --*MailboxPopup::HeartsInMailbox;
  if (item) popup_->RemoveMailItem(*item);
}

void CollectionHudMailbox::AddLifeFrom(const std::string& mailId, const std::string& senderId) {
  Hub().m_heartService->AddHeart();
  VuvavedSaveService::Record()->recentHeartsRecieved[senderId] =
      engine::DateTime::UtcNow() + engine::TimeSpan::FromDays(1);
  // Before the record is saved, so that the disk never has the life and the message.
  s_inbox->DeleteMessage(mailId);
  VuvavedSaveService::Instance()->Save(false);
  Analytics::Lives_Event(LifeEffector::RECEIVED, -1);
}

}  // namespace game
