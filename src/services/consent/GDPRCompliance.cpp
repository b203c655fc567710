/*
 * Works out from the device's locale whether it is in Europe, and keeps the age given there with a
 * lasting mark for minors. CheckIfInEU has to run before SetAge, which needs the country to find
 * the limit.
 */
#include "services/consent/GDPRCompliance.h"

#include "engine/base/PerRun.h"
#include "engine/files/Preferences.h"
#include "foundation/logging/LogIt.h"
#include "online/consent/AgesOfConsent.h"
#include "services/consent/LocaleGetter.h"

namespace game {
namespace {

using engine::Preferences;

engine::PerRun<bool> isInEurope;
engine::PerRun<std::string> userCountry;

}  // namespace

void GDPRCompliance::CheckIfInEU() {
  *userCountry = online::RegionOf(LocaleGetter::GetLocale());
  // Sets true but never false, so an earlier SetIsInEU(true) survives a locale from elsewhere.
  if (online::EuropeanAgeOfConsent(*userCountry)) SetIsInEU(true);
}

bool GDPRCompliance::IsInEU() {
  return *isInEurope;
}

void GDPRCompliance::SetIsInEU(bool isInEU) {
  *isInEurope = isInEU;
}

const std::string& GDPRCompliance::UserCountry() {
  return *userCountry;
}

bool GDPRCompliance::AgeSet() {
  return Preferences::Has(playerPrefsEUAgeKey);
}

void GDPRCompliance::SetAge(int age) {
  if (AgeSet()) LogIt::Error("GDPRCompliance", "Why are we setting age twice?");
  Preferences::SetInt(playerPrefsEUAgeKey, age);
  std::optional<int> limit = online::EuropeanAgeOfConsent(UserCountry());
  // The mark is only ever set, not cleared, so a higher age given later changes nothing. A country
  // without a limit sets no mark.
  if (IsInEU() && limit && age < *limit) Preferences::SetInt(playerPrefsEUIsMinorKey, 1);
  Preferences::SaveSoon();
}

bool GDPRCompliance::IsMinor() {
  // Reads the stored mark rather than comparing ages, so it holds wherever the device is now.
  return Preferences::GetInt(playerPrefsEUIsMinorKey) == 1;
}

}  // namespace game
