#include "social/mailbox/Inbox.h"

#include "engine/machine/Preferences.h"

namespace game {

std::optional<Inbox::MessageType> Inbox::TryParseMessageType(std::string_view text) {
  if (text == "SentLife") return MessageType::heart;
  if (text == "RequestLife") return MessageType::heartRequest;
  return std::nullopt;
}

void Inbox::FetchMessages(const std::function<void()>& callback) {
  if (callback) callback();
}

std::vector<Inbox::InboxMessage> Inbox::GetMessagesByType(MessageType type) const {
  std::vector<InboxMessage> found = m_messages;
  std::erase_if(found, [type](const InboxMessage& message) { return message.messageType != type; });
  return found;
}

std::vector<Inbox::InboxMessage> Inbox::GetUnreadMessages() const {
  std::vector<InboxMessage> unread = m_messages;
  std::erase_if(unread, [](const InboxMessage& message) { return message.isRead; });
  return unread;
}

void Inbox::AddMessage(InboxMessage message) {
  DeleteMessage(message.id);
  m_messages.push_back(std::move(message));
}

void Inbox::MarkMessageAsRead(const std::string& id) {
  for (InboxMessage& message : m_messages) {
    if (message.id != id) continue;
    message.isRead = true;
    engine::Preferences::SetInt("Inbox_isRead_" + id, 1);
  }
}

void Inbox::DeleteMessage(const std::string& id) {
  std::erase_if(m_messages, [&](const InboxMessage& message) { return message.id == id; });
}

}  // namespace game
