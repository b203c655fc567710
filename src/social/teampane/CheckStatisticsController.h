#pragma once

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

// Whether the player is in the village, with few enough lives to ask the team for more.
bool IsShortOfLives();

// Looks for the lives that others have sent, as long as the player is short of them. Those of friends go into
// the mailbox; those of team mates wait on the back-end, in the statistic "HeartsToAdd".
class CheckStatisticsController : public engine::Component, public Singleton<CheckStatisticsController> {
 public:
  // With each look, for the mailbox.
  static inline engine::Event<> Looking;

  // Begins to look, for the rest of the run. A second call changes nothing.
  void Initialize();

 protected:
  void OnCreate() override { BecomeInstance(); }

 private:
  engine::Routine CheckStatistics();
  engine::Routine CheckHearts();

  int _interval = 0;  // Seconds.
  engine::RoutineHandle polling_, look_;
};

}  // namespace game
