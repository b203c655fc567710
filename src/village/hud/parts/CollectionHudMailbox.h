#pragma once

#include "village/hud/parts/CollectionHudPart.h"

namespace engine {
class Text;
}

namespace game {

class Inbox;
class MailItem;
class MailboxPopup;

// The mail from friends: its badge, and the popup in which the lives that they send are taken.
class CollectionHudMailbox : public CollectionHudPart {
 public:
  // One for the whole run.
  static Inbox& SharedInbox();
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
  void OnLifeClaimed(MailItem& item, bool isGranted);
  void AddLifeFrom(const MailItem& item);

  engine::Ref<engine::GameObject> m_mailboxBadgeObject;
  engine::Ref<engine::Text> m_mailboxBadgeText;
};

}  // namespace game
