#include <benchmark/benchmark.h>

#include "../GameSession.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/ScrollView.h"
#include "engine/resources/Template.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "village/panes/DecorationsPaneView.h"

namespace game {
namespace {

// The shop with 100 decorations on its first page.
class Shop : public GameSession {
 public:
  Shop() : table_(*WumpleDatabase::Instance()) {
    std::vector<DecorationData> decorations;
    for (int i = 0; i < 100; ++i) {
      const auto& real = table_.GetAllDecorations();
      DecorationData& copy = decorations.emplace_back(real[1 + i % 70]);
      copy.npcUnlockLocation = kDefaultLocation;
      copy.levelUnlock = i;
    }
    table_.UpdateDecorationData(std::move(decorations));
    VuvavedSaveService::Record()->highestLevelCompletedIndex = 70;

    engine::GameObject& canvas = engine::NewObject<engine::Canvas>("Hub").Object();
    engine::GameObject& pane =
        engine::Instantiate(engine::Load<engine::Template>("Village/Panes/Decorations"), &canvas);
    pane.Get<DecorationsPaneView>()->SetData(&table_, nullptr, nullptr);
    driver_->Frames(5);
    list_ = pane.Find("List")->Get<engine::ScrollView>();
  }

  // Down and up again, at so many canvas pixels a frame.
  void Frame(float speed) {
    const float y = list_->Scrolled().y + speed * direction_;
    if (y < 0 || y > list_->Range().y) direction_ = -direction_;
    list_->SetScrolled({0, std::clamp(y, 0.0f, list_->Range().y)});
    driver_->Frames();
  }

 private:
  WumpleDatabase table_;
  engine::Ref<engine::ScrollView> list_;
  float direction_ = 1;
};

// A frame's logic and layout in a fast swing; compare with the list at rest.
void ScrollingThrough100Cards(benchmark::State& state) {
  Shop shop;
  for (auto _ : state) shop.Frame(static_cast<float>(state.range(0)));
}
BENCHMARK(ScrollingThrough100Cards)
    ->ArgName("speed")
    ->Arg(0)
    ->Arg(80)
    ->Iterations(2000)
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game
