/*
 * Holds the player's mailbox messages in memory, fills them from the back-end, and carries out
 * claims and deletions. FetchMessages sends the request and Receive turns the answer into
 * messages, while read marks are kept in Preferences by message id, because a reading builds the
 * messages anew. Readings and claims can overlap: a newer reading voids an older one, and a
 * message with an open claim outlasts both. ClaimLife just asks for the life; after a grant the
 * caller adds it and then calls DeleteMessage.
 */
#include "social/mailbox/Inbox.h"

#include <algorithm>

#include "engine/files/Preferences.h"
#include "online/backend/client/Backend.h"
#include "social/mailbox/FabInbox.h"

namespace game {

using engine::Preferences;

namespace {

const std::string kIsReadKey = "Inbox_isRead_";

// Only once the disk has the life that the message brought.
engine::Task<> DeleteOnServer(std::string id) {
  // Mailbox::AddLifeFrom deletes the message before it saves the record, so the wait lets that
  // save run first. The id is a copy because the caller's string may be gone by then.
  co_await engine::NextFrame();
  if (Preferences::Save()) FabExecuter::Get<FabInbox>().DeleteMessage(id, {}, {});
}

}  // namespace

std::optional<Inbox::MessageType> Inbox::TryParseMessageType(std::string_view text) {
  if (text == "SentLife") return MessageType::heart;
  if (text == "RequestLife") return MessageType::heartRequest;
  return std::nullopt;
}

void Inbox::FetchMessages(std::function<void()> callback) {
  // Example: if fetch 1 answers after fetch 2 has begun, 1 differs from latest_ 2, so its messages
  // and outcome are dropped, but its callback still runs.
  const auto end = [self = engine::Ref(this), number = ++latest_, callback = std::move(callback)](
                       Reading outcome, const engine::Json& messages = {}) {
    if (self && number == self->latest_) {
      self->reading_ = outcome;
      if (outcome == Reading::Done) self->Receive(messages);
    }
    if (callback) callback();
  };
  // The number is already taken, so this failure also voids an earlier reading, and the callback
  // runs before FetchMessages returns.
  if (!online::Backend::Instance().IsLoggedIn()) return end(Reading::Failed);
  reading_ = Reading::UnderWay;
  auto received = [end](const online::FunctionAnswer& answer) {
    answer.error ? end(Reading::Failed) : end(Reading::Done, answer.result);
  };
  FabExecuter::Get<FabInbox>().GetMessages(received,
                                           [end](const online::BackendError&) { end(Reading::Failed); });
}

void Inbox::Receive(const engine::Json& messages) {
  // With a and b held, b being claimed, and a and c sent, b stays and the result is b, a, c.
  std::erase_if(m_messages, [this](const InboxMessage& message) { return !IsBeingClaimed(message.id); });
  for (const engine::Json& sent : messages.Elements()) {
    const std::string id = sent["id"].AsText("");
    const std::optional<MessageType> type = TryParseMessageType(sent["type"].AsText(""));
    if (id.empty() || !type) continue;
    AddMessage({id, *type, sent["senderId"].AsText(""), sent["senderName"].AsText(""),
                Preferences::GetInt(kIsReadKey + id) == 1});
  }
}

std::vector<Inbox::InboxMessage> Inbox::GetListedMessages() const {
  std::set<std::string> senders;
  std::vector<InboxMessage> listed;
  // The insert stands first so that requests register their sender too: a request and then a life
  // from one sender lists just the request. Messages without a senderId count as one sender.
  for (const InboxMessage& message : m_messages)
    if (senders.insert(message.senderId).second || message.messageType != MessageType::heart)
      listed.push_back(message);
  return listed;
}

int Inbox::CountListedLives() const {
  return static_cast<int>(
      std::ranges::count(GetListedMessages(), MessageType::heart, &InboxMessage::messageType));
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
  Remove(message.id);
  m_messages.push_back(std::move(message));
}

void Inbox::MarkMessageAsRead(const std::string& id) {
  for (InboxMessage& message : m_messages) {
    if (message.id != id) continue;
    message.isRead = true;
    Preferences::SetInt(kIsReadKey + id, 1);
  }
}

void Inbox::ClaimLife(const std::string& id, std::function<void(Claim)> callback) {
  // The callback of a refused second claim is never called.
  if (!claimed_.insert(id).second) return;
  const auto end = [self = engine::Ref(this), id, callback](Claim outcome) {
    // Released before the callback, so that the callback may claim the same message again.
    if (self) self->claimed_.erase(id);
    if (self && outcome == Claim::TakenElsewhere) self->Remove(id);
    callback(outcome);
  };
  auto answered = [end](const online::FunctionAnswer& answer) {
    if (answer.error) return end(Claim::Unanswered);
    // An answer without isGranted counts as taken elsewhere, which removes the message.
    end(answer.result["isGranted"].AsBool(false) ? Claim::Granted : Claim::TakenElsewhere);
  };
  FabExecuter::Get<FabInbox>().ClaimMessage(id, answered,
                                            [end](const online::BackendError&) { end(Claim::Unanswered); });
}

void Inbox::DeleteMessage(const std::string& id) {
  Remove(id);
  Preferences::Delete(kIsReadKey + id);
  DeleteOnServer(id);
}

void Inbox::Remove(const std::string& id) {
  std::erase_if(m_messages, [&](const InboxMessage& message) { return message.id == id; });
}

}  // namespace game
