// The actions that keep locations and placemat in step with the player's progress.

#include <algorithm>

#include "content/placeables/WumpleDatabase.h"
#include "engine/resources/Asset.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/texts/Localization.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/record/CostumesManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/FbAnalytics.h"
#include "story/actions/CollectionAction.h"
#include "story/cinematics/CinematicDatabase.h"
#include "story/cinematics/Dialogue.h"
#include "ui/popups/IPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionController.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionLocationHelper.h"
#include "village/hud/CollectionPanesController.h"
#include "village/locations/CollectionViewModel.h"
#include "village/locations/LocationChange.h"
#include "village/panes/LocationPopups.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {
namespace {

using engine::Routine;

// An empty one for a location that the table lacks.
LocationConfigData ConfigOf(const std::string& locationId) {
  // The result is a copy, so callers may keep it and need no null check. They can recognise the
  // fallback by its empty locationId, as PositionVillagers does.
  const LocationManager* locations = LocationManager::Instance();
  const LocationConfigData* config = locations ? locations->GetLocationConfigData(locationId) : nullptr;
  return config ? *config : LocationConfigData();
}

// Does nothing for a location without a key villager or for one the player already has, so it can
// be called on each visit without giving the villager twice.
void GiveKeyVillager(const LocationConfigData& config, VuvavedPlayerData& record,
                     const WumpleDatabase& npcs) {
  if (config.keyWumple && !Contains(record.unlockedNPCs, config.keyWumple->id))
    record.AddNpcToInventory(config.keyWumple->id, npcs, false, config.locationId, config.keyWumple->tilePos);
}

// Records the locations that the player has reached, brings their villagers home, and leads to the newest
// until it was seen.
class UnlockLocationAction : public CollectionAction {
  void Enter() override {
    const auto& table = CollectionLocationDatabase::Instance();
    // Goes through all unlocked locations, not just new ones. Repeating it is harmless to the list
    // of unlocked locations and to the key villagers, as both are checked for what is already
    // there.
    for (const std::string& id : table.GetAllUnlockedLocationIds(Record())) Unlock(id);
    const auto unseen = table.FindUnseenLocation(Record());
    unseen ? FinishAfter(Announce(*unseen)) : Finish();
  }

  void Unlock(const std::string& id) {
    AddOnce(Record().UnlockedCollectionLocations, id);
    Record().AddPlayerLocation(id);
    const LocationConfigData config = ConfigOf(id);
    GiveKeyVillager(config, Record(), wumpleDatabase());
    // The story villager follows the player and is moved only to the current location. The key
    // villager is moved to its own location whether the player is there or not.
    if (id == Record().CurrentCollectionLocationId) Move(config.storyWumple, id);
    Move(config.keyWumple, id);
  }

  // Villagers that the player does not own are left alone, so a config may name one before it is
  // won.
  void Move(const std::optional<LocationWumpleData>& villager, const std::string& locationId) {
    if (villager && Record().OwnsWumple(villager->id))
      placematViewModel().SetNpcLocationInData(villager->id, locationId, villager->tilePos);
  }

  // Takes the location by value, because the routine outlives the local variable in Enter that it
  // was started from.
  Routine Announce(CollectionLocationData location) {
    auto* popup = popupService().GetPopup<NewLocationPopupView>(NewLocationPopupView::kKey);
    if (popup) popup->SetLocation(location);
    FbModule::Get<FbAnalytics>().UnlockZoneAnalytics(std::ref(OnUnlockZoneAnalytics), location.Id);
    co_await ShowUntilClosed(popup);

    CollectionLocationHelper::StartLocationSaleIfNoneRunning(location.Id, &saveService());
    LocationChange::GoToPicked(location.Id, &Graph());
    // The second call for this location is not redundant. Only after the change of location can
    // its id match the record's current one, which Unlock demands before it moves the story
    // villager.
    Unlock(location.Id);  // Who tells its story comes along.
    saveService().Save(false);
    panesController().InitBadges();
  }

  engine::Event<const FbGetAnaliticsResult&> OnUnlockZoneAnalytics;
};
ENGINE_GRAPH_ACTION(UnlockLocationAction);

// Shows the record's current location, at once or through black. Scrolling, and so Play, stays off until
// PopulatePlacematAction.
class ChangeCollectionLocationBackgroundAction : public CollectionAction {
  void Fields(engine::Fields& f) override { f("isInstant", isInstant); }

  void Enter() override {
    hud().ModifyScrollInput(false);
    if (!isInstant) return FinishAfter(Travel());
    // The instant way does the same work as GoTo without fades or waits: unload, cache the
    // skeletons, change the background.
    engine::UnloadUnusedAssets();
    collectionController().CacheSkeletonData();
    collectionViewModel().ChangeBackground(Record().CurrentCollectionLocationId);
    Finish();
  }

  // On to the next one, if the player has picked it before the way ended.
  Routine Travel() {
    // If the player picks B and then C while B is fading in, reached is B and the record says C,
    // so the loop goes round once more. It ends when the location shown is the one in the record.
    std::string reached;
    while (reached != Record().CurrentCollectionLocationId) {
      reached = Record().CurrentCollectionLocationId;
      co_await GoTo(reached);
    }
  }

