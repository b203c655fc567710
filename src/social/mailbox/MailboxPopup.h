#pragma once

#include "engine/base/PerRun.h"

namespace game {

// What friends have sent. Nothing arrives yet.
class MailboxPopup {
 public:
  static inline engine::PerRun<int> HeartsInMailbox;
};

}  // namespace game
