// What the player sees of a gift is his: the game may be killed while it is on the screen.

#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "content/constants/GameConstants.h"
#include "content/placeables/WumpleDatabase.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "playerdata/places/LocationManager.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "social/rankings/WeeklyPrize.h"
#include "story/links/Deeplinks.h"
#include "support/EventMaps.h"
#include "support/VillageFlowTest.h"

namespace game {
namespace {

using engine::TimeSpan;

// Each gift is judged by two snapshots of the player's record, one from before it was asked for
// and one from after a kill and a new start. What the popup showed must account for the difference
// between them.
class GivenStaysTest : public VillageFlowTest {
 protected:
  struct Belongings {
    std::map<BoosterType, int> goods;
    std::set<std::string> characters, outfits;
  };
  static Belongings Owned() {
    Belongings owned{
        {Record().boosterInventory.items.begin(), Record().boosterInventory.items.end()}, {}, {}};
    // These three are counted outside the booster inventory, so they are added under their booster
    // types. One loop over kinds can then compare all that a popup shows.
    owned.goods[BoosterType::CoinsSingle] = Record().GetCoins();
    owned.goods[BoosterType::WumpleberrySingle] = Record().GetWumpleBerries();
    owned.goods[BoosterType::ExtraHearts] = Record().extraHearts;
    // Whoever has a placement counts as owned, wherever it is. An id that is placed twice appears
    // once, as the sets hold no duplicates.
    for (const NpcPlacematData& placed : Record().placematPositions.All())
      owned.characters.insert(placed.npcId);
    owned.outfits = {Record().ownedCostumes.begin(), Record().ownedCostumes.end()};
    return owned;
  }
  // The popup tells nobody what it shows.
  struct Opened : BaseRewardSequencePopup {
    // Naming the member through the derived class gives access to it, while the pointer itself
    // still belongs to the base. It can therefore be applied to any reward popup, with no cast to
    // Opened.
    static const auto& Goods(const BaseRewardSequencePopup& popup) { return popup.*&Opened::m_rewardTable; }
  };
  static Belongings ShownBy(const BaseRewardSequencePopup& popup) {
    Belongings shown{{Opened::Goods(popup).begin(), Opened::Goods(popup).end()}, {}, {}};
    // Only this kind of popup carries characters and outfits. For another one both sets stay
    // empty, and only its goods are compared.
    if (const auto* chest = dynamic_cast<const RewardSequencePopup*>(&popup)) {
      shown.characters = {chest->npcRewards.begin(), chest->npcRewards.end()};
      shown.outfits = {chest->npcCostumes.begin(), chest->npcCostumes.end()};
    }
    return shown;
  }

  // Closes what comes before it, such as the calendar.
  const BaseRewardSequencePopup* AwaitReward() {
    const IPopupService& popups = *NewPopupService::Instance();
    // 200 steps of 0.2 seconds make about 40 seconds of waiting. After that the caller gets null
    // and must check for it.
    for (int step = 0; step < 200; ++step) {
      Play().Wait(0.2);
      // Nothing is judged or closed while a popup is still on its way in or out.
      if (!popups.ActivePopup() || popups.IsTransitioning()) continue;
      if (const auto* reward = dynamic_cast<BaseRewardSequencePopup*>(popups.ActivePopup())) return reward;
      Play().Back();
    }
    return nullptr;
  }
  // The variable is cleared before the graph restarts, so that its new run already finds it false.
  static void OpenVillageAnew() {
    Graph().SetVariable("Welcomed", false);
    Graph().Restart();
  }
  void WinMission() {
    // The level data is replaced by a single entry, and its index is that of the player's highest
    // completed level. The level that he has just behind him thus becomes a mission level.
    LevelMetaDatabase::InitializeFrom(R"([{"isMissionLevel": true, "levelIndex": )" +
                                      std::to_string(Record().highestLevelCompletedIndex) + "}]");
    // Lowering the mark by one makes the reward count as not yet collected. The village is opened
    // after both changes, so that its graph meets them.
    --Record().levelIndexOfLastCollectedMissionReward;
    OpenVillageAnew();
    Tap({"MissionHud/Complete"});
  }
  // Writes to the record directly, with no popup. The default puts the villager into the
  // inventory; another location makes it stand there, which the case of the finished place needs.
  static void Own(const std::string& id, const std::string& location = kInventoryLocation) {
    Record().AddNpcToInventory(id, *WumpleDatabase::Instance(), false, location, {20, 20});
  }
  // Each button is waited for before it is tapped, so a later one may be listed though it appears
  // only through the tap before it.
  void Tap(std::initializer_list<const char*> buttons) {
    for (const char* button : buttons) {
      Play().WaitUntil(button, [&] { return Play().IsShown(button); });
      Play().Wait(1);
      Play().Tap(button);
    }
  }

