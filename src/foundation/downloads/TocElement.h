#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Fields.h"

namespace game {

// One file that the content server offers.
struct TocElement {
  std::string fileName;
  // The same name; where the manifest has an address here, it is dropped.
  std::string CDNURL;
  // Unix time in seconds.
  std::int64_t lastModifiedOn = 0;
  // Where to download it from. The game puts an address of its own in place of the manifest's.
  std::string VersionedCDNURL;

  void Fields(engine::Fields& f) {
    f("fileName", fileName);
    f("lastModifiedOn", lastModifiedOn);
    f("VersionedCDNURL", VersionedCDNURL);
  }
};

struct TocResponse {
  std::vector<TocElement> TOC;
};

}  // namespace game
