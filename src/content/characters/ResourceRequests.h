/*
 * Lets a coroutine, or a caller that polls keepWaiting, wait for art that is still loading. The
 * loader hands its result to HandleAnimLoaded on any copy of the request, which ends the wait for
 * all copies through their shared state. The derived requests fix the art's type and give it a
 * named accessor.
 */
#pragma once

#include <memory>

#include "content/characters/CollectNpcAnimController.h"
#include "content/characters/CollectNpcGraphicController.h"
#include "engine/base/Ref.h"
#include "engine/routines/Routine.h"

namespace game {

// Art that is being loaded. Awaiting it gives the art, or null when there is none. Copies share the answer.
template <class Art>
class ArtRequest {
 public:
  bool keepWaiting() const { return state_->keepWaiting; }
  // Const because it changes the shared state, not the request. A null instance ends the wait too.
  void HandleAnimLoaded(Art* instance) const { *state_ = {instance, false}; }

  auto operator co_await() const {
    struct Awaiter : engine::detail::ConditionWait {
      ArtRequest request;
      Art* await_resume() const { return request.Result(); }
    };
    // The condition captures the state and not this, so it stays valid if the awaited request was
    // a temporary.
    return Awaiter{engine::Until([state = state_] { return !state->keepWaiting; }), *this};
  }

 protected:
  Art* Result() const { return state_->art.Get(); }

 private:
  struct State {
    engine::Ref<Art> art;
    bool keepWaiting = true;
  };

  std::shared_ptr<State> state_ = std::make_shared<State>();
};

class AnimationResourceRequest : public ArtRequest<CollectNpcAnimController> {
 public:
  CollectNpcAnimController* anim() const { return Result(); }
};

class GraphicResourceRequest : public ArtRequest<CollectNpcGraphicController> {
 public:
  CollectNpcGraphicController* npcGraphicController() const { return Result(); }
};

}  // namespace game
