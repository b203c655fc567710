#pragma once

#include <functional>
#include <future>
#include <type_traits>
#include <utility>

#include "engine/routines/Routine.h"

namespace game {

// Work that would hold up a frame, done on another thread while the routine waits:
//
//   const std::string packed = co_await InBackground([&] { return Pack(text); });
//
// It may use the routine's own variables, which outlast it, and nothing that a frame changes. The routine
// goes on after the same number of frames on any machine, so that nothing else depends on how fast that is.
// They are several times longer than the work; where they aren't, the last of them waits.
template <class Work>
class [[nodiscard]] InBackground {
 public:
  // What the work has taken along ends on its thread, too.
  explicit InBackground(Work work)
      : result_(std::async(std::launch::async, [work = std::move(work)]() mutable {
          return std::invoke(Work(std::move(work)));
        })) {}

  bool await_ready() const { return false; }
  template <class P>
  void await_suspend(std::coroutine_handle<P> at) const {
    engine::Frames(2).await_suspend(at);
  }
  auto await_resume() { return result_.get(); }

 private:
  std::future<std::invoke_result_t<Work>> result_;
};

}  // namespace game
