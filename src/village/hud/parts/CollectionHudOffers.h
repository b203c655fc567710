#pragma once

#include <memory>
#include <vector>

#include "foundation/services/Singleton.h"
#include "village/hud/parts/CollectionHudPart.h"

namespace engine {
class Template;
}

namespace game {

class CollectionShopButton;
class VEZSaleButton;
struct VEZCampaignData;

// The village's buttons of the player's current sales and campaigns.
class CollectionHudOffers : public CollectionHudPart, public Singleton<CollectionHudOffers> {
 public:
  // Makes those of the sales, in place of those that are there.
  void InitializeSpecialSalesButton();
  // One for each campaign, and no others.
  void ShowOfferButtons(const std::vector<std::shared_ptr<VEZCampaignData>>& campaigns);

  void Fields(engine::Fields& f) override;

  std::vector<engine::Ref<VEZSaleButton>> currentOfferButtons;

 protected:
  void OnCreate() override;
  void OnStart() override;

 private:
  void CreateOfferButton(std::shared_ptr<VEZCampaignData> campaign);

  engine::Ref<CollectionShopButton> m_shopButton;
  std::shared_ptr<engine::Template> m_specialSaleButton, m_offerButton;
  engine::Ref<engine::GameObject> m_buttonsParent;
};

}  // namespace game
