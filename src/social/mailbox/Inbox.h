#pragma once

#include <functional>
#include <string>
#include <vector>

namespace game {

// The lives that friends have sent or asked for. Nothing arrives yet.
class Inbox {
 public:
  enum class MessageType { heart, heartRequest };
  struct InboxMessage {
    std::string id;
    MessageType messageType = MessageType::heart;
    std::string senderId, senderName;
    bool isRead = false;
  };

  void FetchMessages(const std::function<void()>& callback);
  std::vector<InboxMessage> GetMessages() const { return m_messages; }
  std::vector<InboxMessage> GetUnreadMessages() const;
  void AddMessage(InboxMessage message);
  void MarkMessageAsRead(const std::string& id);
  void DeleteMessage(const std::string& id);

 private:
  std::vector<InboxMessage> m_messages;
};

}  // namespace game
