#pragma once

#include <memory>
#include <string>

#include "engine/data/DateTime.h"
#include "ui/views/IViewModel.h"

namespace engine {
struct Sprite;
}

namespace game {

// What one opening of the streak's popup shows.
class IStreakEventPopupViewModel : public virtual IViewModel {
 public:
  // An event that is new to the player.
  virtual bool IsFirstTime() const = 0;
  // From the village, where the button starts a level; else from a won level, which it goes on with.
  virtual bool IsLoadedFromCollectionScene() const = 0;
  virtual std::string TimeRemainingText() const = 0;
  virtual const std::string& BottomButtonText() const = 0;
  virtual int CurrentStreakProgress() const = 0;
  // What the player saw last.
  virtual int UserViewedProgress() const = 0;
  virtual int MaxStreakCount() const = 0;
  virtual engine::TimeSpan TimeRemaining() const = 0;
  virtual void UpdateUserViewedProgress(int progressViewed) = 0;
  virtual void HandleBottomButtonClick() = 0;
  // Null without an event.
  virtual std::shared_ptr<engine::Sprite> FirstBoosterSprite() const = 0;
  virtual std::shared_ptr<engine::Sprite> SecondBoosterSprite() const = 0;
  virtual std::shared_ptr<engine::Sprite> ThirdBoosterSprite() const = 0;
};

}  // namespace game
