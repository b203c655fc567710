/*
 * Filters log lines by level and by source, then hands the formatted text to the engine's log. The
 * static calls all meet in Write, which takes its level and filter from the one instance, so
 * before Init has run each call yields just a complaint. Init also starts a routine that watches
 * the fingers on the screen and can raise the level to LOG.
 */
#include "foundation/logging/CorvaneLog.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/device/Input.h"
#include "engine/device/Settings.h"
#include "engine/objects/Time.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Strings.h"

namespace game {
namespace {

int CountFingers() {
  return static_cast<int>(std::ranges::count_if(engine::Input::Touches(), &engine::Touch::IsDown));
}

}  // namespace

ENGINE_COMPONENT(CorvaneLog);

std::string CorvaneLog::Source::ToText() const {
  return component_ ? component_->ToText() : std::string(name_);
}

void CorvaneLog::Log(Source source, std::string_view text) {
  Write(CorvaneLogLevel::LOG, source, text);
}
void CorvaneLog::Warning(Source source, std::string_view text) {
  Write(CorvaneLogLevel::WARNING, source, text);
}
void CorvaneLog::Error(Source source, std::string_view text) {
  Write(CorvaneLogLevel::ERROR, source, text);
}

void CorvaneLog::Write(CorvaneLogLevel level, Source source, std::string_view text) {
  if (!Instance()) return engine::Log::Warning("CorvaneLog is being called, but instance is null.");
  // A higher number lets more through: at WARNING (2) a LOG line (3) is dropped and an ERROR (1)
  // passes. At DISABLED (0) even errors are dropped.
  if (Instance()->logLevel < level) return;
  bool isError = level == CorvaneLogLevel::ERROR;
  const auto& isIgnored = Instance()->isLogSourceIgnored;
  // The filter may be unset, and calling an empty std::function throws, so it is tested first. A
  // source given by name has no component to ask about and passes.
  if (!isError && isIgnored && source.Component() && isIgnored(*source.Component())) return;
  engine::Log::Write(isError                             ? engine::LogLevel::Error
                     : level == CorvaneLogLevel::WARNING ? engine::LogLevel::Warning
                                                         : engine::LogLevel::Info,
                     Instance()->FormatText(source, text));
}

void CorvaneLog::Init() {
  // Leaving here also keeps a second call from starting a second watch.
  if (Instance()) return;
  SetInstance(this);
  StartRoutine(WatchForGesture());
}

std::string CorvaneLog::FormatText(Source source, std::string_view text) const {
  // The object that carries most sources needs no mention.
  std::string tag = "[" + Without(Without(source.ToText(), "Corvane ("), ")") + "]";
  if (!isEditor) return ("\n" + tag + "\n").append(text);
  // The colour comes as RRGGBBAA; the first six digits leave out the alpha.
  std::string color = LogIt::GetHexColorString(highlight).substr(0, 6);
  return ("<color=#" + color + "><b>" + tag + "</b></color>   ").append(text).append("\n");
}

void CorvaneLog::ForceLogging() {
  engine::Log::Info(FormatText(this, "\n\n\nCorvaneLog Override: All logs enabled.\n\n\n"));
  logLevel = CorvaneLogLevel::LOG;
  logAdvertising = logAnalytics = logGameConstants = logLiveOps = logLocalNotifications =
      logTransNotifications = true;
}

// In the first minute, a secret sequence of fingers on the screen opens the log.
engine::Routine CorvaneLog::WatchForGesture() {
  const std::string sequence = engine::Settings::Get("LOG_GESTURE");
  std::size_t step = 0;
  while (engine::Time::Real() < 60 && step < sequence.size()) {
    if (CountFingers() > 0) {
      // Fingers rarely land in the same frame, so the count is taken again after a short wait.
      co_await engine::Seconds(0.2);
      int fingers = CountFingers();
      // One finger starts the sequence over, while any other wrong count keeps the progress. With
      // "23", two fingers bring step to 1 and three bring it to 2, the length, which forces the
      // logging and ends the loop.
      if (fingers == 1) {
        step = 0;
      } else if (fingers == sequence[step] - '0') {
        ++step;
      }
      if (step == sequence.size()) ForceLogging();
    }
    co_await engine::NextFrame();
  }
}

void CorvaneLog::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("logLevel", logLevel);
  f("highlight", highlight);
  f("logAdvertising", logAdvertising);
  f("logAnalytics", logAnalytics);
  f("logGameConstants", logGameConstants);
  f("logLiveOps", logLiveOps);
  f("logLocalNotifications", logLocalNotifications);
  f("logTransNotifications", logTransNotifications);
}

}  // namespace game
