/*
 * Adds the moves of a box game player to any whole-game fixture, working through the buttons of
 * the village rather than the controller. A test sets its stages once the session runs, starts a
 * run and then opens boxes; each step waits for the screen to be ready for the next. Fixed prizes
 * and prices let a test tell from the sums what was rolled and paid.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "content/constants/GameConstants.h"
#include "engine/canvas/Button.h"
#include "events/chooseone/ChooseOneEventController.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "support/GameTest.h"

namespace game {

// A bomb at 100 percent is still spared in the first two rolls of a run, so kBomb has to stand
// third or later to go off.
constexpr ChooseOneEventRollData kSafe{.wumpleDialoge = true}, kBomb{.bombPercentage = 100};
constexpr ChooseOneEventRollData kWenlas{.freeBombRoll = true, .wumpleDialoge = true};

// A player of the box game in the village, for any fixture of the whole game.
template <class Fixture>
class PlaysBoxGame : public Fixture {
 protected:
  using Stages = std::vector<std::vector<ChooseOneEventRollData>>;

  PlaysBoxGame() { this->eventsRun = true; }

  // Before the village is entered.
  static void LeaveOutOtherEvents() {
    for (const char* group : {GameConstantsKeys::MinimapEventGroup, GameConstantsKeys::SeasonalDataGroup,
                              GameConstantsKeys::StreakEventsGroup})
      GameConstants::strings[group] = "Nobody";
  }
  // The game's own event but for these. An ordinary box holds 10 coins; Wenla's, and one after a bomb, 100.
  // Retries cost 200, 400 and 800 coins.
  void SetStages(const Stages& stages) {
    this->Play().WaitUntil("the event", ChooseOneEventManager::GetCurrentEvent);
    // Works on a copy, so the current event stays as it is and the new one keeps the game's own
    // texts and level.
    auto event = std::make_shared<ChooseOneEventData>(*ChooseOneEventManager::GetCurrentEvent());
    event->stages.clear();
    // Only the rare weight is set, with a multiplier of 1. Safe rolls follow it and give 100,
    // while ordinary rolls ignore weights and give the common 10.
    for (const auto& rolls : stages) event->stages.push_back({rolls, {0, 0, 1, 1}, 1, 1, 0});
    event->commonRewardTable.rewards = {{BoosterType::CoinsSingle, 10, ""}};
    event->rareRewardTable.rewards = {{BoosterType::CoinsSingle, 100, ""}};
    event->continueCostList = {{RetryType::Coin, 200}, {RetryType::Coin, 400}, {RetryType::Coin, 800}};
    // An event given during a run waits for its end, so call SetStages before StartRun.
    Run().Init(event);
  }
  static ChooseOneEventController& Run() { return *ChooseOneEventManager::EventController(); }

  // Doesn't wait for a run, so it also suits a start that leads elsewhere, such as to the store.
  void TapStart(const std::string& button = "FreeStart") {
    this->Play().Tap("ChooseOneButton");
    this->Play().Wait(1.5);
    this->Play().Tap(button);
  }
  void StartRun(const std::string& button = "FreeStart") {
    TapStart(button);
    this->Play().WaitUntil("the run", ChooseOneEventManager::IsRunActive);
    this->Play().Wait(0.5);
  }
  void Open(const std::string& box) {
    AwaitBoxes();
    this->Play().Tap(box);
    this->Play().Wait(1);
  }
  void AwaitBoxes() {
    this->Play().WaitUntil("fresh boxes", [&] {
      // The Play() of a template's base is a dependent name, so Get needs the template keyword
      // here.
      return this->Play().Find("Box0").template Get<engine::Button>()->IsInteractable();
    });
    this->Play().Wait(0.4);
  }
  // The roll is made before a box is picked, so taking the same box each time changes nothing.
  void Win(int boxes) {
    for (int i = 0; i < boxes; ++i) Open("Box1");
  }
};

}  // namespace game
