/*
 * Keeps the badge of unread messages in step with the mailbox, and opens the mailbox popup. While
 * the part is enabled, a change in the mailbox renews the badge, a click on connect goes on to the
 * friends part, and the Looking event starts another read. The start reads only if there is a save
 * record.
 */
#include "village/hud/parts/CollectionHudMailbox.h"

#include "foundation/objects/Listen.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "social/teampane/CheckStatisticsController.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudFriends.h"

namespace game {

ENGINE_COMPONENT(CollectionHudMailbox);

void CollectionHudMailbox::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_mailboxBadgeObject", m_mailboxBadgeObject);
  f("m_mailboxBadgeText", m_mailboxBadgeText);
}

void CollectionHudMailbox::Subscribe(bool on) {
  Listen(on, mailbox_.Changed, this, &Self::UpdateMailboxBadge);
  Listen(on, mailbox_.ConnectClicked, this, &Self::ConnectFromActivePopup);
  Listen(on, CheckStatisticsController::Looking, this, &Self::InitializeInbox);
}

void CollectionHudMailbox::OnStart() {
  if (VuvavedSaveService::Record()) InitializeInbox();
}

void CollectionHudMailbox::InitializeInbox() {
  // First the count that is known already; what the read changes comes later, through Changed.
  UpdateMailboxBadge();
  mailbox_.Read();
}

void CollectionHudMailbox::UpdateMailboxBadge() {
  const std::size_t unread = Mailbox::SharedInbox().GetUnreadMessages().size();
  // With none unread the badge is hidden, though its text still becomes "0".
  SetShown(m_mailboxBadgeObject, unread > 0);
  SetLabel(m_mailboxBadgeText, std::to_string(unread));
}

void CollectionHudMailbox::OpenMailboxPopup() {
  StartRoutine(ShowMailbox());
}

engine::Routine CollectionHudMailbox::ShowMailbox() {
  Analytics::Basic_Event("collection_inboxOpened");
  co_await mailbox_.Show();
  Analytics::Basic_Event("collection_inboxClosed");
}

void CollectionHudMailbox::ConnectFromActivePopup() {
  Hub().friends->ConnectFromActivePopup();
}

}  // namespace game
