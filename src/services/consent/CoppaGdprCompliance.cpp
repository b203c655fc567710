/*
 * Looks up a country's age of consent and compares ages with it.
 */
#include "services/consent/CoppaGdprCompliance.h"

#include "online/consent/AgesOfConsent.h"

namespace game {
namespace {

std::optional<int> AgeOfConsent(std::string_view country) {
  return country == "BR" ? 17 : online::EuropeanAgeOfConsent(country);
}

}  // namespace

bool CoppaGdprCompliance::IsGdprCountry(std::string_view country) {
  return AgeOfConsent(country).has_value();
}

bool CoppaGdprCompliance::IsMinor(int age, std::string_view country) {
  // At 16 a player is a minor in Brazil, as 16 < 17, but not where the usual 16 applies.
  return age < AgeOfConsent(country).value_or(online::kUsualAgeOfConsent);
}

}  // namespace game
