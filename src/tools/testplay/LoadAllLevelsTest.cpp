/*
 * Goes through the level files of the editor's folder, plays each that loads, and comes back to
 * the editor before the next. OnUpdate starts or stops one routine, which waits on PlayAndReturn
 * for each level. The scene changes on the way, so the editor is looked up anew rather than kept.
 */
#include "tools/testplay/LoadAllLevelsTest.h"

#include "BubbleShooterFramework/data/LevelLoader.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/files/Files.h"
#include "foundation/logging/LogIt.h"
#include "tools/editor/InputHelper.h"
#include "tools/editor/LevelEditor.h"

namespace game {
namespace {

using engine::Routine;

constexpr float kSecondsInScene = 5;

bool IsChordPressed() {
  return InputHelper::Ctrl() && InputHelper::Shift() && InputHelper::WasPressed(engine::Key::KeypadMultiply);
}

Routine FiveFrames() {
  for (int frame = 0; frame < 5; ++frame) co_await engine::NextFrame();
}

Routine StayInScene() {
  // The frames pass before the seconds are counted, so a slow first frame doesn't use up the stay.
  co_await FiveFrames();
  co_await engine::Seconds(kSecondsInScene);
}

LevelEditor* FindEditor() {
  auto* editor = engine::FindFirst<LevelEditor>();
  if (!editor) LogIt::Error("LoadAllLevelsTest", "There is no level editor in this scene");
  return editor;
}

}  // namespace

ENGINE_COMPONENT(LoadAllLevelsTest);

void LoadAllLevelsTest::OnUpdate() {
  if (!IsChordPressed()) return;
  // The same chord stops a running test, so two never run at once.
  if (IsRunning())
    routine_.Stop();
  else
    routine_ = StartRoutine(LoadAllLevelsTestRoutine());
}

Routine LoadAllLevelsTest::LoadAllLevelsTestRoutine() {
  LogIt::Brask(this, "Starting LoadAllLevelsTestRoutine");
  engine::Ref<LevelEditor> editor = FindEditor();
  if (!editor) co_return;
  const std::string folder = editor->LevelFolder();
  for (const std::string& name : engine::Files::List(folder)) {
    // Files of another type are passed over, and so are names that contain "maxLevel".
    if (!name.ends_with(LevelLoader::Instance().FileExtension()) ||
        name.find("maxLevel") != std::string::npos)
      continue;
    const std::string path = folder + "/" + name;
    LogIt::Brask(this, "Loading " + path);
    // The editor found before the last level belonged to a scene that has been left since.
    if (!(editor = FindEditor())) co_return;
    if (editor->Load(path)) co_await PlayAndReturn();
  }
}

Routine LoadAllLevelsTest::PlayAndReturn() {
  co_await FiveFrames();
  LogIt::Brask(this, "Testing.");
  if (auto* editor = engine::FindFirst<LevelEditor>()) editor->TestSavedFile();
  // The two stays make each level take at least ten seconds.
  co_await StayInScene();
  LogIt::Brask(this, "Returning to LevelEditor.");
  shooter::LoadingScreen::LoadLevel("VuvavedLevelEditor");
  co_await StayInScene();
}

}  // namespace game
