#include "engine/data/Random.h"

#include <cstring>

#include "engine/data/Crypto.h"

namespace engine {

Random::Random() {
  std::memcpy(&state_, RandomBytes(sizeof state_).data(), sizeof state_);
}

Random& Random::Shared() {
  static Random shared;
  return shared;
}

// SplitMix64: one number of state, and neighbouring seeds give unrelated rows.
std::uint64_t Random::Next() {
  std::uint64_t z = state_ += 0x9E3779B97F4A7C15;
  z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
  z = (z ^ z >> 27) * 0x94D049BB133111EB;
  return z ^ z >> 31;
}

int Random::Int(int from, int end) {
  if (end <= from) return from;
  auto range = static_cast<std::uint64_t>(static_cast<std::int64_t>(end) - from);
  // The upper half of a product spreads 32 random bits evenly over the range.
  return static_cast<int>(from + static_cast<std::int64_t>((Next() >> 32) * range >> 32));
}

float Random::Float(float from, float to) {
  constexpr std::uint64_t kSteps = (1 << 24) - 1;
  double t = static_cast<double>(Next() >> 40) / static_cast<double>(kSteps);
  return static_cast<float>(from + (static_cast<double>(to) - from) * t);
}

double Random::Double() {
  return static_cast<double>(Next() >> 11) * 0x1p-53;
}

std::string NewGuid() {
  std::string guid = NewGuidDigits();
  for (std::size_t place : {20, 16, 12, 8}) guid.insert(place, 1, '-');
  return guid;
}

std::string NewGuidDigits() {
  Bytes bytes = RandomBytes(16);
  // These bits say that the rest is random.
  bytes[6] = static_cast<std::uint8_t>((bytes[6] & 0x0F) | 0x40);
  bytes[8] = static_cast<std::uint8_t>((bytes[8] & 0x3F) | 0x80);
  return ToHex(bytes);
}

}  // namespace engine
