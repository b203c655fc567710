#pragma once

#include <string>

namespace game {

// Whether the device is in a European country, each of which has an age of digital consent of its own, and
// the age that the player gave there.
class GDPRCompliance {
 public:
  static constexpr const char* playerPrefsEUAgeKey = "EUAgeGateKey";
  static constexpr const char* playerPrefsEUIsMinorKey = "EUIsMinorKey";

  // Once at each start; until then the device is in no country.
  static void CheckIfInEU();
  static bool IsInEU();
  static void SetIsInEU(bool isInEU);
  // "DE"
  static const std::string& UserCountry();

  static bool AgeSet();
  // Who was a minor once stays one.
  static void SetAge(int age);
  static bool IsMinor();
};

}  // namespace game
