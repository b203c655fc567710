#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

enum class CorvaneLogLevel { DISABLED = 0, ERROR = 1, WARNING = 2, LOG = 3 };
ENGINE_ENUM(CorvaneLogLevel, DISABLED, ERROR, WARNING, LOG)

// The publisher's own log: analytics, ads, in-app messages, links and notifications write to it. It prints
// what its level lets through, and of that only errors from sources that are switched off.
class CorvaneLog : public engine::Component, public Singleton<CorvaneLog> {
 public:
  // The component that speaks, or its name.
  class Source {
   public:
    Source(const engine::Component* component) : component_(component) {}
    Source(const char* name) : name_(name) {}
    const engine::Component* Component() const { return component_; }
    std::string ToText() const;

   private:
    const engine::Component* component_ = nullptr;
    std::string_view name_ = "null";
  };

  static void Log(Source source, std::string_view text);
  static void Warning(Source source, std::string_view text);
  static void Error(Source source, std::string_view text);

  // Makes this the log that all write to, unless there is one.
  void Init();

  std::string FormatText(Source source, std::string_view text) const;
  // Prints everything for the rest of the run.
  void ForceLogging();

  void Fields(engine::Fields& f) override;

  CorvaneLogLevel logLevel = CorvaneLogLevel::WARNING;
  engine::Color highlight;
  bool logAdvertising = false;
  bool logAnalytics = false;
  bool logGameConstants = false;
  bool logLiveOps = false;
  bool logLocalNotifications = false;
  bool logTransNotifications = false;
  // Colours the source, for a console that shows colours.
  bool isEditor = false;
  std::function<bool(const engine::Component&)> isLogSourceIgnored;

 private:
  static void Write(CorvaneLogLevel level, Source source, std::string_view text);
  engine::Routine WatchForGesture();
};

}  // namespace game