  // The name labels failures and also names the device and the picture, so two gifts shouldn't
  // share one.
  struct Gift {
    const char* name;
    std::function<void()> ask;
  };
  // A member array can't take its size from the initializer, so the number must follow the list.
  // If it were larger, the spare gifts would have a null name and an empty function, which throws
  // when called.
  const Gift gifts_[14] = {
      {"the daily gift",
       [] {
         Record().timeOfInstall = engine::DateTime::UtcNow() - TimeSpan::FromDays(3);
         Record().dailyGiftLastTimeAwarded = {};
         OpenVillageAnew();
       }},
      {"a freed villager", [this] { WinMission(); }},
      {"a mission's chest",
       [this] {
         // Once all of these are owned, the same win as in the case before has none of them left
         // to free.
         for (const WumpleData& villager : WumpleDatabase::Instance()->GetAllVuvaved()) Own(villager.id);
         WinMission();
       }},
      {"a seasonal goal",
       [] {
         GameConstants::strings["SEASONAL_DATA_GROUP"] = "A";
         SeasonalEventData roses = {.ID = "roses",
                                    .startDateTime = "03/01/2027 00:00:00",
                                    .endDateTime = "03/02/2027 12:00:00",
                                    .amount = 100};
         // The dates are given as text and must be parsed first, since the database gets a copy of
         // the event made in the next line.
         roses.ParseDates();
         SeasonalEventManager::Instance()->m_seasonalEventDatabase.UpdateData({{{"A", {roses}}}});
         // The 100 here meets the event's amount of 100, so the goal is reached when the village
         // opens.
         SeasonalEventManager::SetNewSeasonalEventData({"roses", "A", 100, true}, false);
         OpenVillageAnew();
       }},
      {"an event map's villager",
       [this] {
         JoinEventMap(Play(), {.ID = "map", .rewardPool = {"NettleWumple"}, .levelsFileList = {"EventMap_1"}},
                      1);
         OpenVillageAnew();
       }},
      {"a finished place",
       [] {
         for (const std::string& id :
              LocationManager::Instance()->GetLocationDecorationSet(kDefaultLocation)->mandatoryDecorations)
           Own(id, kDefaultLocation);
         engine::FindFirst<LocationGoalHud>()->SetElement(false);
       }},
      {"an elder's quest",
       [this] {
         Record().currentQuestStatusList = {{"beatLevel3", 3}};
         Tap({"MissionTab", "Collect"});
       }},
      {"a collection of villagers",
       [this] {
         Record().activeWumpleCollectionMissions = "collection1";
         for (const char* id : {"PipWumple", "MarlaWumple", "Kovrin"}) Own(id);
         Tap({"CharactersTab", "Collect"});
       }},
      {"a video's coins", [this] { Tap({"FreeCoinsButton"}); }},
      {"a week's ranking",
       [this] {
         // The payment runs as a routine beside the test, and AwaitReward then looks for its
         // popup.
         engine::StartRoutine(WeeklyPrize::Pay({Now(), 1}));
       }},
      {"a link's goods", [] { Deeplinks::Process(R"(grantRewards-{"coins":50,"superFill":3})"); }},
      {"a link's villager",
       [] { Deeplinks::Process(R"(grantRewards-{"coins":50,"npcUnlock":"PipWumple"})"); }},
      {"a link's outfit", [] { Deeplinks::Process(R"(grantRewards-{"NPCCostume":"brunko_chef"})"); }},
      {"a link's decoration",
       [] { Deeplinks::Process(R"(grantRewards-{"hearts":2,"npcUnlock":"BalloonDecor"})"); }},
  };
};

TEST_F(GivenStaysTest, WhateverIsOnTheScreenIsThereAfterAKill) {
  for (const Gift& gift : gifts_) {
    SCOPED_TRACE(gift.name);
    UseDevice(gift.name);
    StartInVillage(30);
    // Taken before the gift is asked for, as asking already changes the record.
    const Belongings before = Owned();
    const std::string coins = Play().TextOf("CoinCounter");
    gift.ask();
    const BaseRewardSequencePopup* popup = AwaitReward();
    if (!popup) {
      ADD_FAILURE() << "nothing is shown";
      // The failure is noted and the other gifts are still tried.
      continue;
    }
    const Belongings shown = ShownBy(*popup);
    // A popup that shows nothing would pass all the loops below without a single check.
    EXPECT_FALSE(shown.goods.empty() && shown.characters.empty() && shown.outfits.empty());
    EXPECT_EQ(Play().TextOf("CoinCounter"), coins) << "before they fly there";
    Play().Wait(1.5);
    Picture(gift.name);
    Kill();

    // From here on the record is what the new run has loaded, so anything that wasn't saved before
    // the kill is gone.
    Start("");
    Belongings after = Owned();
    // The gain must be exact: with 120 coins before and 50 shown, 170 must be there after, so a
    // gift paid twice fails just as a lost one does. A kind that was missing before counts as 0.
    for (const auto& [kind, amount] : shown.goods)
      if (kind != BoosterType::UnlimitedHearts)
        EXPECT_EQ(after.goods[kind] - (before.goods.contains(kind) ? before.goods.at(kind) : 0), amount)
            << engine::EnumName(kind);
    // Only presence is checked, as asking may itself have added villagers, and a set can't tell
    // how often one was given.
    for (const std::string& id : shown.characters) EXPECT_TRUE(after.characters.contains(id)) << id;
    for (const std::string& id : shown.outfits) EXPECT_TRUE(after.outfits.contains(id)) << id;
  }
}

}  // namespace
}  // namespace game
