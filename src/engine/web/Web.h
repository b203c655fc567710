#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/routines/Task.h"
#include "engine/web/WebHeaders.h"

namespace engine {

struct WebRequest {
  struct Part {
    std::string name;
    std::string content;
    std::string fileName;
  };

  std::string url;
  std::string method;  // When empty, GET without a body and POST with one.
  WebHeaders headers;
  // At most one of these three goes with the request.
  std::string body;
  std::vector<std::pair<std::string, std::string>> form;
  std::vector<Part> parts;

  // Where the body of a successful answer goes instead of into the answer. The file is replaced once the
  // whole body is there.
  std::string file;
  // Goes on where an earlier transfer to the same file broke off, if the server still has the same content.
  bool resume = false;

  // Seconds; the longest silence in the middle of a transfer is what ends a server that never answers.
  double connectLimit = 15;
  double silenceLimit = 30;
  double totalLimit = 0;  // None.
};

struct WebAnswer {
  // The HTTP status; 0 when no server answered.
  int status = 0;
  // Why the transfer did not come to its end, such as no connection. Empty for a whole answer, whatever its
  // status.
  std::string failure;
  bool isUnwritten = false;  // The failure is that the file couldn't be written, as on a full disk.
  WebHeaders headers;
  std::string body;

  bool IsSuccess() const { return failure.empty() && status / 100 == 2; }
  // The failure, or the status of an unsuccessful answer; for the log.
  std::string ErrorText() const;
};

class WebWork;

// A request on its way. It goes on when this object is dropped.
class WebTransfer {
 public:
  WebTransfer(std::shared_ptr<const WebWork> work, Task<WebAnswer> answer)
      : work_(std::move(work)), answer_(std::move(answer)) {}

  // The answer always comes, on the main thread:
  //   WebAnswer answer = co_await Web::Send({.url = url});
  auto operator co_await() const { return answer_.operator co_await(); }
  Task<WebAnswer> Answer() const { return answer_; }
  bool IsDone() const { return answer_.IsDone(); }
  // Bytes of the body so far, and of all of it; -1 while that is not known.
  std::int64_t Received() const;
  std::int64_t Length() const;

 private:
  std::shared_ptr<const WebWork> work_;
  Task<WebAnswer> answer_;
};

class Web {
 public:
  static WebTransfer Send(WebRequest request);
  // A server's certificate must be valid today, name its host and come from one of these authorities, given
  // in PEM; with none, as at first, from one that the system trusts.
  static void TrustOnly(std::string authorities);
  // What carries out all transfers of this run, for a test that keeps them in step with the game.
  static void SendBy(std::function<WebTransfer(WebRequest)> way);
};

}  // namespace engine
