#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/objects/Component.h"
#include "events/seasonal/ActiveSeasonalEvent.h"
#include "foundation/services/Singleton.h"
#include "ui/texts/CountdownColors.h"

namespace engine {
class Animator;
class Button;
class Text;
}  // namespace engine

namespace game {

class IconDatabase;
class ImageFillMeter;
class SeasonalEventPayToWinPopup;

// The village's button for the seasonal event, with its meter and its time. It runs all the event's popups,
// takes the payment and hands over the reward. Its own object stays on; only what is seen of it goes.
class SeasonalEventHUD : public engine::Component, public Singleton<SeasonalEventHUD> {
 public:
  using Callback = std::function<void()>;

  // Each calls back once, when the player has seen what it had to show; at once where that is nothing.
  //
  // Shows the button, and introduces an event that is new.
  static void Initialize(Callback done);
  // Tells of a goal that was missed, and begins the next.
  static void CheckEvent(Callback done);
  // Pays a goal that is reached.
  void OpenRewardSequencePopup(Callback closeCallback);

  // Its button, with the progress that the player has seen.
  void ShowIfRunning();
  // With what has come since. False when there is no event to show.
  bool Refresh();

  void OnClick();
  // A faint tremble of one second.
  void StartVibrating();

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;

 private:
  using Flow = engine::Routine (SeasonalEventHUD::*)();

  void ShowClock();
  void ShowTimeLeft();
  void GrowToExist();
  engine::Routine Shake();

  // One flow at a time: each waits for the one before, and looks anew at what is left to do.
  engine::Routine Run(Flow flow, Callback done);
  engine::Routine Introduce();
  engine::Routine Open();
  engine::Routine ShowReward();
  engine::Routine TellIfMissed();

  void NoteSeen();
  engine::Routine PopSeasonalEventPopup();
  engine::Routine PopPayToWinPopup();
  bool OnPayToWinClicked(const SeasonalEventPayToWinPopup& offer);
  void BeginNext();

  engine::Ref<engine::GameObject> m_visualElements, m_timerBar, m_completeText;
  engine::Ref<engine::Button> m_button;
  engine::Ref<engine::Text> m_timerText;
  CountdownColors timerColors_;
  engine::Ref<ImageFillMeter> m_progressMeter;
  engine::Ref<engine::Animator> m_GlowAndBurstAnim;
  std::shared_ptr<IconDatabase> m_iconDatabase;

  std::optional<ActiveSeasonalEvent> m_activeSeasonalEvent;  // While the button is shown.
  bool completed = false;
  bool isRunning_ = false;
  std::optional<engine::TimeSpan> shownTime_;
};

}  // namespace game
