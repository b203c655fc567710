// Whether the server holds what docs/servers.md promises, on this machine.
#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <stdexcept>
#include <thread>

#include "Player.h"
#include "engine/data/Format.h"
#include "engine/files/Files.h"

namespace load {
namespace {

constexpr const char* kUsage = R"(Usage: server_load [PLAYERS [SECONDS [ATTACKERS]]]
Starts build/server with an empty folder, and plays on it over loopback for so many seconds: once in peace, and
once while an attacker with so many connections asks for the worst. 5000, 120 and 50 unless given; at most 10000,
600 and 500.
)";

// build/server, which ends with this program at the latest.
class ServerProcess {
 public:
  ServerProcess() {
    int line[2];
    if (pipe2(line, O_CLOEXEC) != 0) throw std::runtime_error("There is no pipe");
    const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "server";
    process_ = fork();
    if (process_ == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);
      dup2(line[1], STDOUT_FILENO);
      execl(program.c_str(), program.c_str(), "--data", folder_.c_str(), "--port", "0", nullptr);
      _exit(1);
    }
    close(line[1]);
    char text[200] = {};
    const ssize_t size = read(line[0], text, sizeof text - 1);
    close(line[0]);
    const std::string said(text, std::max<ssize_t>(size, 0));
    if (!said.starts_with("Listening")) throw std::runtime_error("The server does not start: " + program);
    port_ = std::atoi(said.c_str() + said.rfind(':') + 1);
  }
  ~ServerProcess() {
    kill(process_, SIGTERM);
    waitpid(process_, nullptr, 0);
    std::filesystem::remove_all(folder_);
  }

  int Port() const { return port_; }
  // The most so far.
  int Megabytes() const {
    const std::string status =
        engine::Files::ReadText(engine::Format("/proc/{0}/status", process_)).value_or("");
    const std::size_t place = status.find("VmHWM:");
    return place == status.npos ? 0 : std::atoi(status.c_str() + place + 6) / 1024;
  }

 private:
  const std::string folder_ =
      std::filesystem::temp_directory_path() / ("valley-load-" + std::to_string(getpid()));
  pid_t process_ = 0;
  int port_ = 0;
};

// Whether all went as promised.
bool Play(int players, int seconds, int attackers) {
  ServerProcess server;
  const std::chrono::seconds time(seconds);
  Tally honest, attack;
  {
    // On a thread of its own, so that no player waits for the attacker's preparations.
    std::jthread attacker([&] {
      Callers callers(server.Port());
      for (int i = 0; i < attackers; ++i) callers.Add(std::make_unique<Attacker>(i), 2, 0, attack);
      callers.Run(time);
    });
    Callers callers(server.Port());
    // The last begins shortly before the end.
    for (int i = 0; i < players; ++i)
      callers.Add(std::make_unique<Player>(0.9 * seconds * i / players), 1, i, honest);
    callers.Run(time);
  }

  std::ranges::sort(honest.milliseconds);
  int refused = 0;
  for (const auto& [refusal, count] : honest.refusals) {
    std::printf("  %d times: %s\n", count, refusal.c_str());
    refused += count;
  }
  const double most = honest.Percentile(0.99), longest = honest.Percentile(1);
  std::printf(
      "%d players, %d attacking connections: %zu calls, %d refused; 99 in 100 within %.1f ms, all within "
      "%.0f "
      "ms; %d MB; %zu calls of the attacker\n",
      players, attackers, honest.milliseconds.size(), refused, most, longest, server.Megabytes(),
      attack.milliseconds.size());
  std::fflush(stdout);
  return refused == 0 && server.Megabytes() < 300 && (attackers > 0 ? longest < 1000 : most < 50);
}

}  // namespace
}  // namespace load

int main(int count, char** words) try {
  int numbers[] = {5000, 120, 50};
  const int most[] = {10'000, 600, 500};
  for (int i = 1; i < count; ++i) {
    const std::optional<int> number = i <= 3 ? engine::ParseInt(words[i]) : std::nullopt;
    if (!number || *number < (i == 3 ? 0 : 1) || *number > most[i - 1]) {
      std::fputs(load::kUsage, stderr);
      return 2;
    }
    numbers[i - 1] = *number;
  }
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);

  const bool isCalm = load::Play(numbers[0], numbers[1], 0);
  const bool isSafe = numbers[2] == 0 || load::Play(numbers[0], numbers[1], numbers[2]);
  return isCalm && isSafe ? 0 : 1;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
