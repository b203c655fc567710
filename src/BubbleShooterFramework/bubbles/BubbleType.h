#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

// The kinds of bubbles. Level files know a kind by its number, which never changes, and a level's text by its
// name, which its template Bubbles/<Name> has too. BombBubble is the bomb on the board, SuperBubble the one
// among the supers; Unsupported stands in for a number without a kind.
#define BUBBLE_KINDS(KIND)          \
  KIND(Unsupported, 0)              \
  KIND(NormalColored, 1)            \
  KIND(ItemBubble, 2)               \
  KIND(GnashetBubble, 5)            \
  KIND(RainbowBubble, 6)            \
  KIND(StoneBubble, 8)              \
  KIND(PrimeExplodeBubble, 11)      \
  KIND(CoverBubble, 12)             \
  KIND(MorphBubble, 13)             \
  KIND(CloudBubble, 14)             \
  KIND(NpcBubble, 33)               \
  KIND(SuperBubble, 42)             \
  KIND(BounceSuper, 43)             \
  KIND(NorthSuper, 44)              \
  KIND(VSplit, 45)                  \
  KIND(IceBubble, 87)               \
  KIND(FreezeBall, 88)              \
  KIND(FoamBubble, 91)              \
  KIND(ButterflyBubble, 92)         \
  KIND(GhostBubble, 94)             \
  KIND(DoubleColorBubble, 95)       \
  KIND(FloatingFlower, 97)          \
  KIND(BombBubble, 98)              \
  KIND(SwampSludgeBubble, 99)       \
  KIND(DuplicatorBubble, 100)       \
  KIND(HorizontalZapBubble, 102)    \
  KIND(ColorClearBooster, 103)      \
  KIND(VerticalZapBubble, 104)      \
  KIND(RainbowRockBubble, 105)      \
  KIND(LillyPadBubble, 106)         \
  KIND(LillyPadBubbleDummy, 107)    \
  KIND(SuperFillBubble, 108)        \
  KIND(SuperDrainBubble, 109)       \
  KIND(BubbleSpawnerBubble, 110)    \
  KIND(DragonflyBubble, 111)        \
  KIND(WildcardBubble, 201)         \
  KIND(BirdBubble, 202)             \
  KIND(FireballBubble, 203)         \
  KIND(GumBubble, 204)              \
  KIND(FogBubble, 205)              \
  KIND(RetractableSpikeBubble, 206) \
  KIND(CatMatBubble, 207)           \
  KIND(IngredientBubble, 208)       \
  KIND(PlusBubble, 209)             \
  KIND(GlassBubble, 210)            \
  KIND(MagicCauldronBubble, 211)    \
  KIND(MagicMirrorBubble, 212)      \
  KIND(SpikeBubble, 213)            \
  KIND(WoodBubble, 214)             \
  KIND(ThreeWayBlastBubble, 215)    \
  KIND(FreeFloatingBubble, 216)

namespace shooter {

#define KIND(name, number) name = number,
enum class BubbleType : std::int32_t { BUBBLE_KINDS(KIND) };
#undef KIND

inline const engine::EnumTable& EnumTableOf(BubbleType) {
  using enum BubbleType;
#define KIND(name, number) #name ","
  constexpr std::string_view kNames = BUBBLE_KINDS(KIND);
#undef KIND
#define KIND(name, number) name,
  static const engine::EnumTable table("BubbleType", kNames,
                                       std::initializer_list<BubbleType>{BUBBLE_KINDS(KIND)});
#undef KIND
  return table;
}

}  // namespace shooter
