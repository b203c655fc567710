#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/data/DateTime.h"
#include "foundation/services/QzScriptableList.h"

namespace game {

struct SpecialSaleData;

// Names and numbers stand in stored and downloaded data.
enum class VEZCampaignType { Location = 0, Retry = 1, Custom = 2 };
ENGINE_ENUM(VEZCampaignType, Location, Retry, Custom)

// An offer that the remote configuration switches on: for whom, when, and how it comes to the player.
struct VEZCampaignData : BaseData {
  // How its dates are authored. They are UTC.
  static constexpr const char* DATE_FORMAT = "yyyy-MM-dd HH:mm:ss";

  // What a campaign's author starts from: a day from now on.
  static VEZCampaignData ForOneDay();

  // The first moment of all for a text that is no date.
  engine::DateTime StartDate() const;
  engine::DateTime EndDate() const;
  bool ValidateStartDate() const;
  bool ValidateEndDate() const;
  std::string ToString() const;

  void Fields(engine::Fields& f);

  bool isRunning = false;
  int priority = 0;
  std::string campaignName;  // Also the id of its offer.
  VEZCampaignType campaignType = VEZCampaignType::Location;
  std::string startDateString, endDateString;

  // Money, language and level count only with doSegmentation.
  float minMoneySpent = 0, maxMoneySpent = 0;
  bool doSegmentation = false;
  std::string languageSegment;
  int currentLevelMin = 0, currentLevelMax = 0;
  // At least one of them, and none of them. An empty list is no rule.
  std::vector<std::string> wumpleOwned, wumpleNotOwned;
  std::vector<std::string> costumeOwned, costumeNotOwned;

  bool jumpsToFace = false;  // Opens by itself, once.
  bool stayAsAButton = false;
  int durationHours = 0;  // Above 0, it replaces the dates.

  // A type of its own, since a shared pointer among fields would name an asset.
  struct Offer : std::shared_ptr<SpecialSaleData> {
    using shared_ptr::operator=;
  };
  Offer clickAction;
};

// These two serve authoring; the game reads its campaigns from the remote configuration.
struct VEZCampaignList {
  void Fields(engine::Fields& f);

  std::vector<VEZCampaignData> campaigns;
};

class VEZCampaignDatabase : public QzScriptableList<VEZCampaignData> {};

}  // namespace game
