#pragma once

#include <string>

#include "account/backend/FabExecuter.h"

namespace game {

// The back-end's calls about the lives that friends send each other.
class FabInbox : public FabExecuter {
 public:
  using OnFunction = OnAnswer<online::FunctionAnswer>;

  // Answers a list of messages: {"id", "type", "senderId", "senderName"}.
  void GetMessages(OnFunction onAnswer, OnFailed onFailed);
  // Answers {"isGranted"}, which is true for one of the player's devices only.
  void ClaimMessage(const std::string& id, OnFunction onAnswer, OnFailed onFailed);
  void DeleteMessage(const std::string& id, OnFunction onAnswer, OnFailed onFailed);
  void SendLife(const std::string& friendId, OnFunction onAnswer, OnFailed onFailed);
};

}  // namespace game
