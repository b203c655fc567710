#pragma once

#include "engine/base/Ref.h"
#include "engine/routines/Task.h"

namespace engine {
class GameObject;
}

namespace game {

// The team battle's scores; found in the ServiceLocator.
class IChallengeService {
 public:
  virtual ~IChallengeService() = default;

  // Reads the teams around the player's; if there are any, they take the place of the rows shown. Never
  // fails.
  virtual engine::Task<> FetchAndInstantiateClanEntries(engine::Ref<engine::GameObject> parentTransform) = 0;
};

}  // namespace game
