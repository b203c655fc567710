/*
 * Plays twelve levels by seeded random choices while keeping its own tally of coins, boosters and
 * lives, and compares that tally after each level with what the game holds. PlayALevel loops on
 * place_: a handler acts on the game, changes the tally to match and sets the next place, until
 * the player is home. Payments that only the next shot makes final wait in coinsAtStake_ and
 * moreShots_, since EndTheGame can break in on any pass. Boosters carry over from one level to the
 * next, while coins and lives are set afresh.
 */
#include <random>

#include "BubbleShooterFramework/data/LevelFileWriter.h"
#include "engine/resources/Asset.h"
#include "level/play/UnplayedGoodsTest.h"
#include "rules/supers/SuperManager.h"

namespace game {
namespace {

// Plays levels without a plan, and keeps the books of what the player must have.
class RandomLevelsTest : public UnplayedGoodsTest {
 protected:
  // A level that is played again comes from the game's own.
  RandomLevelsTest() {
    // Any name such as level_12 gets the same kLong level, whatever its number; false leaves other
    // names to be found elsewhere.
    engine::AddResources("LevelData", [](std::string_view path, std::string& bytes) {
      if (!path.starts_with("level_") || path.ends_with(".txt")) return false;
      const engine::Bytes made = LevelFileOf(*Read(kLong));
      bytes.assign(made.begin(), made.end());
      return true;
    });
  }

  void PlayALevel() {
    story_.clear();
    chosen_.clear();
    for (BoosterType booster : {SuperFill, MoreBubbles})
      if (Owns(booster) && Draw(2)) chosen_.insert(booster);
    // Only who has few coins is offered a video for more shots.
    purse_.coins = Draw(3) ? 30000 : 900;
    lives_ = 1 + Draw(3);
    BeginLevel(purse_, chosen_, lives_);
    BeginAttempt();
    while (place_ != Place::Home) {
      if (Draw(14) == 0) {
        EndTheGame();
      } else if (place_ == Place::Turn) {
        TakeTurn();
      } else if (place_ == Place::SecondChance) {
        AnswerSecondChance();
      } else if (place_ == Place::Lost) {
        AnswerLoss();
      } else {
        Tell("collects");
        Await("MissionTallyPopup");
        // What the tally offers depends on whether the village's files have been downloaded.
        Play().Tap(Play().IsShown("Collect") ? "Collect" : "Village");
        AwaitScene("Collection");
        place_ = Place::Home;
      }
    }
  }

  Purse purse_{0, {{RainbowBubble, 3}, {VerticalZap, 1}, {SuperFill, 4}, {MoreBubbles, 4}}};
  int lives_ = 0;
  std::string story_;

 private:
  enum class Place { Turn, SecondChance, Lost, Won, Home };
  static constexpr std::tuple<BoosterType, const char*, int> kInLevel[] = {
      {RainbowBubble, "Boosters/RainbowBubble", 599},
      {VerticalZap, "Boosters/VerticalZap", 999},
      {HorizontalZap, "Boosters/HorizontalZap", 1499}};
  static constexpr int kFillPrice = 799, kLivesPrice = 1100;

  int Draw(int count) { return static_cast<int>(random_() % static_cast<unsigned>(count)); }
  void Tell(const std::string& what) { story_ += ", " + what; }
  bool Owns(BoosterType booster) const { return purse_.boosters.contains(booster); }
  void Spend(BoosterType booster) {
    // Owns asks only whether an entry exists, so one that reaches zero has to go. Call this only
    // for a booster that is owned.
    if (--purse_.boosters[booster] == 0) purse_.boosters.erase(booster);
  }

  void BeginAttempt() {
    AwaitTurn();
    place_ = Place::Turn;
    hasShot_ = false;
    continues_ = coinsAtStake_ = 0;
  }
  void AwaitNextChoice() {
    const auto isOpen = [&](const char* popup) { return Play().IsShown(std::string(popup) + "(Clone)"); };
    Play().WaitUntil(
        "the turn's end",
        [&] {
          return Shooter()->InputEnabled() || isOpen("SecondChancePopup") || isOpen("MissionTallyPopup");
        },
        60);
    Play().Wait(1);
    // The popups are asked again after the pause and come before Turn, so input that was enabled
    // only briefly does not hide one.
    place_ = isOpen("SecondChancePopup")   ? Place::SecondChance
             : isOpen("MissionTallyPopup") ? Place::Won
                                           : Place::Turn;
  }

