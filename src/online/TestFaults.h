#pragma once

namespace online {

// What goes wrong in a service of our own, for a test: it counts while it exists, also over restarts of the
// game.
//   struct AdFaults : TestFaults<AdFaults> { std::string error; };
template <class T>
class TestFaults {
 public:
  TestFaults() { current_ = this; }
  ~TestFaults() {
    if (current_ == this) current_ = nullptr;
  }
  TestFaults(const TestFaults&) = delete;

  static const T* Current() { return static_cast<const T*>(current_); }

 private:
  static inline const TestFaults* current_ = nullptr;
};

}  // namespace online
