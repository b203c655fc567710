/*
 * Serves HTTP or HTTPS through libmicrohttpd, with a handler that makes the answers. Starting
 * opens the listening socket, hands it to the library's daemon and reads back the port for the
 * address. For each request OnTarget makes an exchange, OnRequest feeds it the head and the pieces
 * of the body, and OnEnd deletes it. The exchanges refer to one desk with the handler and the
 * options, so that desk must outlive the daemon. The callbacks turn standard exceptions into a
 * refusal, which closes the connection.
 */
#include "engine/web/HttpServer.h"

#include <microhttpd.h>
#include <netdb.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <stdexcept>

#include "engine/data/Format.h"
#include "engine/web/HttpServerExchange.h"

namespace engine {
namespace {

// What the library holds for one connection, and so the most that a request's head can have.
constexpr std::size_t kConnectionMemory = 16 << 10;
// Each thread serves its share of the connections and runs the handler itself, so a slow handler
// holds up the others of its thread.
constexpr int kThreads = 16;
constexpr rlim_t kOwnFiles = 100;
// Or devices that have vanished would take up all lines.
constexpr int kIdleSeconds = 20;
constexpr char kProtocols[] = "NORMAL:-VERS-ALL:+VERS-TLS1.3:+VERS-TLS1.2";

// All that the program may have open, but for the server's own files. The library would stop at some 1,000.
int MostLines() {
  rlimit open{};
  getrlimit(RLIMIT_NOFILE, &open);
  // A limit of 1,024 leaves 924 lines. An unlimited one counts as 1,000,000 and gives 999,900,
  // which still fits an int.
  return static_cast<int>(std::clamp<rlim_t>(open.rlim_cur, 2 * kOwnFiles, 1'000'000) - kOwnFiles);
}

// A socket that listens. The library could make it, but would not tell why it cannot.
int Listen(const HttpOptions& options) {
  auto fail = [&](const char* reason) {
    return std::runtime_error(
        Format("The web server cannot listen on {0}, port {1}: {2}", options.address, options.port, reason));
  };
  // Port 0 passes: the system then picks a free one.
  if (options.port < 0 || options.port > 65535) throw fail("there is no such port");
  // Numeric only, so that no name server is asked.
  addrinfo wish{.ai_flags = AI_NUMERICHOST | AI_NUMERICSERV, .ai_socktype = SOCK_STREAM}, *found = nullptr;
  if (getaddrinfo(options.address.c_str(), std::to_string(options.port).c_str(), &wish, &found) != 0)
    throw fail("that is no IP address");
  std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> place(found, freeaddrinfo);

  int line = socket(place->ai_family, SOCK_STREAM | SOCK_CLOEXEC, 0), yes = 1;
  // A server that was killed gets its port back at once.
  setsockopt(line, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  if (line >= 0 && bind(line, place->ai_addr, place->ai_addrlen) == 0 && listen(line, SOMAXCONN) == 0)
    return line;
  // Taken before close, which may set errno itself.
  const char* reason = std::strerror(errno);
  close(line);
  throw fail(reason);
}

}  // namespace

class HttpServer::Listener {
 public:
  Listener(Handler handler, const HttpOptions& options) : desk_{std::move(handler), options} {
    // One of the two is enough for TLS, so half a pair is not served as plain HTTP.
    bool secure = !options.certificate.empty() || !options.privateKey.empty();
    Start(secure);
    bool isVersion6 = options.address.find(':') != std::string::npos;
    address_ = Format(isVersion6 ? "{0}://[{1}]:{2}" : "{0}://{1}:{2}", secure ? "https" : "http",
                      options.address, int{MHD_get_daemon_info(daemon_, MHD_DAEMON_INFO_BIND_PORT)->port});
  }
  // Waits for the library's threads. The members that they use are still there, as those go after
  // this body.
  ~Listener() { MHD_stop_daemon(daemon_); }
  const std::string& Address() const { return address_; }

 private:
  void Start(bool secure) {
    HttpOptions& options = desk_.options;
    int line = Listen(options);
    // Without TLS the list ends at the certificate's place, and the entries behind it are not
    // read.
    MHD_OptionItem items[] = {
        {MHD_OPTION_LISTEN_SOCKET, line},
        {MHD_OPTION_THREAD_POOL_SIZE, kThreads},
        {MHD_OPTION_CONNECTION_LIMIT, MostLines()},
        {MHD_OPTION_CONNECTION_TIMEOUT, kIdleSeconds},
        {MHD_OPTION_CONNECTION_MEMORY_LIMIT, kConnectionMemory},
        {MHD_OPTION_URI_LOG_CALLBACK, reinterpret_cast<std::intptr_t>(&OnTarget), this},
        {MHD_OPTION_NOTIFY_COMPLETED, reinterpret_cast<std::intptr_t>(&OnEnd)},
        {secure ? MHD_OPTION_HTTPS_MEM_CERT : MHD_OPTION_END, 0, options.certificate.data()},
        {MHD_OPTION_HTTPS_MEM_KEY, 0, options.privateKey.data()},
        {MHD_OPTION_HTTPS_PRIORITIES, 0, const_cast<char*>(kProtocols)},
        {MHD_OPTION_END}};
    unsigned flags = MHD_USE_EPOLL_INTERNAL_THREAD | MHD_USE_ITC;
    daemon_ = MHD_start_daemon(flags | (secure ? MHD_USE_TLS : 0), 0, nullptr, nullptr, OnRequest, this,
                               MHD_OPTION_ARRAY, items, MHD_OPTION_END);
    // The library has closed the socket then.
    if (!daemon_)
      throw std::runtime_error(secure ? "The web server cannot use this certificate and key"
                                      : "The web server cannot start");
  }

  // Nothing may be thrown into the library that calls these.
  static void* OnTarget(void* self, const char* target, MHD_Connection* connection) try {
    // The library passes this pointer on as the exchange of the two callbacks below.
    return new HttpServerExchange(connection, target ? target : "", static_cast<Listener*>(self)->desk_);
  } catch (const std::exception&) {
    return nullptr;
  }

  static MHD_Result OnRequest(void*, MHD_Connection*, const char*, const char* method, const char*,
                              const char* piece, std::size_t* size, void** exchange) try {
    if (!*exchange) return MHD_NO;
    // A size of zero tells the library that the whole piece is used up; what is left would be
    // offered again.
    return static_cast<HttpServerExchange*>(*exchange)->Proceed(method, {piece, std::exchange(*size, 0)});
  } catch (const std::exception&) {
    return MHD_NO;
  }

  static void OnEnd(void*, MHD_Connection*, void** exchange, MHD_RequestTerminationCode) {
    delete static_cast<HttpServerExchange*>(std::exchange(*exchange, nullptr));
  }

  HttpServerDesk desk_;
  MHD_Daemon* daemon_ = nullptr;
  std::string address_;
};

HttpServer::HttpServer(Handler handler, const HttpOptions& options)
    : listener_(std::make_unique<Listener>(std::move(handler), options)) {}
// Here, where Listener is complete, as the unique_ptr needs for deleting it.
HttpServer::~HttpServer() = default;

const std::string& HttpServer::Address() const {
  return listener_->Address();
}

}  // namespace engine
