#pragma once

#include <mutex>
#include <vector>

struct MHD_Connection;

namespace engine {

// The lines on which a test wants to hear nothing more, until the server ends.
class HttpServerSilence {
 public:
  // False when the server ends.
  bool Hold(MHD_Connection* connection);
  void End();

 private:
  std::mutex lock_;
  std::vector<MHD_Connection*> held_;
  bool isOver_ = false;
};

}  // namespace engine
