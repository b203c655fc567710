#pragma once

#include <memory>
#include <string>
#include <vector>

#include "content/characters/WardrobeDatabase.h"
#include "engine/base/Event.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"
#include "playerdata/record/RecordEntries.h"

namespace game {

// Answers every question about costumes, and is the one place where they are granted and put on. What is
// owned and worn stands in the player's record. Without the service, a record or a row, the answer is "none".
class CostumesManager : public engine::Component, public Singleton<CostumesManager> {
 public:
  // A character has put on another one.
  static inline engine::Event<> Selected;

  // From the template "CostumesManager".
  static void CreateInstance();

  // Of several rows with the id, the last.
  static const CostumeData* GetCostumeData(const std::string& costumeId);
  // Both in the table's order.
  static std::vector<CostumeData> GetNpcCostumesData(const std::string& npcId);
  static std::vector<std::string> GetNpcOwnedCostumesData(const std::string& npcId);

  static std::shared_ptr<engine::Sprite> GetCostumeThumbnail(const std::string& costumeId);
  // In the player's language.
  static std::string GetCostumeName(const std::string& costumeId);
  static std::string GetCostumeSpineSkin(const std::string& costumeId);
  // Until its level is the next to play.
  static bool IsCostumeLocked(const std::string& costumeId);

  static const std::vector<std::string>& GetPlayerOwnedCostumes();
  static bool IsCostumeOwned(const std::string& costumeId);
  // Saves, also when it was owned already.
  static void AddCostumeToPlayer(const std::string& costumeId);

  static const std::vector<NpcCostumes>& GetPlayerSelectedCostumes();
  // Doesn't save.
  static void SelectNpcCostume(const std::string& npcId, const std::string& costumeId);
  // Both empty for a character that wears none.
  static std::string GetSelectedCostume(const std::string& npcId);
  static std::string GetSelectedCostumeSkin(const std::string& npcId);
  // By any character.
  static bool IsCostumeEquipped(const std::string& costumeId);

  void Fields(engine::Fields& f) override;

  std::shared_ptr<WardrobeDatabase> dataBase;
  std::shared_ptr<CostumesThumbnailDatabase> ThumbnailDatabase;

 protected:
  void OnCreate() override { BecomeInstance(); }
};

}  // namespace game
