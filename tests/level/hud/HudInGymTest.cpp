/*
 * Tries the HUD in small levels made for it: buying a full super meter, the video banners on the
 * booster buttons, and the offer of more bubbles. Each test calls Enter to load its level, then
 * taps as a player would and compares coins, shots and banners. Every test starts with 2,000
 * coins, so that prices can be checked exactly.
 */
#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/constants/GameConstants.h"
#include "engine/app/Driver.h"
#include "engine/objects/World.h"
#include "level/hud/SuperMeterHud.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "store/coins/BuyBoosterPopup.h"
#include "support/GameTest.h"
#include "support/QuestTally.h"
#include "support/TestResources.h"
#include "tools/levels/ChosenLevel.h"

namespace game {
namespace {

class HudInGymTest : public GameTest {
 protected:
  HudInGymTest() {
    StartToPlay();
    VuvavedSaveService::Record()->highestLevelCompletedIndex = 40;
    // The save may hold coins already; they go first, so that the sum is 2,000 whatever it was.
    WumpleInventory::RemoveCoins(WumpleInventory::CoinCount(), CoinEffector::BUYCOLORCLEAR);
    WumpleInventory::AddCoins(2000, CoinEffector::BUYCOLORCLEAR);
  }

  void Enter(const std::string& name) {
    // Stays alive until Enter returns, so the chosen file is in force for the whole time that the
    // level loads.
    const ChosenLevel level("Data/Levels/Gym/" + name + ".txt");
    const engine::Ref<VuvavedBubbleShooter> before = Shooter();
    shooter::BaseGameInitializer::SetLevelConfiguration(shooter::BaseGameInitializer::levelIndexKey, 41);
    shooter::BaseGameInitializer::PlayLevel("VuvavedGameplay", false);
    // An empty "before" tells that the old level's shooter is gone, should Enter follow another
    // level.
    Play().WaitUntil(
        "the player's turn", [&] { return !before && Shooter() && Shooter()->InputEnabled(); }, 30);
    Play().Wait(1);
  }

  void BuyWithADoubleTap(const std::string& button) {
    Play().Tap(button);
    Play().Wait(1);
    auto* popup = engine::FindFirst<BuyBoosterPopup>();
    ASSERT_TRUE(popup);
    popup->ConfirmEvent();
    // The second confirmation stands for a hasty finger and must neither cost nor give anything
    // more.
    popup->ConfirmEvent();
    Play().WaitUntil("input", [] { return shooter::InputLocker::AllInputAllowed(); });
    Play().Wait(1.5);
  }

  static VuvavedBubbleShooter* Shooter() { return engine::FindFirst<VuvavedBubbleShooter>(); }
  static int Shots() { return Shooter()->GetBubbleQueue()->BubbleCount(); }
};

TEST_F(HudInGymTest, AnEmptyMeterIsBoughtFullAndAFullOneLoadsTheSuper) {
  Enter("super_bomb");
  const auto& meter = *engine::FindFirst<SuperMeterHud>();
  BuyWithADoubleTap("SuperButton");
  // The 1,201 coins left would pay for another, so one price gone means one purchase.
  EXPECT_EQ(WumpleInventory::CoinCount(), 2000 - 799);
  EXPECT_EQ(meter.superValue(), 1);
  Picture("super-full");

  // Counts from here on, so that only loading the super is tallied and not buying it.
  QuestTally quests;
  Play().Tap("SuperButton");
  Play().Wait(1);
  EXPECT_TRUE(Shooter()->IsSuperActive());
  EXPECT_EQ(quests[QuestType::useSuper], 1);
  EXPECT_EQ(meter.superValue(), 0);
  Picture("super-loaded");
}

TEST_F(HudInGymTest, AButtonOffersAVideoOnlyWhileATapDoesSo) {
  VuvavedSaveService::Record()->lastLevelCompleted = 40;
  Enter("super_bomb");
  // Gives the first letters of the boosters whose button shows the banner, in a fixed order: "RHC"
  // means that VerticalZap alone has none.
  const auto offers = [&] {
    std::string letters;
    for (const std::string booster : {"RainbowBubble", "VerticalZap", "HorizontalZap", "ColorClear"})
      if (Play().IsShown("Boosters/" + booster + "/FreeBanner")) letters += booster[0];
    return letters;
  };
  // The banners do not follow at once; a little over a second is enough for them.
  Play().Wait(1.1);
  EXPECT_EQ(offers(), "RVHC");
  Device().isOnline = false;
  Play().Wait(1.1);
  EXPECT_EQ(offers(), "") << "there is none without a network";
  Device().isOnline = true;
  Play().Wait(1.1);
  EXPECT_EQ(offers(), "RVHC");
  // The booster bought is now in the sling, and a tap on its button would only move it out or in.
  // The banner returns when it has been shot and none is left.
  BuyWithADoubleTap("Boosters/VerticalZap");
  Picture("video-not-for-the-sling");
  EXPECT_EQ(offers(), "RHC") << "a tap takes it out of the sling";
  Play().Tap("Boosters/VerticalZap");
  Play().Wait(1);
  EXPECT_EQ(offers(), "RHC") << "a tap puts it back in";
  Play().Tap("Boosters/VerticalZap");
  Play().Wait(1);
  Play().TapAt({270, 480});
  Play().Wait(4);
  EXPECT_EQ(offers(), "RVHC");

  Play().Tap("Boosters/HorizontalZap");
  Play().Wait(1);
  Play().Tap("RewardedVideoAttachment");
  Play().Wait(8);
  Picture("video-seen");
  EXPECT_EQ(offers(), "") << "there is one an hour";
  Play().Tap("Take");
  // Just over the hour, so videos are offered again. HorizontalZap goes without, as the one from
  // the video has not been shot yet.
  Pass(engine::TimeSpan::FromMinutes(61));
  Play().Wait(1.1);
  EXPECT_EQ(offers(), "RVC");
}

TEST_F(HudInGymTest, MoreBubblesAreOfferedAtTheLimitAndBoughtOnce) {
  {
    // The files are needed only until GameConstants has read them, so the block ends before the
    // level is loaded.
    TestResources files;
    files.Write("LocalRemoteVars.json", R"({"type": "LocalRemoteVars", "resources": {
        "MORE_BUBBLES_IN_GAME_CONFIG": {"IsActive": 1, "BubblesLeftToActivate": 30, "Quantity": 7}}})");
    GameConstants::OnVEZResourcesUpdated();
  }
  Enter("rescue_pombles");
  // The level begins with 30 shots, which is just the limit set above, so the offer is there
  // before any shot.
  ASSERT_EQ(Shots(), 30);
  Picture("more-bubbles");
  BuyWithADoubleTap("MoreBubbles/Offer");
  EXPECT_EQ(WumpleInventory::CoinCount(), 2000 - 750);
  // 30 + 7 from a single purchase, though the 1,250 coins left would pay for a second.
  EXPECT_EQ(Shots(), 37);
}

}  // namespace
}  // namespace game
