#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/data/Format.h"

namespace game {

// Coloured notes for developers. Each is a plain line of the console, errors too, and only a build with
// cheats writes them.
class LogEvent {
 public:
  static constexpr std::string_view LOGGER_SYMBOL = "CHEAT_ENABLED";

  // What a line is about: a type, named with its namespace, or any value.
  struct Subject {
    Subject(const std::type_info& type);
    template <class T>
    Subject(const T& value) : text(engine::Format("{0}", value)) {}

    std::string text;
  };

  static void Log(std::string_view message) { Log("-----", message); }
  static void Log(const Subject& type, std::string_view message) { Write("LOG", "green", type, message); }
  static void Log(const Subject& type, std::string_view message, std::string_view color) {
    Write("LOG", color, type, message, color);
  }
  static void LogWarning(const Subject& type, std::string_view message) {
    Write("WARNING", "yellow", type, message);
  }
  static void LogError(const Subject& type, std::string_view message) {
    Write("ERROR", "red", type, message);
  }
  static void LogTodo(const Subject& type, std::string_view message) { Write("TODO", "blue", type, message); }
  static void LogException(const Subject& type, std::string_view message) {
    Write("EXCEPTION", "red", type, message);
  }

 private:
  static void Write(std::string_view kind, std::string_view kindColor, const Subject& subject,
                    std::string_view message, std::string_view subjectColor = "orange");
};

}  // namespace game
