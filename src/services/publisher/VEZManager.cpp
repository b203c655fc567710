/*
 * Passes named events and player attributes to the analytics sink as custom events. Named events
 * that come before analytics has started wait in one list, which a single polling routine empties
 * in order of arrival.
 */
#include "services/publisher/VEZManager.h"

#include "engine/base/Log.h"
#include "engine/base/PerRun.h"
#include "engine/routines/Routine.h"
#include "online/analytics/AnalyticsSink.h"
#include "services/analytics/AnalyticsBase.h"

namespace game {
namespace {

void Send(const std::string& name, const XALSDK::Attributes& parameters) {
  online::AnalyticsSink::Instance().CustomEvent(name, {parameters.begin(), parameters.end()});
}

}  // namespace

VEZManager& VEZManager::Instance() {
  static engine::PerRun<VEZManager> manager;
  return *manager;
}

void XALSDK::NamedEvent(const std::string& eventName, const Attributes& parameters) {
  if (AnalyticsBase::IsInitialized()) return Send(eventName, parameters);
  heldBack_.emplace_back(eventName, parameters);
  // Only the event that makes the list non-empty starts the routine. A second or third finds it
  // waiting already and just joins the list.
  if (heldBack_.size() == 1) engine::StartRoutine(SendWhenAnalyticsStarts());
}

engine::Routine XALSDK::SendWhenAnalyticsStarts() {
  while (!AnalyticsBase::IsInitialized()) co_await engine::RealSeconds(0.1);
  // The exchange empties the member before the first send, so the loop walks a list nobody else
  // can change, and the next event held back would count as the first again.
  for (const auto& [name, parameters] : std::exchange(heldBack_, {})) Send(name, parameters);
}

void XALSDK::UserUpdate(const Attributes& attributes) {
  if (attributes.empty()) return;
  try {
    Send("user_update", attributes);
  } catch (const std::exception& error) {
    engine::Log::Error(std::string("XALSDK UserUpdate failed: ") + error.what());
  }
}

}  // namespace game
