#include "engine/objects/Methods.h"

namespace game {

// Lets one event of an animation make several calls.
class AnimationCallBack : public engine::Component {
 public:
  void InvokeCallback() { Callback(); }

  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("Callback", Callback);
  }
  void Methods(engine::Methods& m) override {
    Component::Methods(m);
    m("InvokeCallback", &AnimationCallBack::InvokeCallback);
  }

 private:
  engine::MethodCalls Callback;
};
ENGINE_COMPONENT(AnimationCallBack);

}  // namespace game
