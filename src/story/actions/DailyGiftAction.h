#pragma once

#include <optional>
#include <string>

#include "story/actions/RewardAction.h"

namespace game {

struct RewardData;

// Gives today's gift, if one is due, and then shows the calendar and the chest.
class DailyGiftAction : public RewardAction {
 public:
  void Enter() override;
  void Fields(engine::Fields& f) override;

  std::string noDailyGiftEvent;

 private:
  std::optional<int> TakeDueDay();
  engine::Routine Give(int day);
  void Grant(const RewardData& reward, int day);
};

}  // namespace game
