#pragma once

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class RecyclingList;
}

namespace game {

// Lets the player pull a list down to have it read anew.
class ScrollController : public engine::Component {
 public:
  // The list was pulled far enough, and let go.
  engine::Event<> onReload;

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;

 private:
  void ScrollerScrolled(engine::RecyclingList& list, float value, float position);
  void OnEndDrag();

  float pullDownThreshold = 60;
  engine::Ref<engine::GameObject> releaseToRefresh;
  engine::Ref<engine::RecyclingList> scroller;
  bool _pullToRefresh = false;
};

}  // namespace game
