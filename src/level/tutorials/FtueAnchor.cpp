#include "engine/canvas/RectTransform.h"
#include "engine/objects/World.h"

namespace game {

// Stands on something outside of its own template, on the board or on a canvas, so that the pointer below it
// finds its mark on every screen. It only looks while it has a pointer.
class FtueAnchor : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("target", target);
    f("offset", offset);
  }

 protected:
  void OnLateUpdate() override {
    if (Object().Children().empty()) return;
    if (!found_ || !found_->IsActive()) found_ = engine::FindObject(target);
    if (found_) GetTransform().SetPosition(MiddleOf(*found_) + offset);
  }

 private:
  static engine::Vec2 MiddleOf(engine::GameObject& object) {
    auto* rect = object.Get<engine::RectTransform>();
    if (!rect) return object.transform.Position();
    const auto corners = rect->WorldCorners();
    return (engine::Vec2(corners[0]) + engine::Vec2(corners[2])) / 2;
  }

  std::string target;   // An active object's name, or its path from a name on.
  engine::Vec2 offset;  // In the world's units.
  engine::Ref<engine::GameObject> found_;
};

ENGINE_COMPONENT(FtueAnchor);

}  // namespace game
