/*
 * Spreads jobs over forked processes and collects their answers in the parent. Each worker is tied
 * to the parent by a socket pair: a job number goes out, and one message with a mark and a text
 * comes back. A worker that dies closes its end, which the parent reads as a failed answer before
 * it starts another for the jobs left.
 */
#include "tools/selfplay/Workers.h"

#include <poll.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <list>
#include <stdexcept>
#include <thread>
#include <utility>
#include <vector>

#include "engine/files/Files.h"

namespace game {
namespace {

using engine::Files;
using Work = std::function<std::string(std::size_t)>;

// Counts the mark as well. Longer answers are cut, so one message always fits the buffer of
// Receive.
constexpr std::size_t kLongestAnswer = 16384;
constexpr char kDone = '+', kFailed = '-';

[[noreturn]] void Serve(int socket, const Work& work, unsigned longestJob) {
  // Below the first process's own, which clears them away.
  const std::string folder = Files::PathOf(Files::Folder::Cache, "worker" + std::to_string(getpid()));
  Files::SetFolder(Files::Folder::Persistent, folder + "/persistent");
  Files::SetFolder(Files::Folder::Cache, folder + "/cache");
  // Ends when the parent closes its end and recv returns 0.
  for (std::size_t job = 0; recv(socket, &job, sizeof job, 0) == sizeof job;) {
    // If time runs out, SIGALRM ends the process, and the parent reports a hang. It is switched
    // off below, so that waiting for a job costs nothing.
    alarm(longestJob);
    std::string answer;
    try {
      answer = kDone + work(job);
    } catch (const std::exception& error) {
      answer = kFailed + std::string(error.what());
    }
    alarm(0);
    send(socket, answer.data(), std::min(answer.size(), kLongestAnswer), MSG_NOSIGNAL);
  }
  // Leaves without the exit handlers and static destructors that were copied from the parent.
  _exit(0);
}

class Worker {
 public:
  Worker(const Work& work, unsigned longestJob, const std::list<Worker>& others) {
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_SEQPACKET, 0, ends) != 0 || (process_ = fork()) < 0)
      throw std::runtime_error(std::string("No process can be started: ") + std::strerror(errno));
    if (process_ == 0) {
      // A worker ends when nobody holds the other end of its socket.
      for (const Worker& other : others) close(other.socket_);
      close(ends[0]);
      Serve(ends[1], work, longestJob);
    }
    // With this end left open, recv would wait forever for a worker that has died.
    close(ends[1]);
    socket_ = ends[0];
  }
  Worker(const Worker&) = delete;
  ~Worker() {
    close(socket_);
    if (!IsAlive()) return;
    kill(process_, SIGKILL);
    waitpid(process_, nullptr, 0);
  }

  void Give(std::size_t job) {
    job_ = job;
    send(socket_, &job, sizeof job, MSG_NOSIGNAL);
  }

  Workers::Answer Receive() {
    char text[kLongestAnswer];
    const ssize_t size = recv(socket_, text, sizeof text, 0);
    // Even an empty answer carries its mark, so no bytes means that the process is gone.
    if (size > 0) return {std::string(text + 1, text + size), text[0] == kFailed};
    int status = 0;
    // Zero marks the worker as dead and keeps the destructor from killing a process that has been
    // reaped.
    waitpid(std::exchange(process_, 0), &status, 0);
    if (!WIFSIGNALED(status)) return {"the game has quit", true};
    if (WTERMSIG(status) == SIGALRM) return {"the game hangs", true};
    return {std::string("the game has crashed: ") + strsignal(WTERMSIG(status)), true};
  }

  bool IsAlive() const { return process_ > 0; }
  int Socket() const { return socket_; }
  std::size_t Job() const { return job_; }

 private:
  pid_t process_ = 0;
  int socket_ = -1;
  std::size_t job_ = 0;
};

std::list<Worker>::iterator WaitForOne(std::list<Worker>& workers) {
  std::vector<pollfd> sockets;
  for (const Worker& worker : workers) sockets.push_back({worker.Socket(), POLLIN, 0});
  while (poll(sockets.data(), sockets.size(), -1) < 1) continue;
  // Any event counts, also a hang-up, so dead workers are found too. The sockets are in the order
  // of the list.
  const auto ready = std::ranges::find_if(sockets, [](const pollfd& each) { return each.revents != 0; });
  return std::next(workers.begin(), ready - sockets.begin());
}

}  // namespace

void Workers::Run(std::size_t jobs, const Work& work,
                  const std::function<void(std::size_t, const Answer&)>& take) const {
  // The number of cores can be reported as 0, hence at least one.
  const std::size_t most = count > 0 ? count : std::max(1u, std::thread::hardware_concurrency());
  // The temporary folder belongs to the process that asks for it first.
  Files::PathOf(Files::Folder::Cache);
  std::list<Worker> workers;
  for (std::size_t next = 0; next < jobs || !workers.empty();) {
    // Output still in a buffer would be copied into each new process.
    std::fflush(nullptr);
    while (next < jobs && workers.size() < most) workers.emplace_back(work, longestJob, workers).Give(next++);
    const auto worker = WaitForOne(workers);
    // Read before the worker gets its next job, which overwrites the number.
    const std::size_t job = worker->Job();
    const Answer answer = worker->Receive();
    if (worker->IsAlive() && next < jobs) {
      worker->Give(next++);
    } else {
      // A dead worker, or one with no job left. While jobs remain, the next round starts a
      // replacement.
      workers.erase(worker);
    }
    take(job, answer);
  }
}

}  // namespace game
