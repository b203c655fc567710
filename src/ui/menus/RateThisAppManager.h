#pragma once

#include "engine/objects/Component.h"

namespace game {

// Asks the player to rate the game: from the second start on, until that is done or refused. What a rating
// screen's buttons call.
class RateThisAppManager : public engine::Component {
 public:
  static bool CanPrompt();
  // Opens the game's page in the store.
  void Prompt();
  void RemindMeLater();
  void NeverAskAgain();
  void Rate();

  void Methods(engine::Methods& m) override;

 protected:
  void OnCreate() override;
  void OnQuit() override;
};

}  // namespace game
