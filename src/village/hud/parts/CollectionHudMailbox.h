#pragma once

#include "social/mailbox/Inbox.h"
#include "village/hud/parts/CollectionHudPart.h"

namespace engine {
class Text;
}

namespace game {

class MailItem;
class MailboxPopup;

// The mail from friends: its badge, and the popup in which the lives that they send are taken.
class CollectionHudMailbox : public CollectionHudPart {
 public:
  // One for the whole run.
  static Inbox& SharedInbox();
  // Reads the mail again, also for a mailbox that is open.
  void InitializeInbox();
  void UpdateMailboxBadge();
  void OpenMailboxPopup();

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;

 private:
  using Self = CollectionHudMailbox;

  void ListenTo(MailboxPopup& popup, bool on);
  void CloseMailboxPopup();
  void OnMailboxPopupSendLivesClicked();
  void ConnectFromActivePopup();
  void OnMailboxItemAcceptClicked(MailItem& item);
  void OnLifeClaimed(const std::string& mailId, const std::string& senderId, Inbox::Claim claim);
  void AddLifeFrom(const std::string& mailId, const std::string& senderId);

  engine::Ref<MailboxPopup> popup_;  // Since it was opened first.
  engine::Ref<engine::GameObject> m_mailboxBadgeObject;
  engine::Ref<engine::Text> m_mailboxBadgeText;
};

}  // namespace game
