#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Fields.h"

namespace game {

// One file that the content server offers.
struct TocElement {
  std::string fileName;
  // Unix time in seconds.
  std::int64_t lastModifiedOn = 0;
  // Where to download it from; not part of the manifest.
  std::string VersionedCDNURL;

  void Fields(engine::Fields& f) {
    f("fileName", fileName);
    f("lastModifiedOn", lastModifiedOn);
  }
};

struct TocResponse {
  std::vector<TocElement> TOC;
};

}  // namespace game