  // --- while he aims ---

  void TakeTurn() {
    const int move = Draw(8);
    if (move == 0) return TakeABooster();
    // Coins at stake are still counted in purse_. With 900 coins and one fill pending, 900 - 799
    // leaves 101, too little for another.
    if (move == 1 && !SuperManager::Current()->IsFull() && purse_.coins - coinsAtStake_ >= kFillPrice) {
      Tell("fills the meter");
      Buy("SuperMeter");
      coinsAtStake_ += kFillPrice;
    } else if (move == 2) {
      Tell("looks away");
      Leave();
      Return();
    } else {
      ShootAndCount();
    }
  }
  void TakeABooster() {
    const auto& [booster, button, price] = kInLevel[Draw(3)];
    if (Owns(booster)) {
      Tell("takes a booster, or puts it back");
      Press(button);
    } else if (purse_.coins - coinsAtStake_ >= price) {
      Tell("buys a booster");
      Buy(button);
      // Unlike a fill, a booster outlasts the attempt, so its price is final at once. Owns was
      // false, so the new count is 1.
      purse_.coins -= price;
      purse_.boosters[booster] = 1;
    }
  }
  void ShootAndCount() {
    Tell("shoots");
    // Asked before the shot, while the sling is still loaded. A booster that was put back is thus
    // not charged.
    if (const BoosterType loaded = Shooter()->BoosterInSling(); loaded != BoosterType::None) Spend(loaded);
    // Boosters chosen before the level are charged by the first shot of an attempt; leaving before
    // it costs none of them.
    if (!std::exchange(hasShot_, true))
      for (BoosterType spent : chosen_) Spend(spent);
    purse_.coins -= std::exchange(coinsAtStake_, 0);
    moreShots_ = {};
    Shoot();
    // Input may still be enabled just after the tap, and AwaitNextChoice would then take the old
    // turn for the next one.
    Play().Frames(2);
    AwaitNextChoice();
  }

  // --- once the last shot is spent ---

  void AnswerSecondChance() {
    constexpr int kPrices[] = {1000, 1500, 2000, 2500};
    // From the fourth continue on, the price stays at 2500. With continues_ at 2 the player pays
    // 2000 and gets a RainbowBubble and a VerticalZap. A video does not raise the step.
    const int step = std::min(continues_, 3);
    Await("SecondChancePopup");
    if (Play().IsShown("Watch") && Draw(2)) {
      Tell("plays on for a video");
      Play().Tap("Watch");
    } else if (purse_.coins >= kPrices[step] && Draw(3)) {
      Tell("plays on for coins");
      Play().Tap("Buy");
      moreShots_ = {kPrices[step], {}};
      if (step > 0) moreShots_.boosters[RainbowBubble] = 1;
      if (step > 1) moreShots_.boosters[step == 2 ? VerticalZap : HorizontalZap] = 1;
      purse_.coins -= moreShots_.coins;
      for (const auto& [booster, count] : moreShots_.boosters) purse_.boosters[booster] += count;
      ++continues_;
    } else {
      Tell("gives up");
      Play().Tap("CloseButton");
      // The life goes here, so EndTheGame takes none for a level already lost.
      --lives_;
      return BeginLoss();
    }
    AwaitTurn();
    place_ = Place::Turn;
  }
  void BeginLoss() {
    Await("VuvavedLosePopup");
    chosen_.clear();
    wonByVideo_ = None;
    place_ = Place::Lost;
  }

  // --- after a loss ---

