#pragma once

#include <string>

#include "engine/base/Event.h"
#include "progression/actions/CollectionAction.h"

namespace game {

// Gives today's gift, if one is due: shows the calendar, grants and saves, and shows what it was.
class DailyGiftAction : public CollectionAction {
 public:
  // The player has come far enough for daily gifts, whether or not one is due.
  static inline engine::Event<> OnDailyActive;

  void Enter() override;
  void Fields(engine::Fields& f) override;

  std::string noDailyGiftEvent;

 private:
  engine::Routine Give(int day);
};

}  // namespace game
