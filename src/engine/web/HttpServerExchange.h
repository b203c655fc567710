#pragma once

#include <microhttpd.h>

#include <optional>

#include "engine/web/HttpServer.h"

namespace engine {

// What all exchanges of one server share.
struct HttpServerDesk {
  HttpServer::Handler handler;
  HttpOptions options;
};

// One request and its answer.
class HttpServerExchange {
 public:
  HttpServerExchange(MHD_Connection* connection, std::string_view target, HttpServerDesk& desk);

  // Called once for the head, once for each piece of the body, and once with nothing when all is there.
  MHD_Result Proceed(const char* method, std::string_view piece);

 private:
  MHD_Result Begin(const char* method);
  MHD_Result Receive(std::string_view piece);
  HttpAnswer Ask() const;
  MHD_Result Refuse(int status, const char* reason);
  MHD_Result Send();

  MHD_Connection* connection_;
  HttpServerDesk& desk_;
  HttpRequest request_;
  std::size_t received_ = 0;
  std::optional<HttpAnswer> answer_;
};

}  // namespace engine
