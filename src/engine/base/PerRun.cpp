#include "engine/base/PerRun.h"

#include <vector>

#include "engine/base/Event.h"
#include "engine/base/MainThread.h"

namespace engine {
namespace {

// Never destroyed: other statics may come here as the program ends.
std::vector<std::function<void()>>& Waiting() {
  static auto& waiting = *new std::vector<std::function<void()>>;
  return waiting;
}

}  // namespace

void WhenRunEnds(std::function<void()> forget) {
  Waiting().push_back(std::move(forget));
}

void ForgetRun() {
  // What goes may use, and so make again, what has gone before it.
  do {
    while (!Waiting().empty()) {
      const std::function<void()> forget = std::move(Waiting().back());
      Waiting().pop_back();
      forget();
    }
    DropMainThreadWork();
  } while (!Waiting().empty());
}

Trackable& ThisRun() {
  struct Run : Trackable {};
  static PerRun<Run> run;
  return *run;
}

}  // namespace engine
