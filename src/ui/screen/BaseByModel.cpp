/*
 * Fits a layout to the shape of the screen through a family of small components. The template
 * reads two authored values, chooses between them and calls Apply; a subclass adds the names of
 * its two fields and an Apply that writes to its own target, such as a rect, a transform or a
 * camera. The choice is made at start and again whenever RefreshUi is called, not when the screen
 * changes by itself.
 */
#include "engine/canvas/RectTransform.h"
#include "engine/render/Camera.h"
#include "foundation/objects/ByModelUtility.h"

namespace game {
namespace {

using engine::Rect;
using engine::Vec2;
using engine::Vec3;

// Gives its object one of two authored values when it starts: one for ordinary screens, one for tall ones.
template <class Value>
class BaseByModel : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    // The keys differ from subclass to subclass, so they come from the constructor. Changing one
    // there cuts off the values authored under it.
    f(originalName_, original_);
    f(newName_, new_);
  }
  // For who changes the shape of the screen, or authors the value for the present one.
  void Methods(engine::Methods& m) override {
    Component::Methods(m);
    m("RefreshUi", &BaseByModel::RefreshUi);
    m("TakeCurrentEditorValues", &BaseByModel::TakeCurrentEditorValues);
  }

 protected:
  // Keeps the pointers without copying the text, so the names must outlive the component, as
  // string literals do.
  BaseByModel(const char* originalName, const char* newName)
      : originalName_(originalName), newName_(newName) {}
  virtual void Apply(const Value& value) = 0;
  // Does nothing unless a subclass can read its value back from its target.
  virtual void TakeCurrentEditorValues() {}
  void OnStart() override { RefreshUi(); }
  // Returns a reference, so that a caller can also write to the value that is in use on this
  // screen.
  Value& ForThisScreen() { return ByModelUtility::IsDeviceNeedsAdjustment() ? new_ : original_; }

 private:
  void RefreshUi() { Apply(ForThisScreen()); }

  const char* originalName_;
  const char* newName_;
  Value original_{};
  Value new_{};
};

class AnchorByModel : public BaseByModel<Vec3> {
 public:
  AnchorByModel() : BaseByModel("m_originalAnchorPosition", "m_newAnchorPosition") {}

 protected:
  void Apply(const Vec3& position) override {
    // Without a RectTransform on the object the value is simply not applied.
    if (auto* rect = Object().Get<engine::RectTransform>()) rect->SetAnchoredPosition(position);
  }
};
ENGINE_COMPONENT(AnchorByModel);

class SizeByModel : public BaseByModel<Vec2> {
 public:
  SizeByModel() : BaseByModel("m_originalSizeDelta", "m_newSizeDelta") {}

 protected:
  void Apply(const Vec2& delta) override {
    if (auto* rect = Object().Get<engine::RectTransform>()) rect->SetSizeDelta(delta);
  }
};
ENGINE_COMPONENT(SizeByModel);

class PositionByModel : public BaseByModel<Vec3> {
 public:
  PositionByModel() : BaseByModel("m_originalLocalPosition", "m_newLocalPosition") {}

 protected:
  void Apply(const Vec3& position) override { GetTransform().SetLocalPosition(position); }
};
ENGINE_COMPONENT(PositionByModel);

class ScaleByModel : public BaseByModel<Vec2> {
 public:
  ScaleByModel() : BaseByModel("m_originalLocalScale", "m_newLocalScale") {}

 protected:
  void Apply(const Vec2& scale) override { GetTransform().SetLocalScale(scale); }
};
ENGINE_COMPONENT(ScaleByModel);

class CameraSizeByModel : public BaseByModel<float> {
 public:
  CameraSizeByModel() : BaseByModel("m_originalSize", "m_newSize") {}

 protected:
  void Apply(const float& size) override {
    if (auto* camera = Object().Get<engine::Camera>()) camera->orthographicSize = size;
  }
  void TakeCurrentEditorValues() override {
    // Stores the camera's size in the slot for the present screen and leaves the other alone; the
    // next RefreshUi on such a screen gives this size back.
    if (auto* camera = Object().Get<engine::Camera>()) ForThisScreen() = camera->orthographicSize;
  }
};
ENGINE_COMPONENT(CameraSizeByModel);

class CameraViewportByModel : public BaseByModel<Rect> {
 public:
  CameraViewportByModel() : BaseByModel("m_originalViewPort", "m_newViewPort") {}

 protected:
  // Without a viewport for ordinary screens the camera keeps its own there.
  void Apply(const Rect& viewport) override {
    auto* camera = Object().Get<engine::Camera>();
    // Only an empty value for ordinary screens is skipped; the one for tall screens is applied
    // whatever it holds.
    if (camera && (viewport != Rect{} || ByModelUtility::IsDeviceNeedsAdjustment()))
      camera->viewport = viewport;
  }
};
ENGINE_COMPONENT(CameraViewportByModel);

}  // namespace
}  // namespace game
