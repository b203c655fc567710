#pragma once

#include <cstdint>
#include <mutex>
#include <unordered_map>

#include "engine/data/DateTime.h"

namespace online {

// How many have come anew from each address today. Everybody gets a share of the disk for nothing, so without
// an end to them one stranger would fill it. Nothing is kept of an address but this, in memory.
class Newcomers {
 public:
  // A school on its first day.
  explicit Newcomers(int mostADay = 500) : mostADay_(mostADay) {}

  // For each that is taken in. Throws a ServiceError, which a game takes for "later", when the address has
  // had its share. Who comes through a proxy on the server's own machine has no address.
  void Admit(std::uint64_t source, engine::DateTime now);

 private:
  const int mostADay_;
  std::mutex lock_;
  std::int64_t day_ = 0;
  std::unordered_map<std::uint64_t, int> counts_;
};

}  // namespace online
