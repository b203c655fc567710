#pragma once

#include <chrono>
#include <cstdint>
#include <list>
#include <unordered_map>

struct sockaddr;

namespace engine {

// In bytes: what one address may have on its way in each direction, however much the others have.
inline constexpr std::size_t kSmallTraffic = 64 << 10;

// Who is connected to a web server. Where there is no more room, a newcomer gets the place of the line that
// has asked nothing for the longest: who plays opens another when there is something to say, and silence
// locks nobody out. Whoever holds the most lines loses one first. For the thread that accepts them.
class HttpServerLines {
 public:
  struct Line {
    int socket;
    std::uint64_t source;
    // Of the request that is coming in.
    std::size_t bytes = 0;
    std::chrono::steady_clock::time_point quietSince;
    std::list<Line>* list = nullptr;
    std::list<Line>::iterator place;
  };

  // The second and third are for each address. When all have sent so many bytes together, only small requests
  // are taken.
  HttpServerLines(int limit, int limitEach, std::size_t bytesEach, std::size_t bytesLimit)
      : limit_(limit), limitEach_(limitEach), bytesEach_(bytesEach), bytesLimit_(bytesLimit) {}

  // Null when there is no room because all the others are being answered.
  Line* Open(int socket, const sockaddr& from);
  void Close(Line& line);
  // False when so much more of a request is too much, or the line has lost its place.
  bool Receive(Line& line, std::size_t bytes);
  // A line keeps its place from one to the other. False when it has lost it already.
  bool BeginAnswer(Line& line);
  void EndAnswer(Line& line);

 private:
  struct Source {
    std::size_t Count() const { return quiet.size() + answered.size(); }

    std::list<Line> quiet, answered;  // The longest quiet one first.
    std::size_t bytes = 0;
  };

  bool MakeRoomFor(std::uint64_t newcomer);
  Source* Greediest();
  bool Drop(Source* source);
  void ForgetRequest(Line& line);
  void Move(Line& line, std::list<Line>& to);
  void Forget(std::uint64_t source);

  std::size_t limit_, limitEach_, bytesEach_, bytesLimit_, count_ = 0, bytes_ = 0;
  std::unordered_map<std::uint64_t, Source> sources_;
  // Hung up on, and still to be closed.
  std::list<Line> dropped_;
};

// One for each IPv4 address, and one for each network of IPv6, in which a machine picks its addresses itself.
std::uint64_t SourceOf(const sockaddr& from);

}  // namespace engine