  void AnswerLoss() {
    const int choice = Draw(4);
    if (choice == 0 && Play().IsShown("RewardedVideoAttachment")) return WatchForABooster();
    if (choice == 1) return ChooseABooster();
    if (choice == 2 && wonByVideo_ == None) {
      Tell("goes home");
      Play().Tap("CloseButton");
      AwaitScene("Collection");
      place_ = Place::Home;
      return;
    }
    Tell("plays again");
    Play().Tap("Play");
    // Without a life the player is back at the lose popup, and place_ stays Lost for another
    // answer.
    if (lives_ == 0 && !GetALife()) return Await("VuvavedLosePopup");
    // The old shooter could otherwise pass for the new one in AwaitTurn.
    Play().WaitUntil("the old level's end", [] { return !Shooter(); });
    BeginAttempt();
    // It is a gift for this attempt alone.
    if (wonByVideo_ != None) Spend(wonByVideo_);
    // It may have been chosen before it was won. Left in the set, it would be charged a second
    // time by the first shot.
    chosen_.erase(wonByVideo_);
  }
  void WatchForABooster() {
    Tell("watches a video for a booster");
    // The game picks the prize, so it is found by comparing the counts before and after.
    const auto before = Owned().boosters;
    Play().Tap("RewardedVideoAttachment");
    Answer("PurchaseSuccessPopup", "Take");
    Await("VuvavedLosePopup");
    for (const auto& [booster, count] : Owned().boosters)
      if (!before.contains(booster) || count > before.at(booster)) wonByVideo_ = booster;
    ++purse_.boosters[wonByVideo_];
  }
  void ChooseABooster() {
    const BoosterType booster = Draw(2) ? SuperFill : MoreBubbles;
    // A second press could undo the choice, so one already made is left alone.
    if (!Owns(booster) || booster == wonByVideo_ || !chosen_.insert(booster).second) return;
    Tell("chooses a booster");
    Press("Boosters/" + engine::EnumName(booster));
  }
  bool GetALife() {
    Await("NoHeartsPopup");
    if (Play().IsShown("RewardedVideoAttachment") && Draw(2)) {
      Tell("watches a video for a life");
      Play().Tap("RewardedVideoAttachment");
      lives_ = 1;
    } else if (purse_.coins >= kLivesPrice) {
      Tell("buys lives");
      Play().Tap("Buy");
      purse_.coins -= kLivesPrice;
      lives_ = 5;
    } else {
      Tell("has no life");
      Play().Tap("CloseButton");
    }
    return lives_ > 0;
  }

  // --- at any time ---

  void EndTheGame() {
    const bool isDecided = place_ == Place::Lost || place_ == Place::Won;
    // The first of kEnds is used only during a turn; elsewhere the draw gives 1 to 3.
    const int way = place_ == Place::Turn ? Draw(4) : 1 + Draw(3);
    const auto& [what, end] = kEnds[way];
    Tell(what);
    (this->*end)();
    // An attempt costs a life once a shot is fired, unless it was already won or lost, or the game
    // crashed.
    if (hasShot_ && !isDecided && end != &RandomLevelsTest::Crash) --lives_;
    // A continue without a shot after it is undone: its coins return and its boosters go. Coins at
    // stake were not yet deducted, so they need no refund.
    purse_.coins += moreShots_.coins;
    for (const auto& [booster, count] : moreShots_.boosters) Spend(booster);
    moreShots_ = {};
    place_ = Place::Home;
  }

  // The fixed seed repeats the same draws, so a failing story can be played again.
  std::mt19937 random_{35};
  Place place_ = Place::Turn;
  std::set<BoosterType> chosen_;
  BoosterType wonByVideo_ = None;
  bool hasShot_ = false;
  int continues_ = 0;
  Purse moreShots_;       // What the last ones have cost and brought, until he plays one.
  int coinsAtStake_ = 0;  // Paid since his last shot for what only this attempt has.
};

TEST_F(RandomLevelsTest, TheSumIsExact) {
  for (int level = 0; level < 12; ++level) {
    PlayALevel();
    // Stops at the first mismatch, as later levels would build on a wrong purse.
    ASSERT_EQ(std::pair(OwnedAfterRestart(), Lives()), std::pair(purse_, lives_))
        << "level " << level << ": the player" << story_;
  }
}

}  // namespace
}  // namespace game
