/*
 * Looks costumes up in the table of the living CostumesManager and joins them with the player's
 * record, which holds the owned ids and what each character wears. Reads of the table go through
 * Rows, so a missing manager or table looks like an empty one. The two methods that write,
 * AddCostumeToPlayer and SelectNpcCostume, change the record in place, and of them just the first
 * saves it.
 */
#include "playerdata/record/CostumesManager.h"

#include <algorithm>

#include "engine/resources/Template.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

ENGINE_COMPONENT(CostumesManager);

namespace {

const std::vector<CostumeData>& Rows() {
  // Static, for the function returns a reference, which has to outlive the call.
  static const std::vector<CostumeData> none;
  const CostumesManager* manager = CostumesManager::Instance();
  return manager && manager->dataBase ? manager->dataBase->costumes : none;
}

}  // namespace

void CostumesManager::CreateInstance() {
  engine::Instantiate(engine::Load<engine::Template>("CostumesManager"));
}

void CostumesManager::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("dataBase", dataBase);
  f("ThumbnailDatabase", ThumbnailDatabase);
}

const CostumeData* CostumesManager::GetCostumeData(const std::string& costumeId) {
  const CostumeData* found = nullptr;
  // Goes on after a match, so a later row wins over an earlier one. The pointer leads into the
  // table itself and holds just as long as its rows stay where they are.
  for (const CostumeData& row : Rows())
    if (row.id == costumeId) found = &row;
  return found;
}

std::vector<CostumeData> CostumesManager::GetNpcCostumesData(const std::string& npcId) {
  std::vector<CostumeData> rows;
  for (const CostumeData& row : Rows())
    if (row.npcId == npcId) rows.push_back(row);
  return rows;
}

std::vector<std::string> CostumesManager::GetNpcOwnedCostumesData(const std::string& npcId) {
  std::vector<std::string> ids;
  for (const CostumeData& row : Rows())
    if (row.npcId == npcId && IsCostumeOwned(row.id)) ids.push_back(row.id);
  return ids;
}

std::shared_ptr<engine::Sprite> CostumesManager::GetCostumeThumbnail(const std::string& costumeId) {
  const CostumeData* row = GetCostumeData(costumeId);
  // A row can only come from a living manager's table, so once it is found Instance() isn't null.
  // The row has to be checked first.
  if (!row || !Instance()->ThumbnailDatabase) return nullptr;
  return Instance()->ThumbnailDatabase->GetSprite(row->thumbnailName);
}

std::string CostumesManager::GetCostumeName(const std::string& costumeId) {
  const CostumeData* row = GetCostumeData(costumeId);
  return row ? Localization::GetText(row->localizedKey) : std::string();
}

std::string CostumesManager::GetCostumeSpineSkin(const std::string& costumeId) {
  const CostumeData* row = GetCostumeData(costumeId);
  return row ? row->spineSkinName : std::string();
}

bool CostumesManager::IsCostumeLocked(const std::string& costumeId) {
  const CostumeData* row = GetCostumeData(costumeId);
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // With index 4, a costume for level 6 is open, as 4 + 2 < 6 is false, and one for level 7 is
  // locked. An unknown id or a missing record counts as not locked.
  return row && record && record->highestLevelCompletedIndex + 2 < row->unlockLevel;
}

const std::vector<std::string>& CostumesManager::GetPlayerOwnedCostumes() {
  static const std::vector<std::string> none;
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  return record ? record->ownedCostumes : none;
}

bool CostumesManager::IsCostumeOwned(const std::string& costumeId) {
  return Contains(GetPlayerOwnedCostumes(), costumeId);
}

void CostumesManager::AddCostumeToPlayer(const std::string& costumeId) {
  VuvavedSaveService* saveService = VuvavedSaveService::Instance();
  if (!saveService) return;
  AddOnce(saveService->playerData.ownedCostumes, costumeId);
  saveService->Save(false);
}

const std::vector<NpcCostumes>& CostumesManager::GetPlayerSelectedCostumes() {
  static const std::vector<NpcCostumes> none;
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  return record ? record->npcSelectedCostumes : none;
}

void CostumesManager::SelectNpcCostume(const std::string& npcId, const std::string& costumeId) {
  VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return;
  std::vector<NpcCostumes>& selected = record->npcSelectedCostumes;
  // An entry that is there is overwritten, so changing clothes doesn't lengthen the list.
  const auto entry = std::ranges::find(selected, npcId, &NpcCostumes::wumpleId);
  if (entry == selected.end())
    selected.push_back({npcId, costumeId});
  else
    entry->selectedCostumeId = costumeId;
  // Comes after the change, so that listeners who ask for the costume get the new one. It comes
  // also when the same one is chosen again.
  Selected();
}

std::string CostumesManager::GetSelectedCostume(const std::string& npcId) {
  std::string costumeId;
  for (const NpcCostumes& entry : GetPlayerSelectedCostumes())
    if (entry.wumpleId == npcId) costumeId = entry.selectedCostumeId;
  return costumeId;
}

std::string CostumesManager::GetSelectedCostumeSkin(const std::string& npcId) {
  std::string skin;
  for (const NpcCostumes& entry : GetPlayerSelectedCostumes()) {
    if (entry.wumpleId != npcId) continue;
    // A costume that has no row leaves the skin as it was, which is empty unless another entry has
    // set it.
    if (const CostumeData* row = GetCostumeData(entry.selectedCostumeId)) skin = row->spineSkinName;
  }
  return skin;
}

bool CostumesManager::IsCostumeEquipped(const std::string& costumeId) {
  return std::ranges::count(GetPlayerSelectedCostumes(), costumeId, &NpcCostumes::selectedCostumeId) > 0;
}

}  // namespace game
