#pragma once

#include <string>
#include <vector>

#include "engine/base/Log.h"

namespace game {

// Keeps what goes to the console while it lives: "error: ...", "warning: ...", or the plain line.
struct CapturedLog {
  CapturedLog() {
    before = engine::Log::SetSink([this](engine::LogLevel level, std::string_view text) {
      const char* mark = level == engine::LogLevel::Error     ? "error: "
                         : level == engine::LogLevel::Warning ? "warning: "
                                                              : "";
      lines.push_back(mark + std::string(text));
    });
  }
  ~CapturedLog() { engine::Log::SetSink(std::move(before)); }
  CapturedLog(const CapturedLog&) = delete;

  std::vector<std::string> Take() { return std::exchange(lines, {}); }

  std::vector<std::string> lines;
  engine::Log::Sink before;
};

}  // namespace game
