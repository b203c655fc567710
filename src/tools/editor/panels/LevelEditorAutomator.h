#pragma once

#include "engine/objects/Component.h"

namespace game {

class LevelEditor;

// The way to the scene's editor for an object that can't be given a reference to it.
class LevelEditorAutomator : public engine::Component {
 public:
  // Null in a scene without one.
  LevelEditor* Editor();

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<LevelEditor> m_levelEditor;
};

}  // namespace game
