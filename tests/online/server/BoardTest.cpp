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
    Server server({.folder = folder_.Path("server")});
    server.SetClock([date] { return At(date); });
    Crowd crowd(server);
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
    const int values[] = {INT_MIN, -17, -16, -1, 0, 1, 15, 16, 17, 32, 33, INT_MAX};
    for (int step = 0; step < 150; ++step) {
      const std::pair entry(std::to_string(random() % 30), values[random() % std::size(values)]);
      const bool removes = step % 9 == 8;
      // The clock runs backwards, and still the earlier is ahead.
      removes ? board.Remove(entry.first) : board.Set(entry.first, entry.second, 1000 - step);
      if (!removes && std::ranges::count(list, entry)) continue;
      std::erase_if(list, [&](const auto& other) { return other.first == entry.first; });
      if (!removes) list.push_back(entry);
    }
    std::ranges::stable_sort(list, std::greater(), [](const auto& entry) { return entry.second; });
    const int size = static_cast<int>(list.size());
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
    for (int position = 0; position < size; ++position)
      for (int count : {1, 4, 5, size})
        expectRows(board.Around(list[position].first, count),
                   std::clamp(position - count / 2, 0, size - count), count);
    expectRows(board.Around(list[3].first, 100), 0, size);
    expectRows(board.Among({list[1].first, "nobody", list[0].first, list[1].first}), 0, 2);
    EXPECT_THAT(board.Around("nobody", 5), IsEmpty());
    EXPECT_THAT(board.Page(0, -1), IsEmpty());
  });
}

TEST_F(BoardTest, ResetsFollowTheClockAndThoseThatWereMissedCountEach) {
  On("2027-03-01T12:00:00Z", [](PlayerCall& call) {
    playerboards::UpdateStatistics(call, {{{kWeek, 5}, {kWeek, 8}, {kChallenge, 5}, {kChallenge, 8}}});
  });
  const struct {
    const char* date;
    int week, challenge;
    const char* nextWeek;
  } moments[] = {
      {"2027-03-02T21:14:59Z", 1, 1, "2027-03-08T00:00:00Z"},
      {"2027-03-02T21:15:00Z", 1, 2, "2027-03-08T00:00:00Z"},
      {"2027-03-08T00:00:00Z", 2, 2, "2027-03-15T00:00:00Z"},
      {"2027-03-29T00:00:00Z", 5, 5, "2027-04-05T00:00:00Z"},
      {"2027-03-28T23:58:00Z", 5, 5, "2027-04-05T00:00:00Z"},
      // What a clock that ran ahead by weeks has begun lasts until its date.
      {"2027-03-01T12:00:00Z", 5, 5, "2027-04-05T00:00:00Z"},
      // But nobody waits for next year, nor was away until then.
      {"2028-04-01T12:00:00Z", 6, 6, "2028-04-03T00:00:00Z"},
      {"2027-04-01T12:00:00Z", 6, 6, "2028-04-03T00:00:00Z"},
      {"2027-04-05T00:00:00Z", 7, 6, "2027-04-12T00:00:01Z"},
      {"2027-04-12T00:00:00Z", 7, 7, "2027-04-12T00:00:01Z"},
      // A machine that was started with its clock behind ends nothing early once that is put right.
      {"1970-01-01T00:10:00Z", 7, 7, "2027-04-12T00:00:01Z"},
      {"2027-04-12T00:00:00Z", 7, 7, "2027-04-12T00:00:01Z"},
      {"1970-01-01T00:10:00Z", 7, 7, "2027-04-12T00:00:01Z"},
      {"2027-04-12T00:00:01Z", 8, 7, "2027-04-19T00:00:01Z"},
      // Where it has ended rounds by that clock, the next have dates of their own.
      {"1970-01-01T00:10:00Z", 8, 7, "2027-04-19T00:00:01Z"},
      {"1970-01-07T00:00:00Z", 9, 8, "1970-01-12T00:00:02Z"},
      {"2027-04-12T00:00:01Z", 10, 9, "2027-04-19T00:00:02Z"},
      // What ends with its first week, for its date is too far away, does so though that has come nearer.
      {"2027-05-25T12:00:00Z", 14, 13, "2027-05-31T00:00:01Z"},
      {"2027-04-19T12:00:00Z", 14, 13, "2027-05-31T00:00:01Z"},
      {"2027-04-26T12:00:00Z", 15, 14, "2027-05-03T00:00:03Z"},
  };
  for (const auto& moment : moments)
    On(moment.date, [&](PlayerCall& call) {
      SCOPED_TRACE(moment.date);
      const LeaderboardAnswer week = playerboards::GetPage(call, {kWeek});
      EXPECT_EQ(week.version, moment.week);
      EXPECT_EQ(week.nextReset, At(moment.nextWeek));
      EXPECT_EQ(week.rows.size(), moment.week == 1 ? 1u : 0u);
      EXPECT_EQ(playerboards::GetStatistics(call, {{kWeek}}).statistics.size(), week.rows.size());
      EXPECT_EQ(playerboards::GetPage(call, {"WeeklyLeaderboard_2001_to_Max"}).version, moment.week);
      EXPECT_EQ(playerboards::GetVersions(call, {kChallenge}).versions.at(0), moment.challenge);
      EXPECT_EQ(playerboards::GetAroundPlayer(call, {.statistic = kWeek, .version = 1}).rows.at(0).value, 8);
      EXPECT_EQ(playerboards::GetAroundPlayer(call, {.statistic = kChallenge, .version = 1}).rows.at(0).value,
                13);
      EXPECT_EQ(playerboards::GetPage(call, {"PlayerLevel"}).rows.size(), 1u);
    });
}

