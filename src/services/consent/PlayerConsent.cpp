/*
 * Brings the age and the answers from the form, the panel and the publisher's popup together into
 * one decision on personal ads. The answers share one preference, where the latest accepted one
 * counts, while further keys remember what each source said. Changes that can affect the decision
 * are stored first and then passed to the ad network, which is told the result of
 * AllowsPersonalAds.
 */
#include "services/consent/PlayerConsent.h"

#include "engine/files/Preferences.h"
#include "online/ads/AdNetwork.h"
#include "services/consent/CoppaCompliance.h"
#include "services/consent/GDPRCompliance.h"

namespace game {
namespace {

using engine::Preferences;

constexpr const char* kAdsAnswerKey = "PersonalAdsAnswer";
constexpr const char* kFormAnswerKey = "PersonalAdsFormAnswer";
constexpr const char* kPanelAnsweredKey = "SaveAdvertisementConsentKey";
constexpr const char* kPublisherAnswerKey = "ADS_CONSENT_GRANTED";

// Nothing before the player has answered.
std::optional<bool> AnswerIn(const char* key) {
  // Stored answers are 0 or 1, so -1 can stand for none.
  const int answer = Preferences::GetInt(key, -1);
  return answer == -1 ? std::nullopt : std::optional(answer == 1);
}

void KeepAdsAnswer(bool isGranted) {
  Preferences::SetInt(kAdsAnswerKey, isGranted);
  Preferences::SaveSoon();
}

}  // namespace

// --- the age ---

void PlayerConsent::TakeAge(int age) {
  CoppaCompliance::SetAge(age);
  if (GDPRCompliance::IsInEU()) GDPRCompliance::SetAge(age);
  // Comes last, because the decision reads the ages stored above.
  TellAdNetwork();
}

bool PlayerConsent::IsMinor() {
  // A mark made in Europe still counts after the device has left it.
  return CoppaCompliance::IsMinor() || GDPRCompliance::IsMinor();
}

// --- personal ads ---

bool PlayerConsent::AllowsPersonalAds() {
  // A minor gets no personal ads whatever was answered. For others without an answer, the default
  // is no in Europe and yes elsewhere.
  return !IsMinor() && AnswerIn(kAdsAnswerKey).value_or(!GDPRCompliance::IsInEU());
}

void PlayerConsent::TellAdNetwork() {
  online::AdNetwork::Instance().SetConsent(AllowsPersonalAds());
}

void PlayerConsent::TakeFormAnswer(bool isGranted) {
  // If the form said yes and the panel then no, a repeated yes equals the stored form answer and
  // the panel's no stands. A no from the form would be new and replace the shared answer.
  const bool wasAsked = GDPRCompliance::IsInEU() && !IsMinor();
  // It repeats itself at each start, and the panel may have been answered since.
  if (wasAsked && AnswerIn(kFormAnswerKey) != isGranted) {
    Preferences::SetInt(kFormAnswerKey, isGranted);
    KeepAdsAnswer(isGranted);
  }
  // Told even when nothing new was stored, so the form's report at each start passes on the
  // current decision.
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
  // A yes leaves the shared answer alone, so it can't undo a no from the panel; a no overrides a
  // yes given there.
  if (isGranted) return;
  KeepAdsAnswer(false);
  TellAdNetwork();
}

std::optional<bool> PlayerConsent::PublisherAnswer() {
  return AnswerIn(kPublisherAnswerKey);
}

}  // namespace game
