#include "store/campaigns/VEZCampaignManager.h"

#include "engine/base/Log.h"

namespace game {

ENGINE_COMPONENT(VEZCampaignManager);

void VEZCampaignManager::LoadCampaignsFromJson(const std::string& json) {
  try {
    engine::Json campaigns = engine::Json::Parse(json);
    if (!campaigns.IsArray()) throw std::runtime_error("It is no list");
    downloadedCampaigns = std::move(campaigns);
  } catch (const std::exception& error) {
    engine::Log::Error(std::string("❌ Failed to load campaigns JSON: ") + error.what());
  }
}

}  // namespace game
