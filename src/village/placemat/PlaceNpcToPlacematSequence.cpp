#include "village/placemat/PlaceNpcToPlacematSequence.h"

#include "content/characters/CollectionNpcAnimationLoader.h"
#include "content/records/QuestEventBus.h"
#include "engine/animation/Tween.h"
#include "engine/canvas/Canvas.h"
#include "engine/objects/World.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/placemat/MatFlight.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

ENGINE_COMPONENT(PlaceNpcToPlacematSequence);

namespace {

constexpr int kAboveThePopups = 510;

engine::Routine FlyToTab(engine::Ref<CollectNpcAnimController> art, engine::Ref<engine::GameObject> tab) {
  if (tab) engine::MoveTo(art->Object(), MiddleOf(*tab), 1);
  engine::ScaleTo(art->Object(), 0.01f, 0.8f).With(engine::Ease::InQuad);
  co_await engine::Seconds(1);
  if (art) engine::Destroy(&art->Object());
}

}  // namespace

struct PlaceNpcToPlacematSequence::Arrival {
  void Land(std::optional<int2> tile) const {
    const bool isCharacter = type == NpcType::WUMPLE;
    const NpcPlacematData entry(isCharacter ? npcId : NpcPlacematData::NewUniqueId(npcId), npcId,
                                tile ? location : kInventoryLocation, tile.value_or(int2::zero), false);
    NpcPlacematData* owned = model->Find(entry.uniqueNpcId);
    // A character that is owned already comes out of the storage, or home, or stays in another place.
    const bool isPlaced =
        tile && (!owned || owned->location == kInventoryLocation || owned->location == location);
    if (!owned) {
      model->Add(entry);
    } else if (isPlaced) {
      owned->location = entry.location;
      owned->tilePosition = entry.tilePosition;
    }

    if (isPlaced && mat) {
      mat->CreateNpc(entry.uniqueNpcId, art.Get(), true);
    } else if (art) {
      engine::Destroy(&art->Object());
    }
    if (isPlaced && type == NpcType::DECORATION) QuestEventBus::Publish(QuestType::placeDecoration, 1, npcId);
  }

  engine::Ref<PlaceNpcToPlacematSequence> sequence;
  engine::Ref<PlacematViewModel> mat;
  engine::Ref<CollectionPanesController> panes;
  engine::Ref<CollectionHudManager> hud;
  engine::Ref<CollectNpcAnimController> art;
  std::string npcId;
  int2 size;
  NpcType type;
  // What is won is the player's, also when the village closes before it lands.
  std::shared_ptr<IPlacematModel> model = std::make_shared<LocalPlayerPlacematModel>();
  std::string location = model->LocationId();
};

void PlaceNpcToPlacematSequence::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_placedClip", m_placedClip);
}

void PlaceNpcToPlacematSequence::StartSequence(PlacematViewModel* placematViewModel,
                                               CollectionPanesController* collectionPanesController,
                                               CollectionHudManager* hud, const BasePlaceableData& npcData,
                                               NpcType npcType, CollectNpcAnimController* npcAnimation,
                                               std::function<void()> landed) {
  engine::StartRoutine(Arrive({this, placematViewModel, collectionPanesController, hud, npcAnimation,
                               npcData.id, npcData.tileSize, npcType},
                              std::move(landed)));
}

engine::Routine PlaceNpcToPlacematSequence::Arrive(Arrival arrival, std::function<void()> landed) {
  auto& [sequence, mat, panes, hud, art, npcId, size, type, model, location] = arrival;
  if (mat && !mat->Model()) mat->SetModel(model);
  if (hud) hud->ModifyScrollInput(false);
  const NpcPlacematData* home = type == NpcType::WUMPLE ? model->Find(npcId) : nullptr;
  const bool livesHere = home && home->location == location;
  // Nobody is seen twice.
  if (livesHere && mat) mat->DestroyNpcMvvm(npcId);
  std::optional<int2> tile =
      mat ? mat->Ground().FindLandingTile(size, int2::zero, type == NpcType::WUMPLE) : std::nullopt;
  if (livesHere && !tile) tile = home->tilePosition;

  if (art && mat) {
    // Out of the popup that showed it, which is about to close.
    art->Object().SetParent(&mat->NpcParent());
    art->Object().SetLayerOfTree(0);
    art->SetSortingLayer("Foreground");
    engine::Canvas::Raise(art->Object(), kAboveThePopups);
    if (tile) {
      co_await FlyToMat(art, mat->GetLocalCenterPositionFromTilePosition(*tile, size));
      if (sequence) AudioManager::Instance().PlaySoundEffect(sequence->m_placedClip);
      if (art) art->SetSortingLayer("Default");
      if (art) engine::Destroy(art->Object().Get<engine::Canvas>());
    } else {
      co_await FlyToTab(art, panes ? panes->StorageTab(type) : nullptr);
    }
  }

  if (hud) hud->ModifyScrollInput(true);
  arrival.Land(tile);
  if (landed) landed();
  if (sequence) sequence->SequenceDoneEvent();
}

}  // namespace game
