/*
 * Checks ranking, weekly rounds and the counting of points on player boards. The first test drives
 * a Board beside a plain list and compares every kind of read. The others go through the player
 * calls and statistics at chosen dates. BoardTest opens a new server on the same folder for each
 * block of work, so what one block stores is what the next one finds, even when the date has moved
 * backwards.
 */
#include <algorithm>
#include <climits>
#include <random>

#include "online/server/Server.h"
#include "online/server/boards/Board.h"
#include "online/server/boards/PlayerBoards.h"
#include "online/server/boards/Statistics.h"
#include "support/Crowd.h"
#include "support/TestFolder.h"
#include "support/WorldTest.h"

namespace online {
namespace {

using namespace engine;
using namespace testing;

constexpr char kWeek[] = "WeeklyLeaderboard_0_to_500";
constexpr char kChallenge[] = "BrunkosChallenge";

DateTime At(const char* date) {
  return DateTime::Parse(date, Zone::Utc).value();
}

class BoardTest : public WorldTest {
 protected:
  // Each time on a server that has been off since the last.
  void On(const char* date, const std::function<void(PlayerCall&)>& work) {
    // The folder outlives the server, so a second call to On sees the stored data of the first.
    Server server({.folder = folder_.Path("server")});
    server.SetClock([date] { return At(date); });
    Crowd crowd(server);
    // Ann is created once. Later servers find her in the folder, and the kept id lets work run as
    // the same player.
    if (ann_.empty()) ann_ = crowd.AddPlayer({"ann"}).id;
    crowd.As(ann_, work);
  }

