#pragma once

#include <functional>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"

namespace engine {
class Json;
}

namespace game {

// The lives that friends have sent or asked for.
class Inbox : public engine::Trackable {
 public:
  enum class MessageType { heart, heartRequest };
  enum class Claim { Granted, TakenElsewhere, Unanswered };
  enum class Reading { UnderWay, Done, Failed };
  struct InboxMessage {
    std::string id;
    MessageType messageType = MessageType::heart;
    std::string senderId, senderName;
    bool isRead = false;
  };

  // "SentLife" or "RequestLife".
  static std::optional<MessageType> TryParseMessageType(std::string_view text);

  int messageCount() const { return static_cast<int>(m_messages.size()); }
  // Takes over what the back-end has for the player. The call-back comes also when that can't be read.
  void FetchMessages(std::function<void()> callback);
  // How far the last fetch has come.
  Reading LastReading() const { return reading_; }
  std::vector<InboxMessage> GetMessages() const { return m_messages; }
  // Without the lives of who has sent something before.
  std::vector<InboxMessage> GetListedMessages() const;
  int CountListedLives() const;
  std::vector<InboxMessage> GetMessagesByType(MessageType type) const;
  std::vector<InboxMessage> GetUnreadMessages() const;
  void AddMessage(InboxMessage message);
  void MarkMessageAsRead(const std::string& id);
  // The back-end grants a life to one of the player's devices. One that was taken elsewhere leaves the inbox.
  // Until the answer a second claim does nothing, and the message stays whatever is fetched.
  void ClaimLife(const std::string& id, std::function<void(Claim)> callback);
  bool IsBeingClaimed(const std::string& id) const { return claimed_.contains(id); }
  // On the back-end too.
  void DeleteMessage(const std::string& id);

 private:
  void Receive(const engine::Json& messages);
  void Remove(const std::string& id);

  std::vector<InboxMessage> m_messages;
  Reading reading_ = Reading::Done;
  int latest_ = 0;  // Of the readings only the latest counts.
  std::set<std::string> claimed_;
};

}  // namespace game
