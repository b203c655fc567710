/*
 * Plays the popups that hand over rewards and checks what the player sees, in which order and when
 * the popup reports that it is done. The fixture counts finished popups and opened chests, and
 * Watch collects the items as they come out. Nearly everything depends on timing, so the tests
 * tap, wait and then look at named objects on the screen. The last test covers the tooltips that
 * tell what a chest may hold.
 */
#include "content/characters/CollectNpcAnimController.h"
#include "content/records/QuestEventBus.h"
#include "content/records/RewardData.h"
#include "engine/canvas/ImageView.h"
#include "engine/render/Sprite.h"
#include "events/chests/RewardChestTooltipButton.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/WumpleRewardSequencePopup.h"
#include "support/RewardTest.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using enum BoosterType;
using testing::ElementsAre;
using testing::HasSubstr;

class RewardPopupsTest : public RewardTest {
 protected:
  RewardPopupsTest() {
    Begin();
    QuestEventBus::Published.Add([this](QuestType type, int delta, const std::string&) {
      // The comparison yields 0 or 1, so events of other quest types add nothing.
      chests += delta * (type == QuestType::openChest);
    });
  }
  // The callback counts the tray while the popup is still there, so kept holds the number at the
  // moment of finishing.
  void Present(ShownReward reward) {
    RewardSequencePopup::ShowReward(std::move(reward), &engine::ThisRun(), [this] {
      ++done;
      kept = static_cast<int>(Play().Find("Tray").Children().size());
    });
  }
  // What comes out until the popup is done.
  std::vector<std::string> Watch(const std::string& picture) {
    std::vector<std::string> items;
    const int before = done;
    // Name and quantity are joined by a space, so a lone space means that no item is shown, and
    // one without a quantity keeps a trailing space, as in "Pip ". An item is recorded when it
    // differs from the one before, so two equal ones in a row count as one. The step limit ends
    // the loop if the popup never finishes.
    for (int step = 0; step < 200 && done == before; ++step) {
      const std::string item = Play().TextOf("Item/Name") + " " + Play().TextOf("Item/Quantity");
      if (item != " " && (items.empty() || items.back() != item)) {
        items.push_back(item);
        Play().Wait(0.8);
        Picture(picture + std::to_string(items.size()));
      }
      Play().Wait(0.1);
    }
    AwaitNoPopup();
    return items;
  }

  int chests = 0, done = 0;
  int kept = 0;  // In sight, beside the last item.
};

TEST_F(RewardPopupsTest, AChestWaitsForATapAndShowsGoodsThenCostumesThenPlaceables) {
  // The goods are listed out of order on purpose, with entries that must not appear: an unknown
  // id, which gives the one error, an empty id, a quantity of 0 and a second BeehiveDecor. Six
  // items remain, and with the last one not in the tray kept is 5. That count also proves the
  // duplicate is gone, which Watch alone couldn't show.
  Present({RewardSequenceType::MISSION,
           ChestType::Gold,
           {.boosters = {{NPCUnlock, 1, "Nobody"},
                         {NPCUnlock, 1, "BeehiveDecor"},
                         {NPCUnlock, 1, ""},
                         {NPCUnlock, 1, "BeehiveDecor"},
                         {NPCUnlock, 1, "PipWumple"},
                         {NpcCostume, "brunko_chef"},
                         {StarShower, 3, ""},
                         {SuperFill, 0, ""},
                         {UnlimitedHearts, 2, ""},
                         {CoinsSingle, 1200, ""}}}});
  Play().Wait(3);
  Picture("chest-shut");
  EXPECT_EQ(Play().TextOf("Item/Name"), "");
  Play().Tap("Tap");
  // The second tap falls on a chest that is already opening and must not open or count it again.
  Play().Tap("Tap");
  EXPECT_THAT(Watch("chest"), ElementsAre("Coins x1,200", "Unlimited Lives 2h", "Star Shower x3",
                                          HasSubstr("Chef"), "Beehive ", "Pip "));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Nobody")));
  EXPECT_EQ(done, 1);
  EXPECT_EQ(chests, 1);
  EXPECT_EQ(kept, 5);

  Present({RewardSequenceType::DAILYGIFT, ChestType::Wood});
  TapReward();
  EXPECT_EQ(done, 2) << "an empty chest ends at the first tap";
  EXPECT_EQ(kept, 0);
}

