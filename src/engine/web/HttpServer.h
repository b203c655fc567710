#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/web/WebHeaders.h"

namespace engine {

// How the header "Date" is written, in UTC.
inline constexpr std::string_view kHttpDatePattern = "ddd, dd MMM yyyy HH:mm:ss 'GMT'";

struct HttpRequest {
  std::string method;
  std::string path;   // Without escapes; it never climbs out by "..".
  std::string query;  // As it was sent, without the question mark.
  WebHeaders headers;
  std::string body;
};

struct HttpAnswer {
  int status = 200;
  std::string body;
  WebHeaders headers;
};

struct HttpOptions {
  // An IPv4 or IPv6 address of this machine; "0.0.0.0" lets every other one in.
  std::string address = "127.0.0.1";
  int port = 0;  // Any that is free.
  // Both in PEM. With them the server speaks TLS and nothing else.
  std::string certificate;
  std::string privateKey;

  std::size_t bodyLimit = 8 << 20;
};

// A web server. It answers ranges of a body, HEAD, and what is malformed or too large, by itself.
class HttpServer {
 public:
  // Called in the background, for several requests at a time.
  using Handler = std::function<HttpAnswer(const HttpRequest&)>;

  // Throws std::runtime_error when it cannot listen as the options say.
  explicit HttpServer(Handler handler, const HttpOptions& options = {});
  // Ends all connections; waits for a handler that is at work.
  ~HttpServer();

  // "http://127.0.0.1:40123"
  const std::string& Address() const;

 private:
  class Listener;
  std::unique_ptr<Listener> listener_;
};

}  // namespace engine
