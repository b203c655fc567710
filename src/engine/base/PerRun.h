#pragma once

#include <functional>
#include <optional>

namespace engine {

// A run lasts from a start of the game to its end. A player's process has one; a test has as many as it
// likes, and each must find nothing of the one before. Main thread only.

// For what a PerRun can't hold. Called once, the latest first.
void WhenRunEnds(std::function<void()> forget);
// Forgets all that belongs to this run, and the work that waits for its next frame. End the world first.
void ForgetRun();

// A static or global value that is made on its first use in each run:
//
//   engine::PerRun<int> videosShown;                                   // ++*videosShown
//   static engine::PerRun<Prices> prices([] { return ReadPrices(); });  // prices->Of(item)
//
// A static Ref or Event needs none: their objects and handlers go with the run.
template <class T>
class PerRun {
 public:
  constexpr PerRun() : PerRun([] { return T(); }) {}
  constexpr explicit PerRun(T (*make)()) : make_(make) {}
  PerRun(const PerRun&) = delete;

  T& operator*() {
    if (!box_) {
      box_.emplace(make_);
      WhenRunEnds([this] { box_.reset(); });
    }
    return box_->value;
  }
  T* operator->() { return &**this; }

 private:
  // Makes the value in its place, so that it need not be movable.
  struct Box {
    explicit Box(T (*make)()) : value(make()) {}
    T value;
  };

  T (*make_)();
  std::optional<Box> box_;
};

}  // namespace engine
