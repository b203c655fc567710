/*
 * Finds a country's age in a fixed table and cuts the country out of a locale. The codes are
 * compared exactly, so "de" finds nothing until RegionOf has made it "DE".
 */
#include "online/consent/AgesOfConsent.h"

#include "engine/data/Format.h"

namespace online {
namespace {

constexpr std::pair<std::string_view, int> kEuropeanAges[] = {
    {"AT", 14}, {"BE", 13}, {"BG", 14}, {"CH", 13}, {"CY", 14}, {"CZ", 15}, {"DE", 16}, {"DK", 13},
    {"EE", 13}, {"ES", 14}, {"FI", 13}, {"FR", 15}, {"GB", 13}, {"GR", 15}, {"HR", 16}, {"HU", 16},
    {"IE", 16}, {"IS", 13}, {"IT", 14}, {"LI", 16}, {"LT", 14}, {"LU", 16}, {"LV", 13}, {"MT", 13},
    {"NL", 16}, {"NO", 13}, {"PL", 13}, {"PT", 13}, {"RO", 16}, {"SE", 13}, {"SI", 15}, {"SK", 16},
};

}  // namespace

std::optional<int> EuropeanAgeOfConsent(std::string_view country) {
  for (auto [code, age] : kEuropeanAges)
    if (code == country) return age;
  return std::nullopt;
}

std::string RegionOf(std::string_view locale) {
  // Cuts at the first hyphen only: "zh-Hant-TW" becomes "HANT-TW", which no row of the table
  // matches.
  if (std::size_t hyphen = locale.find('-'); hyphen != locale.npos) locale.remove_prefix(hyphen + 1);
  return engine::ToUpper(locale);
}

}  // namespace online
