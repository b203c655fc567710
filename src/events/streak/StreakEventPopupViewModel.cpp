/*
 * Answers what the streak popup shows from two sources. The event is fetched once, in the
 * constructor, and rewards and time come from that copy, while progress is read from the player's
 * record at each call, so the record must exist by then. Without an event the time left is zero
 * and the sprites are null; the view then treats the event as over and leaves its images alone.
 */
#include "events/streak/StreakEventPopupViewModel.h"

#include <algorithm>

#include "content/tables/IconDatabase.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

StreakEventPopupViewModel::StreakEventPopupViewModel(bool isFirstTime, bool isCollectionScene,
                                                     std::shared_ptr<IconDatabase> iconDatabase,
                                                     std::function<void()> bottomButtonClickAction)
    : isFirstTime_(isFirstTime),
      isLoadedFromCollectionScene_(isCollectionScene),
      m_bottomButtonText(Localization::GetText(isCollectionScene ? "Play" : "Continue")),
      m_streakEventData(StreakEventsManager::GetActiveEvent()),
      m_iconDb(std::move(iconDatabase)) {
  // An empty action isn't added, as calling an empty std::function throws.
  if (bottomButtonClickAction) BottomButtonClickedEvent.Add(std::move(bottomButtonClickAction));
}

std::string StreakEventPopupViewModel::TimeRemainingText() const {
  return m_streakEventData ? m_streakEventData->TimeRemainingText() : ToClockString({});
}

// Turns no event, an event that is over and an unknown server time alike into zero.
engine::TimeSpan StreakEventPopupViewModel::TimeRemaining() const {
  return m_streakEventData ? m_streakEventData->TimeRemaining().value_or(engine::TimeSpan())
                           : engine::TimeSpan();
}

int StreakEventPopupViewModel::CurrentStreakProgress() const {
  return VuvavedSaveService::Record()->currentStreakProgress;
}

// Seen 3 and now 0 gives 0, so the meter starts empty; seen 1 and now 3 gives 1, and the meter
// fills from there.
int StreakEventPopupViewModel::UserViewedProgress() const {
  // A level that was left for good takes the streak, but not what the player has seen of it.
  return std::clamp(VuvavedSaveService::Record()->userViewedStreakProgress, 0, CurrentStreakProgress());
}

void StreakEventPopupViewModel::UpdateUserViewedProgress(int progressViewed) {
  VuvavedSaveService::Record()->userViewedStreakProgress = progressViewed;
  VuvavedSaveService::Instance()->Save(false);
}

std::shared_ptr<engine::Sprite> StreakEventPopupViewModel::FirstBoosterSprite() const {
  return SpriteOf(&StreakEventData::m_firstStreakReward);
}

std::shared_ptr<engine::Sprite> StreakEventPopupViewModel::SecondBoosterSprite() const {
  return SpriteOf(&StreakEventData::m_secondStreakReward);
}

std::shared_ptr<engine::Sprite> StreakEventPopupViewModel::ThirdBoosterSprite() const {
  return SpriteOf(&StreakEventData::m_thirdStreakReward);
}

// Takes a pointer to member so that the three getters share one check for a missing event or icon
// table.
std::shared_ptr<engine::Sprite> StreakEventPopupViewModel::SpriteOf(
    BoosterTouple StreakEventData::* reward) const {
  return m_streakEventData && m_iconDb ? m_iconDb->GetIcon((*m_streakEventData.*reward).booster) : nullptr;
}

}  // namespace game
