#pragma once

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>

namespace engine {

// A client that sends a web server on this machine whatever it is told, from any address of the machine, and
// reads only when it wants.
class Line {
 public:
  template <class Server>
  explicit Line(const Server& server, const char* from = "127.0.0.1") {
    sockaddr_in source{.sin_family = AF_INET, .sin_addr = {inet_addr(from)}};
    EXPECT_EQ(bind(socket_, reinterpret_cast<sockaddr*>(&source), sizeof source), 0);
    sockaddr_in place{.sin_family = AF_INET,
                      .sin_port = htons(PortOf(server.Address())),
                      .sin_addr = {htonl(INADDR_LOOPBACK)}};
    timeval patience{.tv_sec = 30};
    setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    EXPECT_EQ(connect(socket_, reinterpret_cast<sockaddr*>(&place), sizeof place), 0);
  }
  ~Line() { close(socket_); }
  Line(const Line&) = delete;

  static int PortOf(const std::string& address) { return std::stoi(address.substr(address.rfind(':') + 1)); }

  std::string Ask(const std::string& text) {
    Say(text);
    return Hear();
  }
  void Say(const std::string& text) { send(socket_, text.data(), text.size(), MSG_NOSIGNAL); }
  // All that comes until the server hangs up, or no more once so many bytes are there.
  std::string Hear(std::size_t enough = std::string::npos) {
    std::string answer;
    char piece[4096];
    ssize_t count = 0;
    while (answer.size() < enough && (count = recv(socket_, piece, sizeof piece, 0)) > 0)
      answer.append(piece, count);
    EXPECT_FALSE(count < 0 && errno == EAGAIN) << "the line stays open";
    return answer;
  }

 private:
  int socket_ = socket(AF_INET, SOCK_STREAM, 0);
};

}  // namespace engine
