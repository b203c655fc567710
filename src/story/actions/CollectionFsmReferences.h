/*
 * Holds in one component the references to the village's controllers, view models, services and
 * databases, which CollectionAction's accessors hand on to the single actions. Each can be null,
 * and OnStart only logs that.
 */
#pragma once

#include <memory>

#include "engine/objects/Component.h"

namespace game {

class BoosterDatabase;
class CinematicDatabase;
class CoinShopFtueManager;
class CollectionController;
class CollectionHudManager;
class CollectionPanesController;
class CollectionViewModel;
class CollectWumpleBerries;
class HeartService;
class IamLocationSaleButton;
class IconDatabase;
class PlacematViewModel;
class RewardedAdFreeCoins;
class WumpleDatabase;

// Stands beside the village's state graph and knows what its actions work on.
class CollectionFsmReferences : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

  engine::Ref<CollectionHudManager> m_hud;
  // The databases are held by shared_ptr, which keeps them alive as long as this component; the
  // other references are engine::Ref.
  std::shared_ptr<CinematicDatabase> m_cinematicDatabase;
  std::shared_ptr<WumpleDatabase> m_wumpleDatabase;
  engine::Ref<CollectionController> m_collectionController;
  engine::Ref<HeartService> m_heartService;
  std::shared_ptr<BoosterDatabase> m_boosterDatabase;
  // The spelling is also that of the key in Fields and of the name in the error from
  // iconDatabase().
  std::shared_ptr<IconDatabase> _mIconDatabase;
  engine::Ref<CollectionViewModel> m_collectionViewModel;
  engine::Ref<CollectionPanesController> m_collectionPanesController;
  engine::Ref<PlacematViewModel> m_placematGrid;
  // May be null; who uses it has to test it first.
  engine::Ref<IamLocationSaleButton> m_iamLocationSaleButtonObject;
  engine::Ref<CollectWumpleBerries> m_collectWumpleBerryButtonObject;
  engine::Ref<CoinShopFtueManager> m_coinShopFtueManager;
  engine::Ref<RewardedAdFreeCoins> m_rewardAdFreeCoinButtonObject;

 protected:
  // Reports what is missing.
  void OnStart() override;
};

}  // namespace game
