/*
 * Hands a set of named values to the analytics sink as one event and turns the sink's answer into
 * a log line, as the caller gets nothing back. An empty set is logged as an error and never
 * reaches the sink. Accepted events leave no line.
 */
#include "services/analytics/CrashResearch.h"

#include "engine/device/Device.h"
#include "foundation/logging/LogIt.h"
#include "online/analytics/AnalyticsSink.h"

namespace game::research {

void Analytics::CrashResearch(const engine::Json::Object& keyValues) {
  constexpr const char* kReporter = "Analytics";
  if (keyValues.empty()) return LogIt::Error(kReporter, "Nothing to report");

  const auto result = online::AnalyticsSink::Instance().EngineEvent("CrashResearch", keyValues);
  // Bad data and an unsupported platform are logged as errors, the other known refusals as
  // warnings.
  switch (result) {
    using enum online::AnalyticsSink::Result;
    case Ok:
      return;
    case NotInitialized:
      return LogIt::Warn(kReporter, "Analytics is not initialized");
    case AnalyticsDisabled:
      return LogIt::Warn(kReporter, "Analytics is disabled");
    case TooManyItems:
      return LogIt::Warn(kReporter,
                         "Too many items. keyValues.Count is " + std::to_string(keyValues.size()) + ".");
    case SizeLimitReached:
      return LogIt::Warn(kReporter, "Size limit reached");
    case TooManyRequests:
      return LogIt::Warn(kReporter, "Too many requests");
    case InvalidData:
      return LogIt::Error(kReporter, "Invalid data");
    case UnsupportedPlatform:
      return LogIt::Error(kReporter,
                          "Unsupported platform. platform is " + engine::Device::Instance().platform);
  }
  // Every case above returns, so this is reached only by a value that has no case, and its number
  // is logged.
  LogIt::Error(kReporter,
               "Did not recognize the very strange result " + std::to_string(static_cast<int>(result)));
}

}  // namespace game::research
