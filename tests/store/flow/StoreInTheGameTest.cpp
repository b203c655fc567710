/*
 * Plays through coin purchases from the village and from a level, against a store whose answers
 * can be held back. An order goes from the game's store to the platform's sheet and then waits for
 * an answer; while StoreFaults keeps the store silent, the game gives up with a failure popup, and
 * the goods have to come later by another way. The tests note the coins before an order and
 * compare them after it, so goods that are lost or given twice show up as a wrong sum.
 */
#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LevelStart.h"
#include "engine/files/Files.h"
#include "foundation/texts/Localization.h"
#include "online/store/EmbeddedStore.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "store/coins/BuyBoosterPopup.h"
#include "story/links/Deeplinks.h"
#include "support/CoinStoreTest.h"
#include "support/CutOffTexts.h"
#include "tools/levels/LevelText.h"
#include "village/hud/CollectionHudManager.h"

namespace game {
namespace {

class StoreInTheGameTest : public CoinStoreTest {
 protected:
  // Goes from the counter through the short view to the full list and taps the pack there. The
  // platform's sheet is left unanswered, so the caller decides when and how it is answered.
  void Order(const std::string& pack) {
    TapAndSettle("TopBar/CoinCounter/PlusButton");
    TapAndSettle("ShortView/More");
    TapPrice(pack);
  }
  // Expects the failure popup to be open already. Texts cut off in different languages gather in
  // one set, so a single failure names them all. English is set again at the end because other
  // checks compare English titles.
  void ReadFailureInAllLanguages(const std::string& picture) {
    std::set<std::string> cut;
    for (const std::string& language : Localization::GetActiveLanguages()) {
      Localization::SetLanguage(language);
      Play().Frames(2);
      FindCutOffTexts(Play().Find("PurchaseFailPopup(Clone)"), "the popup", cut);
      Picture(picture + language);
    }
    EXPECT_THAT(cut, testing::IsEmpty());
    Localization::SetLanguage(Language::English);
  }
  // A cancelled purchase opens a popup of the same name, so only the title tells that the game
  // gave up waiting. Leaves the popup closed.
  void AwaitNoAnswer() {
    Play().WaitUntil(
        "the game gives up", [&] { return Play().IsShown("PurchaseFailPopup(Clone)"); }, 100);
    Settle();
    EXPECT_EQ(Play().TextOf("PurchaseFailPopup(Clone)/Frame/Ribbon/Title"), "No answer yet");
    GoBack();
  }
};

TEST_F(StoreInTheGameTest, TheVillagesCountersLeadToTheStoreOnEveryScreen) {
  for (const engine::Vec2 screen : {engine::Vec2{720, 960}, engine::Vec2{420, 980}}) {
    const std::string name = "village-store-" + std::to_string(static_cast<int>(screen.x));
    UseDevice(name).screen = screen;
    StartInVillage();
    // The screen 720 wide is read in German and the one 420 wide in French.
    Localization::SetLanguage(screen.x > 500 ? "German" : "French");
    const int coins = Coins();
    TapAndSettle("TopBar/CoinCounter/PlusButton");
    Picture(name + "-short");
    TapAndSettle("ShortView/More");
    Picture(name + "-long");
    Buy("COIN_PACK1");
    Collect();
    EXPECT_EQ(Coins(), coins + 1000);

    TapAndSettle("TopBar/BerryCounter/PlusButton");
    Picture(name + "-conversions");
    const int berries = WumpleInventory::ShownBerries();
    TapAndSettle(ButtonOf("COIN_CONVERSION1") + "/Small/Card/Buy");
    EXPECT_EQ(WumpleInventory::ShownBerries(), berries) << "they fly behind the popup";
    Collect();
    // The 1000 coins bought above less the 500 that the conversion costs.
    EXPECT_EQ(Coins(), coins + 500);
    EXPECT_EQ(WumpleInventory::ShownBerries(), berries + 1000);
  }
}

TEST_F(StoreInTheGameTest, WithTooFewCoinsForABoosterTheStoreOpensInTheVillageAndInALevel) {
  StartInVillage(40);
  // The price of 100'000 is beyond the player's purse, so confirming has to lead to the store
  // instead of buying the booster.
  engine::FindFirst<CollectionHudManager>()->OpenPurchaseBoosterPopup(BoosterType::RainbowBubble, 3, 100'000);
  Settle();
  engine::FindFirst<BuyBoosterPopup>()->ConfirmEvent();
  Settle();
  EXPECT_TRUE(Play().IsShown("ShortView/More"));
  GoBack();
  EXPECT_FALSE(NewPopupService::Instance()->IsAnyPopupOpen());

  // Empties the purse, so that the booster is out of reach in the level too and the sum at the end
  // doesn't depend on what the player started with.
  WumpleInventory::RemoveCoins(Coins(), CoinEffector::IGNORE);
  using Initializer = shooter::BaseGameInitializer;
  std::vector<std::string> problems;
  Initializer::Choose(
      {.levelIndex = 41,
       .gymLevel = ReadLevelText(*engine::Files::ReadText("Data/Levels/Gym/super_bomb.txt"), problems)});
  Initializer::SetLevelConfiguration(Initializer::isReplayKey, true);
  Initializer::PlayLevel("VuvavedGameplay", false);
  // The shooter is null until the level's scene has one. Its own input and the shared locker can
  // each hold the player back, so both have to agree.
  const auto isPlayersTurn = [] {
    const auto* shooter = engine::FindFirst<VuvavedBubbleShooter>();
    return shooter && shooter->InputEnabled() && shooter::InputLocker::AllInputAllowed();
  };
  Play().WaitUntil("the player's turn", isPlayersTurn, 30);
  Play().Wait(1);
  TapAndSettle("SuperButton");
  engine::FindFirst<BuyBoosterPopup>()->ConfirmEvent();
  Settle();
  Picture("level-store");
  Buy("COIN_PACK1");
  Collect();
  // The booster's popup has come back.
  engine::FindFirst<BuyBoosterPopup>()->ConfirmEvent();
  // Waiting for the turn before counting the coins makes sure that the second confirmation has
  // gone through and the level runs on.
  Play().WaitUntil("the player's turn", isPlayersTurn);
  // The booster costs 799 of the 1000 coins just bought, which leaves 201.
  EXPECT_EQ(Coins(), 1000 - 799);
}

TEST_F(StoreInTheGameTest, ALinkThatComesWhileThePlatformAsksOpensNothingBehindIt) {
  StartInVillage();
  const int coins = Coins();
  Deeplinks::Process("iap-coinpack3-900");
  Play().WaitUntil("the platform asks", [&] { return Play().IsShown("StoreSheet"); });
  Deeplinks::Process("iap-coinpack3-100");
  // Gives the second link time to open something, if it were going to, while the sheet is still
  // up.
  Play().Wait(1);
  AnswerSheet("Buy");
  Play().WaitUntil("it is granted", [&] { return Play().IsShown("PurchaseCompletePopup(Clone)"); });
  Settle();
  Picture("link-granted");
  Collect();
  EXPECT_FALSE(NewPopupService::Instance()->IsAnyPopupOpen());
  // The two links name different amounts, 900 and 100, so the sum tells that only the first one
  // was sold.
  EXPECT_EQ(Coins(), coins + 900);
}

TEST_F(StoreInTheGameTest, APaymentThatIsAnsweredTooLateIsGivenInTheVillageWithoutLeavingIt) {
  online::StoreFaults faults;
  StartInVillage();
  const int coins = Coins();
  faults.isSilent = true;
  Order("COIN_PACK2");
  AnswerSheet("Buy");
  Play().WaitUntil(
      "the game gives up", [&] { return Play().IsShown("PurchaseFailPopup(Clone)"); }, 100);
  Settle();
  ReadFailureInAllLanguages("no-answer-");
  GoBack();
  // The same kind of link with its pack and coins written as JSON. It starts a second purchase
  // while the first is still unanswered, so two payments wait at once.
  Deeplinks::Process(R"(iap-{"sku": "coinpack3", "coins": 900})");
  AnswerSheet("Buy");
  AwaitNoAnswer();
  faults.isSilent = false;
  Play().WaitUntil(
      "it is granted",
      [&] {
        // Rewards may come one after the other and each waits for a tap. The taps are therefore
        // part of the condition, which holds only when both payments, 3300 and 900, have been
        // given.
        if (Play().IsShown("RewardSequencePopup(Clone)")) Play().TapAt({270, 480});
        return Coins() == coins + 3300 + 900;
      },
      40);
  EXPECT_TRUE(PurchaseService::Instance().GetUnfulfilledProducts().empty());
}

TEST_F(StoreInTheGameTest, WhoCancelsIsNotToldOfAFailure) {
  StartInVillage();
  Order("COIN_PACK2");
  AnswerSheet("Cancel");
  Settle();
  EXPECT_EQ(Play().TextOf("PurchaseFailPopup(Clone)/Frame/Ribbon/Title"), "Purchase cancelled");
  ReadFailureInAllLanguages("cancelled-");
}

TEST_F(StoreInTheGameTest, WhoCancelsAfterALongAbsenceIsToldSoToo) {
  StartInVillage();
  Order("COIN_PACK2");
  // Makes sure that the order has reached the platform before the player leaves; otherwise the
  // absence might begin ahead of the sheet.
  Play().WaitUntil("the platform asks", [&] { return Play().IsShown("StoreSheet"); });
  Leave();
  Pass(engine::TimeSpan::FromMinutes(31));
  Return();
  Play().Wait(5);
  AnswerSheet("Cancel");
  Settle();
  EXPECT_TRUE(Play().IsShown("PurchaseFailPopup(Clone)"));
  Picture("cancelled-after-an-absence");
}

TEST_F(StoreInTheGameTest, WhoWasAwayForLongIsFreeWhileHisPurchaseWaitsAndIsToldOfItsAnswer) {
  for (const std::string answer : {"while he is away", "in the village", "in the store"}) {
    SCOPED_TRACE(answer);
    UseDevice(answer);
    const bool looksIn = answer == "in the store";
    online::StoreFaults faults;
    StartInVillage();
    const int coins = Coins();
    faults.isSilent = true;
    Order("COIN_PACK2");
    AnswerSheet("Buy");
    Leave();
    Pass(engine::TimeSpan::FromMinutes(31));
    // In the first of the three cases the store speaks again before the return; in the other two
    // it stays silent until the player is back.
    faults.isSilent = answer != "while he is away";
    Return();
    Play().Wait(5);
    if (faults.isSilent) {
      // Back asks whether to leave the game only if nothing else is open, so the exit popup proves
      // that no waiting popup holds the player. The second Back closes it again.
      GoBack();
      EXPECT_TRUE(Play().IsShown("ExitPopup(Clone)"));
      GoBack();
    }
    if (looksIn) {
      TapAndSettle("TopBar/CoinCounter/PlusButton");
      EXPECT_TRUE(Play().IsShown("LoadingPopup(Clone)/Spinner")) << "or the store seems stuck";
    }
    faults.isSilent = false;
    Settle();
    EXPECT_EQ(Coins(), coins + 3300);
    // The same goods are announced by a different popup, depending on whether the answer finds the
    // player in the store or in the village.
    EXPECT_TRUE(
        Play().IsShown(looksIn ? "PurchaseCompletePopup(Clone)" : "SalePurchaseCompletePopup(Clone)"));
    Picture(looksIn ? "away-told-in-store" : "away-told");
    GoBack();
    EXPECT_FALSE(NewPopupService::Instance()->IsAnyPopupOpen());
    EXPECT_TRUE(PurchaseService::Instance().GetUnfulfilledProducts().empty());
  }
}

TEST_F(StoreInTheGameTest, ALateRefusalIsNotTakenForThatOfTheNextOrder) {
  online::StoreFaults faults;
  StartInVillage();
  const int coins = Coins();
  faults.isSilent = true;
  Order("COIN_PACK2");
  // The store is silent, so this refusal is held back and the game sees no answer at all.
  AnswerSheet("Cancel");
  AwaitNoAnswer();
  // Orders the same pack again, so the product alone can't tell which order the late refusal
  // belongs to.
  Order("COIN_PACK2");
  Play().WaitUntil("the platform asks", [&] { return Play().IsShown("StoreSheet"); });
  // Lets the held refusal out while the second sheet is open. The two seconds after it give a
  // wrong failure popup time to appear.
  faults.isSilent = false;
  Play().Wait(2);
  EXPECT_FALSE(Play().IsShown("PurchaseFailPopup(Clone)"));
  AnswerSheet("Buy");
  Play().WaitUntil("it is granted", [&] { return Play().IsShown("PurchaseCompletePopup(Clone)"); });
  EXPECT_EQ(Coins(), coins + 3300);
}

TEST_F(StoreInTheGameTest, HoweverLateAPaymentIsAnsweredItsGoodsComeOnce) {
  AllowErrors("product");
  AllowErrors("existing purchase pending");
  online::StoreFaults faults;
  // Each case has a name, the coins it brings on top of the late pack, and what happens between
  // the game giving up and the store answering.
  const std::tuple<const char*, int, std::function<void()>> cases[] = {
      {"a day later", 0,
       [&] {
         Pass(engine::TimeSpan::FromDays(1));
         Record().dailyGiftLastTimeAwarded = Now();  // Which has coins in it, too.
       }},
      {"after a kill", 0,
       [&] {
         Kill();
         StartInVillage();
       }},
      {"while he buys something else", 1000,
       [&] {
         Order("COIN_PACK1");
         AnswerSheet("Buy");
       }},
      {"while he is asked for something else", 1000,
       [&] {
         Order("COIN_PACK1");
         Play().WaitUntil("the platform asks", [&] { return Play().IsShown("StoreSheet"); });
         // The late answer arrives while the sheet for the other pack is open, and only then is
         // that pack paid for.
         faults.isSilent = false;
         Play().Wait(1);
         AnswerSheet("Buy");
       }},
      {"while he orders it again", 0, [&] { Order("COIN_PACK2"); }},
  };
  for (const auto& [moment, more, pass] : cases) {
    SCOPED_TRACE(moment);
    UseDevice(moment);
    StartInVillage();
    const int coins = Coins();
    faults.isSilent = true;
    Order("COIN_PACK2");
    AnswerSheet("Buy");
    AwaitNoAnswer();
    EXPECT_EQ(Coins(), coins);
    pass();
    faults.isSilent = false;
    Play().Wait(3);
    // The second visit would reveal goods that are given again whenever the village opens.
    for (int visit = 0; visit < 2; ++visit) {
      Play().Open("Collection");
      // Runs for the full thirty seconds instead of stopping at the right sum, because a second
      // grant could still follow it.
      for (int second = 0; second < 30; ++second) {
        if (Play().IsShown("RewardSequencePopup(Clone)")) Play().TapAt({270, 480});
        Play().Wait(1);
      }
      // For the cases with another pack this is 3300 + 1000 above the start, for the others 3300.
      EXPECT_EQ(Coins(), coins + 3300 + more);
    }
    EXPECT_TRUE(PurchaseService::Instance().GetUnfulfilledProducts().empty());
  }
}

}  // namespace
}  // namespace game
