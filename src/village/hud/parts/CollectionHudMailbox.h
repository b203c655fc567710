#pragma once

#include "social/mailbox/Mailbox.h"
#include "village/hud/parts/CollectionHudPart.h"

namespace engine {
class Text;
}

namespace game {

// The mail from friends in the village, and its badge.
class CollectionHudMailbox : public CollectionHudPart {
 public:
  // Reads the mail again, also for a mailbox that is open.
  void InitializeInbox();
  void UpdateMailboxBadge();
  void OpenMailboxPopup();

  void Fields(engine::Fields& f) override;

 protected:
  void Subscribe(bool on) override;
  void OnStart() override;

 private:
  using Self = CollectionHudMailbox;

  engine::Routine ShowMailbox();
  void ConnectFromActivePopup();

  Mailbox mailbox_;
  engine::Ref<engine::GameObject> m_mailboxBadgeObject;
  engine::Ref<engine::Text> m_mailboxBadgeText;
};

}  // namespace game
