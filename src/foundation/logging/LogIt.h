#pragma once

#include <exception>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>

#include "engine/base/Event.h"
#include "engine/base/Json.h"
#include "engine/data/Format.h"
#include "foundation/logging/LogItSettings.h"

namespace game {

// Who speaks in a log line: an object, named by its class, or a text as it stands. Lives for one call.
class Reporter {
 public:
  Reporter() = default;
  Reporter(std::nullptr_t) {}
  Reporter(std::string_view name) : name_(name) {}
  Reporter(const char* name) : name_(name) {}
  Reporter(const std::string& name) : name_(name) {}
  template <class T>
    requires std::is_class_v<T>
  Reporter(const T* object) : type_(object ? &typeid(*object) : nullptr) {}

  bool IsNone() const { return !type_ && !name_.data(); }
  // Without namespaces; "null" for nobody.
  std::string ClassName() const;

 private:
  std::string_view name_;
  const std::type_info* type_ = nullptr;
};

// "DataError: The compressed data is damaged"
std::string Describe(const std::exception& error);

// What the whole game writes its log through. Errors always go out; the settings can mute all else.
class LogIt {
 public:
  using Parameters = engine::Json::Object;

  // Every error line; every line that is printed.
  static inline engine::Event<const std::string&> ErrorEvent;
  static inline engine::Event<const std::string&> LogEvent;
  // An event for the analytics of the game services: its name and parameters.
  static inline engine::Event<const std::string&, const engine::Json&> CustomEvent;

  static void Error(Reporter reporter, std::string_view message, const Parameters& parameters = {});
  // These put values into the text only where it is printed. An error whose text is faulty goes out as it is.
  template <class... Values>
  static void ErrorFormat(Reporter reporter, std::string_view format, const Values&... values) {
    Error(reporter, Fill(format, values...));
  }

  static void Warn(std::string_view message);
  static void Warn(Reporter sender, std::string_view message);
  template <class... Values>
  static void WarnFormat(Reporter sender, std::string_view format, const Values&... values) {
    if (!MuteWarnings()) Warn(sender, Fill(format, values...));
  }

  static void Log(std::string_view message);
  static void Log(Reporter sender, std::string_view message);
  static void Log(std::string_view message, engine::Color color);
  static void Log(Reporter sender, std::string_view message, engine::Color color);
  template <class... Values>
  static void LogFormat(std::string_view format, const Values&... values) {
    if (!MuteLogs()) Log(Fill(format, values...));
  }

  // The developers' own channels.
  static void Brask(Reporter sender, std::string_view message);
  static void Dromik(std::string_view message, Reporter reporter = {});
  static void Pellam(std::string_view message, Reporter reporter = {});
  static void Vardo(std::string_view message, Reporter reporter = {});
  static void Yulvar(std::string_view message, Reporter reporter = {});
  static void Silvo(std::string_view message, Reporter reporter = {});

  static LogItSettings& Settings();
  // By their own switches and those of the build.
  static bool MuteLogs() { return IsMuted(Settings().MuteLogs); }
  static bool MuteWarnings() { return IsMuted(Settings().MuteWarnings); }
  static bool MuteBrask() { return IsMuted(Settings().MuteBrask); }
  static bool MuteDromik() { return IsMuted(Settings().MuteDromik); }
  static bool MutePellam() { return IsMuted(Settings().MutePellam); }
  static bool MuteVardo() { return IsMuted(Settings().MuteVardo); }
  static bool MuteYulvar() { return IsMuted(Settings().MuteYulvar); }
  static bool MuteSilvo() { return IsMuted(Settings().MuteSilvo); }
  // What the lines of a channel begin with.
  static std::string BraskKey() { return KeyOf("Brask", Settings().BraskColor); }
  static std::string DromikKey() { return KeyOf("Dromik", Settings().DromikColor); }
  static std::string PellamKey() { return KeyOf("Pellam", Settings().PellamColor); }
  static std::string VardoKey() { return KeyOf("Vardo", Settings().VardoColor); }
  static std::string YulvarKey() { return KeyOf("Yulvar", Settings().YulvarColor); }
  static std::string SilvoKey() { return KeyOf("Silvo", Settings().SilvoColor); }
  // "RRGGBBAA"
  static std::string GetHexColorString(engine::Color color);

 private:
  static bool IsMuted(bool own);
  static std::string KeyOf(std::string_view channel, engine::Color color);
  template <class... Values>
  static std::string Fill(std::string_view format, const Values&... values) {
    try {
      return engine::Format(format, values...);
    } catch (const engine::DataError&) {
      return std::string(format);
    }
  }
};

}  // namespace game
