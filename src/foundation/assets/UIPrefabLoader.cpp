#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"

namespace game {

// Has a template's copy for as long as it is switched on, so that what is rarely seen takes no memory.
class UIPrefabLoader : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("targetRect", targetRect);
    f("prefabPathToInstantiate", prefabPathToInstantiate);
  }

 protected:
  void OnEnable() override {
    auto prefab = engine::Load<engine::Template>(prefabPathToInstantiate);
    if (!prefab) return LogIt::Error(this, "There is no template " + prefabPathToInstantiate);
    instantiatedObject = &engine::Instantiate(prefab, targetRect.Get());
    instantiatedObject->transform.Reset();
  }
  void OnDisable() override { engine::Destroy(instantiatedObject.Get()); }

 private:
  engine::Ref<engine::GameObject> targetRect;
  std::string prefabPathToInstantiate;
  engine::Ref<engine::GameObject> instantiatedObject;
};
ENGINE_COMPONENT(UIPrefabLoader);

}  // namespace game
