/*
 * Measures what events cost: loading four downloaded event tables, and a village frame with and
 * without the column of event buttons. Both run within a whole GameSession. The village benchmark
 * hands over the mean that SecondsOfAFrame takes as manual time, so opening the village and the
 * untimed frames don't count.
 */
#include <benchmark/benchmark.h>

#include "../GameSession.h"
#include "engine/canvas/Button.h"
#include "events/hearts/UnlimitedHeartsEventDatabase.h"
#include "events/minimap/MinimapEventDatabase.h"
#include "events/seasonal/SeasonalEventDatabase.h"
#include "events/streak/StreakEventsDatabase.h"
#include "foundation/downloads/DownloadManager.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

// For databases that only declare a file name and a Parse. The streak and heart tables are content
// files themselves and need no wrapping.
template <class Table>
ContentTable<Table> TableOf() {
  return ContentTable<Table>({Table::DEFAULT_JSON_FILENAME, Table::DEFAULT_JSON_FILENAME}, Table::Parse);
}

// Those with ten years of rows, as a returning player has them: downloaded and enciphered. The budget is 50
// ms.
void LoadingTheEventTables(benchmark::State& state) {
  GameSession game;
  for (auto _ : state) {
    // The tables are built anew in each round, so none comes with rows already loaded, and
    // building them is part of the time.
    auto maps = TableOf<MinimapEventDatabase>();
    auto goals = TableOf<SeasonalEventDatabase>();
    StreakEventsDatabase streaks;
    UnlimitedHeartsEventDatabase lives;
    // The list's type is spelled out because the four pointers differ in type, so none could be
    // deduced.
    for (ContentFile* table : std::initializer_list<ContentFile*>{&maps, &goals, &streaks, &lives})
      if (!table->LoadDownloaded(DownloadManager::Instance())) state.SkipWithError("A table has not come");
  }
}
BENCHMARK(LoadingTheEventTables)->Unit(benchmark::kMillisecond)->Iterations(20);

// With today's events, and the buttons of all others too.
class VillageWithEvents : public GameSession {
 public:
  explicit VillageWithEvents(bool hasButtons) {
    // Set before the village opens, so that it opens with this progress.
    VuvavedSaveService::Record()->highestLevelCompletedIndex = 59;
    driver_->Open("Collection");
    driver_->Wait(5);
    engine::GameObject& column = driver_->Find("Safe/Events");
    // Activates all objects from each button up to the column, since one inactive parent is enough
    // to hide a button. The column itself is left to the flag.
    for (engine::Button* button : column.GetAllInChildren<engine::Button>(engine::Inactive::Include))
      for (engine::GameObject* object = &button->Object(); object != &column; object = object->Parent())
        object->SetActive(true);
    column.SetActive(hasButtons);
  }
};

// The buttons may add 0.1 ms.
void AVillageFrame(benchmark::State& state) {
  VillageWithEvents village(state.range(0) != 0);
  for (auto _ : state) state.SetIterationTime(village.SecondsOfAFrame());
}
BENCHMARK(AVillageFrame)
    ->ArgName("eventButtons")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMicrosecond)
    ->UseManualTime()
    ->Iterations(20);

}  // namespace
}  // namespace game
