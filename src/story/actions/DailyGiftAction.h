#pragma once

#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "story/actions/RewardAction.h"

namespace game {

struct RewardData;

// Gives today's gift, if one is due: shows the calendar and the chest, grants and saves.
class DailyGiftAction : public RewardAction {
 public:
  // The player has come far enough for daily gifts, whether or not one is due.
  static inline engine::Event<> OnDailyActive;

  void Enter() override;
  void Fields(engine::Fields& f) override;

  std::string noDailyGiftEvent;

 private:
  std::optional<int> TakeDueDay();
  engine::Routine Give(int day);
  void Grant(const RewardData& reward, int day);
};

}  // namespace game
