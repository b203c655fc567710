/*
 * Answers whether the title and the store can go ahead by asking the services at each call, so an
 * answer may change from one call to the next. The store needs connection, configuration and
 * purchases together, while play waits for a configuration only when online.
 */
#include "store/flow/MetaLogicController.h"

#include "account/backend/RemoteConfigController.h"
#include "engine/base/PerRun.h"
#include "engine/device/Device.h"
#include "services/analytics/AnalyticsBase.h"
#include "services/publisher/CorvaneInitializer.h"
#include "store/purchases/PurchaseService.h"

namespace game {

MetaLogicController& MetaLogicController::Instance() {
  static engine::PerRun<MetaLogicController> controller;
  return *controller;
}

bool MetaLogicController::IsInternetReady() const {
  return engine::Device::Instance().isOnline();
}

bool MetaLogicController::IsVEZReady() const {
  // A missing controller counts as not ready, and the test for it must come first.
  return RemoteConfigController::Instance() && RemoteConfigController::Instance()->IsInitialized();
}

bool MetaLogicController::IsPurchaseServiceReady() const {
  return PurchaseService::Instance().PurchaseEnabled();
}

bool MetaLogicController::IsAnalyticsReady() const {
  return AnalyticsBase::IsInitialized();
}

bool MetaLogicController::IsCorvaneReady() const {
  return CorvaneInitializer::IsInitialized();
}

}  // namespace game
