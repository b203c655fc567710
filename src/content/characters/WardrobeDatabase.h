#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/resources/Asset.h"

namespace engine {
class SkeletonRenderer;
struct Sprite;
}  // namespace engine

namespace game {

enum class PriceType { Berries, Coin };
ENGINE_ENUM(PriceType, Berries, Coin)

// A skin of a character's skeleton that the player can own.
struct CostumeData {
  std::string id;
  std::string npcId;  // Who wears it.
  std::string localizedKey;
  bool isExclusive = false;
  std::string spineSkinName;
  std::string thumbnailName;
  int price = 0;
  PriceType priceType = PriceType::Berries;
  int unlockLevel = 0;
  bool isEnable = true;  // Otherwise the wardrobe lists it only for those who own it.

  void Fields(engine::Fields& f);
};

// Shows the villager whose costume it is, in it.
void ShowCostume(engine::SkeletonRenderer& figure, const CostumeData& costume);

struct WardrobeDatabase : engine::DataAsset {
  std::vector<CostumeData> costumes;

  void Fields(engine::Fields& f) override;
};

struct CostumesThumbnailDatabase : engine::DataAsset {
  std::vector<std::shared_ptr<engine::Sprite>> m_costumesThumbnails;

  // By the sprite's name; null without one.
  std::shared_ptr<engine::Sprite> GetSprite(const std::string& id) const;
  void Fields(engine::Fields& f) override;
};

}  // namespace game
