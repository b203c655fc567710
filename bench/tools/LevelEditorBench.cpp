/*
 * Measures three costs of the level editor on a large board: a frame of painting, taking a
 * snapshot, and undoing. They share a session that opens the editor, loads a level generated as
 * text and scrolls to its end. Each benchmark makes its own session, so edits and undo steps don't
 * carry over.
 */
#include <benchmark/benchmark.h>

#include "../GameSession.h"
#include "engine/canvas/Screen.h"
#include "engine/device/Input.h"
#include "engine/render/Camera.h"
#include "tools/editor/VuvavedLevelEditor.h"
#include "tools/editor/paint/BasePaintable.h"
#include "tools/editor/paint/ColoredBubblePaintable.h"
#include "tools/levels/LevelText.h"

namespace game {
namespace {

// The editor with 1,008 bubbles, scrolled to the lowest of them.
class Session : public GameSession {
 public:
  static constexpr int kRows = 96;

  Session() {
    engine::Screen::Resize({1600, 900});
    driver_->Open("VuvavedLevelEditor");
    std::string text = "mode: PopBubbles\nshots: 30\nboard:\n";
    // Each pass adds two rows, of 11 and 10 bubbles, hence the step of 2: 48 passes make 96 rows
    // and 48 * 21 = 1008 bubbles.
    for (int row = 0; row < kRows; row += 2) text += "r r g g b b y y 1 1 2\n g g b b y y r r 3 3\n";
    std::vector<std::string> problems;
    if (!Editor().Load(ReadLevelText(text, problems).get()))
      throw std::runtime_error("The level didn't load");
    Editor().Bottom();
    driver_->Frames(10);
  }

  VuvavedLevelEditor& Editor() const { return *engine::FindFirst<VuvavedLevelEditor>(); }
  void Frame() { driver_->Frames(); }
};

// The frames fill a cell and erase it by turns. The budget is 2 ms.
void EditorFrameOfPainting(benchmark::State& state) {
  Session session;
  VuvavedLevelEditor& editor = session.Editor();
  // Removal comes first, because the level fills the cell: frame 0 empties it, frame 1 paints it
  // again, and so on by turns.
  IPaintable* const tools[] = {engine::FindFirst<RemoveBubblePaintable>(),
                               engine::FindFirst<ColoredBubblePaintable>()};
  // Row 93 of 0 to 95 is near the lower end, which the session has scrolled to, so the pointer can
  // reach it.
  const engine::Vec2 cell =
      editor.Board().GetWorldPosition(shooter::VectorHex::FromColumnRowCoordinates(3, Session::kRows - 3));
  engine::Input::MouseMove(engine::Camera::Main()->WorldToScreen(cell));
  // The button stays down for the whole run; only the active tool changes between frames.
  engine::Input::MouseDown();
  int painted = 0;
  // The handler captures a local variable by reference, so it has to be removed before the
  // function returns.
  const engine::EventToken counting =
      editor.Board().BubbleAddedEvent.Add([&](shooter::IBubble*) { ++painted; });
  std::size_t frame = 0;
  for (auto _ : state) {
    editor.SetActivePaint1(tools[frame++ % 2]);
    session.Frame();
  }
  editor.Board().BubbleAddedEvent.Remove(counting);
  if (painted == 0) state.SkipWithError("Nothing was painted");
}
BENCHMARK(EditorFrameOfPainting)->Unit(benchmark::kMillisecond)->Iterations(200);

// The budget is 5 ms.
void EditorSnapshot(benchmark::State& state) {
  Session session;
  VuvavedLevelEditor& editor = session.Editor();
  for (auto _ : state) editor.TakeSnapshot();
}
BENCHMARK(EditorSnapshot)->Unit(benchmark::kMillisecond)->Iterations(50);

// The budget is 20 ms.
void EditorUndo(benchmark::State& state) {
  Session session;
  VuvavedLevelEditor& editor = session.Editor();
  // One snapshot for each iteration to come, so that every measured undo has a step to take back.
  for (auto i = state.max_iterations; i > 0; --i) editor.TakeSnapshot();
  for (auto _ : state) {
    editor.Undo();
    // The frame that follows an undo runs with the clock stopped; only the call itself counts.
    state.PauseTiming();
    session.Frame();
    state.ResumeTiming();
  }
}
BENCHMARK(EditorUndo)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
}  // namespace game
