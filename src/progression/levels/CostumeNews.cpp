/*
 * Finds the costumes to announce as new and the one that a won level opens. GetNewCostumes
 * compares the costume list with the ids in the player's record, and MarkCostumesSeen adds to
 * them. Both use SeenAs, whose key depends on whether the costume is owned.
 */
#include "progression/levels/CostumeNews.h"

#include "foundation/collections/ListExtensions.h"
#include "playerdata/record/CostumesManager.h"
#include "playerdata/record/OwnedGoods.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/publisher/VEZManager.h"

namespace game {
namespace {

constexpr int kUsualWardrobeLevel = 40;

const std::vector<CostumeData>& AllCostumes() {
  return CostumesManager::Instance()->dataBase->costumes;
}

bool CanBeBought(const CostumeData& costume) {
  return costume.isEnable && costume.price > 0 && !CostumesManager::IsCostumeOwned(costume.id);
}

// Those without a price come with the village.
bool CanBeNews(const CostumeData& costume) {
  // One for sale must also be unlocked. An owned one with a price counts even when isEnable is
  // off.
  return CanBeBought(costume) ? !CostumesManager::IsCostumeLocked(costume.id)
                              : costume.price > 0 && CostumesManager::IsCostumeOwned(costume.id);
}

std::string SeenAs(const std::string& id) {
  return CostumesManager::IsCostumeOwned(id) ? SeenAsOwn(id) : id;
}

}  // namespace

int WardrobeLevel() {
  constexpr const char* kName = "WARDROBE_UNLOCK_LEVEL";
  const auto resource = VEZManager::Instance().SDK.ResourceManager.FindResource(kName);
  return resource ? resource->GetAttribute<int>(kName, kUsualWardrobeLevel) : kUsualWardrobeLevel;
}

std::vector<std::string> GetNewCostumes(const std::string& npcId) {
  std::vector<std::string> ids;
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record || !CostumesManager::Instance()) return ids;
  for (const CostumeData& costume : AllCostumes())
    if ((npcId.empty() || costume.npcId == npcId) && CanBeNews(costume) &&
        !Contains(record->decorationsSeenInventory, SeenAs(costume.id)))
      ids.push_back(costume.id);
  return ids;
}

// Ownership is read at this moment: a costume marked before it is bought is stored under its plain
// id, and is looked up as an owned one afterwards.
void MarkCostumesSeen(const std::vector<std::string>& ids) {
  if (ids.empty()) return;
  VuvavedSaveService& saveService = *VuvavedSaveService::Instance();
  for (const std::string& id : ids) AddOnce(saveService.playerData.decorationsSeenInventory, SeenAs(id));
  saveService.Save(false);
}

const CostumeData* GetCostumeOpenedBy(int levelIndex) {
  // Indices start at 0, so index + 2 is the number of the level after the won one. With the
  // wardrobe at 40, winning index 37 gives 39 and nothing; index 38 gives 40 and looks for
  // unlockLevel 40.
  if (!CostumesManager::Instance() || levelIndex + 2 < WardrobeLevel()) return nullptr;
  for (const CostumeData& costume : AllCostumes())
    if (costume.unlockLevel == levelIndex + 2 && CanBeBought(costume)) return &costume;
  return nullptr;
}

}  // namespace game
