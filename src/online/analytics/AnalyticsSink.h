#pragma once

#include <memory>
#include <string>

#include "engine/base/Json.h"
#include "engine/routines/Task.h"
#include "online/Replaceable.h"

namespace online {

// Where reports of play leave the game: for the analytics service, for the engine vendor's analytics, and for
// the engine's own. Taking a report never waits and never fails.
class AnalyticsSink : public Replaceable<AnalyticsSink> {
 public:
  using Parameters = engine::Json::Object;

  enum class Dependencies { Available, Unavailable, Cancelled };

  enum class Result {
    Ok = 0,
    NotInitialized = 1,
    AnalyticsDisabled = 2,
    TooManyItems = 3,
    SizeLimitReached = 4,
    TooManyRequests = 5,
    InvalidData = 6,
    UnsupportedPlatform = 7,
  };

  static AnalyticsSink& Instance() { return *Replaceable::Instance(); }
  static std::unique_ptr<AnalyticsSink> MakeOwn();

  // --- the analytics service ---
  // Whether the device has what the service needs. Answers in a later frame.
  virtual engine::Task<Dependencies> CheckDependencies() = 0;
  virtual void EnableCollection() = 0;
  virtual void LogEvent(std::string name, Parameters parameters) = 0;
  virtual void SetUserProperty(std::string name, std::string value) = 0;

  // --- the engine vendor's analytics ---
  virtual void CustomEvent(std::string name, Parameters parameters) = 0;

  // --- the engine's own, which takes small events only and says so ---
  virtual Result EngineEvent(std::string name, Parameters parameters) = 0;
};

}  // namespace online
