// How a character or decoration gets from its card onto the placemat.

#include "content/characters/CollectionNpcAnimationLoader.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/records/QuestEventBus.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Screen.h"
#include "foundation/logging/LogIt.h"
#include "foundation/objects/GameObjectExtensions.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/audio/AudioManager.h"
#include "village/costumes/VillagerCostume.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/panes/DecorationsPaneView.h"
#include "village/placemat/MatFlight.h"
#include "village/placemat/PlacematAiManager.h"
#include "village/placemat/PlacematModel.h"
#include "village/placemat/PlacematViewModel.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {

namespace {

// The art comes out of a card, somewhat larger than it will be on the mat.
constexpr float kStartScale = 1.25f * CollectionNpcAnimationLoader::kCanvasScale;
constexpr int kLandedOrder = 1000;

// Copies of one decoration share an npcId and differ by uniqueNpcId, so this picks the first copy
// that still lies in the inventory: with "lamp_1" on the mat and "lamp_2" stored, "lamp" yields
// "lamp_2". Where none is stored, npcId itself comes back, and Land drops the art if no placement
// goes by that id.
std::string FindUniqueIdStored(const std::string& npcId, const std::vector<NpcPlacematData>& placements) {
  for (const NpcPlacematData& it : placements)
    if (it.npcId == npcId && it.uniqueNpcId != npcId && it.location == kInventoryLocation)
      return it.uniqueNpcId;
  LogIt::Error("CollectionPanesController", "Not able to find unique npc id for :" + npcId);
  return npcId;
}

}  // namespace

// What a flight takes. A tutorial may run it as a routine of its own, and end that halfway.
class CollectionPanesController::Flight {
 public:
  // The flag lives as long as this object, so a routine that is ended halfway still frees the way
  // for the next flight.
  explicit Flight(CollectionPanesController& panes) : panes_(&panes) { panes.m_isNpcBeingPlaced = true; }
  Flight(const Flight&) = delete;
  ~Flight() {
    // Empty unless HoldScrolling ran, so a flight that fails while its model loads leaves the
    // scrolling alone. Both references are tested because the scene's objects may be gone before
    // the flight is.
    if (hud_) hud_->ModifyScrollInput(true);
    if (panes_) panes_->m_isNpcBeingPlaced = false;
  }

  void HoldScrolling() {
    hud_ = panes_->m_collectionHudManager;
    hud_->ModifyScrollInput(false);
  }

 private:
  engine::Ref<CollectionPanesController> panes_;
  engine::Ref<CollectionHudManager> hud_;
};

void CollectionPanesController::OnNpcPlaceEvent(engine::Vec3 position, const std::string& npcId) {
  const auto refuse = [this](const char* error) {
    LogIt::Error(this, error);
    GiveUpPlacing();
  };
  // PlaceNpc and the flight use the manager and its mat without testing them again.
  if (!m_collectionHudManager || !m_collectionHudManager->m_placematViewModel)
    return refuse("null m_collectionHudManager or PlacematViewModel or ToolTipService");
  if (npcId.empty()) return refuse("missing npcId");
  const BasePlaceableData* item = m_collectionHudManager->m_wumpleDatabase->TryGetBasePlaceableData(npcId);
  if (!item) return refuse("null npcData");
  PlacematViewModel& mat = *m_collectionHudManager->m_placematViewModel;
  const std::optional<int2> tile = mat.Ground().FindLandingTile(item->tileSize, item->defaultTilePosition);
  if (!tile) {
    DisplayNoSpace(position);
    return GiveUpPlacing();
  }
  // Only now, with item and tile known: a refusal above leaves the pane open.
  ClosePane();
  PlaceNpc(npcId, *tile);
}

engine::Vec3 CollectionPanesController::ScreenCentre() const {
  // Half of the screen's size is its middle: 1080 by 1920 pixels give 540, 960, which the canvas
  // turns into a world position.
  return engine::RectTransform::Of(Object()).GetCanvas()->ScreenToWorld(engine::Screen::Size() / 2);
}

void CollectionPanesController::DisplayNoSpace(engine::Vec2 position) {
  ShowToolTip("MaxWumpleText", "ToolTip_No_Space", position);
}

// Without this, a placement that fails would leave isPlacingDecoration set, which goes on holding
// the panes and the location.
void CollectionPanesController::GiveUpPlacing() {
  isPlacingDecoration = false;
  if (m_decorationsPaneView) m_decorationsPaneView->EnableThemePager();
}

void CollectionPanesController::PlaceNpc(const std::string& npcId, int2 tilePosition) {
  const BasePlaceableData* item = m_collectionHudManager->m_wumpleDatabase->TryGetBasePlaceableData(npcId);
  if (item)
    return void(StartRoutine(TweenAnimToPlacemat(npcId, item, tilePosition, nullptr, kMatFlightSeconds)));
  LogIt::Error(this, "null npcData");
  GiveUpPlacing();
}

