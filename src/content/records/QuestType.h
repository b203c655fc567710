/*
 * Names the player's deeds that quests count, each with a fixed number. The enum table below it
 * ties the names to the values.
 */
#pragma once

#include "engine/base/Enum.h"

namespace game {

// What a quest counts. The numbers are the ids on the QuestEventBus.
enum class QuestType {
  // Zero is a real kind here, so a value-initialized QuestType means collectItem and not "no
  // quest".
  collectItem = 0,
  useSuper = 1,
  beatLevel = 2,
  popAnyBubble = 3,
  popRedBubble = 4,
  popBlueBubble = 5,
  popGreenBubble = 6,
  popYellowBubble = 7,
  popPurpleBubble = 8,
  useStarShower = 9,
  useExtraBubbles = 10,
  useSuperFill = 11,
  useRainbowBubble = 12,
  useVerticalClear = 13,
  useHorizontalZap = 14,
  usePaintBucket = 15,
  usePowerUp = 16,
  backToBack = 17,
  beatBossLevel = 18,
  beatMorvathLevel = 19,
  beatProwlixLevel = 20,
  beatQuibbLevel = 21,
  threeStarsHardLevel = 22,
  threeStarsLevel = 23,
  gatherStars = 24,
  gatherGold = 25,
  // The numbers jump from 25 to 1000, and later to 2000 and 3000, so they can't serve as indexes
  // into a dense array.
  giveHearts = 1000,
  connectToFacebook = 1001,
  visitFriend = 1002,
  placeDecoration = 2000,
  openChest = 2001,
  wumpleRequest = 2002,
  acquireCostume = 2003,
  acquireDecoration = 2004,
  watchAd = 3000,
};
// The list repeats the enumerators by hand: a new kind has to be added here as well as above.
ENGINE_ENUM(QuestType, collectItem, useSuper, beatLevel, popAnyBubble, popRedBubble, popBlueBubble,
            popGreenBubble, popYellowBubble, popPurpleBubble, useStarShower, useExtraBubbles, useSuperFill,
            useRainbowBubble, useVerticalClear, useHorizontalZap, usePaintBucket, usePowerUp, backToBack,
            beatBossLevel, beatMorvathLevel, beatProwlixLevel, beatQuibbLevel, threeStarsHardLevel,
            threeStarsLevel, gatherStars, gatherGold, giveHearts, connectToFacebook, visitFriend,
            placeDecoration, openChest, wumpleRequest, acquireCostume, acquireDecoration, watchAd)

}  // namespace game
