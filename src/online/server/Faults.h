#pragma once

#include <limits>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

namespace online {

enum class Fault {
  Refuse,  // Nothing is done, and the answer is 503.
  Garble,  // The call is done, but its answer is nonsense.
  Cut,     // The call is done, but the line breaks in the middle of the answer.
  Stall,   // Nothing is done, and no answer ever comes.
};

// What a test wants to go wrong on a server. On any thread.
//   server.GetFaults().Add(Fault::Cut, {.service = "content", .call = "TOC.json", .times = 1});
class Faults {
 public:
  // What is left empty means all.
  struct Target {
    std::string service;
    // The path below the service without its first slash, or what Service::NameOf says.
    std::string call;
    // So many requests go through first, and then so many fail.
    int after = 0;
    int times = std::numeric_limits<int>::max();
  };

  // Of several that fit a request, the earliest holds.
  void Add(Fault fault, Target target);
  void Add(Fault fault) { Add(fault, Target()); }
  void Clear();

  bool IsEmpty() const;
  // How many requests were left without an answer so far.
  int Stalls() const;
  // What is to happen to a request, which counts against its target.
  std::optional<Fault> Take(const std::string& service, const std::string& call, const std::string& name);

 private:
  mutable std::mutex lock_;
  std::vector<std::pair<Fault, Target>> faults_;
  int stalls_ = 0;
};

}  // namespace online