engine::Routine CollectionPanesController::TweenAnimToPlacemat(
    std::string npcId, const BasePlaceableData* npcData, int2 tilePosition,
    engine::Ref<CollectNpcAnimController> wumpleAnim, float totalTime) {
  // The later flight gives way: the art it was handed is destroyed, and OnDecorationBuild isn't
  // raised for it.
  if (m_isNpcBeingPlaced) {
    LogIt::Warn(this, "Existing animation being placed is already running");
    if (wumpleAnim) engine::Destroy(&wumpleAnim->Object());
    co_return;
  }
  {
    // This block ends before the event below, so IsNpcBeingPlaced() is false again when handlers
    // hear of the landing, and one of them can start the next flight.
    Flight flight(*this);
    const PlacematViewModel& mat = *m_collectionHudManager->m_placematViewModel;
    const engine::Vec2 target = mat.GetLocalCenterPositionFromTilePosition(tilePosition, npcData->tileSize);
    if (!wumpleAnim)
      wumpleAnim =
          co_await CollectionNpcAnimationLoader(this).GetAnimInstanceAsync(npcId, npcData->modelData);
    if (!wumpleAnim) {
      LogIt::Error(this, "error getting anim instance");
      GiveUpPlacing();
      co_return;
    }
    if (mat.Model()) DressVillager(*wumpleAnim, npcId, *mat.Model());
    // Not earlier, so that the player can still scroll while the model loads.
    flight.HoldScrolling();
    co_await Fly(wumpleAnim, target, totalTime);
    if (wumpleAnim) Land(npcId, tilePosition, *wumpleAnim);
  }
  RefreshMissionsBadge();
  OnDecorationBuild(npcId, false);
}

engine::Routine CollectionPanesController::Fly(engine::Ref<CollectNpcAnimController> art, engine::Vec2 target,
                                               float totalTime) {
  PlacematViewModel& mat = *m_collectionHudManager->m_placematViewModel;
  art->Object().SetParent(&mat.NpcParent(), true);
  art->GetTransform().SetLocalScale(kStartScale);
  art->GetTransform().SetPosition(ScreenCentre());
  SetLayerForChildren(&art->Object(), Object().Layer());
  art->SetSortingLayer("OnTop");
  mat.Window().BringIntoView(target);

  co_await FlyToMat(art, target, totalTime);
  if (!art) co_return;
  art->SetSortingLayer("Default");
  art->SetSortingOrder(kLandedOrder);
  co_await engine::NextFrame();
}

void CollectionPanesController::Land(const std::string& npcId, int2 tilePosition,
                                     CollectNpcAnimController& art) {
  PlacematViewModel& mat = *m_collectionHudManager->m_placematViewModel;
  // A decoration may be owned several times, so its stored copy is looked up; for the rest, npcId
  // is itself the unique id. Without a model there is no placement, and the art is destroyed
  // below.
  const NpcType type = m_collectionHudManager->m_wumpleDatabase->GetNpcType(npcId);
  const IPlacematModel* model = mat.Model();
  const std::string uniqueId =
      model && type == NpcType::DECORATION ? FindUniqueIdStored(npcId, model->All()) : npcId;
  NpcPlacematData* placement = model ? model->Find(uniqueId) : nullptr;
  // A villager bought for berries lives here already, and is shown by whatever has changed the mat meanwhile.
  if (!placement || mat.GetUniqueNpc(uniqueId)) return engine::Destroy(&art.Object());

  // Read before the mat takes over the art, so that the bonus is paid where the flight ended.
  const engine::Vec3 place = art.GetTransform().Position();
  placement->tilePosition = tilePosition;
  placement->location = VuvavedSaveService::Record()->CurrentCollectionLocationId;
  // Something may have come to stand there meanwhile: the mat has the last word.
  mat.CreateNpc(uniqueId, &art, true);
  PlacematNpcViewModel* landed = mat.GetUniqueNpc(uniqueId);
  // If the mat refused the item, there is no sound, no bonus and no save.
  if (!landed) return;

  if (m_npcDropSFX) AudioManager::Instance().PlaySoundEffect(m_npcDropSFX);
  if (type == NpcType::DECORATION) BuildDecoration(*model->Find(uniqueId), place);
  if (type == NpcType::WUMPLE) PlacematAiManager::Wave(*landed);
  // After BuildDecoration, which marks the bonus as paid, so that this save doesn't miss the mark.
  VuvavedSaveService::Instance()->Save(true);
}

void CollectionPanesController::BuildDecoration(NpcPlacematData& placement, engine::Vec3 worldPosition) {
  // Copies, because handlers of the quest event may change the placements that the reference
  // points into.
  const std::string npcId = placement.npcId, uniqueId = placement.uniqueNpcId;
  // A bought decoration has wasRefunded false at first, so the exchange sets it and the bonus is
  // owed. When the same copy is stored and placed again, the flag is already true and nothing is
  // owed. One that wasn't bought stops at the first test and keeps its flag.
  const bool isOwedBonus = placement.wasPurchased && !std::exchange(placement.wasRefunded, true);
  QuestEventBus::Publish(QuestType::placeDecoration, 1, npcId);
  if (isOwedBonus) RefundCoin(npcId, worldPosition);
  VuvavedRequestService* requests = VuvavedRequestService::Instance();
  const auto villager = requests ? requests->TryGetWumpleNpcIdByDecorRequest(npcId) : std::nullopt;
  if (!villager) return;
  // The villager may not be on the mat; the request is fulfilled either way.
  if (auto* here = m_collectionHudManager->m_placematViewModel->GetUniqueNpc(*villager))
    here->SetDecorationRequestComplete(true);
  requests->FulfillWumpleDecorRequest(*villager, uniqueId);
}

// Pays on every call; that a copy earns its bonus only once is up to BuildDecoration.
void CollectionPanesController::RefundCoin(const std::string& npcId, engine::Vec3 worldPosition) {
  const DecorationData* decoration = m_collectionHudManager->m_wumpleDatabase->TryGetDecorationData(npcId);
  if (decoration && decoration->coinBonus > 0)
    WumpleInventory::AddCoins(decoration->coinBonus, CoinEffector::PLACEDECORATION, {}, true, worldPosition);
}

}  // namespace game
