#pragma once

#include "engine/objects/Component.h"
#include "foundation/services/QzScriptableObject.h"

namespace game {

class IChallengeService;

// Where a screen of the team challenges gets their service from.
class ChallengePresenter : public engine::Component {
 public:
  void Init(IChallengeService& service) { _challengeService = &service; }

 protected:
  IChallengeService* _challengeService = nullptr;
};

// Team challenges pay nothing so far.
class ChallengeRewards : public QzScriptableObject {
 public:
  void Fields(engine::Fields&) override {}
};

}  // namespace game
