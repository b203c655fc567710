#pragma once

#include <string>

#include "engine/base/Json.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

// The sales that the remote configuration switches on. The first one stays for the whole run.
class VEZCampaignManager : public engine::Component, public Singleton<VEZCampaignManager> {
 public:
  // A list of campaigns. Any other text is logged and leaves those that are there.
  void LoadCampaignsFromJson(const std::string& json);

  engine::Json downloadedCampaigns;

 protected:
  void OnCreate() override { BecomeInstance(); }
};

}  // namespace game
