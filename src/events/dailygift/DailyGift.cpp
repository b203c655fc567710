/*
 * Opens the daily gifts once enough hours have passed since the install and enough levels are
 * completed, with both limits read from resources.
 */
#include "events/dailygift/DailyGift.h"

#include "foundation/services/ServerTime.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/publisher/VEZManager.h"

namespace game {
namespace {

// Both settings are resources with one attribute of their own name.
int Setting(const std::string& name, int withoutResource, int withoutAttribute) {
  const auto resource = VEZManager::Instance().SDK.ResourceManager.FindResource(name);
  return resource ? resource->GetAttribute<int>(name, withoutAttribute) : withoutResource;
}

}  // namespace

bool AreDailyGiftsOpen() {
  const VuvavedPlayerData& record = *VuvavedSaveService::Record();
  const auto wait = engine::TimeSpan::FromHours(Setting("DAILY_REWARD_HOURS_ACTIVATE", 24, 24));
  // Without the resource the limit is 8, so an index of 6 is enough; a resource that lacks the
  // attribute asks for 12.
  return record.timeOfInstall.ToUtc() + wait <= ServerTime::Now() &&
         record.highestLevelCompletedIndex + 2 >= Setting("DAILY_REWARD_LEVEL", 8, 14);
}

}  // namespace game
