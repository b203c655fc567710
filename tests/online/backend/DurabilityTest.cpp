/*
 * Starts real server processes, kills them without a chance to tidy up, and checks what a
 * successor on the same folder still knows. DoomedServer launches the program and points the
 * settings at its address, so calls made during its life go there. The first test sends writes and
 * kills the server partway through them. The second compares account logins with and without a
 * start option.
 */
#include <signal.h>
#include <unistd.h>

#include <cstdio>

#include "engine/device/Settings.h"
#include "online/ServiceCall.h"
#include "online/backend/client/HttpBackend.h"
#include "support/RunUntil.h"
#include "support/TestFolder.h"
#include "support/WorldTest.h"

namespace online {
namespace {

using namespace engine;

// build/server, from its start until it is killed without warning. The settings point at it meanwhile.
class DoomedServer {
 public:
  explicit DoomedServer(const std::string& folder, const std::string& options = "") {
    std::filesystem::path program =
        std::filesystem::read_symlink("/proc/self/exe").replace_filename("server");
    const std::string command = "'" + program.string() + "' --port 0 --data '" + folder + "' " + options;
    // The shell prints its own process id, and exec then turns that same process into the server,
    // so the number read below is the one to kill.
    output_ = popen(("echo $$; exec " + command).c_str(), "r");
    char address[100] = "";
    EXPECT_EQ(std::fscanf(output_, "%d Listening on %99s", &process_, address), 2);
    Settings::Set("SERVER_HOST", address);
  }
  ~DoomedServer() {
    // A process id of 0 would signal the test's own process group. pclose then waits for the end,
    // so the next server never shares the folder with this one.
    if (process_ > 0) kill(process_, SIGKILL);
    pclose(output_);
    Settings::Reload();
  }

 private:
  std::FILE* output_;
  int process_ = 0;
};

using BackendDurabilityTest = WorldTest;

TEST_F(BackendDurabilityTest, AnAnsweredWriteIsThereAfterAKill) {
  TestFolder folder;
  HttpBackend client;
  int waiting = 0;
  // Success and error both lower the count. The callbacks refer to locals of the test, so it must
  // reach zero before they go.
  auto call = [&](auto kind, const typename decltype(kind)::Request& request, auto onResult) {
    ++waiting;
    client.Call(
        kind, request, [&, onResult](const auto& answer) { --waiting, onResult(answer); },
        [&](const BackendError&) { --waiting; });
  };
  const std::string padding(9'000, '.');
  std::vector<std::string> answered;
  {
    DoomedServer server(folder.Path("server"));
    call(calls::kSignIn, {{.value = "ann"}, true}, [](const SignInAnswer&) {});
    RunUntil([&] { return waiting == 0; });
    for (int i = 0; i < 30; ++i) {
      std::string key = std::to_string(i);
      call(calls::kUpdateUserData, {{{key, padding}, {key + "'s twin", padding}}},
           [&, key](Nothing) { answered.push_back(key); });
    }
    // Five answers of thirty are enough, so the kill can strike while other writes are underway.
    RunUntil([&] { return answered.size() >= 5; });
  }
  RunUntil([&] { return waiting == 0; });

  DoomedServer server(folder.Path("server"));
  TextMap kept;
  call(calls::kGetUserData, {}, [&](const DataAnswer& answer) { kept = answer.data.value(); });
  RunUntil([&] { return waiting == 0; });
  for (const std::string& key : answered) EXPECT_TRUE(kept.contains(key) && kept[key] == padding) << key;
  // Both keys travel in one call, so an unanswered write may be there or not, but never by half.
  for (int i = 0; i < 30; ++i)
    EXPECT_EQ(kept.contains(std::to_string(i)), kept.contains(std::to_string(i) + "'s twin"))
        << "half a call";
}

using SharedServerTest = WorldTest;

TEST_F(SharedServerTest, VouchesForAccountsWithoutPasswordsOnlyWhenItIsToldTo) {
  TestFolder folder;
  for (const std::string options : {"--accounts test", ""}) {
    DoomedServer server(folder.Path("server"), options);
    for (const char* call : {"GamesCode", "SocialLogin", "AppleLogin", "AppleQuickLogin", "AppleRevoke"}) {
      Task<ServiceAnswer> answer = CallService({"providers", call, Json::MakeObject({{"account", "ada"}})});
      RunUntil([&] { return answer.IsDone(); });
      EXPECT_EQ(answer.Result().IsSuccess(), !options.empty()) << call << " " << options;
    }
  }
}

}  // namespace
}  // namespace online
