/*
 * A fixture for checking what a player owns after a level that was not finished. BeginLevel brings
 * the record to a known purse, saves it and starts the level; the test then shoots, presses or
 * buys, and ends the level through one of the members in kEnds. OwnedAfterRestart comes last,
 * because it closes the game if need be and reads the purse from a fresh start.
 */
#pragma once

#include <map>
#include <set>

#include "content/constants/GameConstants.h"
#include "level/play/LevelFlowTest.h"
#include "playerdata/currency/WumpleInventory.h"
#include "rules/boosters/StartBoosters.h"

namespace game {

// Plays levels with boosters, and ends them in every way.
class UnplayedGoodsTest : public LevelFlowTest {
 protected:
  using enum BoosterType;

  // A blue shot matches nothing, and the level goes on.
  static constexpr const char* kLong = R"(super: North, red, 3
shots: 4
queue: b b b b b b b b b
board:
r g y r g y r g y r g
 y r g y r g y r g y
r g y r g y r g y r g
 y r g y r g y r g y
r g y r g y r g y r g
 y r g y r g y r g y
)";

  struct Purse {
    int coins = 0;
    std::map<BoosterType, int> boosters;

    bool operator==(const Purse&) const = default;
    // GoogleTest finds this by its name and prints both purses with it when a comparison fails.
    friend void PrintTo(const Purse& purse, std::ostream* out) {
      *out << purse.coins << " coins";
      for (const auto& [booster, count] : purse.boosters)
        *out << ", " << count << " " << engine::EnumName(booster);
    }
  };
  static Purse Owned() {
    Purse purse{Record().GetCoins(), {}};
    for (const auto& [booster, count] : Record().boosterInventory.items)
      if (count) purse.boosters[booster] = count;
    return purse;
  }

  // With all boosters unlocked, and whatever the player has in his purse.
  void BeginLevel(const Purse& purse, std::set<BoosterType> chosen = {}, int lives = 5) {
    if (!IsRunning()) StartToPlay();
    GameConstants::ints[GameConstantsKeys::MoreBubblesInGameIsEnabled] = 1;
    Load(kLong, 60);
    Await("LevelInfoPopup");
    Record().hearts = lives;
    Record().extraHearts = 0;
    Record().heartReplenishStartTime = Now();
    Record().usedFreebeeSecondChance = true;
    AllowVideos();
    Record().lastLevelCompleted = 12;  // There are no ads between levels yet.
    Record().rvViewsToday = 0;
    // The extra 100000 keeps the added amount positive when the record holds more than the purse.
    // With 3001 coins and a purse of 0, 96999 are added and 100000 removed, which leaves 0.
    WumpleInventory::AddCoins(purse.coins - Record().GetCoins() + 100000, CoinEffector::IGNORE);
    WumpleInventory::RemoveCoins(100000, CoinEffector::IGNORE);
    for (const auto& [booster, count] : purse.boosters) Record().boosterInventory.Add(booster, count);
    for (BoosterType booster : chosen) StartBoosters::Set(booster, true);
    // Saved before the first shot, so that an ending by Kill has this state to come back to.
    VuvavedSaveService::Instance()->Save(false);
    Play().Tap("Play");
    AwaitTurn();
  }
  void Press(const std::string& button) {
    Play().Tap(button);
    Play().Wait(1);
  }
  // The player has none of it left.
  void Buy(const std::string& button) {
    Press(button);
    Press("BuyRow/Buy");
    AwaitTurn();
  }
  void ShootOnce() {
    Shoot();
    AwaitTurn();
  }

  void QuitByMenu() {
    // Asked before quitting, because the answer decides which popups follow: the warning and the
    // lose popup come up only once a shot was played.
    const bool costsALife = engine::FindFirst<VuvavedActualGame>()->HasShot();
    Play().Tap("Pause");
    Answer("PausePopup", "Quit");
    if (costsALife) {
      Answer("LoseHeartWarningPopup", "Quit");
      Answer("VuvavedLosePopup", "CloseButton");
    }
    AwaitScene("Collection");
  }
  void LeaveForGood() {
    Leave();
    Kill();
  }
  void Crash() { Kill(); }
  void CloseWindow() { Quit(); }

  // Must stand below the four methods, as an initializer inside the class can only name members
  // already declared. Tests call an entry with (this->*end)().
  static constexpr std::pair<const char*, void (UnplayedGoodsTest::*)()> kEnds[] = {
      {"quits", &UnplayedGoodsTest::QuitByMenu},
      {"leaves, and is closed", &UnplayedGoodsTest::LeaveForGood},
      {"crashes", &UnplayedGoodsTest::Crash},
      {"closes the window", &UnplayedGoodsTest::CloseWindow}};
  Purse OwnedAfterRestart() {
    // After QuitByMenu the game is still running and has to be closed first; after the other
    // endings it may already be gone.
    if (IsRunning()) Quit();
    StartToPlay();
    return Owned();
  }
};

}  // namespace game
