#include "engine/objects/Component.h"
#include "engine/objects/Methods.h"

namespace shooter {

// Takes the calls that a queue's animation may make when its third or fourth slot comes into view. The queue
// fills those slots itself, so nothing is left to do.
class BubbleQueueAnimator : public engine::Component {
 public:
  void AddThirdBubble() {}
  void AddFourthBubble() {}

  void Methods(engine::Methods& m) override {
    Component::Methods(m);
    m("AddThirdBubble", &BubbleQueueAnimator::AddThirdBubble);
    m("AddFourthBubble", &BubbleQueueAnimator::AddFourthBubble);
  }
};
ENGINE_COMPONENT(BubbleQueueAnimator);

}  // namespace shooter
