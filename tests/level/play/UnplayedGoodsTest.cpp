#include <random>

#include "foundation/constants/GameConstants.h"
#include "level/play/LevelFlowTest.h"
#include "playerdata/currency/WumpleInventory.h"
#include "rules/boosters/StartBoosters.h"
#include "rules/supers/SuperManager.h"

namespace game {
namespace {

using enum BoosterType;

// A blue shot matches nothing, and the level goes on.
constexpr const char* kLong = R"(super: North, red, 3
shots: 6
queue: b b b b b b b b b
board:
r g y r g y r g y r g
 y r g y r g y r g y
r g y r g y r g y r g
 y r g y r g y r g y
r g y r g y r g y r g
 y r g y r g y r g y
)";

class UnplayedGoodsTest : public LevelFlowTest {
 protected:
  struct Purse {
    int coins = 0;
    std::map<BoosterType, int> boosters;

    bool operator==(const Purse&) const = default;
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
  void BeginLevel(const Purse& purse, std::set<BoosterType> chosen = {}) {
    if (!IsRunning()) StartToPlay();
    GameConstants::ints[GameConstantsKeys::MoreBubblesInGameIsEnabled] = 1;
    Load(kLong, 60);
    Await("LevelInfoPopup");
    Record().hearts = 5;
    Record().usedFreebeeSecondChance = true;
    WumpleInventory::AddCoins(purse.coins - Record().GetCoins() + 100000, CoinEffector::IGNORE);
    WumpleInventory::RemoveCoins(100000, CoinEffector::IGNORE);
    for (const auto& [booster, count] : purse.boosters) Record().boosterInventory.Add(booster, count);
    for (BoosterType booster : chosen) StartBoosters::Set(booster, true);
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

  static constexpr std::pair<const char*, void (UnplayedGoodsTest::*)()> kEnds[] = {
      {"quits", &UnplayedGoodsTest::QuitByMenu},
      {"leaves, and is closed", &UnplayedGoodsTest::LeaveForGood},
      {"crashes", &UnplayedGoodsTest::Crash},
      {"closes the window", &UnplayedGoodsTest::CloseWindow}};
  Purse OwnedAfterRestart() {
    if (IsRunning()) Quit();
    StartToPlay();
    return Owned();
  }
};

TEST_F(UnplayedGoodsTest, ABoosterInTheSlingIsThePlayersHoweverTheLevelEnds) {
  for (const auto& [what, end] : kEnds) {
    SCOPED_TRACE(what);
    BeginLevel({5000, {{RainbowBubble, 2}}});
    ShootOnce();
    Press("Boosters/RainbowBubble");
    VuvavedSaveService::Instance()->Save(true);  // As something else may at any time.
    (this->*end)();
    EXPECT_EQ(OwnedAfterRestart(), (Purse{5000, {{RainbowBubble, 2}}}));

    BeginLevel({5000, {}});
    ShootOnce();
    Buy("Boosters/ColorClear");
    ASSERT_TRUE(Shooter()->IsPaintBucketBoosterActive());
    (this->*end)();
    EXPECT_EQ(OwnedAfterRestart(), (Purse{5000 - 1999, {{ColorClear, 1}}}));
  }
}

TEST_F(UnplayedGoodsTest, WhatOnlyThisLevelHasIsPaidForWithTheFirstShot) {
  for (const auto& [what, end] : kEnds) {
    SCOPED_TRACE(what);
    for (const bool hasShot : {false, true}) {
      BeginLevel({5000, {{MoreBubbles, 1}}}, {MoreBubbles});
      Buy("SuperMeter");
      EXPECT_TRUE(SuperManager::Current()->IsFull());
      Buy("MoreBubbles/Offer");
      Leave();
      Return();
      EXPECT_EQ(Record().GetCoins(), 5000 - 799 - 750);
      if (hasShot) ShootOnce();
      (this->*end)();
      EXPECT_EQ(OwnedAfterRestart(),
                hasShot ? (Purse{5000 - 799 - 750, {}}) : (Purse{5000, {{MoreBubbles, 1}}}));
    }
  }
}

// Whatever the player does, he has what he had and bought, less what he has played.
TEST_F(UnplayedGoodsTest, TheSumIsExactOverRandomLevels) {
  constexpr int kSeed = 35, kLevels = 12;
  std::mt19937 random(kSeed);
  const auto draw = [&](int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); };
  constexpr std::tuple<BoosterType, const char*, int> kShot[] = {
      {RainbowBubble, "Boosters/RainbowBubble", 599},
      {VerticalZap, "Boosters/VerticalZap", 999},
      {HorizontalZap, "Boosters/HorizontalZap", 1499}};
  Purse purse{30000, {{RainbowBubble, 3}, {VerticalZap, 1}, {SuperFill, 4}, {MoreBubbles, 4}}};
  for (int level = 0; level < kLevels; ++level) {
    std::string story;
    std::set<BoosterType> chosen;
    for (BoosterType booster : {SuperFill, MoreBubbles})
      if (purse.boosters.contains(booster) && draw(2)) chosen.insert(booster);
    BeginLevel(purse, chosen);
    int coinsAtStake = 0;
    bool hasShot = false;
    for (int step = draw(6); step > 0; --step) {
      const auto& [booster, button, price] = kShot[draw(3)];
      switch (draw(4)) {
        case 0:
          story += std::string(" takes ") + button;
          if (purse.boosters.contains(booster)) {
            Press(button);
          } else if (!Shooter()->IsBoosterActive(booster)) {
            Buy(button);
            purse.coins -= price;
            purse.boosters[booster] = 1;
          }
          break;
        case 1:
          if (SuperManager::Current()->IsFull()) break;
          story += " fills the meter";
          Buy("SuperMeter");
          coinsAtStake += 799;
          break;
        case 2:
          story += " looks away";
          Leave();
          Return();
          break;
        default:
          story += " shoots";
          for (const auto& [loaded, itsButton, itsPrice] : kShot)
            if (Shooter()->IsBoosterActive(loaded) && --purse.boosters[loaded] == 0)
              purse.boosters.erase(loaded);
          if (!std::exchange(hasShot, true))
            for (BoosterType spent : chosen)
              if (--purse.boosters[spent] == 0) purse.boosters.erase(spent);
          purse.coins -= std::exchange(coinsAtStake, 0);
          ShootOnce();
      }
      if (hasShot) purse.coins -= std::exchange(coinsAtStake, 0);
    }
    const auto& [what, end] = kEnds[draw(4)];
    (this->*end)();
    ASSERT_EQ(OwnedAfterRestart(), purse) << "level " << level << ": the player" << story << " and " << what;
  }
}

}  // namespace
}  // namespace game
