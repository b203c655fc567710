#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "events/streak/StreakEventData.h"
#include "ui/views/IViewModel.h"

namespace engine {
struct Sprite;
}

namespace game {

class IconDatabase;

// What one opening of the streak's popup shows. It keeps the event that was active when it was made.
class StreakEventPopupViewModel : public BaseViewModel {
 public:
  StreakEventPopupViewModel(bool isFirstTime, bool isCollectionScene,
                            std::shared_ptr<IconDatabase> iconDatabase,
                            std::function<void()> bottomButtonClickAction);

  std::string TimeRemainingText() const;
  engine::TimeSpan TimeRemaining() const;
  const std::string& BottomButtonText() const { return m_bottomButtonText; }
  int CurrentStreakProgress() const;
  int UserViewedProgress() const;
  int MaxStreakCount() const { return StreakEventData::MaxStreakCount; }
  // Null without an event.
  std::shared_ptr<engine::Sprite> FirstBoosterSprite() const;
  std::shared_ptr<engine::Sprite> SecondBoosterSprite() const;
  std::shared_ptr<engine::Sprite> ThirdBoosterSprite() const;

  void UpdateUserViewedProgress(int progressViewed);
  void HandleBottomButtonClick() { BottomButtonClickedEvent(); }

  engine::Event<> BottomButtonClickedEvent;
  bool IsFirstTime;
  bool IsLoadedFromCollectionScene;

 private:
  std::shared_ptr<engine::Sprite> SpriteOf(BoosterTouple StreakEventData::* reward) const;

  std::string m_bottomButtonText;
  std::optional<StreakEventData> m_streakEventData;
  std::shared_ptr<IconDatabase> m_iconDb;
};

}  // namespace game
