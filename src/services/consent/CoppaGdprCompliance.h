#pragma once

#include <string_view>

namespace game {

// The countries with an age of consent of their own as the publisher counts them: the European ones and
// Brazil. A country is two capitals.
class CoppaGdprCompliance {
 public:
  static bool IsGdprCountry(std::string_view country);
  // Under 16 in any other country, and in an unknown one.
  static bool IsMinor(int age, std::string_view country);
};

}  // namespace game
