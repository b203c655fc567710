#include <benchmark/benchmark.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <sstream>

#include "VeteranSession.h"
#include "engine/render/Painter.h"
#include "ui/popups/NewPopupService.h"

namespace fs = std::filesystem;

namespace game {
namespace {

// Opens a popup for the first time and answers the processor time of each frame, from the one that reads and
// makes it until all its pictures are there.
std::vector<double> FirstFrames(VeteranSession& session, const std::string& key) {
  constexpr std::size_t kFrames = 60;
  constexpr std::chrono::milliseconds kReadingPictures(100);
  IPopupService& popups = *NewPopupService::Instance();
  std::vector<double> frames;
  while (frames.size() < kFrames) {
    if (frames.size() == 1) std::this_thread::sleep_for(kReadingPictures);
    Cost frame = Cost::Of([&] {
      if (frames.empty()) popups.OpenAndCloseOthers(popups.GetPopup<IPopup>(key));
      session.Play().Frames();
    });
    frame.Add(session.Draw());
    frames.push_back(frame.processor);
  }
  session.Frames(60, [&] { popups.CloseAllPopups(); });
  return frames;
}

// "Key 3.1, Key 2.8, Key 2.7", in milliseconds.
std::string Slowest(std::vector<std::pair<double, std::string>> seconds) {
  std::ranges::sort(seconds, std::greater());
  std::ostringstream text;
  text.precision(3);
  for (std::size_t i = 0; i < 5; ++i)
    text << (i > 0 ? ", " : "") << seconds[i].second << ' ' << 1000 * seconds[i].first;
  return text.str();
}

using Frames = std::vector<double>;

// Sessions are alike, frame by frame: of each frame the shortest time counts, since other programs disturb
// some.
void KeepShortest(std::map<std::string, Frames>& known, const std::string& opening, const Frames& frames) {
  auto [before, isNew] = known.try_emplace(opening, frames);
  if (!isNew)
    for (std::size_t i = 0; i < std::min(before->second.size(), frames.size()); ++i)
      before->second[i] = std::min(before->second[i], frames[i]);
}

// No frame may take 16 ms. The label names the slowest.
void Report(benchmark::State& state, const std::map<std::string, Frames>& openings) {
  std::map<std::string, double> popups;
  for (const auto& [opening, frames] : openings) {
    double& longest = popups[opening.substr(0, opening.find(' '))];
    for (double seconds : frames) longest = std::max(longest, seconds);
  }
  std::vector<std::pair<double, std::string>> longest;
  for (const auto& [key, seconds] : popups) longest.emplace_back(seconds, key);
  if (longest.empty()) return state.SkipWithError("no popup has opened");
  state.counters["longest_frame_cpu_ms"] = 1000 * std::ranges::max(longest).first;
  state.counters["popups"] = static_cast<double>(longest.size());
  state.SetLabel(Slowest(longest));
}

// Every popup for the first time, as its template has it, in logic and software drawing.
void WholeGamePopups(benchmark::State& state) {
  std::map<std::string, Frames> openings;
  for (auto _ : state) {
    VeteranSession session;
    session.Draw();
    // As in a window.
    engine::Painter::Latest()->LeaveOutLatePictures();
    for (const std::string& key : NewPopupService::Instance()->GetKeys())
      KeepShortest(openings, key, FirstFrames(session, key));
  }
  Report(state, openings);
}
BENCHMARK(WholeGamePopups)->Unit(benchmark::kSecond)->Iterations(3);

// Those that show most, and the windows of the social screens, as the game opens them: these tests fill them
// with rows, prizes and offers. tests/support/PopupClock.h measures.
void WholeGamePopupsFilled(benchmark::State& state) {
  const fs::path programs = fs::read_symlink("/proc/self/exe").parent_path();
  const fs::path times = fs::temp_directory_path() / ("valley-popups-" + std::to_string(getpid()));
  const std::string tests =
      "AllEventsTest.PrizesOfMapAndChallengeComeInOneVisit:"
      "CalendarTest.TheWallCountsEventsAndEachRowLeadsToItsOwn:"
      "ChallengeButtonsTest.OnTheTallyThePlayerPassesWhoeverIsRightBehind:"
      "CardsTest.ATeamsCardOffersOnlyWhatThePlayerMayDo:"
      "ChallengeTest.TheTeamBattleListsTheMembersOnceOnEitherTab:"
      "FriendPopupsTest.TwoPlayersBecomeFriendsVisitAndGiveLives:"
      "ProfileTest.AnotherPlayerSeesNameAndPictureInTheRankingsAndAsksToBeFriends:"
      "RankingPaneTest.TheWeeklyRankingShowsItsPrizesAndItsEnd:"
      "OffersTest.WhereverAnOfferIsBoughtItGivesAllAndLeavesEveryPlace:"
      "LevelPopupsTest.ABoosterIsBoughtAndThenChosen:"
      "LevelFlowTest.QuittingLaterWarnsAndCostsALife:"
      "*ChallengeByProviderTest.BothBoardsOpenAtThePlayersRowAndSkipRanksPastTheSlots*:"
      "BoxGameTest.BombsAreUndoneByAVideoByCoinsAndByWayOfTheStoreAndThenAllIsClaimed:"
      "SeasonalEventTest.TheRestCanBeBoughtForExactlyItsPrice:"
      "MapWeekTest.AMapComesRunsWarnsAndEndsInTheVillage:"
      "CoinStorePopupTest.LimitedTimeBundlesTakePlacesAndLeaveWhenBoughtOrEnded:"
      "MissionPaneTest.ASwapIsAskedForAndAllowedOnceADay:"
      "VillageGraphTest.GiftsFollowTheLocalDays";
  std::map<std::string, Frames> openings;
  for (auto _ : state) {
    fs::remove(times);
    for (const char* folder : {"events", "social", "store", "level", "progression", "village"}) {
      const std::string command = "cd '" + programs.parent_path().string() + "' && VALLEY_POPUP_FRAMES='" +
                                  times.string() + "' '" + (programs / folder).string() +
                                  "_tests' --gtest_brief=1 --gtest_filter='" + tests + "' >&2";
      // Whether they pass is for ./check to tell.
      if (std::system(command.c_str()) == -1) return state.SkipWithError("the tests don't start");
    }
    std::ifstream file(times);
    std::map<std::string, int> count;
    for (std::string line; std::getline(file, line);) {
      std::istringstream words(line);
      std::string test, key;
      words >> test >> key;
      const std::string opening = key + ' ' + test;
      KeepShortest(openings, opening + ' ' + std::to_string(++count[opening]),
                   Frames(std::istream_iterator<double>(words), {}));
    }
  }
  fs::remove(times);
  Report(state, openings);
}
BENCHMARK(WholeGamePopupsFilled)->Unit(benchmark::kSecond)->Iterations(3)->UseRealTime();

}  // namespace
}  // namespace game
