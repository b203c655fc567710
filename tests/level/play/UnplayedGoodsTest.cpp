/*
 * Checks which coins and boosters a player still owns after a level is broken off. A round sets
 * the purse with BeginLevel, buys or arms something, and compares the purse afterwards. The first
 * three tests go through the endings in kEnds and read the purse after a restart, so what counts
 * is what was saved. They show that goods are settled by the shot that uses them: before it the
 * player gets them or their coins back. The last test quits by the menu and follows boosters that
 * came from videos.
 */
#include "level/play/UnplayedGoodsTest.h"

#include "rules/supers/SuperManager.h"

namespace game {
namespace {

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
    // The purchase itself stands, since this booster can be kept: 3001 coins are left and the
    // unplayed ColorClear is in the inventory.
    EXPECT_EQ(OwnedAfterRestart(), (Purse{5000 - 1999, {{ColorClear, 1}}}));
  }
}

TEST_F(UnplayedGoodsTest, WhatOnlyThisLevelHasIsPaidForWithTheNextShot) {
  for (const auto& [what, end] : kEnds) {
    for (const auto& [hadShot, hasShot] :
         {std::pair{false, false}, {false, true}, {true, false}, {true, true}}) {
      SCOPED_TRACE(std::string(what) + (hadShot ? ", bought after a shot" : "") +
                   (hasShot ? ", played" : ""));
      BeginLevel({5000, {{MoreBubbles, 1}}}, {MoreBubbles});
      if (hadShot) ShootOnce();
      Buy("SuperMeter");
      EXPECT_TRUE(SuperManager::Current()->IsFull());
      Buy("MoreBubbles/Offer");
      Leave();
      Return();
      // Leaving and returning keeps the purchases in the level, so the record shows 3451 coins
      // although no shot has settled them yet.
      EXPECT_EQ(Record().GetCoins(), 5000 - 799 - 750);
      if (hasShot) ShootOnce();
      (this->*end)();
      Purse left{hasShot ? 5000 - 799 - 750 : 5000, {}};
      // The MoreBubbles chosen at the start is used up by the first shot, whether that came before
      // or after the purchases. It comes back only if there was none.
      if (!hadShot && !hasShot) left.boosters[MoreBubbles] = 1;
      EXPECT_EQ(OwnedAfterRestart(), left);
    }
  }
}

TEST_F(UnplayedGoodsTest, MoreShotsAfterTheLastArePaidForWithTheFirstOfThem) {
  const auto playOn = [&] {
    WasteShots();
    Answer("SecondChancePopup", "Buy");
    AwaitTurn();
  };
  for (const auto& [what, end] : kEnds) {
    SCOPED_TRACE(what);
    BeginLevel({5000, {}});
    ShootOnce();
    // The first extra shots are settled by the ShootOnce that follows, while the second lot is
    // never shot. So 1000 coins are gone, not the price of both, and the booster that came with
    // the second lot is not kept.
    playOn();
    ShootOnce();
    playOn();
    Press("Boosters/RainbowBubble");  // It came with them.
    (this->*end)();
    EXPECT_EQ(OwnedAfterRestart(), (Purse{5000 - 1000, {}}));
  }
}

TEST_F(UnplayedGoodsTest, ABoosterFromAVideoIsForOneAttemptAndTouchesNoOther) {
  // A new player finds presents there, the first time.
  const auto awaitVillage = [&] {
    AwaitScene("Collection");
    Play().WaitUntil("the village", [] { return !shooter::LoadingScreen::IsLoading(); });
  };
  for (BoosterType booster : {StarShower, SuperFill, MoreBubbles}) {
    SCOPED_TRACE(engine::EnumName(booster));
    const auto watch = [&](const std::string& popup) {
      Answer(popup, "Boosters/" + engine::EnumName(booster));
      Answer("BuyBoosterPopup", "RewardedVideoAttachment");
      Answer("PurchaseSuccessPopup", "Take");
      Answer(popup, "Play");
    };
    BeginLevel({0, {}});  // From now on he is offered videos.
    QuitByMenu();
    awaitVillage();
    Load(kLong, 60);
    watch("LevelInfoPopup");
    AwaitTurn();
    QuitByMenu();
    awaitVillage();
    EXPECT_EQ(Owned().boosters, Purse{}.boosters) << "or each visit would give one more";

    // Won after a loss, but there is no life to play with.
    BeginLevel({0, {}}, {}, 1);
    WasteShots();
    Answer("SecondChancePopup", "CloseButton");
    watch("VuvavedLosePopup");
    Answer("NoHeartsPopup", "CloseButton");
    Answer("VuvavedLosePopup", "CloseButton");
    awaitVillage();
    // This time he owns one and has chosen it. A count of 2 would mean that the video's booster
    // had leaked into his inventory, and 0 that his own was taken without a shot.
    BeginLevel({0, {{booster, 1}}}, {booster});
    QuitByMenu();
    EXPECT_EQ(Owned().boosters[booster], 1) << "his own, and not played";
    awaitVillage();
  }
}

}  // namespace
}  // namespace game
