/*
 * Writes a coin pack as a single line of KEY=value pairs parted by semicolons.
 */
#include "content/constants/ConstantsRecords.h"

#include <sstream>

namespace game {

std::string IapResource::ToString() const {
  // A pack made from "coinpack1", 1000, "NONE" and 0 starts with
  // SKU=coinpack1;COINS=1000;SALE_BANNER=NONE;DISCOUNT_%=0, and the booster counts follow.
  std::ostringstream text;
  text << "SKU=" << skuSuffix << ";COINS=" << coinAmount << ";SALE_BANNER=" << saleBanner
       << ";DISCOUNT_%=" << discount << ";WUMPLEBERRIES=" << wumpleberries << ";MORE_BUBBLES=" << moreBubbles
       << ";RAINBOW_BUBBLE=" << rainbowBubble << ";SUPER_FILL=" << superFill
       << ";UNLI_HEARTS=" << unlimitedHearts << ";EXTRA_HEARTS=" << extraHearts
       << ";HORIZONTAL_ZAP=" << horizontalZap << ";VERTICAL_ZAP=" << verticalZap
       << ";COLOR_CLEAR=" << colorClear << ";STAR_SHOWER=" << starShower << ";NPC_UNLOCK=" << npcUnlock;
  return text.str();
}

}  // namespace game
