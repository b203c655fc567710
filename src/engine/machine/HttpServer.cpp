/*
 * Serves HTTP or HTTPS through libmicrohttpd, with a thread for each connection. The Listener
 * opens the socket and starts the library, which then calls back: OnTarget makes an Exchange for a
 * request, OnRequest feeds it the head, the pieces of the body and the end, and OnEnd deletes it.
 * The Exchange checks and gathers the request, asks the handler, cuts the answer to the range
 * asked for and queues it. The answer's body stays in the Exchange while the library sends it.
 */
#include "engine/machine/HttpServer.h"

#include <microhttpd.h>
#include <netdb.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <optional>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/machine/Crypto.h"
#include "engine/machine/DateTime.h"
#include "engine/machine/Format.h"

namespace engine {
namespace {

// What the library holds for one connection, and so the most that a request's head can have.
constexpr std::size_t kConnectionMemory = 64 << 10;
constexpr std::size_t kPieceSize = 16 << 10;

// Takes the text before the mark and drops the mark: "a/b/c" with "/" gives "a" and leaves "b/c".
// Without a mark it takes everything and leaves nothing, which ends the loop in ClimbsOut.
std::string_view TakeUntil(std::string_view& text, std::string_view mark) {
  std::size_t end = std::min(text.find(mark), text.size());
  std::string_view taken = text.substr(0, end);
  text.remove_prefix(std::min(end + mark.size(), text.size()));
  return taken;
}

// Compares whole segments, so "/a/../b" climbs out and "/a..b" doesn't. It needs the path without
// escapes, or "%2e%2e" would pass as a name.
bool ClimbsOut(std::string_view path) {
  while (!path.empty())
    if (TakeUntil(path, "/") == "..") return true;
  return false;
}

// Cuts a whole body down to what the request asks for: "bytes=5-9", "bytes=5-" or "bytes=-5".
void ApplyRange(const HttpRequest& request, HttpAnswer& answer) {
  if (answer.status != 200 || request.method != "GET") return;
  // Made from the whole body, before the cut, so that all ranges of one content carry the same
  // tag. A tag from the handler is kept.
  if (!answer.headers.Has("ETag")) answer.headers.Add("ETag", "\"" + ToHex(Md5(answer.body)) + "\"");
  answer.headers.Add("Accept-Ranges", "bytes");

  std::string range = request.headers.Get("Range"), condition = request.headers.Get("If-Range");
  // If-Range names the content of which the client has a part. If that has changed, the whole body
  // goes out, so that two contents don't get mixed.
  if (!range.starts_with("bytes=") || (!condition.empty() && condition != answer.headers.Get("ETag"))) return;
  std::size_t dash = range.find('-');
  auto size = static_cast<std::int64_t>(answer.body.size());
  // Without a dash, npos + 1 is 0 and substr shortens the other length, so neither call throws
  // before the check below.
  std::optional<std::int64_t> first = ParseInt64(std::string_view(range).substr(6, dash - 6)),
                              last = ParseInt64(std::string_view(range).substr(dash + 1));
  if (dash == range.npos || (!first && !last) || last.value_or(0) < 0) return;
  // For 100 bytes, "bytes=-5" gives 95 to 99, "bytes=-500" starts at 0, and "bytes=90-200" gives
  // 90 to 99.
  std::int64_t from = first ? *first : std::max<std::int64_t>(size - *last, 0);
  std::int64_t to = first && last ? std::min(*last, size - 1) : size - 1;
  // Nothing is left to send: "bytes=100-" of 100 bytes gives 100 to 99, and an empty body ends at
  // -1.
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

// A socket that listens. The library could make it, but would not tell why it cannot.
int Listen(const HttpOptions& options) {
  auto fail = [&](const char* reason) {
    return std::runtime_error(
        Format("The web server cannot listen on {0}, port {1}: {2}", options.address, options.port, reason));
  };
  // Port 0 is allowed and lets the system choose; the Listener reads the chosen one back.
  if (options.port < 0 || options.port > 65535) throw fail("there is no such port");
  addrinfo wish{.ai_flags = AI_NUMERICHOST | AI_NUMERICSERV, .ai_socktype = SOCK_STREAM}, *found = nullptr;
  if (getaddrinfo(options.address.c_str(), std::to_string(options.port).c_str(), &wish, &found) != 0)
    throw fail("that is no IP address");
  std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> place(found, freeaddrinfo);

  int line = socket(place->ai_family, SOCK_STREAM | SOCK_CLOEXEC, 0), yes = 1;
  // A server that was killed gets its port back at once.
  setsockopt(line, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  if (line >= 0 && bind(line, place->ai_addr, place->ai_addrlen) == 0 && listen(line, SOMAXCONN) == 0)
    return line;
  // Read before close, which may set errno anew.
  const char* reason = std::strerror(errno);
  close(line);
  throw fail(reason);
}

// One request and its answer. It has the thread of its connection to itself.
class Exchange {
 public:
  Exchange(MHD_Connection* connection, std::string_view target, const HttpOptions& options)
      : connection_(connection), options_(options) {
    // Split before the escapes are undone: "/a%3Fb?x=1" gives the path "/a?b" and the query "x=1".
    request_.path = UnescapeUrl(TakeUntil(target, "?"));
    request_.query = target;
  }

  // Called once for the head, once for each piece of the body, and once with nothing when all is there.
  MHD_Result Proceed(const char* method, std::string_view piece, const HttpServer::Handler& handler) {
    if (request_.method.empty()) return Begin(method);
    if (!piece.empty()) return Receive(piece);
    return Send(received_ > options_.bodyLimit ? TooLarge() : Ask(handler));
  }

 private:
  static HttpAnswer TooLarge() { return {.status = 413, .body = "The request is too large"}; }

  MHD_Result Begin(const char* method) {
    request_.method = method;
    MHD_get_connection_values(
        connection_, MHD_HEADER_KIND,
        [](void* headers, MHD_ValueKind, const char* name, const char* value) {
          static_cast<WebHeaders*>(headers)->Add(name, value ? value : "");
          return MHD_YES;
        },
        &request_.headers);
    const std::string& path = request_.path;
    // A zero byte would end the path early wherever it is used as a C string.
    if (!path.starts_with('/') || ClimbsOut(path) || path.find('\0') != path.npos)
      return Send({.status = 400, .body = "The path is not allowed"});
    // A missing length counts as 0 and leaves the check to Receive. A negative one turns into a
    // huge number here: -1 becomes the largest size_t.
    auto size = static_cast<std::size_t>(ParseInt64(request_.headers.Get("Content-Length")).value_or(0));
    return size > options_.bodyLimit ? Send(TooLarge()) : MHD_YES;
  }

  // A body in chunks can be answered only at its end. What is too much is dropped, and soon the line with it.
  MHD_Result Receive(std::string_view piece) {
    received_ += piece.size();
    if (received_ <= options_.bodyLimit) request_.body += piece;
    // With a limit of 1000, a longer body of up to 2001 bytes is still read to its end and gets
    // the 413; at 2002, MHD_NO closes the line. Halving can't overflow, as doubling the limit
    // could.
    return received_ / 2 <= options_.bodyLimit ? MHD_YES : MHD_NO;
  }

  HttpAnswer Ask(const HttpServer::Handler& handler) const {
    try {
      HttpAnswer answer = handler(request_);
      ApplyRange(request_, answer);
      return answer;
    } catch (const std::exception& error) {
      Log::Error("The web server cannot answer " + EscapeUrl(request_.path) + ": " + error.what());
      return {.status = 500};
    }
  }

  MHD_Result Send(HttpAnswer answer) {
    answer_ = std::move(answer);
    if (answer_.stopAfter == 0) {
      BreakOff();
      return MHD_NO;
    }
    if (!answer_.headers.Has("Date"))
      answer_.headers.Add("Date", DateTime::UtcNow().Format(kHttpDatePattern));
    MHD_Response* response = MakeResponse();
    if (!response) return MHD_NO;
    for (const auto& [name, value] : answer_.headers)
      MHD_add_response_header(response, name.c_str(), value.c_str());
    MHD_Result queued = MHD_queue_response(connection_, static_cast<unsigned>(answer_.status), response);
    // Gives up only this function's hold; a queued response lives on until the library is done
    // with it.
    MHD_destroy_response(response);
    return queued;
  }

  MHD_Response* MakeResponse() {
    std::string& body = answer_.body;
    // The library neither copies nor frees a persistent buffer, so answer_ must stay unchanged
    // until OnEnd.
    if (!answer_.chunked && answer_.stopAfter >= body.size())
      return MHD_create_response_from_buffer(body.size(), body.data(), MHD_RESPMEM_PERSISTENT);
    auto read = [](void* self, std::uint64_t from, char* to, std::size_t room) {
      return static_cast<Exchange*>(self)->ReadBody(from, to, room);
    };
    // An unknown size makes the library send chunks. With a known one the head promises the whole
    // body, so a stop before its end shows as a broken line.
    return MHD_create_response_from_callback(answer_.chunked ? MHD_SIZE_UNKNOWN : body.size(), kPieceSize,
                                             read, this, nullptr);
  }

  ssize_t ReadBody(std::size_t from, char* to, std::size_t room) const {
    if (from >= answer_.body.size()) return MHD_CONTENT_READER_END_OF_STREAM;
    // With 100 bytes and stopAfter at 40, the first call copies at most 40, and the call that
    // starts from 40 breaks off.
    if (from < answer_.stopAfter)
      return static_cast<ssize_t>(answer_.body.copy(to, std::min(room, answer_.stopAfter - from), from));
    BreakOff();
    return MHD_CONTENT_READER_END_WITH_ERROR;
  }

  // Silence lasts until the client gives up or the server ends.
  void BreakOff() const {
    if (!answer_.silent) return;
    pollfd line{.fd = MHD_get_connection_info(connection_, MHD_CONNECTION_INFO_CONNECTION_FD)->connect_fd,
                .events = POLLRDHUP};
    // Blocks only the thread of this connection. POLLRDHUP wakes it when the client closes its
    // side; otherwise the idle time runs out.
    poll(&line, 1, options_.idleSeconds * 1000);
  }

  MHD_Connection* connection_;
  const HttpOptions& options_;
  HttpRequest request_;
  std::size_t received_ = 0;
  HttpAnswer answer_;
};

}  // namespace

// Owns the daemon and what its callbacks use. The library holds a pointer to it, so it must stay
// in one place.
class HttpServer::Listener {
 public:
  Listener(Handler handler, HttpOptions options)
      : handler_(std::move(handler)), options_(std::move(options)) {
    bool secure = !options_.certificate.empty() || !options_.privateKey.empty();
    Start(secure);
    bool isVersion6 = options_.address.find(':') != std::string::npos;
    address_ = Format(isVersion6 ? "{0}://[{1}]:{2}" : "{0}://{1}:{2}", secure ? "https" : "http",
                      options_.address, int{MHD_get_daemon_info(daemon_, MHD_DAEMON_INFO_BIND_PORT)->port});
  }
  // Ends the connections and joins their threads while handler_ and options_ still exist.
  ~Listener() { MHD_stop_daemon(daemon_); }
  const std::string& Address() const { return address_; }

 private:
  void Start(bool secure) {
    int line = Listen(options_);
    // Without TLS the certificate's entry turns into the end of the list, so the key after it
    // isn't read.
    MHD_OptionItem items[] = {
        {MHD_OPTION_LISTEN_SOCKET, line},
        {MHD_OPTION_CONNECTION_LIMIT, options_.connectionLimit},
        {MHD_OPTION_CONNECTION_TIMEOUT, options_.idleSeconds},
        {MHD_OPTION_CONNECTION_MEMORY_LIMIT, kConnectionMemory},
        {MHD_OPTION_URI_LOG_CALLBACK, reinterpret_cast<std::intptr_t>(&OnTarget), this},
        {MHD_OPTION_NOTIFY_COMPLETED, reinterpret_cast<std::intptr_t>(&OnEnd)},
        {secure ? MHD_OPTION_HTTPS_MEM_CERT : MHD_OPTION_END, 0, options_.certificate.data()},
        {MHD_OPTION_HTTPS_MEM_KEY, 0, options_.privateKey.data()},
        {MHD_OPTION_END}};
    // A thread for each connection lets a handler wait for the disk without holding up the others.
    unsigned flags = MHD_USE_THREAD_PER_CONNECTION | MHD_USE_POLL_INTERNAL_THREAD | MHD_USE_ITC;
    daemon_ = MHD_start_daemon(flags | (secure ? MHD_USE_TLS : 0), 0, nullptr, nullptr, OnRequest, this,
                               MHD_OPTION_ARRAY, items, MHD_OPTION_END);
    // The library has closed the socket then.
    if (!daemon_)
      throw std::runtime_error(secure ? "The web server cannot use this certificate and key"
                                      : "The web server cannot start");
  }

  // Nothing may be thrown into the library that calls these.
  static void* OnTarget(void* self, const char* target, MHD_Connection* connection) try {
    return new Exchange(connection, target ? target : "", static_cast<Listener*>(self)->options_);
  } catch (const std::exception&) {
    return nullptr;
  }

  static MHD_Result OnRequest(void* self, MHD_Connection*, const char*, const char* method, const char*,
                              const char* piece, std::size_t* size, void** exchange) try {
    if (!*exchange) return MHD_NO;
    // Setting *size to 0 tells the library that the whole piece was taken; otherwise it would
    // offer the rest again.
    return static_cast<Exchange*>(*exchange)->Proceed(method, {piece, std::exchange(*size, 0)},
                                                      static_cast<Listener*>(self)->handler_);
  } catch (const std::exception&) {
    return MHD_NO;
  }

  static void OnEnd(void*, MHD_Connection*, void** exchange, MHD_RequestTerminationCode) {
    delete static_cast<Exchange*>(std::exchange(*exchange, nullptr));
  }

  Handler handler_;
  HttpOptions options_;
  MHD_Daemon* daemon_ = nullptr;
  std::string address_;
};

HttpServer::HttpServer(Handler handler, const HttpOptions& options)
    : listener_(std::make_unique<Listener>(std::move(handler), options)) {}
// Defined here because unique_ptr can delete a Listener only where that type is complete.
HttpServer::~HttpServer() = default;

const std::string& HttpServer::Address() const {
  return listener_->Address();
}

}  // namespace engine
