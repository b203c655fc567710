/*
 * Brings together a push request, the local player's first name and the saved record of a friend.
 * SendNotifications passes the request to Take, which parks it while a required name is still to
 * come and otherwise makes it current if the checks allow; HandleLocalNameLoaded gives a parked
 * one to Take again. A friend's record is then compared with the current request, and each
 * distinct push id of a fitting friend gets its own TransactionalNotification. Sending doesn't
 * clear the request, so it can serve the records of several friends.
 */
#include "services/messages/TransactionalManager.h"

#include <algorithm>
#include <set>

#include "content/constants/GameConstants.h"
#include "engine/files/Preferences.h"
#include "foundation/logging/CorvaneLog.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/messages/TransactionalNotification.h"

namespace game {
namespace {

using engine::Preferences;
using enum TransactionalManager::NotificationType;

constexpr const char* kNewFriendPushSent = "Corvane_HasSentNewFriendPush";

bool IsAboutHearts(TransactionalManager::NotificationType type) {
  return type == HeartSent || type == HeartRequested;
}

}  // namespace

ENGINE_COMPONENT(TransactionalManager);

void TransactionalManager::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("isLocalNameRequired", isLocalNameRequired);
}

// --- the request ---

void TransactionalManager::SendNotifications(NotificationType type, std::vector<std::string> idsToPush,
                                             std::string localizedWumpleName) {
  Take({type, std::move(idsToPush), std::move(localizedWumpleName)});
}

void TransactionalManager::HandleLocalNameLoaded(std::string firstName) {
  localPlayerFirstName = std::move(firstName);
  hasTriedFetchingName = true;
  // The slot is emptied before Take runs, and hasTriedFetchingName is already set, so the request
  // can't be parked a second time. If the name is required but came empty, Take drops the request
  // with an error.
  if (auto request = std::exchange(waitingForName_, std::nullopt)) Take(std::move(*request));
}

void TransactionalManager::Take(Request request) {
  if (!localPlayerFirstName.empty() || !isLocalNameRequired) {
    // A refused request leaves the earlier current one in force, and later records are still
    // compared with that.
    if (IsNotificationAllowed(request.type) && IsComplete(request)) current_ = std::move(request);
  } else if (hasTriedFetchingName) {
    CorvaneLog::Error(this, "Could not retrieve local player's first name. Aborting transactional push.");
  } else {
    // There is one slot: a newer request overwrites the one that was waiting.
    waitingForName_ = std::move(request);
  }
}

bool TransactionalManager::IsNotificationAllowed(NotificationType type) {
  const NotificationRules& rules = GameConstants::NotificationRules;
  switch (type) {
    case PassedFriend:
      return rules.allowPassedFriend;
    case NewFriendPlaying:
      return rules.allowNewFriendPlaying;
    case HeartSent:
      return rules.allowSendHearts;
    case HeartRequested:
      return rules.allowHeartsRequested;
    case WumpleUnlocked:
      return rules.allowUnlockedWumple;
  }
  return false;
}

bool TransactionalManager::IsComplete(const Request& request) const {
  if (request.type == NewFriendPlaying && Preferences::Has(kNewFriendPushSent)) {
    CorvaneLog::Log(this, "Already sent NewFriendPlaying notification. Aborting transactional push.");
    return false;
  }
  if (request.type == WumpleUnlocked && request.localizedWumpleName.empty()) {
    CorvaneLog::Warning(this, "Invalid Vuvaved name. Aborting transactional push.");
    return false;
  }
  // For hearts the ids select the friends in Concerns, so an empty list could match nobody.
  if (IsAboutHearts(request.type) && request.idsToPush.empty()) {
    CorvaneLog::Warning(this, "No IDs supplied for heart notification. Aborting transactional push.");
    return false;
  }
  return true;
}

// --- its delivery ---

void TransactionalManager::HandleFriendDataLoaded(bool success, bool notFound, bool isCorrupted,
                                                  const VuvavedPlayerData* friendData) {
  // A failed load ends here without a log. SendNotificationToPlayer can also be called directly,
  // and so tests the record again.
  if (success && !notFound && !isCorrupted && friendData && !friendData->playerId.empty())
    SendNotificationToPlayer(friendData);
}

void TransactionalManager::SendNotificationToPlayer(const VuvavedPlayerData* friendData) {
  const VuvavedSaveService* saves = VuvavedSaveService::Instance();
  if (!friendData || !saves || friendData->playerId.empty() || saves->playerData.playerId.empty())
    return CorvaneLog::Warning(this, "Null object(s). Aborting transactional push.");
  const VuvavedPlayerData& own = saves->playerData;
  if (!Concerns(*friendData, own)) return;

  // The mark is stored before the pushes go out, so a push that fails isn't made up for later.
  // Only IsComplete reads it, when a request is taken: the current one goes on serving other
  // friends, while the next of this type is refused, even after a restart.
  if (current_->type == NewFriendPlaying) {
    Preferences::SetInt(kNewFriendPushSent, 1);
    Preferences::Save();
  }
  // Keeps a device that is listed twice from getting the push twice: "ios:7", "ios:7" gives one.
  std::set<std::string> handled;
  for (const std::string& pushId : friendData->swrveIds) {
    if (pushId.empty()) {
      CorvaneLog::Error(this, "missing swrveId");
    } else if (handled.insert(pushId).second) {
      // The stored index is one below the level number in the text: 11 becomes level 12.
      PushTo(pushId, friendData->playerLanguage, own.highestLevelCompletedIndex + 1);
    }
  }
}

bool TransactionalManager::Concerns(const VuvavedPlayerData& friendData, const VuvavedPlayerData& own) const {
  // A result of true implies a current request; SendNotificationToPlayer and PushTo rely on this
  // when they read current_ without a test.
  if (!current_ || friendData.playerId == own.playerId || friendData.swrveIds.empty()) return false;
  // True only just after passing: an own index of 12 fits a friend at 11, but 13 doesn't, nor does
  // 11.
  if (current_->type == PassedFriend)
    return own.highestLevelCompletedIndex - 1 == friendData.highestLevelCompletedIndex;
  return !IsAboutHearts(current_->type) || std::ranges::count(current_->idsToPush, friendData.facebookId);
}

void TransactionalManager::PushTo(const std::string& pushId, const std::string& language,
                                  int levelNumber) const {
  auto& push = engine::NewObject<TransactionalNotification>("TransactionalNotification");
  const std::string& name = localPlayerFirstName;
  switch (current_->type) {
    case PassedFriend:
      return push.SendPassedFriend(pushId, language, name, levelNumber);
    case NewFriendPlaying:
      return push.SendNewFriendPlaying(pushId, language, name);
    case HeartSent:
      return push.SendSentHeart(pushId, language, name);
    case HeartRequested:
      return push.SendRequestedHeart(pushId, language, name);
    case WumpleUnlocked:
      return push.SendNewWumple(pushId, language, name, current_->localizedWumpleName);
  }
}

}  // namespace game
