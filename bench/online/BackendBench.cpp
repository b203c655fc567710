/*
 * Measures how a server on loopback bears many callers at once, for sign-ins and for saves of 50
 * KB. BusyServer fills the database and keeps a ticket for each account. Load then starts 32
 * threads, each with a Connection of its own, which draw call numbers from one counter until all
 * calls are made. The benchmarks supply only the call's name, the count and the bodies. One failed
 * call fails the whole benchmark.
 */
#include <benchmark/benchmark.h>
#include <curl/curl.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/data/Crypto.h"
#include "engine/device/Settings.h"
#include "online/backend/service/Accounts.h"
#include "online/server/Server.h"

using namespace online;
using engine::Json;

namespace {

constexpr int kAccounts = 100'000;
constexpr int kConnections = 32;

// Serves both to fill the database and to be timed: the first sign-in creates the account, later
// ones find it.
SignInRequest SignInOf(int account) {
  return {.credential = {.value = "user" + std::to_string(account)},
          .createAccount = true,
          .extras = {.accountInfo = true, .userData = true, .statistics = true, .profile = {{true, true}}},
          .titleId = engine::Settings::Get("BACKEND_TITLE_ID")};
}

// A server on loopback with all the accounts, each of which has signed in once.
class BusyServer {
 public:
  BusyServer() {
    server_->Prepare();
    server_->GetDatabase().Transact([&](Transaction& db) {
      for (int account = 0; account < kAccounts; ++account) {
        PlayerCall call{db, server_->Now()};
        // Pushed in the order of the accounts, so that an account's number is also the index of
        // its ticket.
        tickets.push_back(accounts::SignIn(call, SignInOf(account)).context.sessionTicket);
      }
    });
  }
  ~BusyServer() {
    // The server goes first, as it works in the folder that is then deleted.
    server_.reset();
    std::filesystem::remove_all(folder_);
  }

  std::string UrlOf(const std::string& call) const { return server_->Address() + "/backend/" + call; }

  std::vector<std::string> tickets;

 private:
  // The process number keeps runs at the same time apart. Must be declared before the server,
  // which is built from it.
  std::string folder_ = std::filesystem::temp_directory_path() / ("valley-bench-" + std::to_string(getpid()));
  std::unique_ptr<Server> server_ = std::make_unique<Server>(ServerOptions{.folder = folder_});
};

// One line that stays open from call to call, from an address of its own: one alone gets only a part of the
// server.
class Connection {
 public:
  Connection(const std::string& url, int number) {
    curl_easy_setopt(curl_.get(), CURLOPT_INTERFACE, ("host!127.0.1." + std::to_string(1 + number)).c_str());
    // The plus makes the lambda a plain function pointer, which a variadic C call needs. An answer
    // other than the full count would make curl break off the transfer.
    auto keep = +[](char* bytes, std::size_t, std::size_t count, std::string* answer) {
      answer->append(bytes, count);
      return count;
    };
    curl_easy_setopt(curl_.get(), CURLOPT_URL, url.c_str());
    curl_easy_setopt(curl_.get(), CURLOPT_PROXY, "");
    curl_easy_setopt(curl_.get(), CURLOPT_TIMEOUT, 10L);
    curl_easy_setopt(curl_.get(), CURLOPT_HTTPAUTH, CURLAUTH_BEARER);
    curl_easy_setopt(curl_.get(), CURLOPT_WRITEFUNCTION, keep);
    curl_easy_setopt(curl_.get(), CURLOPT_WRITEDATA, &answer_);
  }

  // Whether it succeeded.
  bool Post(const std::string& body, const std::string& ticket) {
    answer_.clear();
    curl_easy_setopt(curl_.get(), CURLOPT_XOAUTH2_BEARER, ticket.c_str());
    // curl doesn't copy the body, so it must live until the call has been performed.
    curl_easy_setopt(curl_.get(), CURLOPT_POSTFIELDS, body.c_str());
    // curl also reports OK when the server answers with an HTTP error, so the text decides: it
    // must start as a JSON object and hold no "message".
    return curl_easy_perform(curl_.get()) == CURLE_OK && answer_.find("\"message\"") == std::string::npos &&
           answer_.starts_with('{');
  }

 private:
  std::unique_ptr<CURL, void (*)(CURL*)> curl_{curl_easy_init(), curl_easy_cleanup};
  std::string answer_;
};

// So many calls, by accounts from all over the database, through all connections at once.
void Load(benchmark::State& state, const std::string& call, int count,
          const std::function<Json(int)>& bodyOf) {
  BusyServer server;
  std::vector<double> milliseconds(count);
  // The counter isn't set back between iterations, so a second one would find no calls left. Hence
  // the benchmarks ask for one.
  std::atomic<int> next = 0, failed = 0;
  auto work = [&](int connectionNumber) {
    Connection connection(server.UrlOf(call), connectionNumber);
    for (int number = next++; number < count; number = next++) {
      // 7919 has no factor in common with 100,000, so no account comes twice in a run: calls 1 and
      // 13 go to accounts 7919 and 2947.
      int account = number * 7919 % kAccounts;
      std::string body = bodyOf(account).Write();
      auto start = std::chrono::steady_clock::now();
      if (!connection.Post(body, server.tickets[account])) ++failed;
      milliseconds[number] =
          std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
    }
  };
  for (auto _ : state) {
    // A jthread joins when it is destroyed, so the iteration ends only after the last call.
    std::vector<std::jthread> threads;
    for (int i = 0; i < kConnections; ++i) threads.emplace_back(work, i);
  }
  if (failed > 0) return state.SkipWithError("calls have failed");
  std::ranges::sort(milliseconds);
  state.SetItemsProcessed(count);
  // Of 10,000 sorted times this is the one at index 9900: 99 of 100 calls took no longer.
  state.counters["p99_ms"] = milliseconds[count * 99 / 100];
}

void BackendSignIns(benchmark::State& state) {
  Load(state, "SignIn", 10'000, [](int account) { return engine::ToJson(SignInOf(account)); });
}
BENCHMARK(BackendSignIns)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

void BackendSavesOf50KB(benchmark::State& state) {
  // Base64 makes four characters of three bytes, so 38,400 bytes become 51,200 characters, which
  // is 50 KB.
  const std::string record = engine::ToBase64(engine::RandomBytes(50 * 1024 * 3 / 4));
  Load(state, "RunFunction", 3'000, [&](int account) {
    Json row = Json::MakeObject(
        {{"tableID", "PlayerData"}, {"rowKey", SignInOf(account).credential.value}, {"rawData", record}});
    return engine::ToJson(FunctionRequest{"UpdateTableData", std::move(row)});
  });
}
BENCHMARK(BackendSavesOf50KB)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

}  // namespace
