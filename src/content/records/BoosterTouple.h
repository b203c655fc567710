#pragma once

#include <optional>
#include <string>

#include "content/records/BoosterType.h"
#include "engine/base/Fields.h"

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
  BoosterTouple(BoosterType booster, std::string costumeId)
      : booster(booster), costumeId(std::move(costumeId)) {}
  BoosterTouple(BoosterType booster, bool isQuantityRandom, int minQuantity, int maxQuantity,
                std::string npcId = {})
      : booster(booster),
        isQuantityRandom(isQuantityRandom),
        minQuantity(minQuantity),
        maxQuantity(maxQuantity),
        NPCID(std::move(npcId)) {}

  // The bounds of the amount, both included.
  int Lowest() const { return isQuantityRandom ? minQuantity : quantity; }
  int Highest() const { return isQuantityRandom ? maxQuantity : quantity; }
  // Draws the amount anew.
  void Roll() const;
  // Rolled when first asked for, and kept, in copies too: what is shown is what is granted.
  int GetRolledQuantity() const;
  // By kind; 0 when either is missing.
  static int Compare(const BoosterTouple* a, const BoosterTouple* b);

  void Fields(engine::Fields& f) {
    f("booster", booster);
    f("quantity", quantity);
    f("isQuantityRandom", isQuantityRandom);
    f("minQuantity", minQuantity);
    f("maxQuantity", maxQuantity);
    f("NPCID", NPCID);
    f("costumeId", costumeId);
  }

  mutable std::optional<int> m_rolledQuantity;
};

}  // namespace game
