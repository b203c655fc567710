#include "engine/graphs/GraphAction.h"
#include "engine/objects/Time.h"

namespace engine {

// Finishes after so many seconds of game time.
class Wait : public GraphAction {
 public:
  void Fields(engine::Fields& f) override { f("seconds", seconds); }
  void Enter() override { end_ = Time::Now() + seconds; }
  void Update() override {
    if (Time::Now() >= end_) Finish();
  }

 private:
  float seconds = 0;
  double end_ = 0;
};
ENGINE_GRAPH_ACTION(Wait);

}  // namespace engine
