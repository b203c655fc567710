#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"

namespace game {

// A piece of a large scene that is only there while it can be seen.
class WorldPlacement : public engine::Component {
 public:
  bool IsLoaded() const { return bool(m_instance); }
  // Where its content reaches, in the world.
  engine::Rect Bounds() const {
    engine::Vec2 position = GetTransform().Position();
    return {m_bounds.x + position.x, m_bounds.y + position.y, m_bounds.width, m_bounds.height};
  }

  void Load() {
    auto content = engine::Load<engine::Template>(resourcePath);
    if (!content) {
      LogIt::Error(this, "There is no template " + resourcePath);
      return SetEnabled(false);
    }
    m_instance = &engine::Instantiate(content, &Object());
    m_instance->transform.Reset();
  }
  void Unload() { engine::DestroyNow(m_instance.Get()); }

  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_bounds", m_bounds);
    f("resourcePath", resourcePath);
  }

 private:
  engine::Rect m_bounds;  // Around its object.
  std::string resourcePath;
  engine::Ref<engine::GameObject> m_instance;
};
ENGINE_COMPONENT(WorldPlacement);

// Loads the placements below it when they come into a camera's view, and lets them go when they leave it.
class WorldLoader : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_camera", m_camera);
  }

 protected:
  void OnStart() override {
    for (WorldPlacement* placement : Object().GetAllInChildren<WorldPlacement>())
      m_worldPlacements.push_back(placement);
  }
  void OnLateUpdate() override {
    if (!m_camera) return;
    bool hasUnloaded = false;
    for (const engine::Ref<WorldPlacement>& placement : m_worldPlacements) {
      if (!placement || !placement->IsActiveAndEnabled()) continue;
      bool isSeen = m_camera->Sees(placement->Bounds());
      if (isSeen == placement->IsLoaded()) continue;
      if (isSeen) {
        placement->Load();
      } else {
        placement->Unload();
        hasUnloaded = true;
      }
    }
    if (hasUnloaded) engine::UnloadUnusedAssets();
  }

 private:
  engine::Ref<engine::Camera> m_camera;
  std::vector<engine::Ref<WorldPlacement>> m_worldPlacements;
};
ENGINE_COMPONENT(WorldLoader);

}  // namespace game
