#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Enum.h"

namespace engine {

enum class LogLevel { Info, Warning, Error };
ENGINE_ENUM(LogLevel, Info, Warning, Error)

// The engine's console. Secrets never go in here.
class Log {
 public:
  using Sink = std::function<void(LogLevel, std::string_view)>;

  static void Info(std::string_view text) { Write(LogLevel::Info, text); }
  static void Warning(std::string_view text) { Write(LogLevel::Warning, text); }
  static void Error(std::string_view text) { Write(LogLevel::Error, text); }
  static void Write(LogLevel level, std::string_view text);

  // Replaces where lines go (standard error at first) and answers the sink before.
  static Sink SetSink(Sink sink);
};

}  // namespace engine
