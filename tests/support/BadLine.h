#pragma once

#include <map>
#include <mutex>
#include <thread>

#include "engine/data/Format.h"
#include "engine/web/HttpServer.h"
#include "support/Line.h"

namespace engine {

// A way to a web server on this machine that carries one GET at a time, and breaks where a test wants it.
class BadLine {
 public:
  explicit BadLine(const HttpServer& server) : server_(server) {
    sockaddr_in place{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof place;
    EXPECT_EQ(bind(socket_, reinterpret_cast<sockaddr*>(&place), size), 0);
    EXPECT_EQ(listen(socket_, SOMAXCONN), 0);
    getsockname(socket_, reinterpret_cast<sockaddr*>(&place), &size);
    address_ = "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port));
    thread_ = std::thread([this] { Run(); });
  }
  ~BadLine() {
    shutdown(socket_, SHUT_RDWR);
    thread_.join();
    for (int line : silent_) close(line);
    close(socket_);
  }

  const std::string& Address() const { return address_; }

  // The next answer for this path ends after so many bytes of its body, and then the line is closed or
  // silent.
  void Break(const std::string& path, std::size_t after, bool isSilent = false) {
    std::lock_guard guard(lock_);
    breaks_[path] = {after, isSilent};
  }

 private:
  struct End {
    std::size_t after = std::string::npos;
    bool isSilent = false;
  };

  void Run() {
    for (int line = 0; (line = accept(socket_, nullptr, nullptr)) >= 0;) {
      std::string request;
      char piece[4096];
      for (ssize_t count = 0;
           !request.ends_with("\r\n\r\n") && (count = recv(line, piece, sizeof piece, 0)) > 0;)
        request.append(piece, count);
      const End end = EndOf(request);
      request.insert(request.find("\r\n") + 2, "Connection: close\r\n");
      std::string answer = Line(server_).Ask(request);
      if (end.after != std::string::npos) answer.resize(answer.find("\r\n\r\n") + 4 + end.after);
      send(line, answer.data(), answer.size(), MSG_NOSIGNAL);
      if (end.isSilent) {
        silent_.push_back(line);
      } else {
        close(line);
      }
    }
  }
  End EndOf(const std::string& request) {
    const std::size_t from = request.find(' ') + 1;
    std::lock_guard guard(lock_);
    const auto found =
        breaks_.extract(UnescapeUrl(request.substr(from, request.find_first_of(" ?", from) - from)));
    return found ? found.mapped() : End();
  }

  const HttpServer& server_;
  int socket_ = socket(AF_INET, SOCK_STREAM, 0);
  std::string address_;
  std::mutex lock_;
  std::map<std::string, End> breaks_;
  std::vector<int> silent_;
  std::thread thread_;
};

}  // namespace engine
