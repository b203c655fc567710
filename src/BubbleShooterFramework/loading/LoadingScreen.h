#pragma once

#include <string>

#include "engine/base/Event.h"

namespace shooter {

class LoadingScreenLoader;

// What every change of scene goes through.
class LoadingScreen {
 public:
  static constexpr const char* path = "Loading/LoadingScreen";

  // The old scene is covered, and about to go.
  static inline engine::Event<> PreLoadLevelEvent;
  // The new one is uncovered.
  static inline engine::Event<const std::string&> LevelLoadedEvent;

  static void LoadLevel(const std::string& levelName);
  static bool IsLoading();

 private:
  // In the open scenes; null for none.
  static LoadingScreenLoader* Find();
  // Null, with an error in the log, without a template.
  static LoadingScreenLoader* FindOrMake();
};

}  // namespace shooter
