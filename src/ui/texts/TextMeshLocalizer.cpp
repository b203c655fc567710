#include "engine/objects/GameObject.h"
#include "engine/render/TextMesh.h"
#include "foundation/texts/Localization.h"
#include "ui/texts/BaseLocalizer.h"

namespace game {

// Gives a text in the world the words of an id.
class TextMeshLocalizer : public BaseLocalizer {
 public:
  void RefreshText() override {
    auto* mesh = m_text ? m_text.Get() : Object().Get<engine::TextMesh>();
    if (mesh) mesh->text = Localization::GetText(Id());
  }

  void Fields(engine::Fields& f) override {
    BaseLocalizer::Fields(f);
    f("m_text", m_text);
  }

 private:
  engine::Ref<engine::TextMesh> m_text;
};
ENGINE_COMPONENT(TextMeshLocalizer);

}  // namespace game
