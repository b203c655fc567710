#include "engine/machine/HttpServer.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstring>
#include <list>
#include <optional>
#include <stdexcept>
#include <thread>

#include "engine/base/Log.h"
#include "engine/machine/Crypto.h"
#include "engine/machine/DateTime.h"
#include "engine/machine/Format.h"

namespace engine {
namespace {

constexpr std::size_t kHeadLimit = 64 << 10;
constexpr std::size_t kBodyLimit = 64 << 20;
constexpr int kIdleSeconds = 60;

std::string_view ReasonOf(int status) {
  switch (status) {
    case 200:
      return "OK";
    case 206:
      return "Partial Content";
    case 400:
      return "Bad Request";
    case 404:
      return "Not Found";
    case 416:
      return "Range Not Satisfiable";
    case 500:
      return "Internal Server Error";
    default:
      return "Status";
  }
}

std::string_view TakeUntil(std::string_view& text, std::string_view mark) {
  std::size_t end = std::min(text.find(mark), text.size());
  std::string_view taken = text.substr(0, end);
  text.remove_prefix(std::min(end + mark.size(), text.size()));
  return taken;
}

bool ClimbsOut(std::string_view path) {
  while (!path.empty())
    if (TakeUntil(path, "/") == "..") return true;
  return false;
}

std::optional<HttpRequest> ReadHead(std::string_view head) {
  HttpRequest request;
  std::string_view line = TakeUntil(head, "\r\n");
  request.method = TakeUntil(line, " ");
  std::string_view target = TakeUntil(line, " ");
  request.path = UnescapeUrl(TakeUntil(target, "?"));
  request.query = target;
  while (!head.empty()) request.headers.AddLine(TakeUntil(head, "\r\n"));
  bool sound = line.starts_with("HTTP/1.") && request.path.starts_with('/') && !ClimbsOut(request.path) &&
               request.path.find('\0') == request.path.npos && !request.headers.Has("Transfer-Encoding");
  return sound ? std::optional(std::move(request)) : std::nullopt;
}

// Cuts a whole body down to what the request asks for: "bytes=5-9", "bytes=5-" or "bytes=-5".
void ApplyRange(const HttpRequest& request, HttpAnswer& answer) {
  if (answer.status != 200 || request.method != "GET") return;
  if (!answer.headers.Has("ETag")) answer.headers.Add("ETag", "\"" + ToHex(Md5(answer.body)) + "\"");
  answer.headers.Add("Accept-Ranges", "bytes");

  std::string range = request.headers.Get("Range"), condition = request.headers.Get("If-Range");
  if (!range.starts_with("bytes=") || (!condition.empty() && condition != answer.headers.Get("ETag"))) return;
  std::size_t dash = range.find('-');
  auto size = static_cast<std::int64_t>(answer.body.size());
  std::optional<std::int64_t> first = ParseInt64(std::string_view(range).substr(6, dash - 6)),
                              last = ParseInt64(std::string_view(range).substr(dash + 1));
  if (dash == range.npos || (!first && !last)) return;
  std::int64_t from = first ? *first : std::max<std::int64_t>(size - *last, 0);
  std::int64_t to = first && last ? std::min(*last, size - 1) : size - 1;
  if (from > to) {
    answer.status = 416;
    answer.headers.Add("Content-Range", "bytes */" + std::to_string(size));
    answer.body.clear();
    return;
  }
  answer.status = 206;
  answer.headers.Add("Content-Range", Format("bytes {0}-{1}/{2}", from, to, size));
  answer.body = answer.body.substr(static_cast<std::size_t>(from), static_cast<std::size_t>(to - from + 1));
}

std::string Chunked(std::string_view body) {
  std::string chunks;
  while (!body.empty()) {
    std::string_view piece = body.substr(0, 1000);
    chunks += FormatNumber(piece.size(), "X") + "\r\n" + std::string(piece) + "\r\n";
    body.remove_prefix(piece.size());
  }
  return chunks + "0\r\n\r\n";
}

std::string Write(const HttpRequest& request, const HttpAnswer& answer) {
  std::string text = Format("HTTP/1.1 {0} {1}\r\n", answer.status, ReasonOf(answer.status));
  for (const auto& [name, value] : answer.headers) text += name + ": " + value + "\r\n";
  if (!answer.headers.Has("Date"))
    text += "Date: " + DateTime::UtcNow().Format("ddd, dd MMM yyyy HH:mm:ss 'GMT'") + "\r\n";
  text += answer.chunked ? std::string("Transfer-Encoding: chunked")
                         : Format("Content-Length: {0}", answer.body.size());
  text += "\r\n\r\n";
  if (request.method != "HEAD") text += answer.chunked ? Chunked(answer.body) : answer.body;
  return text;
}

// One client's line, served by its own thread. The line is closed only when that thread has ended, so that
// its number cannot come to mean another one meanwhile.
class Connection {
 public:
  Connection(int line, const HttpServer::Handler& handler) : line_(line), handler_(handler) {
    timeval idle{.tv_sec = kIdleSeconds, .tv_usec = 0};
    setsockopt(line, SOL_SOCKET, SO_RCVTIMEO, &idle, sizeof idle);
    setsockopt(line, SOL_SOCKET, SO_SNDTIMEO, &idle, sizeof idle);
    thread_ = std::thread([this] {
      while (ServeOne()) continue;
      shutdown(line_, SHUT_RDWR);
      done_ = true;
    });
  }
  ~Connection() {
    shutdown(line_, SHUT_RDWR);
    thread_.join();
    close(line_);
  }
  bool IsDone() const { return done_; }

