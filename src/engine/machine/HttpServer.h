#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/machine/WebHeaders.h"

namespace engine {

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

  // For tests of bad lines: the body in chunks; an end after so many bytes, the head among them; and then
  // silence in place of a closed line.
  bool chunked = false;
  std::size_t stopAfter = std::string::npos;
  bool silent = false;
};

// A small web server that only this device can reach. It answers ranges of a body, and HEAD, by itself.
class HttpServer {
 public:
  // Called in the background, for several requests at a time.
  using Handler = std::function<HttpAnswer(const HttpRequest&)>;

  // Throws std::runtime_error when the system gives it no port.
  explicit HttpServer(Handler handler);
  // Ends all connections; waits for a handler that is at work.
  ~HttpServer();

  // "http://127.0.0.1:40123"
  const std::string& Address() const;

 private:
  class Listener;
  std::unique_ptr<Listener> listener_;
};

}  // namespace engine
