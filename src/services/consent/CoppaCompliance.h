#pragma once

namespace game {

// The age that the player gave at the first start, wherever the device is.
class CoppaCompliance {
 public:
  static constexpr const char* playerPrefsAgeKey = "AgeGateKey";

  static bool AgeSet();
  static void SetAge(int age);
  // Whether the player is still to be asked: at the first start, and once more in Europe.
  static bool IsToBeAsked();

  // By the country's age of consent in Europe, else under 16. Means little until an age is set.
  static bool IsMinor();
  // No minor, whichever limit applies; 13 is only the lowest of them.
  static bool ThirteenOrOver() { return !IsMinor(); }
};

}  // namespace game