// The game knows a challenge that it has paid by its end, and reckons from that which number it had.
TEST_F(BoardTest, ARoundHasOneEndOfItsOwnWhateverBecomesOfTheClock) {
  Server server({.folder = folder_.Path("server")});
  Crowd crowd(server);
  std::mt19937 random(7);
  std::map<int, DateTime> rounds;
  DateTime today = At("2027-03-01T12:00:00Z");
  int daysAhead = 0;
  for (int step = 0; step < 400; ++step) {
    today = today + TimeSpan::FromDays(random() % 5);
    if (step % 8 == 0) daysAhead = step % 16 == 0 ? 0 : static_cast<int>(random() % 140) - 70;
    server.SetClock([=] { return today + TimeSpan::FromDays(daysAhead); });
    crowd.As("", [&](PlayerCall& call) {
      const LeaderboardAnswer live = playerboards::GetPage(call, {kChallenge});
      ASSERT_EQ(rounds.emplace(live.version, live.nextReset.value()).first->second, live.nextReset);
      for (const auto& [version, end] : rounds) {
        const std::int64_t since = (*live.nextReset - end).Ticks(), week = 7 * TimeSpan::kDay;
        if (since >= 0 && since % week == 0 && since <= 10 * week)
          ASSERT_EQ(version, live.version - since / week) << end.Format("yyyy-MM-dd HH:mm:ss");
      }
    });
    if (HasFatalFailure()) return;
  }
}

// Each device has a receipt of its own for each week that it plays in, and sends the last again when it is
// back.
TEST_F(BoardTest, ATabletThatWasAwayForYearsBringsItsPointsOnce) {
  On("2027-03-01T12:00:00Z", [&](PlayerCall& call) {
    statistics::AddEarned(call, ann_, kWeek, 500, "tablet");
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
    for (int left : {1, 0}) {
      playerboards::UpdateStatistics(call, {{{statistics::kHeartsToAdd, -2}}});
      EXPECT_EQ(statistics::Get(call, ann_, statistics::kHeartsToAdd), left);
    }
  });
}

TEST_F(BoardTest, OfTwoDevicesThatTakeTheSameLivesOneGetsThem) {
  On("2027-03-01T12:00:00Z", [&](PlayerCall& call) {
    const auto take = [&](const std::string& receipt) {
      const std::vector<PlayerStatistic> sent = {
          {.StatisticName = statistics::kHeartsToAdd, .StatisticValue = -2, .Receipt = receipt}};
      playerboards::UpdateStatisticsOfPlayer(
          call, Json::MakeObject({{"PlayerID", ann_}, {"Statistics", engine::ToJson(sent).Write()}}));
    };
    statistics::Add(call, ann_, statistics::kHeartsToAdd, 2);
    take("phone");
    EXPECT_THROW(take("tablet"), Refusal);
    statistics::Add(call, ann_, statistics::kHeartsToAdd, 1);
    take("phone");
    EXPECT_EQ(statistics::Get(call, ann_, statistics::kHeartsToAdd), 1) << "a repeated call takes no more";
  });
}

}  // namespace
}  // namespace online
