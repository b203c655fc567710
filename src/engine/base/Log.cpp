#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>

namespace engine {
namespace {

// Where all thread-local values of a program start at zero, mold 1.10 can begin the read-only segment on a
// page that isn't mapped, and the program doesn't start. It depends on the size of the code; one other value
// prevents it.
[[gnu::used]] thread_local char keepsThreadDataMapped = 1;

void WriteToConsole(LogLevel level, std::string_view text) {
  const char* mark = level == LogLevel::Error ? "error: " : level == LogLevel::Warning ? "warning: " : "";
  std::fprintf(stderr, "%s%.*s\n", mark, static_cast<int>(text.size()), text.data());
}

// Neither is ever ended: static objects may have something to say as they go.
std::recursive_mutex& Lock() {
  static auto& lock = *new std::recursive_mutex;
  return lock;
}

Log::Sink& CurrentSink() {
  static auto& sink = *new Log::Sink(WriteToConsole);
  return sink;
}

}  // namespace

void Log::Write(LogLevel level, std::string_view text) {
  std::lock_guard guard(Lock());
  if (CurrentSink()) CurrentSink()(level, text);
}

Log::Sink Log::SetSink(Sink sink) {
  std::lock_guard guard(Lock());
  std::swap(CurrentSink(), sink);
  return sink;
}

}  // namespace engine
