/*
 * Looks up art and pop effects by colour mask. A mask is matched as a whole: red with blue is 9
 * and needs its own entry, as those of 1 and 8 aren't combined.
 */
#include "BubbleShooterFramework/bubbles/BubblePalette.h"

#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"

namespace shooter {

ENGINE_DATA_ASSET(BubblePalette);

void BubblePalette::Look::Fields(engine::Fields& f) {
  f("art", art);
  f("popEffect", popEffect);
}

std::shared_ptr<engine::Template> BubblePalette::Art(BubbleColorMask color) const {
  if (const Look* look = colors.Find(color)) return look->art;
  game::LogIt::Warn(this,
                    "Not setting art because we don't understand bubbleColorMask " + engine::EnumName(color));
  return nullptr;
}

// Unlike Art, gives null without a warning, so a caller can fall back on another effect.
std::shared_ptr<engine::Template> BubblePalette::PopEffect(BubbleColorMask color) const {
  const Look* look = colors.Find(color);
  return look ? look->popEffect : nullptr;
}

void BubblePalette::Fields(engine::Fields& f) {
  f("colors", colors);
  f("matchSfx", matchSfx);
}

}  // namespace shooter
