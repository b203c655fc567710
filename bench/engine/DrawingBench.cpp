#include <benchmark/benchmark.h>

#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/render/Painter.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/text/TextLayout.h"

namespace engine {
namespace {

// On another background than the last, as only what changes is drawn.
void BeginOtherFrame(Painter& painter) {
  static bool isBlue = false;
  isBlue = !isBlue;
  painter.BeginFrame({0, 0, isBlue ? 1.0f : 0.0f, 1});
}

// A board of sprites, all seen by one camera on a screen of 1080 x 1920.
class Board {
 public:
  Board(int count, float scale) {
    World::Restart();
    NewObject<Camera>("Camera").orthographicSize = 9.6f;
    GameObject& board = NewObject("Board");
    Image picture(96, 96, {0, 0, 0, 0});
    for (int y = 0; y < 96; ++y)
      for (int x = 0; x < 96; ++x)
        if ((x - 48) * (x - 48) + (y - 48) * (y - 48) < 47 * 47) picture.At(x, y) = {200, 100, 50, 230};
    auto sprite = Sprite::Of(std::make_shared<Texture>(picture));
    for (int i = 0; i < count; ++i) {
      auto& renderer = NewObject<SpriteRenderer>("Bubble", &board);
      renderer.sprite = sprite;
      renderer.SetSortingOrder(i * 50);
      renderer.GetTransform().SetLocalPosition(
          {float(i % 11) * 0.96f - 4.8f, float(i / 11 % 19) * 0.96f - 8.6f});
      renderer.GetTransform().SetLocalScale(scale);
      renderers.push_back(&renderer);
    }
  }
  ~Board() { World::Restart(); }

  void Draw() {
    BeginOtherFrame(*painter);
    Camera::DrawAll(*painter);
    painter->EndFrame();
  }

  std::vector<SpriteRenderer*> renderers;
  std::unique_ptr<Painter> painter = Painter::OffScreen(1080, 1920);
};

// Sorting and submitting, with sprites so small that filling them costs next to nothing. Every tenth moves.
void SubmitSprites(benchmark::State& state) {
  Board board(static_cast<int>(state.range(0)), 0.01f);
  float step = 0.001f;
  for (auto _ : state) {
    for (std::size_t i = 0; i < board.renderers.size(); i += 10) {
      Transform& transform = board.renderers[i]->GetTransform();
      transform.SetLocalPosition(transform.LocalPosition() + Vec3(step, 0));
    }
    step = -step;
    board.painter->BeginFrame();
    Camera::DrawAll(*board.painter);
    benchmark::DoNotOptimize(board.painter->Size());
  }
}
BENCHMARK(SubmitSprites)->Arg(1000)->Unit(benchmark::kMicrosecond);

// A whole frame in memory, at the size of the art and scaled. The processor time is that of all threads.
void DrawInMemory(benchmark::State& state) {
  Board board(200, static_cast<float>(state.range(0)) / 100);
  for (auto _ : state) board.Draw();
}
BENCHMARK(DrawInMemory)->Arg(100)->Arg(90)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

void DrawTexts(benchmark::State& state) {
  auto painter = Painter::OffScreen(1080, 1920);
  TextStyle style;
  style.font = Load<Font>("Quicksand-Bold");
  style.outline = 3;
  std::vector<TextLayout> texts(50);
  for (std::size_t i = 0; i < texts.size(); ++i)
    texts[i].Set("Twenty letters a text", style, {0, float(i) * 38, 1080, 38});
  for (auto _ : state) {
    BeginOtherFrame(*painter);
    for (TextLayout& text : texts) text.Draw(*painter, {});
    painter->EndFrame();
  }
}
BENCHMARK(DrawTexts)->Unit(benchmark::kMicrosecond)->MeasureProcessCPUTime();

}  // namespace
}  // namespace engine
