#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace shooter {

// The kind of a bubble. Level files store the number and the bubble database finds the template by it, so a
// number never changes its meaning; a database may hold more kinds than are named here.
enum class BubbleType : std::int32_t {
  Unsupported = 0,  // Stands in for a number that has no template.
  NormalColored = 1,
  ItemBubble = 2,
  GnashetBubble = 5,
  RainbowBubble = 6,
  StoneBubble = 8,
  PrimeExplodeBubble = 11,
  CoverBubble = 12,
  MorphBubble = 13,
  CloudBubble = 14,
  NpcBubble = 33,
  SuperBubble = 42,  // The bomb among the supers; BombBubble is the one on the board.
  BounceSuper = 43,
  NorthSuper = 44,
  VSplit = 45,
  IceBubble = 87,
  FreezeBall = 88,
  FoamBubble = 91,
  ButterflyBubble = 92,
  GhostBubble = 94,
  DoubleColorBubble = 95,
  FloatingFlower = 97,
  BombBubble = 98,
  SwampSludgeBubble = 99,
  DuplicatorBubble = 100,
  HorizontalZapBubble = 102,
  ColorClearBooster = 103,
  VerticalZapBubble = 104,
  RainbowRockBubble = 105,
  LillyPadBubble = 106,
  LillyPadBubbleDummy = 107,
  SuperFillBubble = 108,
  SuperDrainBubble = 109,
  BubbleSpawnerBubble = 110,
  DragonflyBubble = 111,

  // No rule asks for these by number; levels and tools do.
  WildcardBubble = 201,
  BirdBubble = 202,
  FireballBubble = 203,
  GumBubble = 204,
  FogBubble = 205,
  RetractableSpikeBubble = 206,
  CatMatBubble = 207,
  IngredientBubble = 208,
  PlusBubble = 209,
  GlassBubble = 210,
  MagicCauldronBubble = 211,
  MagicMirrorBubble = 212,
  SpikeBubble = 213,
  WoodBubble = 214,
  ThreeWayBlastBubble = 215,
  FreeFloatingBubble = 216
};
ENGINE_ENUM(BubbleType, Unsupported, NormalColored, ItemBubble, GnashetBubble, RainbowBubble, StoneBubble,
            PrimeExplodeBubble, CoverBubble, MorphBubble, CloudBubble, NpcBubble, SuperBubble, BounceSuper,
            NorthSuper, VSplit, IceBubble, FreezeBall, FoamBubble, ButterflyBubble, GhostBubble,
            DoubleColorBubble, FloatingFlower, BombBubble, SwampSludgeBubble, DuplicatorBubble,
            HorizontalZapBubble, ColorClearBooster, VerticalZapBubble, RainbowRockBubble, LillyPadBubble,
            LillyPadBubbleDummy, SuperFillBubble, SuperDrainBubble, BubbleSpawnerBubble, DragonflyBubble,
            WildcardBubble, BirdBubble, FireballBubble, GumBubble, FogBubble, RetractableSpikeBubble,
            CatMatBubble, IngredientBubble, PlusBubble, GlassBubble, MagicCauldronBubble, MagicMirrorBubble,
            SpikeBubble, WoodBubble, ThreeWayBlastBubble, FreeFloatingBubble)

}  // namespace shooter
