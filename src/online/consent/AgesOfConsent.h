#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace online {

// Where a country has no age of digital consent of its own.
inline constexpr int kUsualAgeOfConsent = 16;

// Of "DE"; nothing for a country outside Europe.
std::optional<int> EuropeanAgeOfConsent(std::string_view country);

// All after the first hyphen, in capitals: "AT" of "de-AT". A bare language stands for its country.
std::string RegionOf(std::string_view locale);

}  // namespace online
