#pragma once

#include <string>

#include "village/hud/parts/CollectionHudPart.h"

namespace game {

// The village's ways into events and challenges.
class CollectionHudEvents : public CollectionHudPart {
 public:
  void OpenEventsCalendar();
  void HandleAllLevelsCompletedButtonPressed();
  void CheckDailyGift();
  // The events that the column has no room for, or else the calendar.
  void OpenEventWall();
  void OpenDailyGiftPopUp();
  void CheckChooseOneEvent();
  void OpenChooseOneRulePopUp();
  void OpenChooseOneEventPopUp();
  // Takes part in all that runs, and has a button for it, introduced or not. Popups wait for the village's
  // graph.
  void ShowWhatRuns();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void Subscribe(bool on) override;
  void OnStart() override;

 private:
  using Self = CollectionHudEvents;

  engine::Routine OpenChooseOneRules();
  void OnMinimapClicked();
  void OnLevelEventClicked();
  void OnAreaChallengeClicked();
  void OnTeamBattleClicked();
  void HandleOpenBrunkoChallenge();

  engine::Ref<engine::GameObject> m_buttonFizzoEvent, m_buttonDailyGift;
};

}  // namespace game
