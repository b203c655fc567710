#pragma once

#include <deque>

#include "engine/data/DateTime.h"
#include "online/analytics/AnalyticsSink.h"
#include "online/analytics/JsonLinesFile.h"

namespace online {

// Appends every report as a line to Analytics/events.jsonl beside the save:
//
//   {"time":1798291200000,"to":"analytics","event":"new_quest","parameters":{"player_level":31,...}}
//   {"time":1798291200000,"to":"analytics","property":"max_level","value":"31"}
//   {"time":1798291200000,"to":"gameServices","event":"sessionStart","parameters":{}}
class EmbeddedAnalyticsSink : public AnalyticsSink {
 public:
  static constexpr std::size_t kMaxFileSize = 1 << 20;
  // What the engine's own analytics takes.
  static constexpr std::size_t kMaxItems = 10, kMaxEventSize = 500, kMaxEventsAnHour = 100;

  EmbeddedAnalyticsSink();
  static std::string FilePath();

  engine::Task<Dependencies> CheckDependencies() override;
  void EnableCollection() override;
  void LogEvent(std::string name, Parameters parameters) override;
  void SetUserProperty(std::string name, std::string value) override;
  void CustomEvent(std::string name, Parameters parameters) override;
  Result EngineEvent(std::string name, Parameters parameters) override;

  // Waits until all reports so far are in the file.
  void Flush() { file_.Flush(); }

  // Trouble, for a test: what the check finds and whether it ever says so, and what the engine's analytics
  // refuses everything with.
  Dependencies dependencies = Dependencies::Available;
  bool isSilent = false;
  Result refusal = Result::Ok;

 private:
  void Append(const char* service, engine::Json::Member what, engine::Json::Member details);
  void AppendEvent(const char* service, std::string name, Parameters parameters);
  Result Judge(const std::string& name, const Parameters& parameters);

  JsonLinesFile file_;
  std::deque<engine::DateTime> engineEventTimes_;
};

}  // namespace online
