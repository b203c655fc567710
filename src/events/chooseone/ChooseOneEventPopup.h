#pragma once

#include <memory>
#include <string>

#include "ui/popups/ClosePopup.h"

namespace engine {
class AudioClip;
}  // namespace engine

namespace game {

class ChooseOneEvenCounterController;
class ChooseOneEventBoxesController;
class ChooseOneEventButtonsController;
class ChooseOneEventCharactersController;
class ChooseOneEventController;
class ChooseOneEventRewardsController;

// Where a run of the box game is played. It starts one when it has opened, and closes itself when that is
// over; five controllers take each step for their part of the screen.
//
// Another popup that comes in front, such as the store, switches this one off, and with it all its routines
// and animators. The run waits, and goes on when the popup is back.
class ChooseOneEventPopup : public ClosePopup {
 public:
  // A retry costs more than the player has.
  static inline engine::Event<> OnOpenShopClicked;

  void OpenBox(int boxIndex);
  // Asks whether the player really wants to stop.
  void GiveUpButton();
  void ContinuePlayingButton();
  void ClaimRewardsButton();
  void RetryButton();
  void WatchVideoRetry();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnIntroStart() override;
  void OnIntroEnd() override;
  void OnCloseClicked() override;
  void OnCreate() override;
  void OnDestroy() override { EndRun(); }

 private:
  // What the run waits for.
  enum class Step { NoRun, Pick, Retry, Reward, NextRoll, FreshBoxes };

  void StartEvent();
  void InitControllers();
  void Restore();
  // The steps from a won box to the next pick that are still to be taken.
  engine::Routine NextStepCoroutine();
  void NextStep();
  void RetryRoll(bool addRetry);
  void HandleRewardedVideoWatched(bool success);
  void EndRun();
  void OnSceneLeft(const std::string&) { EndRun(); }
  bool IsOpeningBox() const { return step_ >= Step::Reward; }

  engine::Ref<ChooseOneEventBoxesController> boxesController;
  engine::Ref<ChooseOneEvenCounterController> counterController;
  engine::Ref<ChooseOneEventCharactersController> charactersController;
  engine::Ref<ChooseOneEventButtonsController> buttonsController;
  engine::Ref<ChooseOneEventRewardsController> rewardsController;

  float rewardTime = 1, characterChangeTime = 1, resetBoxTime = 1;  // One after the other.
  float characterTextTime = 1;
  std::shared_ptr<engine::AudioClip> m_musicClip, m_menuMusicClip;

  engine::Ref<ChooseOneEventController> _eventController;
  Step step_ = Step::NoRun;
  bool isAskingToStop_ = false;
  bool watchingVideo = false;
  int lastIndexOpened = 0;
  int openBoxes = 0;  // Won boxes that led to another roll.
};

}  // namespace game
