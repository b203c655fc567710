/*
 * Plain data for one entry of a reward, with each member named for engine::Fields. Which members
 * count depends on the kind: goods use quantity, a character comes with NPCID, and a costume with
 * costumeId.
 */
#pragma once

#include <string>

#include "engine/base/Fields.h"
#include "rules/boosters/BoosterType.h"

namespace game {

// One entry of a reward: a kind of goods and its amount.
struct BoosterTouple {
  BoosterType booster = BoosterType::None;
  int quantity = 0;
  bool isQuantityRandom = false;
  int minQuantity = 0;
  int maxQuantity = 0;
  std::string NPCID;
  std::string costumeId;

  BoosterTouple() = default;
  BoosterTouple(BoosterType booster, int quantity, std::string npcId)
      : booster(booster), quantity(quantity), NPCID(std::move(npcId)) {}
  // Quantity stays 0 here, so the costume's id alone tells what is given.
  BoosterTouple(BoosterType booster, std::string costumeId)
      : booster(booster), costumeId(std::move(costumeId)) {}

  int GetRolledQuantity() const { return quantity; }

  void Fields(engine::Fields& f) {
    f("booster", booster);
    f("quantity", quantity);
    f("isQuantityRandom", isQuantityRandom);
    f("minQuantity", minQuantity);
    f("maxQuantity", maxQuantity);
    f("NPCID", NPCID);
    f("costumeId", costumeId);
  }
};

}  // namespace game
