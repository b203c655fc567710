#pragma once

#include <chrono>
#include <functional>
#include <future>
#include <type_traits>
#include <utility>

#include "engine/files/FileWriter.h"
#include "engine/objects/Time.h"
#include "engine/routines/Routine.h"

namespace game {

// Work that would hold up a frame, done on another thread while the routine waits:
//
//   const std::string packed = co_await InBackground([&] { return Pack(text); });
//
// It may use the routine's own variables, which outlast it, and nothing that a frame changes. The routine
// goes on two frames later, on a slow or busy machine once the work is done. In a test, whose frames are
// short, the second one waits for it, so that nothing depends on how fast the machine is.
template <class Work>
class [[nodiscard]] InBackground {
 public:
  explicit InBackground(Work work) : work_(std::move(work)) {}
  InBackground(const InBackground&) = delete;

  bool await_ready() const { return false; }
  template <class P>
  void await_suspend(std::coroutine_handle<P> at) {
    engine::Until([this, end = engine::Time::Frame() + 2] {
      return engine::Time::Frame() >= end && (engine::FileWriter::WritesAtOnce() || IsDone());
    }).await_suspend(at);
  }
  auto await_resume() { return result_.get(); }

 private:
  // Also where the system had no thread to give: then the work is still to be done, by who asks for its
  // result.
  bool IsDone() const { return result_.wait_for(std::chrono::seconds(0)) != std::future_status::timeout; }

  Work work_;
  // What the work has taken along ends on its thread, too.
  std::future<std::invoke_result_t<Work>> result_ =
      std::async([this] { return std::invoke(Work(std::move(work_))); });
};

}  // namespace game
