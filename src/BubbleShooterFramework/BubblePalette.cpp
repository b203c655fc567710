/*
 * Registers the palette as a data asset and binds its stored fields, the looks of the colours
 * among them.
 */
#include "BubbleShooterFramework/BubblePalette.h"

#include "engine/sound/AudioClip.h"

namespace shooter {

ENGINE_DATA_ASSET(BubblePalette);

void BubblePalette::Look::Fields(engine::Fields& f) {
  f("art", art);
  f("popEffect", popEffect);
}

void BubblePalette::Fields(engine::Fields& f) {
  f("colors", colors);
  f("matchSfx", matchSfx);
}

}  // namespace shooter
