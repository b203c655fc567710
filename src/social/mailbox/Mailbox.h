#pragma once

#include "engine/base/Event.h"
#include "engine/routines/Routine.h"
#include "social/mailbox/Inbox.h"

namespace game {

class MailItem;
class MailboxPopup;

// The mail from friends: reads it, and opens the popup in which the lives that they send are taken.
class Mailbox : public engine::Trackable {
 public:
  // One for the whole run.
  static Inbox& SharedInbox();
  // None is taken while lives are full.
  static bool HasRoomForALife();

  engine::Event<> Changed;  // Read again, or seen by the player.
  engine::Event<> ConnectClicked;

  // Also for the popup, if it is open.
  void Read();
  // Until the player has left it.
  engine::Routine Show();

 private:
  void TakeLife(MailItem& item);
  void OnLifeClaimed(const std::string& mailId, const std::string& senderId, Inbox::Claim claim);
  static void AddLifeFrom(const std::string& mailId, const std::string& senderId);
  void Connect() { ConnectClicked(); }

  engine::Ref<MailboxPopup> popup_;  // Since it was opened first.
};

}  // namespace game
