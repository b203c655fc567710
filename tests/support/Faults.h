#pragma once

#include <limits>
#include <optional>
#include <string>
#include <vector>

namespace engine {
struct WebRequest;
}

namespace online {

enum class Fault {
  Refuse,  // Nothing is done, and the answer is 503.
  Garble,  // The call is done, but its answer is nonsense.
  Cut,     // The call is done, but the line breaks in the middle of the answer.
  Stall,   // Nothing is done, and no answer ever comes.
};

// What goes wrong between the game and its servers, while a WebSimulation carries its requests:
//   faults.Add(Fault::Cut, {.service = "content", .call = "TOC.json", .times = 1});
class Faults {
 public:
  // What is left empty means all.
  struct Target {
    std::string service;
    // The path below the service without its first slash, or the last part of that. Of a server function, its
    // name.
    std::string call;
    // So many requests go through first, and then so many fail.
    int after = 0;
    int times = std::numeric_limits<int>::max();
  };

  // Of several that fit a request, the earliest holds.
  void Add(Fault fault, Target target) { faults_.emplace_back(fault, std::move(target)); }
  void Add(Fault fault) { Add(fault, Target()); }
  void Clear() { faults_.clear(); }

  // What is to happen to a request, which counts against its target.
  std::optional<Fault> Take(const engine::WebRequest& request);
  std::optional<Fault> Take(const std::string& service, const std::string& call, const std::string& name);

 private:
  std::vector<std::pair<Fault, Target>> faults_;
};

}  // namespace online
