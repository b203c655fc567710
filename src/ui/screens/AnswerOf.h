#pragma once

#include "engine/routines/Task.h"

namespace game {

// Lets a routine wait for an operation that reports to a call-back:
//
//   const auto left = co_await AnswerOf<LeaveClanResult>([&](auto done) { groups.LeaveClan(id, done); });
template <class Result, class Ask>
engine::Task<Result> AnswerOf(Ask ask) {
  engine::TaskSource<Result> answer;
  ask([answer](const Result& result) { answer.Set(result); });
  return answer.GetTask();
}

}  // namespace game