  TestFolder folder_;
  std::string ann_;
};

TEST_F(BoardTest, EveryReadAgreesWithAListThatIsSortedByHand) {
  On("2027-03-01T12:00:00Z", [](PlayerCall& call) {
    Board board(call.db, BoardKind::GameServices, "Test");
    std::vector<std::pair<std::string, int>> list;
    std::mt19937 random(7);
    // Few distinct values for thirty holders force many ties, and both ends of int catch
    // arithmetic that would overflow.
    const int values[] = {INT_MIN, -17, -16, -1, 0, 1, 15, 16, 17, 32, 33, INT_MAX};
    for (int step = 0; step < 150; ++step) {
      const std::pair entry(std::to_string(random() % 30), values[random() % std::size(values)]);
      const bool removes = step % 9 == 8;
      // The clock runs backwards, and still the earlier is ahead.
      removes ? board.Remove(entry.first) : board.Set(entry.first, entry.second, 1000 - step);
      // Setting the value a holder already has keeps its place among equals. A changed value goes
      // behind the equals that are already there.
      if (!removes && std::ranges::count(list, entry)) continue;
      std::erase_if(list, [&](const auto& other) { return other.first == entry.first; });
      if (!removes) list.push_back(entry);
    }
    // The stable sort leaves equal values in the order they were set, which is the tie order the
    // board must show although the times passed to it fall from 1000.
    std::ranges::stable_sort(list, std::greater(), [](const auto& entry) { return entry.second; });
    const int size = static_cast<int>(list.size());
    // The checks below index the list and clamp to size - count, which needs a list longer than
    // the small counts.
    ASSERT_GT(size, 20);
    EXPECT_EQ(board.Size(), size);

    auto expectRows = [&](const std::vector<Score>& scores, int first, int count) {
      ASSERT_EQ(std::ssize(scores), count);
      for (int position = first; const Score& score : scores) {
        EXPECT_EQ(std::pair(score.holder, score.value), list[position]);
        EXPECT_EQ(score.position, position++);
      }
    };
    for (int start = 0; start <= size; ++start)
      expectRows(board.Page(start, 5), start, std::min(5, size - start));
    // The window is centred and then pushed inside the board. With 25 rows and a count of 4,
    // position 0 gives a start of -2, raised to 0, and position 24 gives 22, lowered to 21.
    for (int position = 0; position < size; ++position)
      for (int count : {1, 4, 5, size})
        expectRows(board.Around(list[position].first, count),
                   std::clamp(position - count / 2, 0, size - count), count);
    expectRows(board.Around(list[3].first, 100), 0, size);
    // Unknown holders are dropped, repeated ones appear once, and rows come back by rank, not in
    // the order asked.
    expectRows(board.Among({list[1].first, "nobody", list[0].first, list[1].first}), 0, 2);
    EXPECT_THAT(board.Around("nobody", 5), IsEmpty());
    EXPECT_THAT(board.Page(0, -1), IsEmpty());
  });
}

TEST_F(BoardTest, RoundsFollowTheClockAlsoOneThatWasWrong) {
  On("2027-03-01T12:00:00Z", [](PlayerCall& call) {
    playerboards::UpdateStatistics(call, {{{kWeek, 5}, {kWeek, 8}, {kChallenge, 5}, {kChallenge, 8}}});
  });
  // The week turns on Monday at midnight UTC, the challenge on Tuesday at 21:15. From 1 March 2027
  // to 1 April 2028 that makes 56 Mondays but 57 Tuesdays, as the first Tuesday comes a day after
  // the start. The last row returns to the first date and expects the first round again.
  const struct {
    const char* date;
    int weeksLater, challengesLater;
    const char* nextWeek;
  } moments[] = {
      {"2027-03-02T21:14:59Z", 0, 0, "2027-03-08T00:00:00Z"},
      {"2027-03-02T21:15:00Z", 0, 1, "2027-03-08T00:00:00Z"},
      {"2027-03-08T00:00:00Z", 1, 1, "2027-03-15T00:00:00Z"},
      {"2028-04-01T12:00:00Z", 56, 57, "2028-04-03T00:00:00Z"},
      {"2027-03-01T12:00:00Z", 0, 0, "2027-03-08T00:00:00Z"},
  };
  // Version numbers are compared with those of the first moment, so the test does not depend on
  // where counting begins.
  std::optional<std::pair<int, int>> first;
  for (const auto& moment : moments)
    On(moment.date, [&](PlayerCall& call) {
      SCOPED_TRACE(moment.date);
      const LeaderboardAnswer week = playerboards::GetPage(call, {kWeek});
      const int challenge = playerboards::GetVersions(call, {kChallenge}).versions.at(0);
      if (!first) first = {week.version, challenge};
      EXPECT_EQ(std::pair(week.version - first->first, challenge - first->second),
                std::pair(moment.weeksLater, moment.challengesLater));
      EXPECT_EQ(week.nextReset, At(moment.nextWeek));
      // The current board is empty once the week has passed, yet the old version still yields
      // Ann's 8 below.
      EXPECT_EQ(week.rows.size(), moment.weeksLater == 0 ? 1u : 0u);
      EXPECT_EQ(playerboards::GetStatistics(call, {{kWeek}}).statistics.size(), week.rows.size());
      EXPECT_EQ(
          playerboards::GetAroundPlayer(call, {.statistic = kWeek, .version = first->first}).rows.at(0).value,
          8);
      EXPECT_EQ(playerboards::GetPage(call, {"PlayerLevel"}).rows.size(), 1u);
    });
}

TEST_F(BoardTest, AServerWhoseClockIsFarBehindCountsPointsFromNone) {
  // This date lies eight years before those of the other tests, and points must still be stored
  // and read back.
  On("2019-03-01T12:00:00Z", [&](PlayerCall& call) {
    playerboards::UpdateStatistics(call, {{{kWeek, 5}}});
    EXPECT_EQ(statistics::Get(call, ann_, kWeek), 5);
  });
}

// Each device has a receipt of its own for each week that it plays in, and sends the last again when it is
// back.
TEST_F(BoardTest, ATabletThatWasAwayForYearsBringsItsPointsOnce) {
  On("2027-03-01T12:00:00Z", [&](PlayerCall& call) {
    statistics::AddEarned(call, ann_, kWeek, 500, "tablet");
    // Two devices add 5 each in every one of a hundred weeks, which leaves 200 newer receipts
    // after the tablet's. The final week holds 5 + 5 = 10, so the repeated 500 must not count
    // again.
    for (int week = 1; week <= 100; ++week) {
      call.now = call.now + TimeSpan::FromDays(7);
      for (const char* device : {"phone ", "laptop "})
        statistics::AddEarned(call, ann_, kWeek, 5, device + std::to_string(week));
    }
    statistics::AddEarned(call, ann_, kWeek, 500, "tablet");
    EXPECT_EQ(statistics::Get(call, ann_, kWeek), 10);
  });
}

TEST_F(BoardTest, APlayerTakesGiftedLivesAndNeverOwesAny) {
  On("2027-03-01T12:00:00Z", [&](PlayerCall& call) {
    statistics::Add(call, ann_, statistics::kHeartsToAdd, 3);
    // The negative value is added to the stock, not set: 3 - 2 leaves 1. A second take would give
    // -1, so it is refused and the 1 stays.
    const auto take = [&] { playerboards::UpdateStatistics(call, {{{statistics::kHeartsToAdd, -2}}}); };
    take();
    EXPECT_THROW(take(), Refusal) << "another device was quicker";
    EXPECT_EQ(statistics::Get(call, ann_, statistics::kHeartsToAdd), 1);
  });
}

}  // namespace
}  // namespace online
