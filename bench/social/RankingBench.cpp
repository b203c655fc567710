#include <benchmark/benchmark.h>

#include "../GameSession.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Canvas.h"
#include "engine/resources/Template.h"
#include "social/rankings/RankingPaneView.h"
#include "social/rankings/WeeklyPlayerLeaderboardView.h"

namespace game {
namespace {

// The weekly ranking, whose rows have the most to show, with the player in the middle of 100.
class Ranking : public GameSession {
 public:
  Ranking() {
    engine::GameObject& canvas = engine::NewObject<engine::Canvas>("Hub").Object();
    engine::GameObject& pane =
        engine::Instantiate(engine::Load<engine::Template>("Social/RankingPane"), &canvas);
    pane.Get<RankingPaneView>()->ShowPane();
    driver_->Frames(2);
    pane.Get<RankingPaneView>()->ShowView(WeeklyPlayerLeaderboardView::View);
    const auto hasAnswered = [this] {
      std::this_thread::sleep_for(std::chrono::duration<double>(engine::Driver::kFrame));
      return !driver_->IsShown("RankingLoading");
    };
    driver_->WaitUntil("the server has answered", hasAnswered, kPatience);

    std::vector<PlayerLeaderboardEntry> entries;
    for (int i = 0; i < RankingList::kMaxRows; ++i)
      entries.push_back({.playerName = "Gardener " + std::to_string(i),
                         .clanName = "Moss Hill",
                         .score = 1000 - i,
                         .rank = i + 1,
                         .backgroundIndex = i % 8,
                         .frameIndex = i % 6,
                         .avatarIndex = i % 12,
                         .isPlayer = i == 50});
    auto& view = *pane.Find("WeeklyRanking")->Get<WeeklyPlayerLeaderboardView>();
    view.SetEntries(std::move(entries));
    list_ = view.Object().GetInChildren<engine::ScrollView>();
    // By the end of one way down, the list has as many rows as it will ever need.
    while (direction_ > 0) Frame(80);
  }

  // Down and up again, at so many canvas pixels a frame.
  void Frame(float speed) {
    const float y = list_->Scrolled().y + speed * direction_;
    if (y < 0 || y > list_->Range().y) direction_ = -direction_;
    list_->SetScrolled({0, std::clamp(y, 0.0f, list_->Range().y)});
    driver_->Frames();
  }

  std::size_t CountParts() const {
    return list_->Object().GetAllInChildren<engine::Component>(engine::Inactive::Include).size();
  }

 private:
  engine::Ref<engine::ScrollView> list_;
  float direction_ = 1;
};

// A frame's logic and layout in a fast swing; compare with the list at rest.
void ScrollingThrough100Ranks(benchmark::State& state) {
  Ranking ranking;
  const std::size_t parts = ranking.CountParts();
  for (auto _ : state) ranking.Frame(static_cast<float>(state.range(0)));
  state.counters["new_components"] = static_cast<double>(ranking.CountParts() - parts);
}
BENCHMARK(ScrollingThrough100Ranks)
    ->ArgName("speed")
    ->Arg(0)
    ->Arg(80)
    ->Iterations(2000)
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game