 private:
  // False when the line is not to be used any more.
  bool ServeOne() {
    std::size_t end;
    while ((end = received_.find("\r\n\r\n")) == received_.npos)
      if (received_.size() > kHeadLimit || !Receive()) return false;
    std::optional<HttpRequest> request = ReadHead(std::string_view(received_).substr(0, end + 2));
    received_.erase(0, end + 4);
    if (!request) return Refuse(400);

    auto size = static_cast<std::size_t>(ParseInt64(request->headers.Get("Content-Length")).value_or(0));
    if (size > kBodyLimit) return Refuse(413);
    while (received_.size() < size)
      if (!Receive()) return false;
    request->body = received_.substr(0, size);
    received_.erase(0, size);

    HttpAnswer answer = Ask(*request);
    ApplyRange(*request, answer);
    return Send(Write(*request, answer), answer) && request->headers.Get("Connection") != "close";
  }

  bool Refuse(int status) {
    Send(Write({}, {.status = status}), {});
    return false;
  }

  HttpAnswer Ask(const HttpRequest& request) {
    try {
      return handler_(request);
    } catch (const std::exception& error) {
      Log::Error("The web server cannot answer " + request.path + ": " + error.what());
      return {.status = 500};
    }
  }

  bool Receive() {
    char piece[16384];
    ssize_t count = recv(line_, piece, sizeof piece, 0);
    if (count > 0) received_.append(piece, static_cast<std::size_t>(count));
    return count > 0;
  }

  bool Send(std::string_view text, const HttpAnswer& how) {
    bool whole = how.stopAfter >= text.size();
    text = text.substr(0, how.stopAfter);
    while (!text.empty()) {
      ssize_t count = send(line_, text.data(), text.size(), MSG_NOSIGNAL);
      if (count <= 0) return false;
      text.remove_prefix(static_cast<std::size_t>(count));
    }
    while (!whole && how.silent && Receive()) continue;
    return whole;
  }

  int line_;
  const HttpServer::Handler& handler_;
  std::string received_;
  std::atomic<bool> done_ = false;
  std::thread thread_;
};

}  // namespace

class HttpServer::Listener {
 public:
  explicit Listener(Handler handler)
      : handler_(std::move(handler)), socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof place;
    auto* name = reinterpret_cast<sockaddr*>(&place);
    if (bind(socket_, name, size) != 0 || listen(socket_, 64) != 0 ||
        getsockname(socket_, name, &size) != 0) {
      std::string reason = std::strerror(errno);
      close(socket_);
      throw std::runtime_error("No port for the web server: " + reason);
    }
    address_ = "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port));
    thread_ = std::thread([this] { Accept(); });
  }
  ~Listener() {
    // Wakes the thread, which then gets no further line.
    shutdown(socket_, SHUT_RDWR);
    thread_.join();
    close(socket_);
  }
  const std::string& Address() const { return address_; }

 private:
  void Accept() {
    std::list<Connection> connections;
    while (true) {
      int line = accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC);
      if (line < 0 && errno == EINVAL) return;
      if (line < 0) {
        // Such as too many open files, which passes.
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        continue;
      }
      connections.remove_if([](const Connection& connection) { return connection.IsDone(); });
      connections.emplace_back(line, handler_);
    }
  }

  Handler handler_;
  int socket_;
  std::string address_;
  std::thread thread_;
};

HttpServer::HttpServer(Handler handler) : listener_(std::make_unique<Listener>(std::move(handler))) {}
HttpServer::~HttpServer() = default;

const std::string& HttpServer::Address() const {
  return listener_->Address();
}

}  // namespace engine