  // The order hides the change: the placemat is emptied and the background replaced only while the
  // screen is black. The old model goes before the unloading, so that what it alone was using can
  // be released.
  Routine GoTo(std::string location) {
    co_await collectionViewModel().FadeToBlackRoutine();
    // Emptied by its model: an empty location id would stand in the record, for any save to keep.
    placematViewModel().SetModel(nullptr);
    engine::UnloadUnusedAssets();
    // The exchange lets the skeletons be cached on the first trip of this action only, however
    // often Travel loops.
    if (!std::exchange(isSkeletonDataCached, true))
      co_await collectionController().CacheSkeletonDataRoutine();
    co_await collectionViewModel().ChangeBackgroundRoutine(location);
    co_await collectionViewModel().FadeFromBlackRoutine();
    co_await engine::NextFrame();
  }

  bool isInstant = false;
  bool isSkeletonDataCached = false;
};
ENGINE_GRAPH_ACTION(ChangeCollectionLocationBackgroundAction);

// Tells the story of the location that the player is in, once.
class RewardLocationDecorationAction : public CollectionAction {
  void Enter() override {
    const std::string& id = Record().CurrentCollectionLocationId;
    if (CollectionLocationDatabase::IsOneOfTheFirst(id) || Contains(Record().RewardedDecorationLocations, id))
      return Finish();
    const auto location = CollectionLocationDatabase::Instance().GetLocationData(id);
    // Ends without marking the location as rewarded, so its story can still be told once its data
    // is there.
    if (!location || !cinematicDatabase().GetCinematicData(location->CinematicId)) return Finish();
    FinishAfter(Tell(*location));
  }

  Routine Tell(CollectionLocationData location) {
    // The mark is set and saved after the dialogue has ended, so a story that was broken off by
    // leaving the game is told again. The localized name of the location goes in as data for the
    // first line.
    co_await PlayDialogue(References().m_cinematicDatabase,
                          {.id = location.CinematicId,
                           .popupKey = Dialogue::kBottomPopup,
                           .firstLineData = {Localization::GetText(location.NameLocalizationId)}});
    AddOnce(Record().RewardedDecorationLocations, location.Id);
    saveService().Save(false);
  }
};
ENGINE_GRAPH_ACTION(RewardLocationDecorationAction);

// Puts the player's things on the placemat, and lets it scroll.
class PopulatePlacematAction : public CollectionStep {
  // The villagers get their tiles and the costumes are given before the model is set, so the
  // placemat is built from finished data. Scrolling comes back last, once there is something to
  // scroll over.
  void Do() override {
    PositionVillagers();
    // AddOnce also tells whether the entry is new, so the costumes are given on the first visit
    // only.
    if (AddOnce(Record().completedFtues, std::string("setFTUE"))) GiveFirstCostumes();
    placematViewModel().SetModel(std::make_shared<LocalPlayerPlacematModel>());
    if (References().m_hud) hud().ModifyScrollInput(true);
  }

  void PositionVillagers() {
    constexpr int2 kTileAfterFirstLevel{30, 22};
    const LocationConfigData config = ConfigOf(Record().CurrentCollectionLocationId);
    if (config.locationId.empty()) return;
    GiveKeyVillager(config, Record(), wumpleDatabase());
    // While the highest completed index is 0 the key villager stands on tile (30, 22) instead of
    // its own. From index 1 on the config's tile applies, and since this runs on each populating,
    // it returns there by itself.
    if (const auto& key = config.keyWumple)
      SetTile(key->id, Record().highestLevelCompletedIndex == 0 ? kTileAfterFirstLevel : key->tilePos);
    if (const auto& story = config.storyWumple) SetTile(story->id, story->tilePos);
    saveService().Save(false);
  }

  // A villager without a placement is skipped. The model here is a temporary, so the placement it
  // finds must belong to the player's data and not to the model.
  static void SetTile(const std::string& uniqueNpcId, int2 tile) {
    if (NpcPlacematData* placement = LocalPlayerPlacematModel().Find(uniqueNpcId))
      placement->tilePosition = tile;
  }

  static void GiveFirstCostumes() {
    constexpr std::pair<const char*, const char*> kWardrobes[] = {{"Zinnet", "zinnet"},
                                                                  {"BrunkoWumple", "brunko"},
                                                                  {"TumboWumple", "tumbo"},
                                                                  {"QuilloWumple", "quillo"}};
    // Put on first, since giving one saves.
    for (auto [npcId, name] : kWardrobes)
      CostumesManager::SelectNpcCostume(npcId, name + std::string("_default"));
    // Four villagers with two skins each make eight costumes, from "zinnet_default" to
    // "quillo_necklaceberries".
    for (const std::string skin : {"_default", "_necklaceberries"})
      for (auto [npcId, name] : kWardrobes) CostumesManager::AddCostumeToPlayer(name + skin);
  }
};
ENGINE_GRAPH_ACTION(PopulatePlacematAction);

}  // namespace
}  // namespace game
