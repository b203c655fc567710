#include "engine/objects/World.h"
#include "foundation/texts/Strings.h"

namespace game {

// Keeps its object out of the level editor's scenes.
class DestroyIfLevelEditor : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_levelEditorNameSearchString", m_levelEditorNameSearchString);
  }

 protected:
  void OnCreate() override {
    std::string scene = ToLower(engine::World::Instance().ActiveSceneName());
    if (scene.find(ToLower(m_levelEditorNameSearchString)) != scene.npos) engine::Destroy(&Object());
  }

 private:
  std::string m_levelEditorNameSearchString = "LevelEditor";
};
ENGINE_COMPONENT(DestroyIfLevelEditor);

// Marks an object that has no place in the running game.
class DestroyOnCreate : public engine::Component {
 protected:
  void OnCreate() override { engine::Destroy(&Object()); }
};

// For set-ups that no build of this game has.
class DestroyIfNotCorvaneStaging : public DestroyOnCreate {};
ENGINE_COMPONENT(DestroyIfNotCorvaneStaging);
class DestroyIfNotCorvaneSandbox : public DestroyOnCreate {};
ENGINE_COMPONENT(DestroyIfNotCorvaneSandbox);
class DestroyIfNoCdn : public DestroyOnCreate {};
ENGINE_COMPONENT(DestroyIfNoCdn);

// For what only serves to edit remote resources.
class SwrveResourceEditor : public engine::Component {
 protected:
  void OnStart() override { engine::Destroy(&Object()); }
};
ENGINE_COMPONENT(SwrveResourceEditor);

}  // namespace game
