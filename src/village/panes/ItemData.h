#pragma once

#include <string>

#include "content/placeables/PlaceableData.h"

namespace game {

// What the card of a decoration shows.
struct DecorationItemData {
  std::string decorationId;
  bool isUnlocked = false;  // For sale now, or in storage.
  bool isStored = false;
  int quantityStored = 0;
  DecorationData decorationData;
  bool isBuyable = false;
  int npcItemPrice = 0;  // What this player pays for the next copy.
  bool isSeenByPlayer = true;
  int unlockLevel = 0;
  bool isMysteryItem = false;
  bool isAvailable = true;
  int sortingIndex = 0;
  int2 defaultTilePosition;
};

// What the card of a character shows.
struct VuvavedItemData {
  std::string wumpleId;
  bool isUnlocked = false;  // Owned.
  bool isStored = false;
  WumpleData wumpleData;
  bool isSeenByPlayer = true;
};

}  // namespace game
