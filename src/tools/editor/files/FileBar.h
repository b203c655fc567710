#pragma once

#include <string>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "engine/objects/Component.h"

namespace engine {
class Text;
}

namespace game {

class LevelEditor;

// Along the level editor's top: begins a new level, asks which file to load or to save as, and tells how that
// went.
class FileBar : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnCreate() override;

 private:
  void AskToBegin();
  void AskToLoad();
  void AskToSave();
  // At once, or after a question while there are changes to lose.
  void LeaveLevel(void (*then)(LevelEditor&));
  void OnLoaded(const ILevelData&);
  void OnSaved();
  void OnFailed(const std::string& message) { Show(message, failureColor_); }
  void Show(const std::string& message, engine::Color color);
  engine::Routine ClearLater();

  engine::Ref<LevelEditor> editor_;
  engine::Ref<engine::Text> message_;
  engine::Color successColor_, failureColor_;

  engine::RoutineHandle clearing_;
};

}  // namespace game
