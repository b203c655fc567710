/*
 * Holds the data for one showing of the streak popup: two flags, the button's text, a copy of the
 * event and the icon table. The view reads it through the interface's getters and sends two things
 * back: the progress it has shown, which is saved, and clicks on its button, which are passed on
 * as an event.
 */
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "events/streak/IStreakEventPopupViewModel.h"
#include "events/streak/StreakEventData.h"

namespace game {

class IconDatabase;

// What one opening of the streak's popup shows. It keeps the event that was active when it was made.
class StreakEventPopupViewModel : public BaseViewModel, public IStreakEventPopupViewModel {
 public:
  StreakEventPopupViewModel(bool isFirstTime, bool isCollectionScene,
                            std::shared_ptr<IconDatabase> iconDatabase,
                            std::function<void()> bottomButtonClickAction);

  bool IsFirstTime() const override { return isFirstTime_; }
  void SetIsFirstTime(bool isFirstTime) { isFirstTime_ = isFirstTime; }
  bool IsLoadedFromCollectionScene() const override { return isLoadedFromCollectionScene_; }
  // Changes only the flag: the button's text was chosen in the constructor and stays.
  void SetIsLoadedFromCollectionScene(bool isLoaded) { isLoadedFromCollectionScene_ = isLoaded; }
  std::string TimeRemainingText() const override;
  engine::TimeSpan TimeRemaining() const override;
  const std::string& BottomButtonText() const override { return m_bottomButtonText; }
  int CurrentStreakProgress() const override;
  int UserViewedProgress() const override;
  int MaxStreakCount() const override { return StreakEventData::MaxStreakCount; }
  std::shared_ptr<engine::Sprite> FirstBoosterSprite() const override;
  std::shared_ptr<engine::Sprite> SecondBoosterSprite() const override;
  std::shared_ptr<engine::Sprite> ThirdBoosterSprite() const override;

  void UpdateUserViewedProgress(int progressViewed) override;
  // Runs what was added to BottomButtonClickedEvent; closing the popup is not done here.
  void HandleBottomButtonClick() override { BottomButtonClickedEvent(); }

  engine::Event<> BottomButtonClickedEvent;

 private:
  std::shared_ptr<engine::Sprite> SpriteOf(BoosterTouple StreakEventData::* reward) const;

  bool isFirstTime_, isLoadedFromCollectionScene_;
  std::string m_bottomButtonText;
  // Empty when no event was active. As a copy it doesn't follow a later change of the active
  // event.
  std::optional<StreakEventData> m_streakEventData;
  std::shared_ptr<IconDatabase> m_iconDb;
};

}  // namespace game
