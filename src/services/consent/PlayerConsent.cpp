#include "services/consent/PlayerConsent.h"

#include <algorithm>

#include "engine/files/Preferences.h"
#include "foundation/services/ServerTime.h"
#include "online/ads/AdNetwork.h"
#include "online/consent/AgesOfConsent.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/consent/CoppaCompliance.h"
#include "services/consent/GDPRCompliance.h"

namespace game {
namespace {

using engine::Preferences;

constexpr const char* kAdsAnswerKey = "PersonalAdsAnswer";
constexpr const char* kAdsAnswerTimeKey = "PersonalAdsAnswerTime";
constexpr const char* kFormAnswerKey = "PersonalAdsFormAnswer";
constexpr const char* kPanelAnsweredKey = "SaveAdvertisementConsentKey";
constexpr const char* kPublisherAnswerKey = "ADS_CONSENT_GRANTED";

// Nothing before the player has answered.
std::optional<bool> AnswerIn(const char* key) {
  const int answer = Preferences::GetInt(key, -1);
  return answer == -1 ? std::nullopt : std::optional(answer == 1);
}

// The age may have been given in a country with a lower limit.
bool IsTooYoungHere() {
  const std::optional<int> limit = online::EuropeanAgeOfConsent(GDPRCompliance::UserCountry());
  return limit && Preferences::GetInt(CoppaCompliance::playerPrefsAgeKey, -1) < *limit;
}

void KeepAdsAnswer(bool isGranted) {
  const std::string now = ServerTime::Now().Format("yyyy-MM-dd HH:mm:ss");
  Preferences::SetInt(kAdsAnswerKey, isGranted);
  Preferences::SetText(kAdsAnswerTimeKey, now);
  Preferences::SaveSoon();
  VuvavedSaveService* saves = VuvavedSaveService::Instance();
  if (isGranted || !saves) return;
  saves->playerData.personalAdsRefusedOn = now;
  saves->Save(true);
}

// A refusal goes with the player, and ends what his other devices were allowed before it. What he allows
// counts only where he does.
bool HasRefusedSince(const std::string& answerTime) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  return record && record->personalAdsRefusedOn > answerTime;
}

}  // namespace

// --- the age ---

void PlayerConsent::TakeAge(int age) {
  CoppaCompliance::SetAge(age);
  if (GDPRCompliance::IsInEU()) GDPRCompliance::SetAge(age);
  TellAdNetwork();
}

bool PlayerConsent::IsMinor() {
  return CoppaCompliance::IsMinor() || GDPRCompliance::IsMinor() || IsTooYoungHere();
}

// --- personal ads ---

bool PlayerConsent::AllowsPersonalAds() {
  return !IsMinor() && AnswerIn(kAdsAnswerKey).value_or(!GDPRCompliance::IsInEU()) &&
         !HasRefusedSince(Preferences::GetText(kAdsAnswerTimeKey));
}

void PlayerConsent::TellAdNetwork() {
  online::AdNetwork::Instance().SetConsent(AllowsPersonalAds());
}

void PlayerConsent::TakeFormAnswer(bool isGranted) {
  const bool wasAsked = GDPRCompliance::IsInEU() && !IsMinor();
  // It repeats itself at each start, and the panel may have been answered since.
  if (wasAsked && AnswerIn(kFormAnswerKey) != isGranted) {
    Preferences::SetInt(kFormAnswerKey, isGranted);
    KeepAdsAnswer(isGranted);
  }
  TellAdNetwork();
}

void PlayerConsent::TakePanelAnswer(bool isGranted) {
  KeepAdsAnswer(isGranted);
  TellAdNetwork();
  Preferences::SetInt(kPanelAnsweredKey, 1);
  Preferences::Save();
}

bool PlayerConsent::HasPanelAnswer() {
  return Preferences::GetInt(kPanelAnsweredKey) == 1;
}

void PlayerConsent::TakePublisherAnswer(bool isGranted) {
  Preferences::SetInt(kPublisherAnswerKey, isGranted);
  Preferences::SaveSoon();
  if (isGranted) return;
  KeepAdsAnswer(false);
  TellAdNetwork();
}

std::optional<bool> PlayerConsent::PublisherAnswer() {
  return AnswerIn(kPublisherAnswerKey);
}

}  // namespace game
