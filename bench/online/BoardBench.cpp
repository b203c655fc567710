/*
 * Times how long the server takes to answer for 100 leaderboard rows among 100,000 players, first
 * from a given start and then around a given player. Requests go straight into Server::Answer, so
 * no socket is part of the result. Both benchmarks share one server, filled at first use, and ask
 * with the ticket of the last player that was signed in.
 */
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

#include "online/backend/BoardCalls.h"
#include "online/backend/service/Accounts.h"
#include "online/server/Server.h"
#include "online/server/boards/Statistics.h"

using namespace online;

namespace {

constexpr int kPlayers = 100'000;
constexpr ProfileView kShown{.displayName = true, .avatarUrl = true, .statistics = true};

// Each player has a portrait, a level and weekly points. As in life, most have few.
class CrowdedServer {
 public:
  CrowdedServer() {
    server_->Prepare();
    server_->GetDatabase().Transact([&](Transaction& db) {
      PlayerCall call{db, server_->Now()};
      for (int index = 0; index < kPlayers; ++index) Add(call, index);
    });
  }
  ~CrowdedServer() {
    // The server has to go before its folder. Members die only after this body, so without the
    // reset it would still be there while its files are removed.
    server_.reset();
    std::filesystem::remove_all(folder_);
  }

  // From the request's text to the answer's, without the line. Stops the benchmark unless 100 rows came.
  void Measure(benchmark::State& state, const char* call, const engine::Json& body) {
    const engine::HttpRequest request{.method = "POST",
                                      .path = std::string("/backend/") + call,
                                      .headers = {{"Authorization", "Bearer " + ticket_}},
                                      .body = body.Write()};
    // One untimed answer is checked first, since a quick refusal would otherwise pass for a good
    // time.
    if (engine::Json::Parse(server_->Answer(request).body)["rows"].Size() != 100)
      return state.SkipWithError("rows are missing");
    for (auto _ : state) benchmark::DoNotOptimize(server_->Answer(request));
  }

  std::string PlayerAt(int position) {
    std::string id;
    server_->GetDatabase().Transact([&](Transaction& db) {
      PlayerCall call{db, server_->Now()};
      id = statistics::BoardOf(call, statistics::kPlayerLevel).Page(position, 1).at(0).holder;
    });
    return id;
  }

 private:
  void Add(PlayerCall& call, int index) {
    const SignInAnswer player = accounts::SignIn(call, {{.value = "user" + std::to_string(index)}, true});
    ticket_ = player.context.sessionTicket;
    // As 7919 shares no factor with 100,000, each share from 0 to 0.99999 comes up exactly once,
    // in mixed order. The largest product, about 792 million, still fits an int.
    const double share = index * 7919 % kPlayers / double(kPlayers);
    // The fourth power keeps most levels low: index 50,000 has share 0.5 and gets 1 + 375 = 376,
    // while the highest share gets 6000.
    const int level = 1 + static_cast<int>(6000 * share * share * share * share);
    statistics::Set(call, player.playerId, statistics::kPlayerLevel, level);
    // Whole division, so levels below 10 have 0 points.
    statistics::Set(call, player.playerId, "WeeklyLeaderboard_0_to_500", level / 10);
    for (const char* name : {"PlayerBaseAvatar", "PlayerBaseShield", "PlayerFrameShield", "WeeklyLevelIndex"})
      statistics::Set(call, player.playerId, name, index % 6);
  }

  // Must stay above server_, whose initializer reads it.
  std::string folder_ =
      std::filesystem::temp_directory_path() / ("valley-boards-" + std::to_string(getpid()));
  std::unique_ptr<Server> server_ = std::make_unique<Server>(ServerOptions{.folder = folder_});
  std::string ticket_;
};

// Filling it takes long, so all share one.
CrowdedServer& Crowded() {
  static CrowdedServer server;
  return server;
}

void BoardPageOf100From(benchmark::State& state) {
  const LeaderboardRequest request{.statistic = statistics::kPlayerLevel,
                                   .start = static_cast<int>(state.range(0)),
                                   .count = 100,
                                   .profile = kShown};
  Crowded().Measure(state, calls::kGetLeaderboard.name, engine::ToJson(request));
}
BENCHMARK(BoardPageOf100From)->Arg(0)->Arg(kPlayers - 100)->Unit(benchmark::kMillisecond);

void Board100AroundPosition(benchmark::State& state) {
  const AroundPlayerRequest request{.statistic = statistics::kPlayerLevel,
                                    .playerId = Crowded().PlayerAt(static_cast<int>(state.range(0))),
                                    .count = 100,
                                    .profile = kShown};
  Crowded().Measure(state, calls::kGetLeaderboardAroundPlayer.name, engine::ToJson(request));
}
// At the last position nobody follows, yet Measure still insists on 100 rows.
BENCHMARK(Board100AroundPosition)->Arg(kPlayers / 2)->Arg(kPlayers - 1)->Unit(benchmark::kMillisecond);

}  // namespace
