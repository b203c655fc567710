#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"
#include "store/campaigns/VEZCampaignData.h"

namespace game {

// The sales that the remote configuration switches on. Of each type one at most is on offer; the device
// remembers which were shown and bought, and when they run out. The first manager stays for the whole run.
class VEZCampaignManager : public engine::Component, public Singleton<VEZCampaignManager> {
 public:
  using Campaign = std::shared_ptr<VEZCampaignData>;

  // What is remembered of a campaign.
  struct VEZCampaignInfo {
    void Fields(engine::Fields& f);

    std::string offerName;
    engine::DateTime lastTimeSeen;
    engine::DateTime expirationTime;
    bool isActive = false;
    bool wasShown = false;
    bool wasBought = false;
    VEZCampaignType type = VEZCampaignType::Location;
  };

  // The village draws its buttons anew: of these campaigns, and of the sales in the player's record.
  static inline engine::Event<const std::vector<Campaign>&> OffersChanged;

  // A list of campaigns. Any other text is logged and leaves those that are there.
  void LoadCampaignsFromJson(const std::string& json);

  // Whether it is meant for this player, now.
  static bool CheckIfValid(const VEZCampaignData& campaign);
  // Chooses the offer of each type.
  void CheckAndCreateCampaignInfos();
  // Brings the chosen ones into the village and the player's record.
  void ShowOffers();
  // The same, and opens the one that asks for it.
  void EnableOffersInGame();
  // Opens its popup, with which it counts as shown.
  void CreateOfferLayoutAndOpen(const Campaign& campaign);

  // Null without one. Good until the next call of the manager.
  const VEZCampaignInfo* GetInfoForCampaign(const VEZCampaignData& campaign) const;
  // Null while that type has none.
  const Campaign& CurrentOffer(VEZCampaignType type) const;

  void MarkCampaignAsShown(const std::string& campaignName);
  void MarkCampaignAsBought(const std::string& campaignName);
  void OfferEndedWithoutBuying(const std::string& campaignName);

  // Running or not.
  std::vector<Campaign> downloadedCampaigns;

 protected:
  void OnCreate() override;
  void OnPause(bool isPaused) override;
  void OnQuit() override { SaveInfos(); }

 private:
  // Null without one that the player may have.
  Campaign FindBest(VEZCampaignType type) const;
  VEZCampaignInfo* FindInfo(const std::string& campaignName);
  bool WasBought(const VEZCampaignData& campaign) const;
  void CreateCampaignInfo(const Campaign& campaign);
  void EndOffer(std::string campaignName, bool wasBought);
  void ResetOffersUI(const std::string& campaignName);
  void LoadInfosFromPlayerPrefs();
  void SaveInfos() const;

  Campaign currentOffers_[3];  // By type.
  std::vector<VEZCampaignInfo> campaignInfos;
};

}  // namespace game
