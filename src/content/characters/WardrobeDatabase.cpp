/*
 * Declares what the wardrobe's assets store, finds costume thumbnails by name and dresses a figure
 * in a costume. ShowCostume goes from the costume to its villager, and from there to the skeleton
 * to load.
 */
#include "content/characters/WardrobeDatabase.h"

#include "content/placeables/WumpleDatabase.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/render/Sprite.h"

namespace game {

ENGINE_DATA_ASSET(WardrobeDatabase);
ENGINE_DATA_ASSET(CostumesThumbnailDatabase);

void CostumeData::Fields(engine::Fields& f) {
  f("id", id);
  f("npcId", npcId);
  f("localizedKey", localizedKey);
  f("isExclusive", isExclusive);
  f("spineSkinName", spineSkinName);
  f("thumbnailName", thumbnailName);
  f("price", price);
  f("priceType", priceType);
  f("unlockLevel", unlockLevel);
  f("isEnable", isEnable);
}

void WardrobeDatabase::Fields(engine::Fields& f) {
  f("costumes", costumes);
}

std::shared_ptr<engine::Sprite> CostumesThumbnailDatabase::GetSprite(const std::string& id) const {
  // Null entries are skipped, an empty id matches nothing, and the first of several equal names
  // wins.
  for (const auto& sprite : m_costumesThumbnails)
    if (sprite && !id.empty() && sprite->Name() == id) return sprite;
  return nullptr;
}

void CostumesThumbnailDatabase::Fields(engine::Fields& f) {
  f("m_costumesThumbnails", m_costumesThumbnails);
}

void ShowCostume(engine::SkeletonRenderer& figure, const CostumeData& costume) {
  const WumpleData* villager = WumpleDatabase::Instance()->TryGetWumpleData(costume.npcId);
  // For an unknown villager the figure keeps what it showed before.
  if (!villager) return;
  // The skeleton is set before the skin, since the skin belongs to it.
  figure.SetData(engine::Load<engine::SkeletonData>(villager->modelData.spineAnimationData.textureAtlasName));
  figure.SetSkin(costume.spineSkinName);
}

}  // namespace game
