/*
 * Measures a frame of a canvas screen in two cases: when nothing has changed since the last one,
 * and when the layout has been marked as changed. Both use the same list in the shared world,
 * which is restarted before it is built and after the loop.
 */
#include <benchmark/benchmark.h>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"

namespace engine {
namespace {

// A list of 50 rows with 300 widgets.
GameObject& Screenful() {
  World::Restart();
  GameObject& screen = NewObject<Canvas>("Screen").Object();
  auto row = BuildTemplate(Json::Parse(R"({ "name": "Row", "Rect": { "size": [900, 100] },
    "HorizontalLayout": { "spacing": 8, "align": "left" }, "children": [
      { "name": "Icon", "Rect": { "size": 80 }, "Image": {} },
      { "name": "Name", "Rect": { "size": [300, 80] }, "Text": { "text": "A name" } },
      { "name": "Visit", "Rect": { "size": [200, 80] }, "Image": {}, "Button": {}, "children": [
        { "name": "Label", "Text": { "text": "Visit" } } ] },
      { "name": "Star", "Rect": { "size": 80 }, "Image": {} } ] })"),
                           "bench");
  GameObject& list = NewObject<VerticalLayout>("List", &screen).Object();
  // A row is six objects: itself, its four children and the button's label. Fifty of them make the
  // 300.
  for (int i = 0; i < 50; ++i) Instantiate(row, &list);
  // Lays the new list out here, so that the first timed frame doesn't pay for it.
  World::Instance().Frame(0.02f);
  return screen;
}

void CanvasAtRest(benchmark::State& state) {
  Screenful();
  for (auto _ : state) World::Instance().Frame(0.02f);
  World::Restart();
}
BENCHMARK(CanvasAtRest);

// The most that one change can cost.
void CanvasLaidOutAnew(benchmark::State& state) {
  Screenful();
  for (auto _ : state) {
    MarkLayoutChanged();
    World::Instance().Frame(0.02f);
  }
  World::Restart();
}
BENCHMARK(CanvasLaidOutAnew);

}  // namespace
}  // namespace engine
