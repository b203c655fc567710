#pragma once

#include <cstdint>
#include <string>

namespace engine {

// Random numbers for play; the same seed gives the same row on every machine. Keys and identifiers come from
// Crypto.h instead.
class Random {
 public:
  // Differs from every other source.
  Random();
  explicit Random(std::uint64_t seed) : state_(seed) {}

  // The one source that the whole game shares; main thread only.
  static Random& Shared();
  void Seed(std::uint64_t seed) { state_ = seed; }

  // From `from` up to, not including, `end`; `from` where there is nothing between them.
  int Int(int from, int end);
  // Both ends can come up.
  float Float(float from, float to);
  // From 0 up to, not including, 1.
  double Double();

 private:
  std::uint64_t Next();
  std::uint64_t state_;
};

// A new identifier that no other device will make: "f81d4fae-7dec-41d0-a765-00a0c91e6bf6".
std::string NewGuid();
// The same without hyphens.
std::string NewGuidDigits();

}  // namespace engine
