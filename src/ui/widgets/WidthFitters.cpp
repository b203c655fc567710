#include <algorithm>

#include "engine/canvas/Layout.h"

namespace game {

// Makes its object as wide as what stands in it, at the scale that each of that has.
class ManualContentSizeFitter : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_layoutGroup", m_layoutGroup);
  }

 protected:
  void OnCreate() override {
    if (!m_layoutGroup) m_layoutGroup = Object().Get<engine::LayoutGroup>();
  }
  void OnUpdate() override {
    if (m_layoutGroup) FitToContentWidth();
  }

 private:
  void FitToContentWidth() {
    float width = m_layoutGroup->Padding().Across();
    float gaps = -1;
    for (engine::GameObject* child : Object().Children()) {
      if (!child->IsActiveSelf()) continue;
      width += engine::RectTransform::Of(*child).Width() * child->transform.LocalScale().x;
      ++gaps;
    }
    if (dynamic_cast<engine::HorizontalLayout*>(m_layoutGroup.Get()))
      width += gaps * m_layoutGroup->Spacing().x;
    auto& rect = engine::RectTransform::Of(Object());
    rect.SetSizeDelta({width, rect.SizeDelta().y});
  }

  engine::Ref<engine::LayoutGroup> m_layoutGroup;
};
ENGINE_COMPONENT(ManualContentSizeFitter);

// Scales its object so that it looks as wide as it should, within limits.
class ScaleToPreferredWidth : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_preferredWidth", m_preferredWidth);
    f("m_minScale", m_minScale);
    f("m_maxScale", m_maxScale);
  }

 protected:
  void OnUpdate() override {
    const float width = engine::RectTransform::Of(Object()).Width();
    const float scale = width > 0 ? m_preferredWidth / width : m_maxScale;
    GetTransform().SetLocalScale(std::clamp(scale, m_minScale, m_maxScale));
  }

 private:
  float m_preferredWidth = 1;
  float m_minScale = 0.8f;
  float m_maxScale = 1.2f;
};
ENGINE_COMPONENT(ScaleToPreferredWidth);

}  // namespace game
