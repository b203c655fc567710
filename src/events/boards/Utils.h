#pragma once

#include <functional>
#include <string>

#include "engine/data/DateTime.h"
#include "engine/routines/Task.h"

namespace game::Utils {

namespace detail {
// False where it was not tried, failed or was cancelled.
engine::Task<bool> RetryOnce(std::function<engine::Task<>()> attempt, int retryAfterSeconds);

template <class T>
engine::Task<> Store(engine::Task<T> task, T& result) {
  result = co_await task;
}
}  // namespace detail

// Tries once more, after the time it names, what a service has turned away for its rate limit. The result is
// T's default where that is longer than a minute, or the second try fails too.
template <class T>
engine::Task<T> RetryEconomyFunction(std::function<engine::Task<T>()> functionToRetry,
                                     int retryAfterSeconds) {
  T result{};
  const bool isDone =
      co_await detail::RetryOnce([&] { return detail::Store(functionToRetry(), result); }, retryAfterSeconds);
  co_return isDone ? result : T{};
}

// "[30, 40) seconds"; "N/A" for a start in the future.
std::string GetElapsedTimeRange(engine::DateTime startTime);

}  // namespace game::Utils
