#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/data/DateTime.h"
#include "engine/device/Device.h"

namespace game {

// One phone of a GameTest, with what stays on it from one run of the game to the next. The same on every
// machine that runs the tests.
class TestDevice {
 public:
  TestDevice(const std::string& name, std::string folder);
  TestDevice(const TestDevice&) = delete;

  // --- read when the game starts ---
  engine::Device traits;  // Language, locale, version, memory, platform.
  engine::Vec2 screen = {540, 960};
  std::map<std::string, std::string> settings;

  // --- at any time ---
  bool isOnline = true;
  // How far its clock is ahead of the servers'.
  engine::TimeSpan clockAhead;
  std::vector<std::string> openedUrls;

  void SetZone(const std::string& name);
  // While it is, no preferences can be saved, and with them no record; on a fresh device nothing at all.
  void SetDiskFull(bool isFull) const;
  // As when a phone is set up with another's backup, which may lack the cache.
  void CopyFrom(const TestDevice& other, bool hasCache = true);

  // Something in its folders: "persistent/preferences.json", "cache".
  std::string Path(const std::string& name) const { return folder_ + "/" + name; }

 private:
  friend class GameTest;

  // The engine takes this for the machine that it runs on.
  void PlugIn();
  // What is written between these two is lost.
  void RememberDisk() const;
  void RestoreDisk() const;

  std::string folder_;
  std::string zone_ = "UTC";
  bool isPluggedIn_ = false;
};

}  // namespace game
