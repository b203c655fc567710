/*
 * Turns the game's calls into log lines and events. Ordinary lines pass a mute check, get their
 * tags and go through Print, which writes on the calling thread and tells the listeners on the
 * main one. Errors skip the mute check and also raise an event that carries their parameters as
 * data. The mute switches and channel colours come from one settings object, loaded when it is
 * first needed.
 */
#include "foundation/logging/LogIt.h"

#include <cmath>
#include <cstdio>
#include <memory>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/PerRun.h"
#include "engine/device/Device.h"
#include "engine/objects/Time.h"
#include "foundation/logging/ClassName.h"

namespace game {
namespace {

using engine::LogLevel;

// Taken during static initialisation, so it names the main thread only if that runs there.
const std::thread::id mainThread = std::this_thread::get_id();

// Listeners belong to the main thread, whoever writes the line.
void OnMainThread(std::function<void()> work) {
  if (std::this_thread::get_id() == mainThread) return work();
  // The work may run after the caller has returned, so it must own its data: capture strings by
  // value, not views of them.
  engine::RunOnMainThread(std::move(work));
}

void Print(LogLevel level, std::string line) {
  engine::Log::Write(level, line);
  // The line is moved away here, so it has to be written before.
  OnMainThread([line = std::move(line)] { LogIt::LogEvent(line); });
}

std::string Line(Reporter sender, std::string_view message) {
  return sender.ClassName().append(": ").append(message);
}

std::string InFrame(std::string_view text) {
  return std::to_string(engine::Time::Frame()).append(" ").append(text);
}

std::string Colored(std::string_view text, engine::Color color) {
  return ("<color=#" + LogIt::GetHexColorString(color) + ">").append(text).append("</color>");
}

void PrintOnChannel(std::string key, std::string_view message, Reporter reporter) {
  // Without a reporter the message follows the key directly; Line would put "null: " in between.
  Print(LogLevel::Info, key.append(reporter.IsNone() ? std::string(message) : Line(reporter, message)));
}

}  // namespace

std::string Reporter::ClassName() const {
  if (type_) return game::ClassName(*type_);
  // A name that was never given has null data and reads "null", while an empty text stays empty. A
  // null object pointer ends up here too, as it leaves no type.
  return name_.data() ? std::string(name_) : "null";
}

std::string Describe(const std::exception& error) {
  return Reporter(&error).ClassName() + ": " + error.what();
}

void LogIt::Error(Reporter reporter, std::string_view message, const Parameters& parameters) {
  // Such a call stops here: no event is raised, so listeners hear nothing of it.
  if (message.empty()) return engine::Log::Error(InFrame("Cannot log error properly. Missing error to log."));
  std::string line = Line(reporter, message);
  for (const auto& [name, value] : parameters)
    line += "\n" + name + ": " + (value.IsText() ? value.AsText() : value.Write());

  engine::Json data = engine::Json::MakeObject(parameters);
  // A missing reporter still enters "null"; only one with an empty text leaves the entry out.
  if (std::string name = reporter.ClassName(); !name.empty()) data.Set("class", name);
  data.Set("message", message);
  const std::string& version = engine::Device::Instance().version;
  data.Set("version", version.empty() ? "null" : version);

  engine::Log::Error(line);
  // Captures by value, since another thread's stack may be gone by then. The events keep their
  // order: first the data, then the error line, then the general line.
  OnMainThread([line = std::move(line), data = std::move(data)] {
    CustomEvent("error", data);
    ErrorEvent(line);
    LogEvent(line);
  });
}

void LogIt::Warn(std::string_view message) {
  if (!MuteWarnings()) Print(LogLevel::Warning, std::string(message));
}
void LogIt::Warn(Reporter sender, std::string_view message) {
  // The form with a sender also puts the frame in front: "moved" from "Board" in frame 1200 gives
  // "1200 Board: moved".
  if (!MuteWarnings()) Print(LogLevel::Warning, InFrame(Line(sender, message)));
}

void LogIt::Log(std::string_view message) {
  if (!MuteLogs()) Print(LogLevel::Info, std::string(message));
}
void LogIt::Log(Reporter sender, std::string_view message) {
  if (!MuteLogs()) Print(LogLevel::Info, InFrame(Line(sender, message)));
}
void LogIt::Log(std::string_view message, engine::Color color) {
  if (!MuteLogs()) Print(LogLevel::Info, Colored(message, color));
}
void LogIt::Log(Reporter sender, std::string_view message, engine::Color color) {
  if (!MuteLogs()) Print(LogLevel::Info, Colored(InFrame(Line(sender, message)), color));
}

void LogIt::Brask(Reporter sender, std::string_view message) {
  if (!MuteBrask()) PrintOnChannel(BraskKey(), message, sender);
}
void LogIt::Dromik(std::string_view message, Reporter reporter) {
  // The channel is checked before its key is built, so a muted one costs no formatting.
  if (!MuteDromik()) PrintOnChannel(DromikKey(), message, reporter);
}
void LogIt::Pellam(std::string_view message, Reporter reporter) {
  if (!MutePellam()) PrintOnChannel(PellamKey(), message, reporter);
}
void LogIt::Vardo(std::string_view message, Reporter reporter) {
  if (!MuteVardo()) PrintOnChannel(VardoKey(), message, reporter);
}
void LogIt::Yulvar(std::string_view message, Reporter reporter) {
  if (!MuteYulvar()) PrintOnChannel(YulvarKey(), message, reporter);
}
void LogIt::Silvo(std::string_view message, Reporter reporter) {
  if (!MuteSilvo()) PrintOnChannel(SilvoKey(), message, reporter);
}

std::string LogIt::KeyOf(std::string_view channel, engine::Color color) {
  return "<b>" + Colored(std::string(channel) + ":", color) + "</b> ";
}

LogItSettings& LogIt::Settings() {
  // Loaded once for each run and then shared. Without an authored asset the defaults of the class
  // serve, so there is always an object to refer to.
  static engine::PerRun<std::shared_ptr<LogItSettings>> settings([] {
    auto authored = engine::Load<LogItSettings>("LogItSettings");
    return authored ? authored : std::make_shared<LogItSettings>();
  });
  return **settings;
}

// Either switch is enough to mute: a line whose own switch is off still falls silent if that of
// the build is on.
bool LogIt::IsMuted(bool own) {
  if (own) return true;
  const LogItSettings& settings = Settings();
  switch (engine::Device::Instance().build) {
    case engine::BuildKind::Editor:
      return settings.MuteInEditor;
    case engine::BuildKind::Development:
      return settings.MuteForDebugBuilds;
    default:
      return settings.MuteForReleaseBuilds;
  }
}

std::string LogIt::GetHexColorString(engine::Color color) {
  // Eight digits and the closing zero.
  char digits[9];
  auto level = [](float channel) {
    // Clamping keeps a channel within 0 to 255, so two digits are enough. 0.5 gives 127.5, which
    // rounds to the even 128, or "80"; the default BraskColor thus becomes "808000FF".
    return static_cast<unsigned>(std::nearbyint(engine::Clamp01(channel) * 255));
  };
  std::snprintf(digits, sizeof digits, "%02X%02X%02X%02X", level(color.r), level(color.g), level(color.b),
                level(color.a));
  return digits;
}

}  // namespace game
