#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"

namespace game {

// A login to the social network, as its tester sees one.
class IFacebookService {
 public:
  virtual ~IFacebookService() = default;

  virtual void Login(std::vector<std::string> permissions) = 0;

  engine::Event<> FacebookInitDoneEvent;
  // Whether the network's own screen covers the game now.
  engine::Event<bool> FacebookHideGameEvent;
  engine::Event<> LoginStartedEvent;
  engine::Event<> LoginSuccessEvent;
  engine::Event<> LoginCancelledEvent;
  engine::Event<const std::string&> LoginFailedEvent;
  engine::Event<> FriendsListUpdated;
};

}  // namespace game
