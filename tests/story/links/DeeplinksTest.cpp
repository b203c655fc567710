/*
 * Runs deeplink commands through Deeplinks and compares what they set off with an expected text.
 * Enter opens an empty scene with a listening village or level in it, whose overrides write each
 * request into the shared string heard. Run clears that string, processes one link, finishes any
 * gift popup and adds the opened addresses. The purchase tests answer for the store themselves,
 * and restart the game to see which orders were saved.
 */
#include "content/constants/GameConstants.h"
#include "engine/data/Format.h"
#include "engine/resources/Template.h"
#include "level/play/VuvavedActualGame.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"
#include "story/links/Deeplinks.h"
#include "support/GameTest.h"
#include "support/ScriptedPurchases.h"
#include "ui/popups/LinkPopup.h"
#include "ui/popups/NewPopupService.h"
#include "village/hud/CollectionHudManager.h"

namespace game {
namespace {

// What the screens and the reward service were asked for.
std::string heard;

void Hear(std::string_view what) {
  heard.append(heard.empty() ? "" : "; ").append(what);
}
void Hear(std::string_view what, BoosterType kind, int amount) {
  Hear(engine::Format("{0} {1} {2}", what, engine::EnumName(kind), amount));
}

// Writes kind, quantity, character id and costume id without gaps, then a space. A costume with no
// quantity thus reads "NpcCostume:0red-}hat ", and the trailing space belongs to the expected
// texts.
std::string Describe(const RewardData& rewards) {
  std::string text;
  for (const BoosterTouple& it : rewards.boosters)
    text +=
        engine::Format("{0}:{1}{2}{3} ", engine::EnumName(it.booster), it.quantity, it.NPCID, it.costumeId);
  return text;
}

struct ListeningVillage : CollectionHudManager {
  void HandleGameplayRequested() override { Hear("play"); }
  void HandleBrunkosChallengeGameplayRequested() override { Hear("challenge"); }
  void HandleLeaderboardButtonClicked() override { Hear("leaderboard"); }
  void OpenMailboxPopup() override { Hear("mailbox"); }
  void OpenSettingsPopup() override { Hear("settings"); }
  void OpenNormalShopPopup() override { Hear("shop"); }
  void OpenCoinWumpleberryConversionPopup() override { Hear("conversion"); }
  // The result tells whether the shop could open. When it is false, the village goes on without
  // waiting for a popup to close.
  bool DeeplinkCoinShop() override { return engine::Device::Instance().isOnline(); }
  void OpenPurchaseBoosterPopup(BoosterType kind, int count, int cost) override {
    // The cost stands where the other calls have a word, so "900 ColorClear 3" is an offer of
    // three for 900 coins.
    Hear(std::to_string(cost), kind, count);
  }
  void OpenPurchaseSuccessPopup(BoosterType kind, int count) override { Hear("show", kind, count); }
  void OpenBoosterGrantedPopup(BoosterType kind, int count) override { Hear("give", kind, count); }
  void OpenPurchaseFailedPopup() override { Hear("failed"); }
};

struct ListeningLevel : VuvavedActualGame {
  void OpenCoinStoreFromDeeplink() override { Hear("shop"); }
  void OpenBoosterGrantedPopup(BoosterType kind, int count) override { Hear("give", kind, count); }
  // The call carries no amount. The 1 is written here and says nothing about what the level
  // grants.
  void OpenAdBoosterReward(BoosterType kind) override { Hear("video", kind, 1); }
  void OpenPurchaseFailedPopup() override { Hear("failed"); }
};

struct ListeningRewards : RewardSystemService {
  // Does not call the base class, so gifts are heard but never reach the inventory.
  void UpdateRewardDataInInventory(const RewardData& rewards, RewardSequenceType) override {
    Hear(Describe(rewards));
  }
};

ENGINE_COMPONENT(ListeningVillage);
ENGINE_COMPONENT(ListeningLevel);
ENGINE_COMPONENT(ListeningRewards);

class DeeplinksTest : public GameTest {
 protected:
  template <class Screen>
  void Enter(const std::string& scene) {
    // A second Enter in the same test keeps the game running and only changes the scene and its
    // objects.
    if (!IsRunning()) {
      Start("");
      // As in the game, the village has them when it makes its shop.
      GameConstants::OnVEZResourcesUpdated();
    }
    engine::World::Instance().OpenScene(*engine::Load<engine::Template>("Scenes/EmptyScene"), scene);
    engine::NewObject<Screen>("Screen");
    RewardSystemService::SetInstance(&engine::NewObject<ListeningRewards>("Rewards"));
    // Goods must arrive whether or not there is a popup to show them.
    AllowErrors("Popup");
  }
  // The text stays in heard after the return, so a test can still read it or let later calls add
  // to it.
  std::string Run(const std::string& link) {
    heard.clear();
    Deeplinks::Process(link);
    // Gifts arrive when the player has seen them.
    if (auto* gifts = engine::FindFirst<RewardSequencePopup>(engine::Inactive::Include)) {
      gifts->DoneEvent();
      Play().Frames(1);
    }
    // Taking the list out leaves it empty, so the next Run does not hear these addresses again.
    for (const std::string& url : std::exchange(Device().openedUrls, {})) Hear(url);
    return heard;
  }
};

TEST_F(DeeplinksTest, EachCommandDoesItsPartInTheVillageAndInALevel) {
  // An empty text means that the command asks for nothing there. A missing booster amount counts
  // as 0, while a negative coin amount or an unknown booster drops the whole command, address
  // included. Hyphens and braces inside a quoted JSON string do not end it: "red-}hat" stays whole
  // and the address begins after the closing brace. For adBoosterReward, the unknown wings and the
  // zero superFill are passed over, and "0.5" is enough to choose starShower.
  const struct {
    const char *link, *inVillage, *inLevel;
  } cases[] = {
      {"grantCoins-100-https://a.example", "show CoinsSingle 100; https://a.example",
       "give CoinsSingle 100; https://a.example"},
      {"grantCoins-many", "", ""},
      {"grantCoins--5-", "", ""},
      {"grantBooster-superFill-2", "give SuperFill 2", "give SuperFill 2"},
      {"grantBooster-superFill", "give SuperFill 0", "give SuperFill 0"},
      {"grantBooster-wings-2-https://a.example", "", ""},
      {R"(grantRewards-{"hearts":2,"NPCCostume":"red-}hat"}-https://a-b.example)",
       "ExtraHearts:2 NpcCostume:0red-}hat ; https://a-b.example", ""},
      {R"(adBoosterReward-{"wings":9,"superFill":0,"starShower":"0.5"})", "", "video StarShower 1"},
      {R"(adBoosterReward-{"superFill":0})", "", ""},
      {R"(purchaseByCoins-{"boosterType":"colorClear","quantity":3,"cost":900})", "900 ColorClear 3", ""},
      {R"(purchaseByCoins-{"boosterType":"colorClear","quantity":3,"cost":-900})", "", ""},
      {R"(purchaseByCoins-{"boosterType":)", "", ""},
      {"showShop", "shop", "shop"},
      {"showShop-Coins", "conversion", ""},
      {"showShop-Bundles", "shop", ""},
      {"showShop-connectFacebook", "", ""},
      {"openUrl-https://a-b.example", "https://a-b.example", "https://a-b.example"},
      {"showAppReviewPage", "https://wumplevalley.example/store/android",
       "https://wumplevalley.example/store/android"},
      {"showMoreGames", "https://wumplevalley.example/games/android",
       "https://wumplevalley.example/games/android"},
      {"showSettings", "settings", ""},
      {"startLevel", "play", ""},
      {"brunkosChallenge", "challenge", ""},
      {"heartSend", "leaderboard", ""},
      {"heartReceived", "mailbox", ""},
      {"minimap", "", ""},
      {"iap-pack1", "", ""},
      {"", "", ""},
  };
  Enter<ListeningVillage>("Collection");
  // Until this has been called, showShop is put aside instead of opening the shop.
  Deeplinks::ProcessSavedDeeplink({});
  const int coins = WumpleInventory::CoinCount();
  for (const auto& it : cases) EXPECT_EQ(Run(it.link), it.inVillage) << it.link;
  // Only grantCoins-100 changes the balance. purchaseByCoins merely opens a popup.
  EXPECT_EQ(WumpleInventory::CoinCount(), coins + 100);
  Enter<ListeningLevel>("VuvavedGameplay");
  for (const auto& it : cases) EXPECT_EQ(Run(it.link), it.inLevel) << it.link;
  EXPECT_THAT(Run("emailSupport"),
              testing::HasSubstr("?subject=Wumple%20Valley&body=Add%20any%20additional"));
}

TEST_F(DeeplinksTest, AGiftThatOthersHaveClosedArrivesAllTheSame) {
  StartInVillage();
  // Reads the save anew on each call, so the same lambda serves before and after the gift.
  const auto owned = [] {
    return VuvavedSaveService::Record()->boosterInventory.GetQuantity(BoosterType::SuperFill);
  };
  const int before = owned();
  Deeplinks::Process(R"(grantRewards-{"superFill":3})");
  Play().WaitUntil("the gift", [this] { return Play().IsShown("RewardSequencePopup(Clone)"); });
  Play().Wait(1);
  // Closes the gift popup from outside, without the DoneEvent that Run would send.
  NewPopupService::Instance()->CloseAllPopups();
  Play().Wait(3);
  EXPECT_EQ(owned(), before + 3);
}

// Covers broken JSON, a missing or empty sku, an offer without goods, and amounts that are not
// numbers, are negative or, like 3e9, exceed a 32-bit int. One error per link also shows that
// TakeErrors empties the list each time.
TEST_F(DeeplinksTest, AMalformedOfferOrGiftIsAnErrorAndNothingElse) {
  Enter<ListeningVillage>("Collection");
  ScriptedPurchases store;
  for (const char* link :
       {R"(iap-{"sku":)", R"(iap-{"coins":5})", R"(iap-{"sku":"a"})", R"(iap-{"sku":"","coins":5})",
        R"(iap-{"sku":"a","coins":"many"})", R"(grantRewards-{"coins":-5})", R"(grantRewards-{"coins":3e9})",
        R"(grantRewards-{"coins":5)"}) {
    EXPECT_EQ(Run(link), "") << link;
    EXPECT_EQ(TakeErrors().size(), 1u) << link;
  }
  // Still unset, so no link got as far as asking the store for a purchase.
  EXPECT_FALSE(store.answer);
}

// The goods come out in a fixed order, coins before hearts before characters, although the JSON
// has them the other way round. A number may be quoted. Lists of ids are split at commas, trimmed
// and rid of empty entries, even inside an array, so "a, b,,c" and ["a","b,c"] both give a, b and
// c. JSON that is not an object gives no goods.
TEST(DeeplinkRewardsTest, ReadsGoodsInTheirOrderAndListsOfIds) {
  EXPECT_EQ(Describe(Deeplinks::ParseMessageRewards(
                R"({"NPCUnlock":"a, b,,c","npcUnlock":"x","hearts":"2","coins":5})")),
            "CoinsSingle:5 ExtraHearts:2 NPCUnlock:0a NPCUnlock:0b NPCUnlock:0c ");
  EXPECT_EQ(Describe(Deeplinks::ParseMessageRewards(R"({"npcUnlock":["a","b,c"]})")),
            "NPCUnlock:0a NPCUnlock:0b NPCUnlock:0c ");
  EXPECT_EQ(Describe(Deeplinks::ParseMessageRewards("[1]")), "");
}

TEST_F(DeeplinksTest, AnEarlyShopCommandWaitsForTheVillageWhichNeverWaitsForAStoreThatCannotOpen) {
  for (bool isOnline : {true, false}) {
    Enter<ListeningVillage>("Collection");
    Device().isOnline = isOnline;
    EXPECT_EQ(Run("showShop"), "");
    bool goesOn = false;
    // Online, the saved command opens the shop and the callback is held back until
    // deeplinkPopupOpen is false. Offline, the shop cannot open and the callback runs within two
    // frames.
    Deeplinks::ProcessSavedDeeplink([&] { goesOn = true; });
    Play().Frames(2);
    EXPECT_EQ(goesOn, !isOnline);
    *deeplinkPopupOpen = false;
    Play().Frames(2);
    EXPECT_TRUE(goesOn);
    EXPECT_EQ(Run("showShop"), "shop");
    // Makes the next round start the game afresh, so that its showShop comes too early again.
    Quit();
  }
}

TEST_F(DeeplinksTest, AnOfferIsGrantedAndThenConfirmed) {
  Enter<ListeningVillage>("Collection");
  ScriptedPurchases store;
  store.products = {{.id = ProductIdOf("offer")}};
  Run(R"(iap-{"sku":"offer","coins":500,"superFill":2})");
  // A gift between the request and the answer must not change the goods of the waiting offer.
  Run(R"(grantRewards-{"coins":1})");
  heard.clear();
  store.answer(store.asked.id, &store.asked, true, [] { Hear("confirmed"); });
  // The goods come before the confirmation. The other way round, a kill between the two would lose
  // what was paid for.
  EXPECT_EQ(heard, "CoinsSingle:500 SuperFill:2 ; confirmed");
  EXPECT_GT(VuvavedSaveService::Record()->interstitialGracePeriodEndDate, Now());
  EXPECT_EQ(VuvavedSaveService::Record()->iapPurchaseHistory.at(0).rewardAmount, 500);
  Kill();
  Start("");
  // A granted order is gone from the save, so a restart cannot grant it again.
  EXPECT_FALSE(Orders::Find(store.asked));
}

// The order must outlive all three ends, because it records which goods belong to the purchase.
TEST_F(DeeplinksTest, AnOfferIsKeptOverAKillAndAFailureIsTold) {
  enum class End { Killed, TimedOut, Refused };
  for (End end : {End::Killed, End::TimedOut, End::Refused}) {
    SCOPED_TRACE(static_cast<int>(end));
    Enter<ListeningLevel>("VuvavedGameplay");
    ScriptedPurchases store;
    store.products = {{.id = ProductIdOf("pack1")}};
    Run("iap-pack1-500");
    // A killed game gets no answer at all, a timeout brings no order, and a refusal brings the
    // order with a false result.
    if (end != End::Killed)
      store.answer(store.asked.id, end == End::TimedOut ? nullptr : &store.asked, false, {});
    EXPECT_EQ(heard, end == End::Killed ? "" : "failed");
    Kill();
    Start("");
    // The short form iap-pack1-500 stands for 500 coins, and these are still in the order after
    // the restart.
    EXPECT_EQ(Describe(Orders::Find(store.asked)->goods), "CoinsSingle:500 ");
  }
}

}  // namespace
}  // namespace game
