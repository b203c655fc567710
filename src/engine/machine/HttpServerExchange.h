#pragma once

#include <microhttpd.h>

#include <optional>

#include "engine/machine/HttpServer.h"
#include "engine/machine/HttpServerLines.h"
#include "engine/machine/HttpServerSilence.h"
#include "engine/machine/HttpServerWorkers.h"

namespace engine {

// What all exchanges of one server share.
struct HttpServerDesk {
  HttpServer::Handler handler;
  HttpOptions options;
  HttpServerLines lines;
  HttpServerWorkers workers;
  HttpServerSilence silence;
};

// One request and its answer. Only the handler may wait, on a thread of its own; all else runs on the one
// thread that reads and writes for everybody.
class HttpServerExchange {
 public:
  HttpServerExchange(MHD_Connection* connection, std::string_view target, HttpServerLines::Line& line,
                     HttpServerDesk& desk);
  ~HttpServerExchange();

  // Called once for the head, once for each piece of the body, once with nothing when all is there, and once
  // more when there is an answer.
  MHD_Result Proceed(const char* method, std::string_view piece);

 private:
  MHD_Result Begin(const char* method);
  MHD_Result Receive(std::string_view piece);
  MHD_Result AskInBackground();
  HttpAnswer Ask() const;
  MHD_Result Refuse(int status, const char* reason);
  MHD_Result Send();
  MHD_Response* MakeResponse();
  ssize_t ReadBody(std::size_t from, char* to, std::size_t room) const;

  MHD_Connection* connection_;
  HttpServerLines::Line& line_;
  HttpServerDesk& desk_;
  HttpRequest request_;
  std::size_t received_ = 0, held_ = 0;
  std::optional<HttpAnswer> answer_;
};

}  // namespace engine
