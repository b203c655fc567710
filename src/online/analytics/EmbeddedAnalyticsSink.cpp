/*
 * Writes reports for three analytics services into one file of JSON lines, each line naming its
 * service under "to". The public methods shape their report and pass it to Append, which stamps
 * the time and queues it with the file. Only EngineEvent can refuse: Judge holds it to the limits
 * of size and rate before anything is written.
 */
#include "online/analytics/EmbeddedAnalyticsSink.h"

#include "engine/files/Files.h"

namespace online {

using engine::DateTime;
using engine::Json;

std::unique_ptr<AnalyticsSink> AnalyticsSink::MakeOwn() {
  return std::make_unique<EmbeddedAnalyticsSink>();
}

EmbeddedAnalyticsSink::EmbeddedAnalyticsSink() : file_(FilePath(), kMaxFileSize) {}

std::string EmbeddedAnalyticsSink::FilePath() {
  return engine::Files::PathOf(engine::Files::Folder::Persistent, "Analytics/events.jsonl");
}

// Both test settings are copied before the first wait, so changing them later does not affect a
// check under way. A silent check waits frame after frame and never returns.
engine::Task<AnalyticsSink::Dependencies> EmbeddedAnalyticsSink::CheckDependencies() {
  const Dependencies found = dependencies;
  const bool answers = !isSilent;
  do co_await engine::NextFrame();
  while (!answers);
  co_return found;
}

void EmbeddedAnalyticsSink::EnableCollection() {
  Append("analytics", {"setting", "collection"}, {"value", true});
}

void EmbeddedAnalyticsSink::LogEvent(std::string name, Parameters parameters) {
  AppendEvent("analytics", std::move(name), std::move(parameters));
}

void EmbeddedAnalyticsSink::SetUserProperty(std::string name, std::string value) {
  Append("analytics", {"property", std::move(name)}, {"value", std::move(value)});
}

void EmbeddedAnalyticsSink::CustomEvent(std::string name, Parameters parameters) {
  AppendEvent("gameServices", std::move(name), std::move(parameters));
}

AnalyticsSink::Result EmbeddedAnalyticsSink::EngineEvent(std::string name, Parameters parameters) {
  // Judge must run before the name and parameters are moved away below. A refused event is neither
  // written nor counted towards the hourly limit.
  if (Result result = Judge(name, parameters); result != Result::Ok) return result;
  engineEventTimes_.push_back(DateTime::UtcNow());
  AppendEvent("engine", std::move(name), std::move(parameters));
  return Result::Ok;
}

// The first rule that is broken gives the result, with a test's refusal ahead of all. Values must
// be plain: text, numbers or booleans, under a key that is not empty.
AnalyticsSink::Result EmbeddedAnalyticsSink::Judge(const std::string& name, const Parameters& parameters) {
  if (refusal != Result::Ok) return refusal;
  if (parameters.size() > kMaxItems) return Result::TooManyItems;
  for (const auto& [key, value] : parameters)
    if (key.empty() || value.IsNull() || value.IsArray() || value.IsObject()) return Result::InvalidData;
  // The name counts together with the parameters as JSON text, in bytes. A sum of exactly 500
  // still passes.
  if (name.size() + Json::MakeObject(parameters).Write().size() > kMaxEventSize)
    return Result::SizeLimitReached;

  // The hour slides: times an hour old or more are dropped, then the rest are counted. With 100
  // left the next event is refused until the oldest of them has aged out.
  std::erase_if(engineEventTimes_,
                [](DateTime time) { return (DateTime::UtcNow() - time).TotalHours() >= 1; });
  return engineEventTimes_.size() < kMaxEventsAnHour ? Result::Ok : Result::TooManyRequests;
}

void EmbeddedAnalyticsSink::AppendEvent(const char* service, std::string name, Parameters parameters) {
  Append(service, {"event", std::move(name)}, {"parameters", Json::MakeObject(std::move(parameters))});
}

void EmbeddedAnalyticsSink::Append(const char* service, Json::Member what, Json::Member details) {
  Json::Object line;
  line.reserve(4);
  // The time is that of the report, not of the later write to disk.
  line.emplace_back("time", DateTime::UtcNow().UnixMilliseconds());
  line.emplace_back("to", service);
  line.push_back(std::move(what));
  line.push_back(std::move(details));
  file_.Append(Json::MakeObject(std::move(line)));
}

}  // namespace online
