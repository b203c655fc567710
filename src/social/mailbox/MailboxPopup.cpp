/*
 * Shows the inbox as rows, or tells why there are none. Init has to come before the popup is
 * shown. The intro starts without rows, its end builds them from the inbox, Refresh rebuilds them
 * when a later reading has changed the list, and the outro destroys them. A tap on a life is
 * passed to the opener, which claims it and later calls RemoveMailItem.
 */
#include "social/mailbox/MailboxPopup.h"

#include <algorithm>

#include "engine/canvas/Button.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/objects/Listen.h"
#include "services/identity/social/FacebookBadge.h"
#include "social/friends/FriendPortraits.h"
#include "social/rows/ShownName.h"
#include "ui/audio/AudioManager.h"
#include "ui/screens/Silence.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(MailboxPopup);

void MailboxPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_sendButton", m_sendButton);
  f("m_noMessagesParent", m_noMessagesParent);
  f("failureNote", failureNote_);
  f("m_messagesParent", m_messagesParent);
  f("m_connectedToFacebookParent", m_connectedToFacebookParent);
  f("m_notConnectedToFacebookParent", m_notConnectedToFacebookParent);
  f("m_hasConnectedToFacebookBeforeParent", m_hasConnectedToFacebookBeforeParent);
  f("m_hasNotConnectedToFacebookBeforeParent", m_hasNotConnectedToFacebookBeforeParent);
  f("m_mailItemPrefab", m_mailItemPrefab);
  f("m_mailGrid", m_mailGrid);
  f("m_heartSFX", m_heartSFX);
  f("m_facebookButton", m_facebookButton);
}

void MailboxPopup::Init(Inbox& inbox, bool earnedFacebookIncent) {
  m_inbox = &inbox;
  m_earnedFacebookIncent = earnedFacebookIncent;
}

void MailboxPopup::OnEnable() {
  ClosePopup::OnEnable();
  ListenToButtons(true);
}

void MailboxPopup::OnDisable() {
  ListenToButtons(false);
  ClosePopup::OnDisable();
}

// Enabling adds the handlers and disabling removes them, so a popup that is enabled again doesn't
// answer a click twice. Both buttons may be absent from the layout.
void MailboxPopup::ListenToButtons(bool on) {
  if (m_sendButton) Listen(on, m_sendButton->Clicked, this, &MailboxPopup::OnSendClicked);
  if (m_facebookButton) Listen(on, m_facebookButton->Clicked, this, &MailboxPopup::OnFacebookClicked);
}

void MailboxPopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  DisplayNoMessages();
  SetShown(m_notConnectedToFacebookParent, true);
  SetShown(m_connectedToFacebookParent, false);
  SetShown(m_facebookButton, FacebookBadge::IsOffered());
  SetShown(m_hasConnectedToFacebookBeforeParent, false);
  SetShown(m_hasNotConnectedToFacebookBeforeParent, FacebookBadge::IsOffered());
  // AwaitReading uses m_inbox unchecked, so it is started only with an inbox. The note stays
  // hidden if rows have appeared by the time the callback runs.
  if (m_inbox)
    StartRoutine(TellOfSilence(AwaitReading(), [this] { SetShown(failureNote_, m_mailItems.empty()); }));
}

engine::Task<> MailboxPopup::AwaitReading() {
  // A failed reading ends the wait as well as a successful one.
  co_await engine::Until([this] { return m_inbox->LastReading() != Inbox::Reading::UnderWay; });
}

void MailboxPopup::OnIntroEnd() {
  if (m_inbox) DisplayMessages();
  if (!m_mailItems.empty()) ShowPortraits();
  ClosePopup::OnIntroEnd();
}

void MailboxPopup::OnOutroEnd() {
  DestroyMailItems();
  ClosePopup::OnOutroEnd();
}

void MailboxPopup::DisplayMessages() {
  DestroyMailItems();
  *HeartsInMailbox = m_inbox->CountListedLives();
  for (const Inbox::InboxMessage& message : m_inbox->GetListedMessages()) AddMailItem(message);
  m_mailItems.empty() ? DisplayNoMessages() : ShowList(true);
}

void MailboxPopup::DisplayNoMessages() {
  ShowList(false);
}

