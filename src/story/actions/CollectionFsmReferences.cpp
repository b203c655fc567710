/*
 * Binds the references that the village's graph actions use to their keys, and reports at the
 * start which of the required ones are absent. Reporting is all that OnStart does: nothing is
 * stopped, and an action that later asks CollectionAction for a missing database gets an exception
 * there.
 */
#include "story/actions/CollectionFsmReferences.h"

#include "content/placeables/WumpleDatabase.h"
#include "content/tables/BoosterDatabase.h"
#include "content/tables/IconDatabase.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/gifts/CollectWumpleBerries.h"
#include "progression/gifts/RewardedAdFreeCoins.h"
#include "store/offers/IamLocationSaleButton.h"
#include "story/cinematics/CinematicDatabase.h"
#include "village/hud/CoinShopFtueManager.h"
#include "village/hud/CollectionController.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/locations/CollectionViewModel.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

ENGINE_COMPONENT(CollectionFsmReferences);

// The key is a string of its own, so renaming a member doesn't rename its key.
void CollectionFsmReferences::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_hud", m_hud);
  f("m_cinematicDatabase", m_cinematicDatabase);
  f("m_wumpleDatabase", m_wumpleDatabase);
  f("m_collectionController", m_collectionController);
  f("m_heartService", m_heartService);
  f("m_boosterDatabase", m_boosterDatabase);
  f("_mIconDatabase", _mIconDatabase);
  f("m_collectionViewModel", m_collectionViewModel);
  f("m_collectionPanesController", m_collectionPanesController);
  f("m_placematGrid", m_placematGrid);
  f("m_iamLocationSaleButtonObject", m_iamLocationSaleButtonObject);
  f("m_collectWumpleBerryButtonObject", m_collectWumpleBerryButtonObject);
  f("m_coinShopFtueManager", m_coinShopFtueManager);
  f("m_rewardAdFreeCoinButtonObject", m_rewardAdFreeCoinButtonObject);
}

void CollectionFsmReferences::OnStart() {
  // Generic, because it is given engine::Ref, shared_ptr and the result of Instance() alike; they
  // need only be testable as a condition.
  auto require = [this](const auto& reference, const std::string& name) {
    if (!reference) LogIt::Error(this, "null " + name);
  };
  require(m_hud, "m_hud");
  // Not a field of this component: the actions get it from Instance() too, by way of
  // saveService().
  require(VuvavedSaveService::Instance(), "SaveService");
  require(m_cinematicDatabase, "m_cinematicDatabase");
  require(m_wumpleDatabase, "m_wumpleDatabase");
  require(m_collectionController, "m_collectionController");
  require(m_heartService, "m_heartService");
  require(m_boosterDatabase, "m_boosterDatabase");
  require(_mIconDatabase, "_mIconDatabase");
  // The sale button isn't asked for, since InitializeLocationSaleButtonAction does without it.
  require(m_placematGrid, "placematgrid");
}

}  // namespace game
