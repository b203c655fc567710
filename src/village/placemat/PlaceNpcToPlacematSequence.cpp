#include "village/placemat/PlaceNpcToPlacematSequence.h"

#include "content/characters/CollectionNpcAnimationLoader.h"
#include "content/records/QuestEventBus.h"
#include "engine/animation/Tween.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Screen.h"
#include "engine/objects/Time.h"
#include "engine/objects/World.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"
#include "village/hud/CollectionHudManager.h"
#include "village/placemat/PlacematViewModel.h"
#include "village/placemat/StorageTab.h"

namespace game {

ENGINE_COMPONENT(PlaceNpcToPlacematSequence);

namespace {

constexpr float kFlightTime = 1.25f;
constexpr int kAboveThePopups = 510;

// Swells in the first third of the way, and comes down to the size that things have on the mat.
engine::Routine FlyToMat(engine::Ref<CollectNpcAnimController> art, engine::Vec2 end) {
  constexpr float kSwell = kFlightTime / 3, kLanded = CollectionNpcAnimationLoader::kCanvasScale;
  const engine::Vec2 start = art->GetTransform().LocalPosition();
  const float first = art->GetTransform().LocalScale().y, peak = first + kLanded;
  for (float elapsed = 0; art && elapsed < kFlightTime; elapsed += engine::Time::Delta()) {
    const float scale =
        elapsed < kSwell
            ? engine::Lerp(first, peak, engine::Eased(engine::Ease::OutQuad, elapsed / kSwell))
            : engine::Lerp(peak, kLanded,
                           engine::Eased(engine::Ease::InQuad, (elapsed - kSwell) / (kFlightTime - kSwell)));
    art->GetTransform().SetLocalScale(scale);
    art->GetTransform().SetLocalPosition({engine::Lerp(start, end, elapsed / kFlightTime), 0});
    co_await engine::NextFrame();
  }
}

engine::Routine FlyToTab(engine::Ref<CollectNpcAnimController> art, engine::Ref<engine::GameObject> tab) {
  if (tab) engine::MoveTo(art->Object(), MiddleOf(*tab), 1);
  engine::ScaleTo(art->Object(), 0.01f, 0.8f).With(engine::Ease::InQuad);
  co_await engine::Seconds(1);
  if (art) engine::Destroy(&art->Object());
}

}  // namespace

struct PlaceNpcToPlacematSequence::Arrival {
  // A free tile near the middle of the screen; none in a location that is full.
  std::optional<int2> FindTile() const {
    if (mat->GetNpcsCountOnGrid() >= PlacematViewModel::kMaxItems) return std::nullopt;
    const auto* canvas = mat->Object().GetInParents<engine::Canvas>();
    const int2 middle = canvas ? mat->GetTilePosition(canvas->ScreenToWorld(engine::Screen::Size() / 2), size)
                               : mat->GetCenterTile();
    return mat->FindVacantTile(middle, size);
  }

  void Land(std::optional<int2> tile) const {
    const bool isCharacter = type == NpcType::WUMPLE;
    const NpcPlacematData entry(isCharacter ? npcId : NpcPlacematData::NewUniqueId(npcId), npcId,
                                tile ? location : kInventoryLocation, tile.value_or(int2::zero), false);
    NpcPlacematData* owned = model->Find(entry.uniqueNpcId);
    // A character that is owned already comes out of the storage, or stays where it lives.
    const bool isPlaced = tile && (!owned || owned->location == kInventoryLocation);
    if (!owned) {
      model->Add(entry);
    } else if (isPlaced) {
      owned->location = entry.location;
      owned->tilePosition = entry.tilePosition;
    }

    if (isPlaced && mat) {
      mat->CreateNpc(entry, art.Get(), true);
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
  const std::optional<int2> tile = mat ? arrival.FindTile() : std::nullopt;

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
      co_await FlyToTab(art, StorageTab(panes.Get(), type));
    }
  }

  if (hud) hud->ModifyScrollInput(true);
  arrival.Land(tile);
  if (landed) landed();
  if (sequence) sequence->SequenceDoneEvent();
}

}  // namespace game
