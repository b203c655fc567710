#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

struct VuvavedPlayerData;

// Tells friends of what concerns them, by a push to each of their devices. A request only waits here, until
// the next replaces it: it reaches a friend when that friend's record is handed in.
class TransactionalManager : public engine::Component, public Singleton<TransactionalManager> {
 public:
  enum class NotificationType { PassedFriend, NewFriendPlaying, HeartSent, HeartRequested, WumpleUnlocked };

  // The ids are the friends' on the social network, for hearts; the name is that of an unlocked character.
  void SendNotifications(NotificationType type, std::vector<std::string> idsToPush = {},
                         std::string localizedWumpleName = {});
  static bool IsNotificationAllowed(NotificationType type);
  // The player's profile has come, or couldn't: makes the request again that lacked the name.
  void HandleLocalNameLoaded(std::string firstName);

  void HandleFriendDataLoaded(bool success, bool notFound, bool isCorrupted,
                              const VuvavedPlayerData* friendData);
  void SendNotificationToPlayer(const VuvavedPlayerData* friendData);

  void Fields(engine::Fields& f) override;

  bool isLocalNameRequired = true;

 protected:
  void OnCreate() override { SetInstance(this); }

 private:
  struct Request {
    NotificationType type;
    std::vector<std::string> idsToPush;
    std::string localizedWumpleName;
  };

  void Take(Request request);
  bool IsComplete(const Request& request) const;
  bool Concerns(const VuvavedPlayerData& friendData, const VuvavedPlayerData& own) const;
  void PushTo(const std::string& pushId, const std::string& language, int levelNumber) const;

  bool hasTriedFetchingName = false;
  std::string localPlayerFirstName;
  std::optional<Request> waitingForName_;
  std::optional<Request> current_;
};
ENGINE_ENUM(TransactionalManager::NotificationType, PassedFriend, NewFriendPlaying, HeartSent, HeartRequested,
            WumpleUnlocked)

}  // namespace game
