#pragma once

#include <string>
#include <vector>

#include "online/backend/BoardCalls.h"

namespace game {

using online::PlayerStatistic;

// How an operation on statistics or friends ended.
struct BaseResult {
  bool IsSuccess = false;
  // Empty without one.
  std::string Error;

  void Fields(engine::Fields& f);
};

struct GetStatisticResult : BaseResult {
  online::Statistic Statistic;

  void Fields(engine::Fields& f);
};

struct GetStatisticListResult : BaseResult {
  std::vector<online::Statistic> Statistics;

  void Fields(engine::Fields& f);
};

}  // namespace game
