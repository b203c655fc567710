#include "engine/objects/Component.h"

namespace game {
namespace {

// A note on an object, for whoever inspects the scene.
class Message : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("message", message);
  }

 private:
  std::string message;
};
ENGINE_COMPONENT(Message);

}  // namespace
}  // namespace game
