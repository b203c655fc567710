#pragma once

#include <cstdint>

namespace game {

// For as long as it exists, the system's random bytes follow from a seed, and with them every identifier, key
// and unseeded engine::Random of game and servers.
class SeededChance {
 public:
  explicit SeededChance(std::uint64_t seed);
  ~SeededChance();
  SeededChance(const SeededChance&) = delete;
};

}  // namespace game
