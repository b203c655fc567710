#pragma once

#include <memory>
#include <string>

#include "engine/resources/AssetBundle.h"

namespace game {

// Opens bundles of art and music, those that come with the game and those that were downloaded. A bundle may
// be there in variants, "beach.Android.hd" and "beach.Android.sd", or plain; whoever asks names the plain
// one.
class AssetBundleManager {
 public:
  using Bundle = std::shared_ptr<engine::AssetBundle>;

  // A bundle of this device's platform, by its name without it; null while it isn't there.
  static Bundle LoadBuiltIn(const std::string& name);
  static Bundle LoadDownloaded(const std::string& name);
  // By path. Opened once, and open for the rest of the run: what is downloaded meanwhile counts from the next
  // run on.
  static Bundle LoadFromFile(const std::string& path);
  // The file that suits the device best: the preferred variant, then the fallback, then the plain one, and
  // each of them rather from the game than from beside the path.
  static std::string CorrectPath(const std::string& path);

  // Takes light art, here and of what is built in, on a device with little memory.
  static void ChooseVariants();
  static inline std::string preferredVariant;
  static inline std::string fallbackVariant;
};

}  // namespace game
