#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

// The lives that friends have sent or asked for. It has no source of its own: whoever has messages adds them.
class Inbox {
 public:
  enum class MessageType { heart, heartRequest };
  struct InboxMessage {
    std::string id;
    MessageType messageType = MessageType::heart;
    std::string senderId, senderName;
    bool isRead = false;
  };

  // "SentLife" or "RequestLife".
  static std::optional<MessageType> TryParseMessageType(std::string_view text);

  int messageCount() const { return static_cast<int>(m_messages.size()); }
  void FetchMessages(const std::function<void()>& callback);
  std::vector<InboxMessage> GetMessages() const { return m_messages; }
  std::vector<InboxMessage> GetMessagesByType(MessageType type) const;
  std::vector<InboxMessage> GetUnreadMessages() const;
  void AddMessage(InboxMessage message);
  void MarkMessageAsRead(const std::string& id);
  void DeleteMessage(const std::string& id);

 private:
  std::vector<InboxMessage> m_messages;
};

}  // namespace game
