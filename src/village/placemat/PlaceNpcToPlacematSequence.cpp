/*
 * Brings a newly won item onto the mat. StartSequence packs its arguments into an Arrival and
 * hands that to the routine Arrive, which picks a tile, flies the art there or to the storage tab,
 * and lets Land write the placement. Arrival holds engine objects by Ref, because they may go
 * while the flight waits, and shares the model, so the record is still written when the mat is
 * gone. Scrolling is off from the start of the routine until just before the landing.
 */
#include "village/placemat/PlaceNpcToPlacematSequence.h"

#include <algorithm>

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

// Moving takes one second and shrinking 0.8, so the art is tiny before it reaches the tab. Without
// a tab it shrinks on the spot.
engine::Routine FlyToTab(engine::Ref<CollectNpcAnimController> art, engine::Ref<engine::GameObject> tab) {
  if (tab) engine::MoveTo(art->Object(), MiddleOf(*tab), 1);
  engine::ScaleTo(art->Object(), 0.01f, 0.8f).With(engine::Ease::InQuad);
  co_await engine::Seconds(1);
  // The art may have been destroyed during the wait, so the Ref is tested again.
  if (art) engine::Destroy(&art->Object());
}

}  // namespace

struct PlaceNpcToPlacematSequence::Arrival {
  // The one that was granted last: each copy of a decoration has its own.
  NpcPlacematData* Granted() const {
    auto* all = model->Npcs();
    if (!all) return nullptr;
    const auto found = std::ranges::find(all->rbegin(), all->rend(), npcId, &NpcPlacematData::npcId);
    return found == all->rend() ? nullptr : &*found;
  }

  void Land(std::optional<int2> tile) const {
    // Looks the placement up anew instead of taking a pointer from before the flight, since the
    // list may have been replaced meanwhile. Without a tile the record stays as it is, and the
    // item remains in the storage.
    NpcPlacematData* granted = Granted();
    // Who lives in another place stays there.
    const bool isPlaced =
        granted && tile && (granted->location == kInventoryLocation || granted->location == location);
    if (isPlaced) {
      granted->location = location;
      granted->tilePosition = *tile;
    }

    // The mat takes the art over here. When nothing was placed, or the mat has gone, the art has
    // no owner left and is destroyed.
    if (isPlaced && mat) {
      mat->CreateNpc(std::string(granted->uniqueNpcId), art.Get(), true);
    } else if (art) {
      engine::Destroy(&art->Object());
    }
    if (isPlaced && type == NpcType::DECORATION) QuestEventBus::Publish(QuestType::placeDecoration, 1, npcId);
  }

  // StartSequence fills these by position and Arrive unpacks them by position, so a change of
  // order has to be made in all three places.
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
  // Fixed at the start, so a change of location during the flight doesn't move the item elsewhere.
  // It reads the model and must stay declared after it.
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
  const NpcPlacematData* granted = arrival.Granted();
  const bool livesHere = granted && granted->location == location;
  // Where he is to live he has yet to be seen; who is seen already comes home, and nobody is seen twice.
  const bool isAwaited = livesHere && mat && !mat->GetUniqueNpc(granted->uniqueNpcId);
  // Land creates the view again; the old one would otherwise stand beside it.
  if (livesHere && mat) mat->DestroyNpcMvvm(std::string(granted->uniqueNpcId));
  std::optional<int2> tile;
  if (isAwaited)
    tile = granted->tilePosition;
  else if (mat)
    tile = mat->Ground().FindLandingTile(size);
  // With no free tile, one who lives here falls back to the tile in his record. So only an item
  // that doesn't live here can end in the tab.
  if (livesHere && !tile) tile = granted->tilePosition;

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
