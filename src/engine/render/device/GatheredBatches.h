#pragma once

#include "engine/render/device/DrawList.h"

namespace engine {

// The same picture in fewer batches, since a card takes long to change textures: what touches nothing of what
// was drawn since the last batch of its texture is drawn with that.
DrawList GatherBatches(const DrawList& list);

}  // namespace engine
