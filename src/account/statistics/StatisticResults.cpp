/*
 * Names the fields of the statistics results; a derived record lists the base's first, since its
 * own Fields hides BaseResult's.
 */
#include "account/statistics/StatisticResults.h"

#include "engine/base/Fields.h"

namespace game {

void BaseResult::Fields(engine::Fields& f) {
  f("IsSuccess", IsSuccess);
  f("Error", Error);
}

void GetStatisticResult::Fields(engine::Fields& f) {
  BaseResult::Fields(f);
  f("Statistic", Statistic);
}

void GetStatisticListResult::Fields(engine::Fields& f) {
  BaseResult::Fields(f);
  f("Statistics", Statistics);
}

}  // namespace game
