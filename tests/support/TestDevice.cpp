#include "support/TestDevice.h"

#include <filesystem>
#include <fstream>

#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

namespace game {

namespace fs = std::filesystem;
using engine::Files;

TestDevice::TestDevice(const std::string& name, std::string folder) : folder_(std::move(folder)) {
  fs::create_directories(folder_);
  traits.model = "Test " + name;
  traits.system = "Test 1.0";
  traits.memory = 4096;
  traits.locale = "en-US";
  traits.language = "English";
  traits.id = [name] { return "device-" + name; };
  traits.advertisingId = [name] { return "ads-" + name; };
  traits.isOnline = [this] { return isOnline; };
  traits.openUrl = [this](const std::string& url) { openedUrls.push_back(url); };
}

void TestDevice::SetZone(const std::string& name) {
  zone_ = name;
  if (isPluggedIn_) engine::SetTimeZone(zone_);
}

// No file can take the place of a folder that holds something, and no folder that of a file.
void TestDevice::SetDiskFull(bool isFull) const {
  const std::string folder = Path("persistent"), file = folder + "/preferences.json", kept = file + ".kept";
  const bool isFresh = isFull ? !fs::exists(file) : fs::is_regular_file(folder);
  if (isFresh) {
    // There may be no folder yet, or the game is just making it in the background, or adding a file.
    do {
      std::error_code ignored;
      fs::rename(folder, folder + ".gone", ignored);
      fs::remove_all(folder + ".gone");
      if (isFull) std::ofstream(folder) << "in the way";
    } while (isFull && !fs::is_regular_file(folder));
  } else if (isFull) {
    fs::rename(file, kept);
    fs::create_directories(file + "/in the way");
  } else {
    fs::remove_all(file);
    fs::rename(kept, file);
  }
}

void TestDevice::CopyFrom(const TestDevice& other, bool hasCache) {
  for (const std::string& part : {std::string("persistent"), std::string("cache")}) {
    fs::remove_all(Path(part));
    if (part != "cache" || hasCache) fs::copy(other.Path(part), Path(part), fs::copy_options::recursive);
  }
  traits.id = other.traits.id;
  if (isPluggedIn_) PlugIn();
}

void TestDevice::PlugIn() {
  isPluggedIn_ = true;
  engine::Device::Instance() = traits;
  engine::SetTimeZone(zone_);
  Files::SetFolder(Files::Folder::Persistent, Path("persistent"));
  Files::SetFolder(Files::Folder::Cache, Path("cache"));
  engine::Preferences::Reload();
}

// The files themselves are kept: a game would see that copies are copies.
void TestDevice::RememberDisk() const {
  fs::copy(folder_, folder_ + ".doomed", fs::copy_options::recursive);
  fs::rename(folder_, folder_ + ".remembered");
  fs::rename(folder_ + ".doomed", folder_);
}

void TestDevice::RestoreDisk() const {
  fs::remove_all(folder_);
  fs::rename(folder_ + ".remembered", folder_);
}

}  // namespace game
