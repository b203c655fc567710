/*
 * Keeps a view on the mat for each item that the view-model lists, paired with it in
 * m_placematNpcViews. While it has a model the view-model announces its items in every frame, so
 * RefreshNpcs runs as often: it drops and makes views only when the two lists differ, but sets
 * depth and drawing order each time. Late in the frame, views that hold something up are told
 * which areas the hub covers. Party events reach the views while the mat is enabled.
 */
#include "village/placemat/PlacematView.h"

#include <algorithm>
#include <optional>

#include "content/placeables/WumpleDatabase.h"
#include "engine/base/Guarded.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/collections/ListExtensions.h"
#include "village/hud/CollectionHudHider.h"
#include "village/locations/LocationGoalHud.h"
#include "village/placemat/PlacematNpcView.h"

namespace game {

ENGINE_COMPONENT(PlacematView);

void PlacematView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_placematViewModel", m_placematViewModel);
  f("m_npcViewTemplate", m_npcViewTemplate);
  f("m_npcsParent", m_npcsParent);
}

void PlacematView::OnStart() {
  SetViewModel(m_placematViewModel.Get());
  hub_ = engine::FindFirst<CollectionHudHider>();
}

void PlacematView::OnLateUpdate() {
  std::optional<std::vector<engine::Rect>> taken;
  for (const Shown& shown : m_placematNpcViews) {
    if (!shown.view || !shown.view->HoldsSomethingUp()) continue;
    // Asked for at most once in a frame, and not at all while nobody holds anything up. Without a
    // hub nothing counts as covered.
    if (!taken) taken = hub_ ? hub_->Covered() : std::vector<engine::Rect>();
    shown.view->MakeRoomForBubbles(*taken);
  }
}

// --- parties ---

void PlacematView::OnEnable() {
  LocationGoalHud::OnPartyTime.Add(this, &PlacematView::PartyInTheVillage);
  PartyEvent.Add(this, &PlacematView::PartyWumple);
}

void PlacematView::OnDisable() {
  LocationGoalHud::OnPartyTime.Remove(this, &PlacematView::PartyInTheVillage);
  PartyEvent.Remove(this, &PlacematView::PartyWumple);
}

void PlacematView::PartyInTheVillage() {
  for (const Shown& shown : m_placematNpcViews)
    if (shown.view && WumpleDatabase::Instance()->HasWumpleData(shown.view->NpcId()))
      shown.view->MakeItHappy();
}

void PlacematView::PartyWumple(const std::string& npcId) {
  for (const Shown& shown : m_placematNpcViews)
    if (shown.view && shown.view->NpcId() == npcId) shown.view->MakeItHappy();
}

// --- the items' views ---

void PlacematView::RefreshProperty(const std::string& key) {
  // When this key comes, the items are still those of the old location. SetLocationId announces
  // "NpcViewModels" once they have been exchanged.
  if (key != "LocationId") RefreshNpcs();
}

void PlacematView::RefreshNpcs() {
  // Views can't load while the mat is switched off; its next frame makes them.
  if (!Object().IsActive()) return;
  if (!IsUpToDate()) {
    RemoveOldNpcViews();
    AddNewNpcsViews();
  }
  ReorderNpcTransform();
}

// The order counts too. Both lists grow at the end and lose entries without a shuffle, so they
// match again once old views are gone and new ones made.
bool PlacematView::IsUpToDate() const {
  return ViewModel() &&
         std::ranges::equal(ViewModel()->NpcViewModels(), m_placematNpcViews,
                            [](auto* item, const Shown& shown) { return item == shown.item.Get(); });
}

void PlacematView::RemoveOldNpcViews() {
  // Without a view-model every view goes, so ReorderNpcTransform then finds an empty list and
  // never asks a null view-model for its grid.
  std::erase_if(m_placematNpcViews, [this](const Shown& shown) {
    if (ViewModel() && Contains(ViewModel()->NpcViewModels(), shown.item.Get())) return false;
    if (shown.view) shown.view->DestroySelf();
    return true;
  });
}

void PlacematView::AddNewNpcsViews() {
  if (!ViewModel()) return;
  // A copy, since making a view may let items come or go.
  for (PlacematNpcViewModel* item : std::vector(ViewModel()->NpcViewModels())) {
    const auto isItsView = [item](const Shown& shown) { return shown.item.Get() == item; };
    if (std::ranges::none_of(m_placematNpcViews, isItsView))
      engine::Guarded([&] { return "The view of " + item->UniqueNpcId(); }, [&] { AddView(*item); });
  }
}

void PlacematView::AddView(PlacematNpcViewModel& item) {
  const engine::Ref<PlacematNpcView> view =
      engine::Instantiate(m_npcViewTemplate, m_npcsParent.Get()).Get<PlacematNpcView>();
  // Listed before the view gets its item, so that a refresh which comes in between finds the pair
  // and makes no second view.
  m_placematNpcViews.push_back({&item, view});
  view->placematViewModel = m_placematViewModel;
  view->SetViewModel(&item);
  item.SetAddedToPlacemat(true);
}

void PlacematView::ReorderNpcTransform() {
  constexpr float kHeightPerDepth = 500;
  for (const Shown& shown : m_placematNpcViews) {
    if (!shown.view || !shown.item) continue;
    engine::Transform& transform = shown.view->GetTransform();
    const engine::Vec3 place = transform.LocalPosition();
    // Written only when it differs, as this runs in every frame. A height of 250 gives a depth of
    // 0.5.
    if (const float depth = place.y / kHeightPerDepth; depth != place.z)
      transform.SetLocalPosition({place.x, place.y, depth});
    const int2 grid = ViewModel()->GridSize(), tile = shown.item->TilePosition();
    // Lower rows get higher numbers, and within a row the tiles further right. On a grid of 10 by
    // 8, tile (3, 2) gives (8 - 2) * 10 + 3 = 63 and tile (3, 5) gives 33. The clamps keep a tile
    // outside the grid within the range of 0 to 90.
    shown.view->SetSortingOrder((grid.y - std::clamp(tile.y, 0, grid.y)) * grid.x +
                                std::clamp(tile.x, 0, grid.x));
  }
}

}  // namespace game
