/*
 * Stores the age given at the first start and judges minority by it, leaving the verdict to
 * GDPRCompliance in Europe.
 */
#include "services/consent/CoppaCompliance.h"

#include "engine/files/Preferences.h"
#include "online/consent/AgesOfConsent.h"
#include "services/consent/GDPRCompliance.h"

namespace game {

using engine::Preferences;

bool CoppaCompliance::AgeSet() {
  return Preferences::Has(playerPrefsAgeKey);
}

void CoppaCompliance::SetAge(int age) {
  Preferences::SetInt(playerPrefsAgeKey, age);
  Preferences::SaveSoon();
}

bool CoppaCompliance::IsToBeAsked() {
  return !AgeSet() || (GDPRCompliance::IsInEU() && !GDPRCompliance::AgeSet());
}

bool CoppaCompliance::IsMinor() {
  if (GDPRCompliance::IsInEU()) return GDPRCompliance::IsMinor();
  // An unset age reads as -1, which is below the limit, so the player counts as a minor until
  // asked.
  return Preferences::GetInt(playerPrefsAgeKey, -1) < online::kUsualAgeOfConsent;
}

}  // namespace game
