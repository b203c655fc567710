#pragma once

#include <any>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/objects/Component.h"

namespace game {
struct FlatLevelData;
using ILevelData = FlatLevelData;
}  // namespace game

namespace shooter {

struct LevelStart;

// Builds the game when the gameplay scene starts. What is to be played crosses into the scene in the level
// configuration, which keeps every value until somebody sets another. So whoever starts a level does it by
// Choose or Start, which leave nothing of how the one before was started.
class BaseGameInitializer : public engine::Component {
 public:
  static constexpr const char* kGameplayScene = "VuvavedGameplay";

  static constexpr const char* levelIndexKey = "levelIndex";
  static constexpr const char* levelAbsoluteFilepathKey = "levelAbsoluteFilepathKey";
  static constexpr const char* isTestingKey = "isTesting";
  static constexpr const char* isInfinityMode = "isInfinity";
  static constexpr const char* isMiniMapLevel = "isMiniMapLevel";
  static constexpr const char* isGymLevel = "isGymLevel";
  static constexpr const char* gymDataKey = "gymDataKey";
  // Skips the popup before the level.
  static constexpr const char* isReplayKey = "replayLevel";
  static constexpr const char* customSuperType = "customSuperType";

  // For the next time that the gameplay scene opens.
  static void Choose(const LevelStart& start);
  // Right away, by way of the loading screen.
  static void Start(const LevelStart& start);

  // Null takes the value away.
  template <class T>
  static void SetLevelConfiguration(const std::string& key, T value) {
    if constexpr (std::is_null_pointer_v<T>) {
      levelConfiguration()[key].reset();
    } else if constexpr (std::is_convertible_v<T, std::string_view>) {
      levelConfiguration()[key] = std::string(value);
    } else {
      levelConfiguration()[key] = std::move(value);
    }
  }
  // The default also for a value of another type.
  template <class T>
  static T GetLevelConfiguration(const std::string& key, T defaultValue) {
    const std::any* value = levelConfiguration().Find(key);
    const T* found = std::any_cast<T>(value);
    return found ? *found : defaultValue;
  }

  // What was chosen last. A level of the main map is none of the three.
  static int LevelIndex() { return GetLevelConfiguration(levelIndexKey, 0); }
  static bool isTestGame() { return GetLevelConfiguration(isTestingKey, false); }
  static bool isInfinityGame() { return GetLevelConfiguration(isInfinityMode, false); }
  static bool isMinimapGame() { return GetLevelConfiguration(isMiniMapLevel, false); }

  // Loads the scene, which plays what was chosen last.
  static void PlayLevel(const std::string& sceneName, bool shouldShowBanner);
  static inline engine::Event<> BannerWanted;

 protected:
  using Level = std::shared_ptr<game::ILevelData>;

  virtual void InitializeGame(const Level& loadedLevel) = 0;
  virtual void InitalizeTestGame(const Level& loadedLevel) = 0;
  virtual Level GetLevelData() = 0;

  void OnStart() override;

 private:
  static engine::OrderedMap<std::string, std::any>& levelConfiguration();
};

}  // namespace shooter
