/*
 * Collects the facts about the device and the build once, when a Device is constructed: from build
 * flags, ICU's default locale and system calls. The two identifiers and the network state are
 * functions instead, which look again at each call, so no identifier is made before someone asks
 * for it. The actions start with answers that mostly log a warning or do nothing, and callers
 * reach them through members that can be assigned anew.
 */
#include "engine/device/Device.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/utsname.h>
#include <unicode/locid.h>
#include <unicode/unistr.h>
#include <unistd.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Random.h"
#include "engine/files/Files.h"

#ifndef APPLICATION_VERSION
#define APPLICATION_VERSION "3.10.0"
#endif

namespace engine {
namespace {

#ifdef RELEASE_BUILD
constexpr BuildKind kBuild = BuildKind::Release;
#else
constexpr BuildKind kBuild = BuildKind::Development;
#endif
#ifdef CHEAT_ENABLED
constexpr bool kCheats = true;
#else
constexpr bool kCheats = false;
#endif

// Made once for this machine.
std::string KeptId(const char* fileName, std::string (*make)()) {
  // An empty file counts as no file. If the new text can't be written it is still returned, so the
  // caller gets an identifier either way, but the next call makes a different one.
  const std::string path = Files::PathOf(Files::Folder::Persistent, fileName);
  if (const std::optional<std::string> kept = Files::ReadText(path); kept && !kept->empty()) return *kept;
  std::string id = make();
  if (!Files::Write(path, id)) Log::Warning("The next start has another " + std::string(fileName));
  return id;
}

// Any interface that is up and leads out of the device.
bool HasNetwork() {
  ifaddrs* first = nullptr;
  if (getifaddrs(&first) != 0) return false;
  bool found = false;
  for (ifaddrs* at = first; at && !found; at = at->ifa_next) {
    // An interface without an address has a null ifa_addr, so that is tested before the family is
    // read.
    bool isAddress =
        at->ifa_addr && (at->ifa_addr->sa_family == AF_INET || at->ifa_addr->sa_family == AF_INET6);
    found = isAddress && (at->ifa_flags & IFF_RUNNING) && !(at->ifa_flags & IFF_LOOPBACK);
  }
  freeifaddrs(first);
  return found;
}

std::string LocaleText(const icu::Locale& locale) {
  std::string text = locale.getLanguage();
  // Without a country the text is the language alone: "es" rather than "es-".
  if (*locale.getCountry()) text += std::string("-") + locale.getCountry();
  return text;
}

std::string LanguageName(const icu::Locale& locale) {
  icu::UnicodeString name;
  std::string text;
  icu::Locale(locale.getLanguage()).getDisplayLanguage(icu::Locale::getEnglish(), name).toUTF8String(text);
  return text;
}

}  // namespace

Device& Device::Instance() {
  static Device device;
  return device;
}

Device::Device()
    : version(APPLICATION_VERSION),
      build(kBuild),
      cheats(kCheats),
      locale(LocaleText(icu::Locale::getDefault())),
      language(LanguageName(icu::Locale::getDefault())),
      id([] { return KeptId("device-id", NewGuidDigits); }),
      advertisingId([] { return KeptId("advertising-id", NewGuid); }),
      isOnline(HasNetwork) {
  utsname machine{};
  uname(&machine);
  model = machine.machine;
  system = std::string(machine.sysname) + " " + machine.release;
  // Dividing by 1024 between the factors keeps the product small: 1048576 pages of 4096 bytes give
  // 1024 * 4096 / 1024 = 4096 megabytes.
  memory = static_cast<int>(sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGESIZE) / 1024);

  openUrl = [](const std::string&) { Log::Warning("Nothing here opens links"); };
  comeForward = [] {};
  // By mail, where the device has nothing to choose from.
  share = [](const std::string&, const std::string& subject, const std::string& text) {
    // Looks up openUrl when called, so a replacement that was assigned later is the one used.
    Instance().openUrl("mailto:?subject=" + EscapeUrl(subject) + "&body=" + EscapeUrl(text));
  };
  copy = [](const std::string&) { Log::Warning("There is no clipboard here"); };
  paste = [] { return std::string(); };
}

// "es-MX", but not "es-ES" or "es". "es-419" is all of Latin America.
bool Device::IsInLatinAmerica() const {
  constexpr std::string_view kElsewhere[] = {"ES-ES", "ES-EA", "ES-GQ", "ES-IC"};
  const std::string name = ToUpper(locale);
  // Five characters mean a country of two letters, so "es" fails at the prefix and "es-MX" passes
  // as "ES-MX".
  return name.starts_with("ES-") && (name.size() == 5 || name == "ES-419") &&
         std::ranges::find(kElsewhere, name) == std::end(kElsewhere);
}

}  // namespace engine
