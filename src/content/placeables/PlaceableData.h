#pragma once

#include <string>

#include "engine/base/Enum.h"
#include "foundation/collections/int2.h"

namespace game {

enum class NpcType { WUMPLE = 0, DECORATION = 1, OTHER = 3 };
ENGINE_ENUM(NpcType, WUMPLE, DECORATION, OTHER)

enum class NpcGender { MALE, FEMALE, OTHER };
ENGINE_ENUM(NpcGender, MALE, FEMALE, OTHER)

struct SpineAnimationData {
  std::string textureAtlasName;
  std::string skinName;
  float modelScale = 0;

  void Fields(engine::Fields& f);
};

// How an item is drawn: from a template, or as a skeleton.
struct ModelData {
  NpcGender gender = NpcGender::MALE;
  bool usePrefab = false;
  std::string prefabName;
  SpineAnimationData spineAnimationData;

  void Fields(engine::Fields& f);
};

// Something that can stand in the village. The player's record knows it by its id.
struct BasePlaceableData {
  std::string id;
  std::string nameLocalizationId;
  ModelData modelData;
  bool isRainbowChestable = false;
  int2 tileSize{2, 2};
  int2 defaultTilePosition;
  bool isExclusive = false;

  void Fields(engine::Fields& f);
};

struct WumpleData : BasePlaceableData {
  bool canWalk = false;
  int price = 0;
  int levelToUnlock = 0;

  void Fields(engine::Fields& f);
};

struct DecorationData : BasePlaceableData {
  std::string npcUnlockLocation;
  bool isPurchaseable = true;
  int price = 0;
  // For placing it.
  int coinBonus = 0;
  int levelUnlock = 0;
  std::string npcThemeType;
  // Villagers may ask for it, and pay coinRewardValue when they get it.
  bool isRequestable = true;
  int coinRewardValue = 0;
  bool isMysteryItem = false;
  // In this version of the game.
  bool isAvailable = true;
  int sortingIndex = 0;

  void Fields(engine::Fields& f);
};

}  // namespace game
