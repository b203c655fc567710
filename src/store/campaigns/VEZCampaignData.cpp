/*
 * Reads and writes campaigns by field name and turns their date texts into UTC moments. The texts
 * are the only stored form of the dates and are parsed anew at each call, so a changed text takes
 * effect at once.
 */
#include "store/campaigns/VEZCampaignData.h"

#include "content/records/SpecialSaleData.h"
#include "engine/base/Fields.h"

// Has to stand before VEZCampaignData::Fields, whose clickAction entry needs this specialization.
template <>
struct engine::FieldType<game::VEZCampaignData::Offer> {
  static void Read(game::VEZCampaignData::Offer& offer, const Json& from, FieldReader& reader) {
    if (from.IsNull()) return offer.reset();
    // A new object for each read, so campaigns that share the earlier offer through a copy don't
    // change with it.
    offer = std::make_shared<game::SpecialSaleData>();
    ReadFields(*offer, from, reader);
  }
  static Json Write(const game::VEZCampaignData::Offer& offer) {
    return offer ? WriteFields(*offer) : Json();
  }
};

namespace game {
namespace {

using engine::DateTime;

std::optional<DateTime> ParseDate(const std::string& text) {
  return DateTime::Parse(text, engine::Zone::Utc);
}

}  // namespace

VEZCampaignData VEZCampaignData::ForOneDay() {
  const DateTime now = DateTime::UtcNow();
  VEZCampaignData campaign;
  campaign.startDateString = now.Format(DATE_FORMAT);
  campaign.endDateString = (now + engine::TimeSpan::FromDays(1)).Format(DATE_FORMAT);
  return campaign;
}

DateTime VEZCampaignData::StartDate() const {
  return ParseDate(startDateString).value_or(DateTime());
}

DateTime VEZCampaignData::EndDate() const {
  // An unreadable end counts as long past, so CheckIfValid turns the campaign down unless
  // durationHours is above 0. An unreadable start, by contrast, holds nothing back.
  return ParseDate(endDateString).value_or(DateTime());
}

bool VEZCampaignData::ValidateStartDate() const {
  // Tells an unreadable text from a real date, which the fallback value of StartDate can't.
  return ParseDate(startDateString).has_value();
}

bool VEZCampaignData::ValidateEndDate() const {
  return ParseDate(endDateString).has_value();
}

std::string VEZCampaignData::ToString() const {
  return campaignName.empty() ? "Unnamed Campaign" : campaignName;
}

void VEZCampaignData::Fields(engine::Fields& f) {
  BaseData::Fields(f);
  f("isRunning", isRunning);
  f("priority", priority);
  f("campaignName", campaignName);
  f("campaignType", campaignType);
  f("startDateString", startDateString);
  f("endDateString", endDateString);
  f("minMoneySpent", minMoneySpent);
  f("maxMoneySpent", maxMoneySpent);
  f("doSegmentation", doSegmentation);
  f("languageSegment", languageSegment);
  f("currentLevelMin", currentLevelMin);
  f("currentLevelMax", currentLevelMax);
  f("wumpleOwned", wumpleOwned);
  f("wumpleNotOwned", wumpleNotOwned);
  f("costumeOwned", costumeOwned);
  f("costumeNotOwned", costumeNotOwned);
  f("jumpsToFace", jumpsToFace);
  f("stayAsAButton", stayAsAButton);
  f("durationHours", durationHours);
  f("clickAction", clickAction);
}

void VEZCampaignList::Fields(engine::Fields& f) {
  f("campaigns", campaigns);
}

}  // namespace game
