#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"

namespace game {

// Puts a copy of a template right on its object.
class PrefabPlacement : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_prefab", m_prefab);
  }

 protected:
  void OnCreate() override {
    if (!m_prefab) return LogIt::Error(this, Object().Name() + " has no template to place");
    engine::Instantiate(m_prefab, &Object()).transform.Reset();
  }

 private:
  std::shared_ptr<engine::Template> m_prefab;
};
ENGINE_COMPONENT(PrefabPlacement);

}  // namespace game
