/*
 * Plays a real level and checks what its HUD offers and says: boosters switched on, paid for and
 * given back, the count of bubbles to pop, the title and the background. The constructor brings
 * every test to the player's turn in the same level with no boosters in stock. The tests then tap
 * buttons or call the shooter directly, and compare the saved inventory, the coins and the queue.
 */
#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/SuperType.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/app/Driver.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"
#include "level/hud/GameplayBubbleObjectiveHud.h"
#include "level/hud/LevelTitle.h"
#include "level/play/LocationBackgroundSetter.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/StartBoosters.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/supers/SuperManager.h"
#include "store/coins/BuyBoosterPopup.h"
#include "support/GameTest.h"
#include "tools/levels/LevelText.h"

namespace game {
namespace {

constexpr BoosterType kRainbow = BoosterType::RainbowBubble;

class GameplayHudTest : public GameTest {
 protected:
  GameplayHudTest() {
    StartToPlay();
    Record().highestLevelCompletedIndex = 10;
    Record().boosterInventory.Clear();
    // Indices count from zero, so 6 is the level that the title calls "Level 7". It lies below the
    // highest completed index of 10, hence the replay.
    shooter::BaseGameInitializer::SetLevelConfiguration(shooter::BaseGameInitializer::levelIndexKey, 6);
    shooter::BaseGameInitializer::SetLevelConfiguration("replayLevel", true);
    shooter::BaseGameInitializer::PlayLevel("VuvavedGameplay", false);
    // The scene loads over many frames, and until then there may be no shooter, so the condition
    // asks for one first.
    Play().WaitUntil(
        "the player's turn", [&] { return Shooter() && Shooter()->InputEnabled(); }, 30);
    Play().Wait(1);
  }
  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }
  static VuvavedBubbleShooter* Shooter() { return engine::FindFirst<VuvavedBubbleShooter>(); }
  static int Shots() { return Shooter()->GetBubbleQueue()->BubbleCount(); }
  static int Rainbows() { return Record().boosterInventory.GetQuantity(kRainbow); }
};

TEST_F(GameplayHudTest, ABoosterIsAShotMoreWhileItIsOnAndComesBackWhenOffOrAtTheWin) {
  Record().boosterInventory.Add(kRainbow, 2);
  const int shots = Shots();
  // isOn counts as 0 or 1 in the sums: while the booster is on, one of the two is gone from the
  // inventory and the queue is one shot longer. The last round leaves it on, so that the win has
  // something to refund.
  for (bool isOn : {true, false, true}) {
    Play().Tap("Boosters/RainbowBubble");
    Play().Wait(0.5);
    EXPECT_EQ(Shooter()->IsRainbowBoosterActive(), isOn);
    EXPECT_EQ(Rainbows(), 2 - isOn);
    EXPECT_EQ(Shots(), shots + isOn);
  }
  Picture("hud");
  Shooter()->DropAllBubbles();
  Shooter()->Win();
  Play().Wait(0.5);
  EXPECT_LT(Play().Find("Foot").transform.LocalPosition().y, -500) << "offers give way to the celebration";
  Play().WaitUntil("the refund", [&] { return Rainbows() == 2; });
  EXPECT_EQ(Shots(), shots);
}

TEST_F(GameplayHudTest, AChosenBoosterIsTakenOnceAndTheSuperThatItFillsIsOneFreeShot) {
  using enum BoosterType;
  const int shots = Shots();
  // StarShower is owned but not chosen, so its two must still be there after the start.
  for (BoosterType booster : {MoreBubbles, SuperFill, StarShower}) Record().boosterInventory.Add(booster, 2);
  for (BoosterType booster : {MoreBubbles, SuperFill}) StartBoosters::Set(booster, true);
  // The Ref turns empty once the old shooter is destroyed. Without that test the wait could end at
  // once, on the level that is being left.
  const engine::Ref<VuvavedBubbleShooter> before = Shooter();
  shooter::BaseGameInitializer::PlayLevel("VuvavedGameplay", false);
  Play().WaitUntil(
      "the next level", [&] { return !before && Shooter() && Shooter()->InputEnabled(); }, 30);
  // The choice is kept outside the level and would reach the next test.
  StartBoosters::Clear();
  EXPECT_EQ(Record().boosterInventory.GetQuantity(MoreBubbles), 1);
  EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), 1);
  EXPECT_EQ(Record().boosterInventory.GetQuantity(StarShower), 2);
  // The chosen boosters add three shots; the filled super adds none until it is activated.
  EXPECT_EQ(Shots(), shots + 3);
  ASSERT_TRUE(Shooter()->super()->IsFull());
  Shooter()->super()->superType = SuperType::bomb;
  Shooter()->ActivateSuper();
  Shooter()->FillSuperMeter();
  Shooter()->ActivateSuper();
  // Of the two activations only the first adds a shot, so refilling the meter does not earn
  // another: 3 + 1 = 4.
  EXPECT_EQ(Shots(), shots + 4);
}

