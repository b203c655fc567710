#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "content/records/NpcPlacematData.h"
#include "engine/data/DateTime.h"

// The small records within a player's record. Their keys stand in RecordFields.cpp.
namespace game {

// A location's cycle, in which its main character gives coins once, and so do some of the others.
struct PlayerRequestLocationData {
  std::string locationId;
  bool isRequested = false;             // The location's request is completed.
  std::int64_t lastTimeRequested = -1;  // Ticks of the local date on which the cycle began; -1 before.
  int extraWumpleCollected = 0;
  bool mainWumpleCollected = false;

  void Fields(engine::Fields& f);
};

// How often a quest was offered.
struct QuestCountPair {
  std::string id;
  int count = 0;

  void Fields(engine::Fields& f);
};

struct LevelScore {
  int score = 0;

  void Fields(engine::Fields& f);
};

struct IapPurchaseInfo {
  engine::DateTime date;
  std::string sku;
  float price = 0;
  int rewardAmount = 0;
  std::string transactionId;  // The store's.

  void Fields(engine::Fields& f);
};

// A decoration that a villager asks for.
struct WumpleDecorRequest {
  std::string requestorLocationId;
  std::string requestedDecorId;
  bool isFulfilled = false;

  void Fields(engine::Fields& f);
};

// A snapshot from which a village that lost things is repaired.
struct BackupData {
  int highLevelIndex = 0;
  std::vector<std::string> unlockedNpcs;
  PlacematPlayerData placematData;

  void Fields(engine::Fields& f);
};

// What a character wears.
struct NpcCostumes {
  std::string wumpleId;
  std::string selectedCostumeId;

  void Fields(engine::Fields& f);
};

struct MissionProgress {
  void Fields(engine::Fields&) {}
};

}  // namespace game