// While a reading is under way and there are no messages, all three parts are hidden, because it
// isn't known yet whether the inbox is empty. Without an inbox the reading counts as done, which
// gives the no-messages part.
void MailboxPopup::ShowList(bool hasMessages) {
  const Inbox::Reading reading = m_inbox ? m_inbox->LastReading() : Inbox::Reading::Done;
  SetShown(m_messagesParent, hasMessages);
  SetShown(m_noMessagesParent, !hasMessages && reading == Inbox::Reading::Done);
  SetShown(failureNote_, !hasMessages && reading == Inbox::Reading::Failed);
}

void MailboxPopup::Refresh() {
  // During the intro OnIntroEnd will build the rows from the same inbox anyway, and during the
  // outro they are about to be destroyed.
  if (!IsOn() || IsTransitioningIn() || IsTransitioningOut()) return;
  const auto isShown = [](const engine::Ref<MailItem>& item, const Inbox::InboxMessage& message) {
    return item && item->mailId == message.id;
  };
  // Rows a, b against a list a, b stay untouched; against b, a or a, b, c they are rebuilt. An
  // empty popup goes on to DisplayMessages even if the list is empty too, since the reason may
  // have changed from under way to failed.
  if (!m_mailItems.empty() && std::ranges::equal(m_mailItems, m_inbox->GetListedMessages(), isShown)) return;
  DisplayMessages();
  if (!m_mailItems.empty()) ShowPortraits();
}

void MailboxPopup::AddMailItem(const Inbox::InboxMessage& message) {
  MailItem& item = *engine::Instantiate(m_mailItemPrefab, m_mailGrid.Get()).Get<MailItem>();
  item.AcceptClickEvent.Add(this, &MailboxPopup::OnItemAcceptClicked);
  item.SendClickEvent.Add(this, &MailboxPopup::OnItemSendClicked);
  item.mailId = message.id;
  item.friendUserId = message.senderId;
  FriendPortraits::Show(item.Object(), message.senderId);
  // Must precede SetFriendName, which chooses the row's texts by this type.
  item.mailMessageType = message.messageType;
  item.SetFriendName(ShownName(message.senderName));
  item.SetIsRead(message.isRead);
  // A row rebuilt during a claim starts switched off; Mailbox::OnLifeClaimed finds it by id and
  // switches it on again.
  item.SetInteractable(!m_inbox->IsBeingClaimed(message.id));
  m_mailItems.push_back(&item);
}

engine::Task<> MailboxPopup::ShowPortraits() {
  const engine::Ref self(this);
  co_await FriendPortraits::Read();
  // The popup may have been destroyed during the wait. The rows are read afterwards, so ones
  // rebuilt meanwhile get their portraits too.
  if (!self) co_return;
  for (const engine::Ref<MailItem>& item : m_mailItems)
    if (item) FriendPortraits::Show(item->Object(), item->friendUserId);
}

MailItem* MailboxPopup::FindMailItem(const std::string& mailId) const {
  for (const engine::Ref<MailItem>& item : m_mailItems)
    if (item && item->mailId == mailId) return item.Get();
  return nullptr;
}

void MailboxPopup::RemoveMailItem(MailItem& item) {
  // Off the list before it is destroyed, so that FindMailItem can't return it and the check for an
  // empty list below is right.
  std::erase_if(m_mailItems, [&](const engine::Ref<MailItem>& row) { return row.Get() == &item; });
  item.AcceptClickEvent.Remove(this, &MailboxPopup::OnItemAcceptClicked);
  item.SendClickEvent.Remove(this, &MailboxPopup::OnItemSendClicked);
  engine::Destroy(&item.Object());
  if (m_mailItems.empty()) DisplayNoMessages();
}

void MailboxPopup::DestroyMailItems() {
  // The member is emptied first, so nothing that runs during the destruction finds the old rows in
  // it.
  for (const engine::Ref<MailItem>& item : std::exchange(m_mailItems, {}))
    if (item) engine::Destroy(&item->Object());
}

void MailboxPopup::OnItemAcceptClicked(MailItem& item) {
  AudioManager::Instance().PlaySoundEffect(m_heartSFX);
  MailItemAcceptClickEvent(item);
}

}  // namespace game
