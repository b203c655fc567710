/*
 * Drives many simulated clients over non-blocking sockets from one thread, with epoll. Each line
 * goes round in a circle: Plan fetches the caller's next request and queues it by time, Run hands
 * it to Ask when it is due, Write and Read move the bytes, and OnEnd notes the time and plans
 * again. A line therefore has one call at most under way, and keeps its socket between calls for
 * as long as the server does.
 */
#include "Callers.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/epoll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <stdexcept>

namespace load {

// Held by pointer in lines_, because plans_ and epoll keep its address while the vector grows.
struct Callers::Line {
  std::unique_ptr<Caller> caller;
  sockaddr_in source{};
  Tally* tally = nullptr;

  int socket = -1;
  bool isFresh = false;  // Nothing has been answered on this socket yet.
  Caller::Call call;
  bool isAsking = false;
  std::size_t sent = 0;
  std::string answer;
  Clock::time_point asked;
};

// With 250 times, a share of 0.99 gives index 247. A share of 1 would point past the end, hence
// the limit; with no times the answer is 0.
double Tally::Percentile(double share) const {
  if (milliseconds.empty()) return 0;
  return milliseconds[std::min(milliseconds.size() - 1,
                               static_cast<std::size_t>(share * milliseconds.size()))];
}

Callers::Callers(int port) : port_(port), events_(epoll_create1(EPOLL_CLOEXEC)) {}

Callers::~Callers() {
  for (const auto& line : lines_) HangUp(*line);
  close(events_);
}

void Callers::Add(std::unique_ptr<Caller> caller, int group, int number, Tally& tally) {
  Line& line = *lines_.emplace_back(std::make_unique<Line>());
  line.caller = std::move(caller);
  line.source.sin_family = AF_INET;
  // Number 600 of group 1 gets 127.1.2.101. The last byte runs from 1 to 250; number / 250 must
  // stay below 256, or it would spill into the group.
  line.source.sin_addr.s_addr = htonl(127u << 24 | group << 16 | (number / 250) << 8 | (number % 250 + 1));
  line.tally = &tally;
  Plan(line);
}

void Callers::Run(Clock::duration time) {
  const Clock::time_point end = Clock::now() + time;
  epoll_event ready[256];
  while (Clock::now() < end) {
    while (!plans_.empty() && plans_.begin()->first <= Clock::now())
      Ask(*plans_.extract(plans_.begin()).mapped());
    // Waits 1 ms at most, so that a plan falling due is not held up by silent sockets.
    const int count = epoll_wait(events_, ready, std::size(ready), 1);
    for (int i = 0; i < count; ++i) {
      Line& line = *static_cast<Line*>(ready[i].data.ptr);
      if (line.isAsking && line.sent < line.call.request.size() && ready[i].events & EPOLLOUT) Write(line);
      if (ready[i].events & (EPOLLIN | EPOLLHUP | EPOLLERR)) Read(line);
    }
  }
}

void Callers::Plan(Line& line) {
  line.call = line.caller->Next();
  const auto pause =
      std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(line.call.pause));
  plans_.emplace(Clock::now() + pause, &line);
}

void Callers::Ask(Line& line) {
  line.isAsking = true;
  line.asked = Clock::now();
  line.sent = 0;
  line.answer.clear();
  if (line.socket < 0) return Connect(line);
  Write(line);
}

void Callers::Connect(Line& line) {
  line.socket = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  line.isFresh = true;
  int yes = 1;
  setsockopt(line.socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
  const sockaddr_in server{
      .sin_family = AF_INET, .sin_port = htons(port_), .sin_addr = {htonl(INADDR_LOOPBACK)}};
  if (bind(line.socket, reinterpret_cast<sockaddr*>(&line.source), sizeof line.source) != 0 ||
      (connect(line.socket, reinterpret_cast<const sockaddr*>(&server), sizeof server) != 0 &&
       errno != EINPROGRESS))
    throw std::runtime_error(std::string("No line to the server: ") + std::strerror(errno));
  // Edge-triggered: epoll reports a change once, so Write and Read must go on until the socket has
  // no more room or data. In return, an idle line with room to send does not wake the loop over
  // and over.
  epoll_event wish{.events = EPOLLIN | EPOLLOUT | EPOLLET, .data = {.ptr = &line}};
  epoll_ctl(events_, EPOLL_CTL_ADD, line.socket, &wish);
}

void Callers::Write(Line& line) {
  const std::string& request = line.call.request;
  while (line.sent < request.size()) {
    const ssize_t count =
        send(line.socket, request.data() + line.sent, request.size() - line.sent, MSG_NOSIGNAL);
    if (count < 0) return;  // Full for now; a broken line is found by reading.
    line.sent += count;
  }
}

void Callers::Read(Line& line) {
  char piece[16 << 10];
  ssize_t count = 0;
  while ((count = recv(line.socket, piece, sizeof piece, 0)) > 0) line.answer.append(piece, count);
  const bool isOpen = count < 0 && errno == EAGAIN;
  // The server ends a line that is not in use.
  if (!line.isAsking) return isOpen ? void() : HangUp(line);
  // The length only counts if it stands before the blank line. With that at 120 and a length of 5,
  // the answer is whole at 120 + 4 + 5 = 129 bytes; 16 is the length of the header's name with its
  // colon and space.
  const std::size_t head = line.answer.find("\r\n\r\n"), size = line.answer.find("Content-Length: ");
  if (head != std::string::npos && size < head) {
    const std::size_t whole = head + 4 + std::strtoul(line.answer.c_str() + size + 16, nullptr, 10);
    if (line.answer.size() >= whole) {
      const int status = std::atoi(line.answer.c_str() + 9);
      const std::string body = line.answer.substr(head + 4);
      line.isFresh = false;
      if (!isOpen) HangUp(line);
      return OnEnd(line,
                   status == line.call.expected ? "" : std::to_string(status) + " " + body.substr(0, 100));
    }
  }
  if (isOpen) return;
  // Only a socket that has answered before, and has sent nothing this time, earns a second try.
  // The new one is fresh, so failing again counts as a refusal instead of repeating forever. The
  // time in asked stays, so the wait covers both tries.
  const bool wasKept = !line.isFresh && line.answer.empty();
  HangUp(line);
  // As the game does: the server may end a line that was kept just as it is used again.
  if (wasKept) {
    line.sent = 0;
    return Connect(line);
  }
  OnEnd(line, "no answer");
}

// Refused calls count among the times too. OnAnswer must come before Plan, since the next request
// may need what the caller learns from this answer.
void Callers::OnEnd(Line& line, const std::string& refusal) {
  line.isAsking = false;
  line.tally->milliseconds.push_back(
      std::chrono::duration<double, std::milli>(Clock::now() - line.asked).count());
  if (refusal.empty()) {
    line.caller->OnAnswer(line.answer.substr(line.answer.find("\r\n\r\n") + 4));
  } else {
    ++line.tally->refusals[refusal];
  }
  Plan(line);
}

void Callers::HangUp(Line& line) {
  if (line.socket >= 0) close(line.socket);
  line.socket = -1;
}

}  // namespace load