TEST_F(RewardPopupsTest, AVillagerWhoWasTakenOverOutlivesTheNextSequence) {
  const auto show = [this](const std::string& id) {
    Present(
        {RewardSequenceType::IAP, ChestType::None, {.boosters = {{CoinsSingle, 5, ""}, {NPCUnlock, 1, id}}}});
    Play().Wait(0.3);
    EXPECT_EQ(Watch("model-" + id).size(), 2u);
    EXPECT_EQ(kept, 1) << "the coins";
    return engine::Ref(RewardSequencePopup::LastModel());
  };
  const engine::Ref<CollectNpcAnimController> placed = show("PipWumple");
  ASSERT_TRUE(placed);
  // Taking the model out of the popup's hierarchy is what saves it. The next sequence destroys the
  // model that was left in place, and its Ref then tests false.
  placed->Object().SetParent(nullptr);
  const engine::Ref<CollectNpcAnimController> leftBehind = show("WindmillDecor");
  ASSERT_TRUE(leftBehind);
  show("MarlaWumple");
  EXPECT_TRUE(placed);
  EXPECT_FALSE(leftBehind);
}

TEST_F(RewardPopupsTest, WhoeverHasShownThemselvesJoinsTheGoodsInTheRow) {
  Present({RewardSequenceType::IAP,
           ChestType::None,
           {.boosters = {{CoinsSingle, 12'000, ""},
                         {WumpleberrySingle, 4'000, ""},
                         {NPCUnlock, 1, "PipWumple"},
                         {NPCUnlock, 1, "WindmillDecor"},
                         {NPCUnlock, 1, "MarlaWumple"}}}});
  Play().Wait(0.3);
  EXPECT_THAT(Watch("row"), ElementsAre("Coins x12,000", "Berries x4,000", "Pip ", "Windmill ", "Marla "));
  // Four of the five are in the tray, so Pip and the windmill have joined the coins and berries,
  // and only Marla, the last, stands apart.
  EXPECT_EQ(kept, 4);
}

TEST_F(RewardPopupsTest, AChestThatIsCoveredBeginsAnewAndCountsOnce) {
  Present({RewardSequenceType::TUVOQUEST, ChestType::Wood, {.boosters = {{WumpleberrySingle, 20, ""}}}});
  // The chest is opened before it gets covered. Once the cover is closed it is shut again and
  // needs another tap, but the openChest event must not be published a second time.
  TapReward();
  IPopupService& popups = *NewPopupService::Instance();
  auto* cover = popups.GetPopup<IPopup>("ChangeQuestPopup");
  popups.OpenAndGoToFrontOfQueue(cover);
  Play().Wait(4);
  EXPECT_EQ(done, 0);
  popups.ClosePopup(cover);
  Play().Wait(0.5);
  TapReward();
  EXPECT_THAT(Watch("covered"), ElementsAre("Berries x20"));
  EXPECT_EQ(chests, 1);
}

TEST_F(RewardPopupsTest, ASecondChestWaitsForTheEndOfTheFirstButNotForOneThatOthersHaveClosed) {
  const auto show = [this](int berries) {
    Present(
        {RewardSequenceType::TUVOQUEST, ChestType::Wood, {.boosters = {{WumpleberrySingle, berries, ""}}}});
  };
  // The quantity is read as soon as done goes up, while the last item is still on show, so it
  // tells which of the chests has just finished.
  const auto open = [this] {
    const int before = done;
    Play().Wait(1);
    TapReward();
    Play().WaitUntil("all has been shown", [&] { return done > before; });
    return Play().TextOf("Item/Quantity");
  };
  show(1);
  // Asked for while the first is still open, this one has to wait and must neither replace it nor
  // get lost.
  show(2);
  EXPECT_EQ(open(), "x1");
  EXPECT_EQ(open(), "x2");

  show(3);
  Play().Wait(1);
  IPopupService& popups = *NewPopupService::Instance();
  auto* other = popups.GetPopup<IPopup>("ChangeQuestPopup");
  // This closes the third chest before anyone has tapped it. The fourth must then come up at once
  // and not wait for an end that won't be reached.
  popups.OpenAndCloseOthers(other);
  Play().Wait(1);
  show(4);
  EXPECT_EQ(open(), "x4");
  popups.ClosePopup(other);
  AwaitNoPopup();
}

TEST_F(RewardPopupsTest, ATapFreesTheVillagerAndAnUnknownOneStillEndsThePopup) {
  auto& popup =
      *NewPopupService::Instance()->GetPopup<WumpleRewardSequencePopup>("WumpleInBubbleRewardSequencePopup");
  popup.DoneEvent.Add([this] { ++done; });
  const auto free = [&](const std::string& npcId, const RewardData& reward) {
    // The id and the reward are captured by value, because the routine may call fill after the
    // caller's temporaries are gone.
    const auto fill = [&popup, npcId, reward] {
      popup.SetNpcReward(npcId);
      popup.SetRewards(reward);
    };
    engine::StartRoutine(popup.Present(fill));
  };
  free("MarlaWumple", {.boosters = {{CoinsSingle, 50, ""}, {StarShower, 2, ""}}});
  Play().Wait(1);
  Picture("bubble");
  EXPECT_EQ(Play().Find("Bubble/Captive").Get<engine::ImageView>()->GetSprite()->Name(), "MarlaWumple");
  EXPECT_EQ(Play().TextOf("Extras/Coins") + Play().TextOf("Extras/Booster"), "x50x2");
  TapReward();
  // Another tap during the release must not free the villager or count the chest twice.
  Play().TapAt({270, 480});
  Play().Wait(2.2);
  Picture("freed");
  EXPECT_EQ(Play().TextOf("Freed/Name"), "Marla");
  EXPECT_TRUE(popup.npcAnimationController());
  EXPECT_EQ(done, 0);
  AwaitNoPopup();
  EXPECT_EQ(done, 1);
  EXPECT_EQ(chests, 1);

  // An unknown id leaves no animation controller and one error, but the popup must still reach its
  // end, or whatever waits for DoneEvent would hang.
  free("Nobody", {});
  TapReward();
  EXPECT_FALSE(Play().IsShown("Extras/Coins"));
  AwaitNoPopup();
  EXPECT_EQ(done, 2);
  EXPECT_FALSE(popup.npcAnimationController());
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Nobody")));
}

TEST_F(RewardPopupsTest, AFriendInAChestLeapsOutOfIt) {
  auto& popup =
      *NewPopupService::Instance()->GetPopup<WumpleRewardSequencePopup>("WumpleInBubbleRewardSequencePopup");
  popup.DoneEvent.Add([this] { ++done; });
  // Skimlet comes in a chest and not in a bubble, and no rewards are set, so the popup has to cope
  // with the id alone.
  engine::StartRoutine(popup.Present([&popup] { popup.SetNpcReward("Skimlet"); }));
  Play().Wait(1);
  EXPECT_FALSE(Play().IsShown("Bubble"));
  TapReward();
  Play().Wait(2.4);
  Picture("friend-in-chest");
  EXPECT_TRUE(Play().IsShown("Chest/Figure"));
  EXPECT_EQ(Play().TextOf("Freed/Name"), "Skimlet");
  AwaitNoPopup();
  EXPECT_EQ(done, 1);
}

TEST_F(RewardPopupsTest, OneTooltipAtATimeListsWhatItsChestMayHold) {
  auto& left = Show<RewardChestTooltipButton>("UI/ChestButton");
  left.Object().SetName("Left");
  // Both buttons start from the same prefab position, so one is moved aside to keep the taps
  // apart.
  left.GetTransform().SetLocalPosition({-440, 0, 0});
  left.SetChestType(ChestType::Brunko2);
  auto& right = Show<RewardChestTooltipButton>("UI/ChestButton");
  right.Object().SetName("Right");

  Play().Tap("Left");
  Play().Wait(0.3);
  Picture("tooltip");
  const std::string leftRows = "Left/Above/RewardChestTooltip(Clone)/Panel/";
  // The two texts are "x5" and "5h". This chest holds no coins, so their row must be hidden and
  // not show a zero.
  EXPECT_EQ(Play().TextOf(leftRows + "Boosters") + Play().TextOf(leftRows + "Lives"), "x55h");
  EXPECT_FALSE(Play().IsShown(leftRows + "Coins"));
  EXPECT_TRUE(left.IsTooltipOn());

  Play().Tap("Right");
  const std::string rightRows = "Right/Above/RewardChestTooltip(Clone)/Panel/";
  EXPECT_EQ(Play().TextOf(rightRows + "Coins"), "x25-50");
  // Opening the second tooltip closes the first, without a tap elsewhere in between.
  EXPECT_TRUE(right.IsTooltipOn() && !left.IsTooltipOn());
  Play().TapAt({270, 100});
  EXPECT_FALSE(right.IsTooltipOn());

  Play().Tap("Right");
  // The finger moves 60 units and isn't lifted, so the tooltip has to close during the drag and
  // can't wait for the release.
  Play().Press({270, 480});
  Play().Frames();
  Play().Move({270, 420});
  Play().Frames();
  EXPECT_FALSE(right.IsTooltipOn()) << "dragged";
}

}  // namespace
}  // namespace game
