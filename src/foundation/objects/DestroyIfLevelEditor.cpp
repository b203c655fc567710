/*
 * Looks for a stored text in the active scene's name on creation, and destroys the whole object if
 * it is there.
 */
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
    std::string scene = ToLower(engine::World::Get().ActiveSceneName());
    // Case doesn't matter: "LevelEditor" is found in "my_leveleditor_2". An empty text is found in
    // every name.
    if (scene.find(ToLower(m_levelEditorNameSearchString)) != scene.npos) engine::Destroy(&Object());
  }

 private:
  std::string m_levelEditorNameSearchString = "LevelEditor";
};
ENGINE_COMPONENT(DestroyIfLevelEditor);

}  // namespace game