TEST_F(GameplayHudTest, ABoosterIsPaidForOnceAndOnlyWithEnoughCoins) {
  WumpleInventory::RemoveCoins(WumpleInventory::CoinCount(), CoinEffector::BUYCOLORCLEAR);
  Play().Tap("Boosters/RainbowBubble");
  Play().Wait(1);
  auto* popup = engine::FindFirst<BuyBoosterPopup>();
  ASSERT_TRUE(popup);
  // Without coins nothing is bought, and the popup can be confirmed again later.
  popup->ConfirmEvent();
  EXPECT_FALSE(Shooter()->IsRainbowBoosterActive());

  WumpleInventory::AddCoins(2000, CoinEffector::BUYCOLORCLEAR);
  popup->ConfirmEvent();
  // After the first purchase 1,401 coins are left, enough for a second at 599, so it is not want
  // of money that stops this one.
  popup->ConfirmEvent();
  EXPECT_EQ(WumpleInventory::CoinCount(), 2000 - 599);
  EXPECT_TRUE(Shooter()->IsRainbowBoosterActive());
  // What is bought goes straight into play and not into the inventory.
  EXPECT_EQ(Rainbows(), 0);
  EXPECT_TRUE(shooter::InputLocker::AllInputAllowed());
}

TEST_F(GameplayHudTest, CoversStonesAndGhostsAreNoBubblesMoreToPop) {
  std::vector<std::string> problems;
  // Of the five cells the stone does not count. C, G and V hold a red bubble and something on it,
  // yet count once each; with the b that makes 4.
  Shooter()->Load(ReadLevelText("shots: 9\nS = StoneBubble\nC = r + CoverBubble\nG = r + GhostBubble\n"
                                "V = r + GhostBubble GhostVis\nboard:\nb S C G V\n",
                                problems),
                  6, true);
  Play().Wait(0.5);
  EXPECT_EQ(engine::FindFirst<SingleBubbleObjectiveHud>()->quantityLeft(), 4);
}

TEST_F(GameplayHudTest, EndlessAndEventLevelsAreNotNamedByTheirIndex) {
  using Initializer = shooter::BaseGameInitializer;
  auto& title = *engine::FindFirst<LevelTitle>();
  const auto& label = *title.Object().Get<engine::Text>();
  EXPECT_EQ(label.GetText(), "Level 7");
  Record().activeMinimapEventProgress = 3;
  for (auto [kind, words] : {std::pair(Initializer::isInfinityMode, "Brunko's Challenge"),
                             std::pair(Initializer::isMiniMapLevel, "2 levels to go")}) {
    // The level is already running, so the title has to be refreshed by hand. Each kind is
    // switched off again below, or the first would still be on when the second is tried.
    Initializer::SetLevelConfiguration(kind, true);
    title.RefreshText();
    EXPECT_EQ(label.GetText(), words);
    Picture(kind);
    Initializer::SetLevelConfiguration(kind, false);
  }
}

TEST_F(GameplayHudTest, ABossDoesNotKeepThePictureOfAnotherLevelWithItsIndex) {
  auto& place = *engine::FindFirst<LocationBackgroundSetter>();
  EXPECT_EQ(place.ShownId(), "villageLocation");
  FlatLevelData boss;
  boss.gameMode = "BossOnly";
  // Index 6 is that of the level in play, which shows the village, so the index alone must not
  // decide. With BossOnly it does choose among the bosses' places, as index 0 shows; BossMorvath
  // leads to the castle at index 7 too.
  place.LevelDataLoaded(6, &boss);
  EXPECT_EQ(place.ShownId(), "Prowlix's Lair");
  place.LevelDataLoaded(0, &boss);
  EXPECT_EQ(place.ShownId(), "Morvath's Castle");
  boss.gameMode = "BossMorvath";
  place.LevelDataLoaded(7, &boss);
  EXPECT_EQ(place.ShownId(), "Morvath's Castle") << "he fights at home, with or without a captive";
}

}  // namespace
}  // namespace game
