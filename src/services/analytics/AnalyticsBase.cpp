/*
 * Brings up analytics when Init is called: it prepares the Firebase constants, enables the service
 * and logs in, then compares the stored version with the running one to report an install or an
 * update. Last it starts a routine that lets the derived class act and sets the initialized flag a
 * frame later. That flag is shared by all components, while isBound_ belongs to one.
 */
#include "services/analytics/AnalyticsBase.h"

#include "account/login/FirebaseManager.h"
#include "content/tables/BoosterDatabase.h"
#include "engine/base/Fields.h"
#include "engine/base/PerRun.h"
#include "engine/files/Preferences.h"
#include "foundation/logging/CorvaneLog.h"
#include "foundation/services/CurrentBundleVersion.h"
#include "services/analytics/FbAnalytics.h"
#include "services/analytics/FirebaseConstants.h"
#include "services/publisher/VEZManager.h"

namespace game {
namespace {

using engine::Preferences;

engine::PerRun<bool> isInitialized;

}  // namespace

bool AnalyticsBase::IsInitialized() {
  return *isInitialized;
}

void AnalyticsBase::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("boosterDatabase", boosterDatabase);
}

void AnalyticsBase::Init(const std::string&) {
  InitFirebase();
  RunInitialAnalytics();
}

bool AnalyticsBase::InitFirebase() {
  FirebaseConstants::Init(boosterDatabase);
  if (!FirebaseManager::Instance()) {
    CorvaneLog::Error(this, "Init has a null FirebaseManager.Instance");
    return true;
  }
  // The exchange marks the component as bound on the first pass, so a repeated Init neither resets
  // the flag nor logs in again.
  if (std::exchange(isBound_, true)) {
    CorvaneLog::Error(this, "Init says FirebaseManager.Instance has already started.");
    return true;
  }

  *isInitialized = false;
  // Makes a call-back that raises the given member event. It holds a Ref, so an answer that
  // arrives after the component is gone is dropped.
  auto raise = [self = engine::Ref(this)](auto event) {
    return [=](const FbGetAnaliticsResult& result) {
      if (self) (self.Get()->*event)(result);
    };
  };
  IAnalytics& service = FbModule::Get<FbAnalytics>();
  service.EnableAnalytics(raise(&AnalyticsBase::OnEnableAnalytics));
  service.LoginAnalytics(raise(&AnalyticsBase::OnLoginAnalytics));
  return false;
}

void AnalyticsBase::RunInitialAnalytics() {
  DetermineNewInstallOrUpgrade();
  StartRoutine(CaptureAdIds());
}

void AnalyticsBase::DetermineNewInstallOrUpgrade() {
  const std::string version = CurrentBundleVersion::Version();
  // Has to be read before the new version is stored, or an install would look like an update.
  const bool isInstall = !Preferences::Has(kLatestPlayedVersion);
  const std::string previous = Preferences::GetText(kLatestPlayedVersion);
  if (!isInstall && previous == version) return;

  Preferences::SetText(kLatestPlayedVersion, version);
  XALSDK& sdk = VEZManager::Instance().SDK;
  if (isInstall) return sdk.NamedEvent("appInstalled", {{"version", version}});
  sdk.NamedEvent("appUpdated", {{"version", version}, {"previousVersion", previous}});
}

engine::Routine AnalyticsBase::CaptureAdIds() {
  RunWhenInitialized();
  co_await engine::NextFrame();
  *isInitialized = true;
}

void AnalyticsBase::PerformFirstPurchaseTracking(const AnalyticsBase* source) {
  CorvaneLog::Log(source, "Now sending First-Purchase events to Adjust and Facebook.");
}

}  // namespace game
