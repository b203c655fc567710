/*
 * Gives the link commands their shared helpers: splitting arguments, logging, finding the current
 * screen's main object, and parsing and granting rewards. Village and Level look at the active
 * scene's name before they search, so callers use their null result to tell which screen is up.
 * CanGrant has to come before GrantAndSave, which uses the services without testing them.
 */
#include "story/links/CommandTools.h"

#include "engine/data/DataError.h"
#include "engine/device/Device.h"
#include "engine/objects/World.h"
#include "foundation/logging/CorvaneLog.h"
#include "level/play/VuvavedActualGame.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSystemService.h"
#include "store/purchases/PurchaseDelivery.h"
#include "story/links/Deeplinks.h"
#include "village/hud/CollectionHudManager.h"

namespace game::commands {

std::vector<std::string> Pieces(std::string_view arguments) {
  std::vector<std::string> pieces(1);
  // The list starts with one empty piece, and each dash adds another. So "coins-50" gives "coins"
  // and "50", "a--5" gives "a", "" and "5", and an empty text gives one empty piece. Callers may
  // therefore read pieces[0] untested, and no piece can hold a minus sign.
  for (char letter : arguments) letter == '-' ? void(pieces.emplace_back()) : pieces.back().push_back(letter);
  return pieces;
}

std::string TextOf(const engine::Json& value) {
  return value.IsText() || value.IsNull() ? value.AsText() : value.Write();
}

void Warn(std::string_view text) {
  CorvaneLog::Warning(Deeplinks::Instance(), text);
}

void Complain(std::string_view text) {
  CorvaneLog::Error(Deeplinks::Instance(), text);
}

void OpenUrl(const std::string& url) {
  if (!url.empty()) engine::Device::Instance().openUrl(url);
}

bool IsInVillage() {
  return engine::World::Instance().ActiveSceneName() == "Collection";
}

CollectionHudManager* Village() {
  return IsInVillage() ? engine::FindFirst<CollectionHudManager>() : nullptr;
}

VuvavedActualGame* Level() {
  return engine::World::Instance().ActiveSceneName() == "VuvavedGameplay"
             ? engine::FindFirst<VuvavedActualGame>()
             : nullptr;
}

std::optional<RewardData> TryParseRewards(const std::string& json) {
  try {
    return Deeplinks::ParseMessageRewards(json);
  } catch (const engine::DataError& error) {
    // The exception ends here, so a bad quantity in a link costs only that command.
    Complain(std::string("Deeplink rewards could not be parsed. ") + error.what());
    return std::nullopt;
  }
}

bool CanGrant() {
  if (!VuvavedSaveService::Instance())
    Complain("Null SaveService");
  else if (!RewardSystemService::Instance() || !Deeplinks::Instance())
    Complain("Null inventory");
  else
    return true;
  return false;
}

void GrantAndSave(const RewardData& goods) {
  RewardSystemService::Instance()->UpdateRewardDataInInventory(goods, RewardSequenceType::IAP);
  // Saved at once, so that the goods are stored before any popup about them opens.
  VuvavedSaveService::Instance()->Save(true);
}

void AddToPlaceables(const RewardData& goods) {
  for (const BoosterTouple& entry : goods.boosters)
    if (entry.booster == BoosterType::NPCUnlock) PurchaseDelivery::AddToPlaceables(entry.NPCID, true);
}

}  // namespace game::commands
