#pragma once

#include <string>

#include "engine/base/PerRun.h"
#include "ui/popups/ClosePopup.h"

namespace game {

class Inbox;

// One row of the mailbox.
class MailItem : public engine::Component {
 public:
  std::string mailId, friendUserId;
};

// What friends have sent. It has no template yet.
class MailboxPopup : public ClosePopup {
 public:
  static inline engine::PerRun<int> HeartsInMailbox;

  engine::Event<> SendLivesClicked, FacebookClickEvent;
  engine::Event<MailItem&> MailItemAcceptClickEvent, MailItemSendClickEvent;

  void Init(Inbox&, bool /*earnedFacebookIncent*/) {}
  void RemoveMailItem(MailItem&) {}
};

}  // namespace game
