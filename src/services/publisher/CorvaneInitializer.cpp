/*
 * Brings up the publisher's services in two stages. OnCreate starts those that can begin at once,
 * and then InitServices runs over many frames: it waits for the age, picks the analytics id,
 * starts analytics and the collector of personal data, and sets isInitialized_ last. Beside it, a
 * second routine compares the device's clock with the server's.
 */
#include "services/publisher/CorvaneInitializer.h"

#include <cmath>

#include "content/constants/GameConstants.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "engine/objects/Time.h"
#include "engine/resources/Template.h"
#include "foundation/logging/CorvaneLog.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/CurrentBundleVersion.h"
#include "foundation/services/ServerTime.h"
#include "online/analytics/AnalyticsSink.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "services/analytics/UserLevelStats.h"
#include "services/consent/CoppaCompliance.h"
#include "services/consent/GDPRCompliance.h"
#include "services/consent/PlayerConsent.h"
#include "services/messages/IAM.h"
#include "services/personaldata/DataCollection.h"
#include "services/publisher/CorvaneUtility.h"
#include "services/publisher/VEZManager.h"

namespace game {
namespace {

using engine::Preferences;

// No silent service keeps the player from playing for longer.
constexpr double kPatience = 20;
constexpr double kMinutesOfHonestClock = 29;

// Returns both when the service is there and when the time is up, so a caller that depends on it
// must ask again.
engine::Routine WaitAWhileFor(bool (*isThere)()) {
  const double end = engine::Time::Real() + kPatience;
  while (!isThere() && engine::Time::Real() < end) co_await engine::NextFrame();
}

void StartCollector() {
  // Has to come before TrackUserAge, because the collector drops events until it knows the player
  // and the app.
  DataCollection::Init(VuvavedSaveService::GetHashedDeviceId(), "vuvaved", CurrentBundleVersion::Version(),
                       DataCollection::STAGE::PROD);
  // The collector itself would only warn about a repeated age and send it again; this flag keeps
  // later starts from repeating it.
  const std::string isAgeTracked = "PII_AgeSet";
  if (Preferences::Has(isAgeTracked)) return;
  DataCollection::TrackUserAge(PlayerConsent::IsMinor());
  Preferences::SetInt(isAgeTracked, 1);
  Preferences::SaveSoon();
}

}  // namespace

ENGINE_COMPONENT(CorvaneInitializer);

void CorvaneInitializer::CreateInstance() {
  auto made = engine::Load<engine::Template>("Corvane");
  if (!made) return LogIt::Error("CorvaneInitializer", "There is no template Corvane");
  engine::Instantiate(made);
}

void CorvaneInitializer::OnCreate() {
  if (!BecomeInstance()) return;
  // The log knows its sources by this name.
  Object().SetName("Corvane");
  // Added before the services start, so that custom events logged while they do already reach the
  // sink.
  LogIt::CustomEvent.Add(this, [](const std::string& name, const engine::Json& data) {
    online::AnalyticsSink::Instance().CustomEvent(name, data.Members());
  });

  Object().Get<CorvaneLog>()->Init();
  Object().Get<GameConstants>()->Init();
  Object().Get<CorvaneUtility>()->Init();
  Object().Get<Advertising>()->Init();
  Object().Get<IAM>()->Init();
  GDPRCompliance::CheckIfInEU();
  StartRoutine(InitServices());
}

void CorvaneInitializer::OnStart() {
  VEZManager::Instance().SDK.NamedEvent("sessionStart");
  StartRoutine(CheckIfUserCheatingTime());
}

engine::Routine CorvaneInitializer::InitServices() {
  // Lets the rest of the game's services be made first.
  co_await engine::NextFrame();
  // This wait has no time limit: without an answer to the age question, neither analytics nor the
  // collector is started.
  co_await engine::Until(CoppaCompliance::AgeSet);
  const std::string analyticsId = ChooseAnalyticsId();
  // Offline there is no point in waiting for the constants, so analytics starts without them.
  if (engine::Device::Instance().isOnline()) co_await WaitAWhileFor(GameConstants::ConstantsLoaded);
  Object().Get<Analytics>()->Init(analyticsId);

  co_await WaitAWhileFor(DataCollection::IsInitialized);
  // If the collector never appeared, the start goes on without it, and the title isn't held up.
  if (DataCollection::IsInitialized()) StartCollector();

  UserLevelStats::ResetSessionLevelsStats();
  isInitialized_ = true;
}

// Who played before ids were hashed stays known by the device's own.
std::string CorvaneInitializer::ChooseAnalyticsId() const {
  const std::string choice = "ShallUseDeprecatedAnalyticsId";
  // The choice is made once and kept, so a player's id doesn't change with a later update. Without
  // a last played version the player is new and gets 0; a last version other than the current one
  // means an update, and gets 1. If the two are equal, nothing is stored yet.
  if (!Preferences::Has(choice)) {
    if (!Preferences::Has(Analytics::kLatestPlayedVersion))
      Preferences::SetInt(choice, 0);
    else if (Preferences::GetText(Analytics::kLatestPlayedVersion) != CurrentBundleVersion::Version())
      Preferences::SetInt(choice, 1);
  }
  const int chosen = Preferences::GetInt(choice);
  LogIt::Log(this, std::string("Will use ") + (chosen == 0 ? "NEW" : "OLD") + " ID for analytics.");
  return chosen == 1 ? engine::Device::Instance().id() : VuvavedSaveService::GetHashedDeviceId();
}

engine::Routine CorvaneInitializer::CheckIfUserCheatingTime() {
  while (!ServerTime::isServerTimeFetched()) co_await engine::Seconds(5);
  const engine::TimeSpan off = ServerTime::GetCurrentServerDateTime() - engine::DateTime::UtcNow();
  // The difference counts in both directions: a clock 30 minutes fast or slow is reported, one 29
  // minutes off is not.
  if (std::abs(off.TotalMinutes()) > kMinutesOfHonestClock) Analytics::Basic_Event("timeCheated");
}

void CorvaneInitializer::OnIdentifyErrorCallback(std::int64_t, const std::string& errorMessage) {
  engine::Log::Error("Identify error: " + errorMessage);
  LogIt::Error("CorvaneInitializer", "The live-ops resources failed to load.");
}

}  // namespace game
