#pragma once

#include <string>

#include "engine/base/OrderedMap.h"

namespace game {

// A timed event with a map of its own.
struct MinimapEventData {
  // The content files that it needs, by the role under which its art looks them up: "UIAtlas", "UITxt".
  engine::OrderedMap<std::string, std::string> filesToDownload;
};

}  // namespace game
