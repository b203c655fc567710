/*
 * Runs single story actions from their JSON and checks what they change in the record, which
 * popups they open and when they report that they are done. StartIn sets the scene, StartAction
 * starts a graph with the action, and AwaitDone waits for its end, so a popup has to be answered
 * in between where the action waits for one. Several tests run an action twice on the same record,
 * to see that nothing is granted or announced again.
 */
#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "services/messages/IAM.h"
#include "story/cinematics/CinematicDatabase.h"
#include "support/OfferTest.h"
#include "support/ScriptedPurchases.h"
#include "village/hud/LowItemPurchaseFlow.h"

namespace game {
namespace {

using enum BoosterType;
using shooter::InputLocker;
using testing::ElementsAre;
using testing::HasSubstr;

using HousekeepingActionsTest = OfferTest;

// Three purchases are pending: one with an order that promises 77 coins, one that is granted as
// the shop defines it, and one with an id that the game doesn't know.
TEST_F(HousekeepingActionsTest, PendingPurchasesAreGrantedInTurnAndAnUnknownOneStaysPending) {
  StartIn();
  ScriptedPurchases store;
  for (const char* suffix : {"coinpack1", "offerpack1", "mystery"})
    store.unfulfilled.push_back({.id = ProductIdOf(suffix)});
  // As a link has promised.
  online::Product& paid = store.unfulfilled[0];
  // The id returned by Begin ties the purchase to the promised goods, so it is worth 77 coins
  // here. The reference is taken after the last push_back, which could have moved the elements.
  paid.orderId = Orders::Begin(paid.id, {.goods = {.boosters = {{CoinsSingle, 77, ""}}}});
  // A copy, because the list shrinks as purchases are granted, and the order has to be looked up
  // afterwards.
  const online::Product promised = paid;
  const int coins = Coins();
  AllowErrors("mystery");
  StartAction(R"({"do": "FulfillUnfulfilledAction"})");
  Await("RewardSequencePopup");
  // Input is locked while the chest is up, and the last line of the test checks that it is
  // released again.
  EXPECT_EQ(InputLocker::AllowedInputs(), InputLocker::NONE);
  // The first purchase is credited before the player has watched anything, so closing the game at
  // the chest would not cost the coins.
  EXPECT_EQ(Coins(), coins + 77) << "before they are seen";

  WatchRewards();
  // The rewards may need a second round, unless the action is already done.
  if (!IsDone()) WatchRewards();
  AwaitDone();
  EXPECT_EQ(Coins(), coins + 77 + 3300);
  EXPECT_TRUE(Record().OwnsWumple("HazelWumple"));
  // The chest is closed by now, so inactive objects have to be searched too.
  const auto* chest = engine::FindFirst<RewardSequencePopup>(engine::Inactive::Include);
  EXPECT_THAT(chest->npcRewards, ElementsAre("HazelWumple")) << "or she seems to be missing";
  EXPECT_THAT(Record().boughtSpecialSales, ElementsAre("WelcomeOffer"));
  EXPECT_FALSE(Orders::Find(promised));
  // The unknown purchase has to remain in the store's list, where a later start can find it.
  ASSERT_EQ(store.unfulfilled.size(), 1u);
  EXPECT_EQ(store.unfulfilled[0].id, ProductIdOf("mystery"));
  EXPECT_TRUE(InputLocker::AllInputAllowed());
}

// Old kinds are emptied and others rise in return: MoreBubbles from 1 to 4, SuperFill from 5 to
// 10, VerticalZap from 0 to 3 and StarShower from 0 to 2.
TEST_F(HousekeepingActionsTest, OldBoostersAreCreditedOnce) {
  StartIn();
  Record().discontinuedBoostersCreditGiven = false;
  Record().highestLevelCompletedIndex = 13;
  Record().boosterInventory.Clear();
  for (auto [booster, count] : {std::pair(Aimline, 3), {QueueExtend, 2}, {MoreBubbles, 1}, {SuperFill, 5}})
    Record().boosterInventory.Add(booster, count);
  // The second round expects the same numbers, so a credit that is given again shows at once.
  for (int entry = 0; entry < 2; ++entry) {
    StartAction(R"({"do": "CreditDiscontinuedBoostersAction"})");
    AwaitDone();
    for (auto [booster, count] : {std::pair(Aimline, 0),
                                  {QueueExtend, 0},
                                  {MoreBubbles, 4},
                                  {VerticalZap, 3},
                                  {SuperFill, 10},
                                  {StarShower, 2},
                                  {RainbowBubble, 0},
                                  {HorizontalZap, 0}})
      EXPECT_EQ(Owned(booster), count) << engine::EnumName(booster);
  }
}

// The level's 40 berries are in the purse before the action runs, and it must merely clear the
// note of them. The 15 promised for a video are different: they are added here.
TEST_F(HousekeepingActionsTest, TheLevelsBerriesAreShownAgainAndOnlyAVideoAddsToThem) {
  StartIn();
  WumpleInventory::AddBerries(40, BerryEffector::LEVELWIN);
  const int berries = WumpleInventory::WumpleBerryCount();
  Record().wumpleberryReward = 40;
  StartAction(R"({"do": "RewardEndLevelVideoAdAction"})");
  AwaitDone();
  EXPECT_EQ(WumpleInventory::WumpleBerryCount(), berries);
  EXPECT_EQ(Record().wumpleberryReward, 0);

  Record().adWumpleberryReward = 15;
  StartAction(R"({"do": "RewardEndLevelVideoAdAction"})");
  Await("PurchaseSuccessPopup");
  // The popup tells 30 where 15 were promised, but the purse grows by 15.
  EXPECT_EQ(Play().TextOf("Reward/Amount"), "30");
  Play().Back();
  AwaitDone();
  EXPECT_EQ(WumpleInventory::WumpleBerryCount(), berries + 15);
  EXPECT_EQ(Record().adWumpleberryReward, 0);

  // What has been spent since the level does not come back.
  WumpleInventory::RemoveBerries(WumpleInventory::WumpleBerryCount() - 5, BerryEffector::IGNORE);
  Record().wumpleberryReward = 40;
  StartAction(R"({"do": "RewardEndLevelVideoAdAction"})");
  AwaitDone();
  EXPECT_EQ(WumpleInventory::WumpleBerryCount(), 5);
  Record().adWumpleberryReward = 15;
  StartAction(R"({"do": "RewardEndLevelVideoAdAction"})");
  Await("PurchaseSuccessPopup");
  Play().Back();
  AwaitDone();
  EXPECT_EQ(WumpleInventory::WumpleBerryCount(), 20);
}

TEST_F(HousekeepingActionsTest, ABoosterIsAnnouncedAfterItsLevelOnce) {
  StartIn();
  // Index 7 is too early, 8 brings the popup, and 8 once more brings nothing, as it has been
  // announced.
  for (auto [completedIndex, isAnnounced] : {std::pair(7, false), {8, true}, {8, false}}) {
    Record().highestLevelCompletedIndex = completedIndex;
    StartAction(R"({"do": "UnlockBoosterPopupAction"})");
    Settle();
    EXPECT_EQ(IsOpen("NewBoosterPopup"), isAnnounced) << completedIndex;
    // The action waits for its popup, so it is closed before AwaitDone.
    if (isAnnounced) Play().Back();
    AwaitDone();
    Settle();
  }
}

// First a message waits until an earlier request is over. Then, in two rounds, the events wait for
// the purchase flow, which ends either because its popup is closed from outside or because its
// flag is cleared.
TEST_F(HousekeepingActionsTest, MessagesWaitForOneAnotherAndForThePurchaseThatOneHasBegun) {
  StartIn();
  Play().Wait(1);
  IAM::Request("iam.earlier", {}, {}, "earlier");
  StartAction(R"({"do": "ShowInAppMessageIfAvailableAction", "triggerName": "iam.next"})");
  EXPECT_EQ(IAM::lastRequestor(), "earlier");
  AwaitDone();
  EXPECT_EQ(IAM::lastRequestor(), "");

  IPopupService& popups = *NewPopupService::Instance();
  for (const bool isClosedByAnother : {true, false}) {
    SCOPED_TRACE(isClosedByAnother);
    *LowItemPurchaseFlow::BlockEvent = true;
    popups.OpenAndCloseOthers(popups.GetPopup<IPopup>("BuyBoosterPopup"));
    StartAction(R"({"do": "ProcessLowItemEventAction", "eventIds": ["iam.one", "iam.two"]})");
    Play().Wait(1);
    // Still idle after a second: the block holds the first event back.
    EXPECT_EQ(IAM::InAppMessageStatus(), IAMState::IDLE);
    if (isClosedByAnother)
      popups.CloseAllPopups();
    else
      *LowItemPurchaseFlow::BlockEvent = false;
    Play().WaitUntil(
        "the next message", [] { return IAM::InAppMessageStatus() == IAMState::CHECKING; }, 2);
    AwaitDone();
  }
}

TEST_F(HousekeepingActionsTest, ADialogueWaitsUntilNoPopupIsUpAndAnUnknownOneIsLogged) {
  StartIn();
  StartAction(R"({"do": "OpenAllLevelsCompletedAction"})");
  Await("AllLevelsCompletedPopup");
  // Kept because the next StartAction puts another graph in its place, and the first one's end is
  // checked below.
  const auto first = graph;
  // Takes whatever dialogue stands first in the database, so the test doesn't depend on a certain
  // name.
  const std::string id =
      engine::Load<CinematicDatabase>("CinematicDatabase")->cinematicData.at(0).cinematicId;
  StartAction(R"({"do": "DoDialogueAction"})", R"({"unlockNPCDialog": ")" + id + R"("})");
  Settle();
  // The dialogue stays away while the first popup is open, and comes after Back has closed it.
  EXPECT_FALSE(IsOpen("CinematicPopup"));
  Play().Back();
  Await("CinematicPopup");
  EXPECT_EQ(first->CurrentState(), "Done");
  // Taps on for at most 40 x 0.5 = 20 seconds, since the number of lines isn't known here.
  for (int taps = 0; taps < 40 && !IsDone(); ++taps) {
    Play().TapAt({270, 480});
    Play().Wait(0.5);
  }
  EXPECT_TRUE(IsDone());

  Settle();
  // One action without an id and one with an id that doesn't exist. Both must log an error and
  // still finish, or the graph around them would hang.
  for (const char* action :
       {R"({"do": "DoDialogueAction"})", R"({"do": "DoDialogueAction", "m_forcedDialogueId": "X"})"}) {
    StartAction(action);
    AwaitDone();
  }
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("null or empty"), HasSubstr("null cData for m_forcedDialogueId X")));
}

}  // namespace
}  // namespace game
