/*
 * Turns a kind of push into a form sent to the push service. The methods for the single kinds
 * describe theirs with a text id, placeholder and names of settings; Send then finds message and
 * key, fills in the values and starts the routine that posts. If message or key is missing, the
 * object is destroyed without a request. Otherwise it is kept across scenes until the post is
 * over, and destroyed then.
 */
#include "services/messages/TransactionalNotification.h"

#include "engine/device/Settings.h"
#include "engine/web/Web.h"
#include "foundation/logging/CorvaneLog.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/Strings.h"
#include "online/Hosts.h"
#include "online/push/PushKeys.h"

namespace game {
namespace {

using namespace online::push_keys;

constexpr const char* kSomeFriend = "Your friend";

bool Contains(const std::string& text, const char* part) {
  return text.find(part) != text.npos;
}

}  // namespace

// What is fixed for one kind of push. The methods below fill it with designated initializers,
// which must follow the order of declaration, so moving a field here means reordering them too.
struct TransactionalNotification::Kind {
  const char* textId;
  const char* placeholder = nullptr;  // Beside "{name}".
  const char* defaultName = kSomeFriend;
  const char* key;
  const char* iosKey = nullptr;  // Where that is another.
  // Errors for the log.
  const char* noId;
  const char* noMessage;
};

ENGINE_COMPONENT(TransactionalNotification);

void TransactionalNotification::SendPassedFriend(const std::string& id, const std::string& language,
                                                 const std::string& name, int levelNumber) {
  Send({.textId = "PUSH_PassedLevel",
        .placeholder = "{level}",
        .key = key_passedFriend_Android,
        .iosKey = key_passedFriend_iOS,
        .noId = "Missing swrveId",
        .noMessage = "missing message"},
       id, language, name, std::to_string(levelNumber));
}

void TransactionalNotification::SendNewFriendPlaying(const std::string& id, const std::string& language,
                                                     const std::string& name) {
  Send({.textId = "PUSH_NewFriendPlaying",
        .defaultName = "A new friend",
        .key = key_newFriendPlaying,
        .noId = "null or empty swrveId",
        .noMessage = "null or empty message"},
       id, language, name);
}

void TransactionalNotification::SendSentHeart(const std::string& id, const std::string& language,
                                              const std::string& name) {
  Send({.textId = "PUSH_SentHeart",
        .key = key_sentHeart_Android,
        .iosKey = key_sentHeart_iOS,
        .noId = "null swrveId",
        .noMessage = "null or empty message"},
       id, language, name);
}

void TransactionalNotification::SendRequestedHeart(const std::string& id, const std::string& language,
                                                   const std::string& name) {
  Send({.textId = "PUSH_RequestedHeart",
        .key = key_requestHeart,
        .noId = "null swrveId",
        .noMessage = "null message"},
       id, language, name);
}

void TransactionalNotification::SendNewWumple(const std::string& id, const std::string& language,
                                              const std::string& name,
                                              const std::string& localizedWumpleName) {
  Send({.textId = "PUSH_NewWumple",
        .placeholder = "{wumple}",
        .key = key_newWumple_Android,
        .iosKey = key_newWumple_iOS,
        .noId = "missing swrveId",
        .noMessage = "missing message"},
       id, language, name, localizedWumpleName);
}

void TransactionalNotification::Send(const Kind& kind, const std::string& id, const std::string& language,
                                     const std::string& name, const std::string& value) {
  std::string message = MessageFor(kind, id, language);
  // The key is looked up only for a usable message, so that a push without one logs a single
  // error.
  const std::string key = message.empty() ? "" : KeyFor(kind, id);
  // No routine has been started that would destroy the object later, so it has to happen here.
  if (key.empty()) return engine::Destroy(&Object());
  // Filled in before the name, so that a player called "{level}" keeps that name in the text.
  if (kind.placeholder) message = Replace(message, kind.placeholder, value);
  // The Kind is a temporary of the calling method and is gone soon after Send returns; the routine
  // therefore gets finished texts by value.
  StartRoutine(
      SendTransactionalPush(id, key, Replace(message, "{name}", name.empty() ? kind.defaultName : name)));
}

std::string TransactionalNotification::MessageFor(const Kind& kind, const std::string& id,
                                                  const std::string& language) const {
  const std::string message = Localization::GetText(kind.textId, language);
  // With both missing, only the missing id is logged.
  if (id.empty() || message.empty()) {
    LogIt::Error(this, id.empty() ? kind.noId : kind.noMessage);
    return {};
  }
  // A text that only the friend's language lacks comes as its id too.
  if (!Localization::HasTextId(kind.textId) || Trim(message) == kind.textId || Contains(message, "NO_KEY")) {
    // Without this stop the friend would read a bare id such as PUSH_SentHeart on their device.
    CorvaneLog::Error(this, "Aborting transactional push. Could not retrieve message to send: NO KEY");
    return {};
  }
  return message;
}

std::string TransactionalNotification::KeyFor(const Kind& kind, const std::string& id) const {
  // The search is case-sensitive and covers the whole id. "android:4711" takes the setting in key;
  // "ios:12" takes iosKey, or key for a kind that has just one. An id with neither word gives an
  // empty key, at which Send gives up.
  if (Contains(id, "android")) return engine::Settings::Get(kind.key);
  if (Contains(id, "ios")) return engine::Settings::Get(kind.iosKey ? kind.iosKey : kind.key);
  if (kind.iosKey) CorvaneLog::Error(this, "No API key to use for transactional push. Aborting.");
  return {};
}

engine::Routine TransactionalNotification::SendTransactionalPush(std::string id, std::string pushKey,
                                                                 std::string pushMessage) {
  // Has to come before the wait, during which the scene may change.
  engine::KeepAcrossScenes(Object());
  // Send has already put a name in; this replacement is for a direct caller whose message still
  // holds "{name}".
  co_await Post(id, pushKey, Replace(pushMessage, "{name}", kSomeFriend));
  // Reached after the early exits of Post as well, so a malformed id doesn't leave the object
  // behind.
  engine::Destroy(&Object());
}

engine::Routine TransactionalNotification::Post(std::string id, std::string pushKey,
                                                std::string pushMessage) {
  if (id.empty() || pushKey.empty() || pushMessage.empty())
    co_return LogIt::Error(this, "Null or empty swrveID or pushKey or pushMessage");
  const std::size_t colon = id.find(':');
  // Refuses an id without a colon, or with nothing after it: in "android:" the colon is at 7 and
  // the size is 8, so 7 + 1 equals the size. A user of one character still passes.
  if (colon == id.npos || colon + 1 == id.size()) {
    co_return LogIt::Error(this, "Unable to get userString or indexOfColon + 1 is out of range. swrveId:" +
                                     id + " pushMessage:" + pushMessage);
  }
  // The platform is cut off, and just the part after the first colon is sent as the user: "4711"
  // for "android:4711".
  const engine::WebAnswer answer = co_await engine::Web::Send(
      {.url = online::HostOf("PUSH_HOST") + "push",
       .form = {{"push_key", pushKey}, {"user", id.substr(colon + 1)}, {"message", pushMessage}}});
  // A failed push is logged and not repeated.
  if (!answer.IsSuccess())
    CorvaneLog::Warning(this, "Error sending push to SwrveID " + id + "\nResponse: " + answer.body);
}

}  // namespace game
