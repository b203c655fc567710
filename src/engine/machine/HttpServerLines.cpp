/*
 * Counts open lines and incoming bytes for each source, and hangs up on a quiet line when a
 * newcomer needs its place. Open puts a line into its source's quiet list, BeginAnswer moves it to
 * the answered one, where it can't be dropped, and EndAnswer moves it to the end of the quiet one.
 * A dropped line waits in dropped_ until Close, so references to it stay valid until then.
 */
#include "engine/machine/HttpServerLines.h"

#include <netinet/in.h>
#include <sys/socket.h>

#include <cstring>
#include <tuple>

namespace engine {

using Clock = std::chrono::steady_clock;

std::uint64_t SourceOf(const sockaddr& from) {
  if (from.sa_family == AF_INET) return ntohl(reinterpret_cast<const sockaddr_in&>(from).sin_addr.s_addr);
  const in6_addr& address = reinterpret_cast<const sockaddr_in6&>(from).sin6_addr;
  std::uint32_t words[4];
  std::memcpy(words, &address, sizeof words);
  if (IN6_IS_ADDR_V4MAPPED(&address)) return ntohl(words[3]);
  return std::uint64_t{ntohl(words[0])} << 32 | ntohl(words[1]);
}

HttpServerLines::Line* HttpServerLines::Open(int socket, const sockaddr& from) {
  const std::uint64_t source = SourceOf(from);
  // This comes first because Drop may erase the newcomer's own entry in sources_.
  if (!MakeRoomFor(source)) {
    shutdown(socket, SHUT_RDWR);
    return nullptr;
  }
  std::list<Line>& quiet = sources_[source].quiet;
  Line& line = quiet.emplace_back(socket, source, 0, Clock::now(), &quiet);
  line.place = std::prev(quiet.end());
  ++count_;
  return &line;
}

void HttpServerLines::Close(Line& line) {
  const std::uint64_t source = line.source;
  // Drop has already taken a dropped line off the count.
  if (line.list != &dropped_) --count_;
  line.list->erase(line.place);
  Forget(source);
}

bool HttpServerLines::Receive(Line& line, std::size_t bytes) {
  if (line.list == &dropped_) return false;
  line.bytes += bytes;
  bytes_ += bytes;
  const std::size_t ofSource = sources_[line.source].bytes += bytes;
  // With kSmallTraffic at 65536, a source that has sent 70000 bytes is refused once the sum of all
  // exceeds bytesLimit_, even if bytesEach_ is higher.
  return ofSource <= (bytes_ <= bytesLimit_ ? bytesEach_ : kSmallTraffic);
}

bool HttpServerLines::BeginAnswer(Line& line) {
  if (line.list == &dropped_) return false;
  Move(line, sources_[line.source].answered);
  return true;
}

void HttpServerLines::EndAnswer(Line& line) {
  line.quietSince = Clock::now();
  if (line.list == &dropped_) return;
  ForgetRequest(line);
  Move(line, sources_[line.source].quiet);
}

bool HttpServerLines::MakeRoomFor(std::uint64_t newcomer) {
  auto known = sources_.find(newcomer);
  // A source at its own limit loses one of its own lines, so it can't push out others.
  if (known != sources_.end() && known->second.Count() >= limitEach_) return Drop(&known->second);
  return count_ < limit_ || Drop(Greediest());
}

HttpServerLines::Source* HttpServerLines::Greediest() {
  Source* greediest = nullptr;
  auto claim = [](const Source& source) {
    // The most lines come first, then the longest silence. Lines being answered count too, though
    // only a quiet one can be dropped.
    return std::tuple(source.Count(), Clock::now() - source.quiet.front().quietSince);
  };
  for (auto& [address, source] : sources_)
    if (!source.quiet.empty() && (!greediest || claim(source) > claim(*greediest))) greediest = &source;
  return greediest;
}

bool HttpServerLines::Drop(Source* source) {
  if (!source || source->quiet.empty()) return false;
  Line& line = source->quiet.front();
  // The thread that reads it finds it ended, and closes it.
  shutdown(line.socket, SHUT_RDWR);
  ForgetRequest(line);
  Move(line, dropped_);
  --count_;
  Forget(line.source);
  return true;
}

void HttpServerLines::ForgetRequest(Line& line) {
  bytes_ -= line.bytes;
  sources_[line.source].bytes -= std::exchange(line.bytes, 0);
}

void HttpServerLines::Move(Line& line, std::list<Line>& to) {
  // splice moves the node itself, so line and line.place stay valid, but line.list has to follow.
  to.splice(to.end(), *line.list, line.place);
  line.list = &to;
}

void HttpServerLines::Forget(std::uint64_t source) {
  auto known = sources_.find(source);
  if (known != sources_.end() && known->second.Count() == 0) sources_.erase(known);
}

}  // namespace engine
