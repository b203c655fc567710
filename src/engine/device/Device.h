#pragma once

#include <functional>
#include <string>

namespace engine {

enum class BuildKind { Editor, Development, Release };

// What the game knows of its device and of its own build, and what it asks of them. The application puts its
// own answers in at the start, a test whatever it needs; `Device::Instance() = {}` brings the first ones
// back.
struct Device {
  static Device& Instance();

  Device();

  std::string version;  // "3.10.0"
  std::string identifier = "valley";
  BuildKind build;
  bool cheats;
  // Whose files the game loads: "Android" or "iOS".
  std::string platform = "Android";

  std::string model;
  std::string system;  // "Linux 6.1.0"
  int memory;          // In megabytes.
  float dotsPerInch = 160;
  std::string locale;    // "es-MX"
  std::string language;  // Its name in English: "Spanish".
  // Whether its Spanish is that of Latin America.
  bool IsInLatinAmerica() const;

  // Made at the first start and kept in the persistent folder.
  std::function<std::string()> id;
  // The same for advertisers, who must not learn the other.
  std::function<std::string()> advertisingId;
  // Whether there is any network.
  std::function<bool()> isOnline;

  std::function<void(const std::string& url)> openUrl;
  // Puts the game's window before all others.
  std::function<void()> comeForward;
  std::function<void(const std::string& title, const std::string& subject, const std::string& text)> share;
  // To and from the clipboard.
  std::function<void(const std::string& text)> copy;
  std::function<std::string()> paste;
};

}  // namespace engine
