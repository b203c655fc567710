#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace game {

// One push to one device of a friend, on an object of its own that it destroys when it is over. A push id is
// the device's platform, a colon and its user at the push service: "android:4711". An empty language is the
// player's own; the name is the player's.
class TransactionalNotification : public engine::Component {
 public:
  void SendPassedFriend(const std::string& id, const std::string& language, const std::string& name,
                        int levelNumber);
  void SendNewFriendPlaying(const std::string& id, const std::string& language, const std::string& name);
  void SendSentHeart(const std::string& id, const std::string& language, const std::string& name);
  void SendRequestedHeart(const std::string& id, const std::string& language, const std::string& name);
  void SendNewWumple(const std::string& id, const std::string& language, const std::string& name,
                     const std::string& localizedWumpleName);

  engine::Routine SendTransactionalPush(std::string id, std::string pushKey, std::string pushMessage);

  struct Kind;

 private:
  void Send(const Kind& kind, const std::string& id, const std::string& language, const std::string& name,
            const std::string& value = {});
  // These give an empty text when the push can't be sent.
  std::string MessageFor(const Kind& kind, const std::string& id, const std::string& language) const;
  std::string KeyFor(const Kind& kind, const std::string& id) const;
  engine::Routine Post(std::string id, std::string pushKey, std::string pushMessage);
};

}  // namespace game
