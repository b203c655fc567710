// How many players the server holds on this machine; see docs/servers.md.
#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <stdexcept>

#include "Player.h"
#include "engine/data/Format.h"
#include "engine/files/Files.h"

namespace load {
namespace {

constexpr const char* kUsage = R"(Usage: server_load [PLAYERS [SECONDS [PORT]]]
Plays over loopback for so many seconds, on a build/server of its own with an empty folder, or on whatever listens at
that port, such as a proxy. 500 and 60 unless given; at most 1000 and 600.
)";

// build/server, which ends with this program at the latest.
class ServerProcess {
 public:
  ServerProcess() {
    int line[2];
    // Both ends close by themselves when the server's program starts; only the copy made as its
    // standard output stays open.
    if (pipe2(line, O_CLOEXEC) != 0) throw std::runtime_error("There is no pipe");
    const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "server";
    process_ = fork();
    if (process_ == 0) {
      // Covers the ends at which no destructor runs, such as a kill.
      prctl(PR_SET_PDEATHSIG, SIGKILL);
      dup2(line[1], STDOUT_FILENO);
      execl(program.c_str(), program.c_str(), "--data", folder_.c_str(), "--port", "0", nullptr);
      _exit(1);
    }
    // Else the read below would wait forever for a server that died without a word, as this end
    // would keep the pipe open. Now it gets 0 bytes, and the check for "Listening" fails.
    close(line[1]);
    char text[200] = {};
    const ssize_t size = read(line[0], text, sizeof text - 1);
    close(line[0]);
    const std::string said(text, std::max<ssize_t>(size, 0));
    if (!said.starts_with("Listening")) throw std::runtime_error("The server does not start: " + program);
    // Port 0 let the system choose, so the number after the last colon tells which it was.
    port_ = std::atoi(said.c_str() + said.rfind(':') + 1);
  }
  ~ServerProcess() {
    kill(process_, SIGTERM);
    // The server must be gone before its folder is removed.
    waitpid(process_, nullptr, 0);
    std::filesystem::remove_all(folder_);
  }

  int Port() const { return port_; }
  // The most so far.
  int Megabytes() const {
    const std::string status =
        engine::Files::ReadText(engine::Format("/proc/{0}/status", process_)).value_or("");
    const std::size_t place = status.find("VmHWM:");
    // The system gives kB: 51200 becomes 50. An unreadable status gives 0.
    return place == status.npos ? 0 : std::atoi(status.c_str() + place + 6) / 1024;
  }

 private:
  const std::string folder_ =
      std::filesystem::temp_directory_path() / ("valley-load-" + std::to_string(getpid()));
  pid_t process_ = 0;
  int port_ = 0;
};

// Whether nobody was refused or had to wait.
bool Play(int players, int seconds, int port) {
  std::optional<ServerProcess> server;
  if (port == 0) port = server.emplace().Port();
  // Outlives the callers, whose lines point to it.
  Tally tally;
  Callers callers(port);
  // The last begins shortly before the end.
  for (int i = 0; i < players; ++i)
    callers.Add(std::make_unique<Player>(0.9 * seconds * i / players), 1, i, tally);
  // Of 500 players in 60 seconds, number 250 is planned for 0.9 * 60 * 250 / 500 = 27 seconds in.
  callers.Run(std::chrono::seconds(seconds));

  // Percentile reads by position, so this comes first.
  std::ranges::sort(tally.milliseconds);
  int refused = 0;
  for (const auto& [refusal, count] : tally.refusals) {
    std::printf("  %d times: %s\n", count, refusal.c_str());
    refused += count;
  }
  std::printf("%d players: %zu calls, %d refused; 99 in 100 within %.1f ms, all within %.0f ms\n", players,
              tally.milliseconds.size(), refused, tally.Percentile(0.99), tally.Percentile(1));
  if (server) std::printf("%d MB\n", server->Megabytes());
  return refused == 0 && tally.Percentile(0.99) < 50;
}

}  // namespace
}  // namespace load

int main(int count, char** words) try {
  int numbers[] = {500, 60, 0};
  const int most[] = {1000, 600, 65535};
  for (int i = 1; i < count; ++i) {
    // A fourth word gives no number, which ends the check below before it reads past the limits.
    const std::optional<int> number = i <= 3 ? engine::ParseInt(words[i]) : std::nullopt;
    if (!number || *number < 1 || *number > most[i - 1]) {
      std::fputs(load::kUsage, stderr);
      return 2;
    }
    numbers[i - 1] = *number;
  }
  // Ends with 0 if the load was held, 1 if not or on an error, and 2 for wrong words.
  return load::Play(numbers[0], numbers[1], numbers[2]) ? 0 : 1;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
