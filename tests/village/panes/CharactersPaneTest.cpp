/*
 * Drives the characters pane through its cards, buttons and progress bar, and checks the player's
 * record beside the screen. A pane test starts at a level, prepares Record(), often with Give, and
 * then calls Open, which builds the view and its model from the villager database. Tests of
 * collection steps also ask the mission manager itself which step is active and what it pays.
 */
#include "../PaneTest.h"
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/records/RewardData.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/ScrollView.h"
#include "engine/resources/Asset.h"
#include "progression/missions/MissionService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "village/panes/NpcItemView.h"
#include "village/panes/VuvavedCollectionMissionManager.h"
#include "village/panes/VuvavedPaneView.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Steps = VuvavedCollectionMissionManager;

class CharactersPaneTest : public PaneTest {
 protected:
  // The view and its model get the same callback, so placed_ collects the ids from both routes in
  // the order of the taps. The callback only notes the id: nothing is put on a mat here.
  void Open(bool shouldBadge = false) {
    pane_ = &Make<VuvavedPaneView>("Characters");
    const auto place = [this](engine::Vec3, const std::string& id) { placed_.push_back(id); };
    pane_->NpcPlaceAction.Add(place);
    pane_->SetData(WumpleDatabase::Instance(), nullptr);
    model_ = std::make_unique<VuvavedPaneViewModel>(WumpleDatabase::Instance(), shouldBadge, nullptr, place);
    pane_->SetViewModel(model_.get());
    Play().Frames(3);
  }
  // The false says that the villager was not purchased. The location may also be
  // kInventoryLocation, which means storage.
  static void Give(const std::string& id, const std::string& location = kDefaultLocation) {
    Record().AddNpcToInventory(id, *WumpleDatabase::Instance(), false, location, {});
  }
  // Row by row.
  static std::vector<std::string> Cards() {
    auto cards = engine::FindAll<NpcItemView>();
    // Negating y puts the higher row first, and x then orders a row from left to right. Two cards
    // tie on y only if their values are exactly equal.
    std::ranges::sort(cards, {}, [](NpcItemView* card) {
      return std::pair(-card->TooltipPosition().y, card->TooltipPosition().x);
    });
    std::vector<std::string> ids;
    for (NpcItemView* card : cards) ids.push_back(card->NpcData().id);
    return ids;
  }
  // Expected values name the visible parts in the order of this list, so a change of its order
  // changes them too.
  std::string Card(const std::string& id) {
    return Shown(id, {"PriceTag", "Place", "Buy", "Visit", "Locked", "Exclusive"});
  }

  engine::Ref<VuvavedPaneView> pane_;
  std::unique_ptr<VuvavedPaneViewModel> model_;
  std::vector<std::string> placed_;
};

TEST_F(CharactersPaneTest, ListsTheThreeLatestForSaleThenWhoIsHereThenTheOthers) {
  StartAt(40);
  Give("YarrowWumple", kInventoryLocation);
  Give("BarloWumple", "gymLocation");
  Record().wumpleCollectionMissionsCompleted = {"collection1"};
  Open();
  Picture("characters");
  auto cards = Cards();
  // Only the first six cards are pinned down. A shorter list would be padded with empty ids and
  // fail the comparison.
  cards.resize(6);
  EXPECT_THAT(cards,
              ElementsAre("DobbinWumple", "PipWumple", "TansyWumple", "TuvoWumple", "Zinnet", "BarloWumple"));
  EXPECT_EQ(Card("PipWumple"), "PriceTag Buy");
  EXPECT_EQ(Card("TuvoWumple"), "Visit");
  EXPECT_EQ(Card("YarrowWumple"), "Place Exclusive");
  // Yarrow and Barlo join Tuvo and Zinnet, whom the player has from the start, which makes four.
  // The goal is 8 because collection1 is completed; before that it is 4.
  EXPECT_EQ(Play().TextOf("ProgressBar"), "4/8");
  EXPECT_EQ(std::ranges::count(model_->VuvavedList(), "IsolWumple", &VuvavedItemData::wumpleId), 0);

  const auto before = Cards();
  Tap("PipWumple/Face/Buttons/Buy");
  Tap("Cancel");
  EXPECT_EQ(Cards(), before);
}

TEST_F(CharactersPaneTest, WhomTheNextMissionFreesIsNotForSale) {
  StartAt(40);
  // With everybody else owned, Tansy is the one mission reward left, so the next mission can free
  // nobody but her.
  for (const std::string& id : MissionService::GetPossibleWumpleRewards())
    if (id != "TansyWumple") Give(id);
  const auto isListed = [this] {
    Open();
    return std::ranges::count(model_->VuvavedList(), "TansyWumple", &VuvavedItemData::wumpleId) > 0;
  };
  // The table holds one mission level, 44, still ahead of the player at 40. Once its reward is
  // collected no mission holds Tansy back, and she is listed.
  LevelMetaDatabase::InitializeFrom(R"([{"isMissionLevel": true, "levelIndex": 44}])");
  EXPECT_FALSE(isListed());
  MissionService::SetMissionRewardCollected(44);
  EXPECT_TRUE(isListed());
}

TEST_F(CharactersPaneTest, ANewPlayerGetsZinnetBackOutOfStorage) {
  StartAt(2);
  // Storage is a location like the others, so moving the starting villagers there is enough to
  // make them stored.
  for (NpcPlacematData& placed : Record().placematPositions.Edit()) placed.location = kInventoryLocation;
  Open();
  EXPECT_EQ(Card("Zinnet"), "Place");
  Tap("Zinnet/Face/Buttons/Place");
  // The face asks for placing just as the button does. The card still offers it a second time
  // because the callback left Zinnet in storage.
  Tap("Zinnet/Face");
  EXPECT_THAT(placed_, ElementsAre("Zinnet", "Zinnet"));
}

TEST_F(CharactersPaneTest, ACharacterIsPaidForOnce) {
  StartAt(5, 3000);
  Open();
  Tap("PipWumple/Face/Buttons/Buy");
  Picture("character-detail");
  Tap("Confirm");
  EXPECT_THAT(placed_, ElementsAre("PipWumple"));
  EXPECT_EQ(Play().TextOf("ProgressBar"), "3/4");

  // 3000 berries less Pip's 800. The same number after the restart shows that the price and the
  // villager were saved, and that loading charges nothing again.
  EXPECT_EQ(Record().GetWumpleBerries(), 2200);

  Kill();
  StartToPlay();
  EXPECT_TRUE(Record().OwnsWumple("PipWumple"));
  EXPECT_EQ(Record().GetWumpleBerries(), 2200);
}

TEST_F(CharactersPaneTest, ACardLeadsToWhereItsCharacterStandsButNotTwiceInARow) {
  StartAt(16);
  Give("BarloWumple", "gymLocation");
  Open();
  int visits = 0;
  pane_->LocationClickedEvent.Add([&] { ++visits; });
  Play().Wait(1);
  Tap("BarloWumple/Face");
  Tap("TuvoWumple/Face");
  // Barlo's card starts a visit, and the tap on Tuvo's right after it is ignored. The saved
  // location is therefore Barlo's.
  EXPECT_EQ(visits, 1);
  EXPECT_EQ(SavedRecord()["cCLId"].AsText(), "gymLocation");
}

TEST_F(CharactersPaneTest, ANewcomerIsShownOnceAndTheListMovesAgain) {
  StartAt(5);
  // Tuvo counts as seen and Kovrin does not, which makes Kovrin the one to present.
  Record().vuvavedSeenInventory = {"TuvoWumple"};
  Give("Kovrin", kInventoryLocation);
  Open(true);
  const auto& list = *Play().Find("List").Get<engine::ScrollView>();
  // The list is held still while the newcomer is presented, and must be released afterwards or the
  // player could not scroll.
  EXPECT_FALSE(list.IsVertical());
  Play().Wait(1.3);
  EXPECT_TRUE(Play().IsShown("Kovrin/Face/Window/Pop"));
  Play().Wait(1);
  EXPECT_TRUE(list.IsVertical());
  // A second model made with the same badge setting finds no newcomer, since the first showing was
  // recorded.
  EXPECT_EQ(VuvavedPaneViewModel(WumpleDatabase::Instance(), true, nullptr, {}).RecentlyUnlockedWumpleId(),
            "");
}

TEST_F(CharactersPaneTest, AStepIsKeptUntilItHasPaidAndNeverComesAgain) {
  StartAt(5);
  struct Case {
    std::string active;
    std::vector<std::string> completed;
    int amount;
    std::string step;
  };
  // With collection1 completed the amount picks the step: 2 finds none, 5 finds collection2 and 9
  // finds collection3. An active step that is not completed comes before the amount, so 3 keeps
  // collection2. An active id that is unknown or already completed gives way to the choice by
  // amount.
  for (const Case& c :
       {Case{"", {}, 30, ""}, Case{"collection2", {"collection1"}, 3, "collection2"},
        Case{"ofAnOlderTable", {"collection1"}, 9, "collection3"}, Case{"", {"collection1"}, 2, ""},
        Case{"collection1", {"collection1"}, 5, "collection2"}}) {
    Record().activeWumpleCollectionMissions = c.active;
    Record().wumpleCollectionMissionsCompleted = c.completed;
    const auto* step = Steps::Instance()->GetWumpleMission(c.amount);
    EXPECT_EQ(step ? step->missionId : "", c.step) << c.active << c.amount;
    // The record must agree with the answer, and holds an empty id when there is no step.
    EXPECT_EQ(Record().activeWumpleCollectionMissions, c.step);
  }
}

TEST_F(CharactersPaneTest, AStepsChestIsGrantedBeforeItOpensAndOnce) {
  StartAt(5);
  // Asking with an amount of one makes the first step active before the others arrive. An active
  // step is kept, so the five villagers present at Open still complete it.
  Steps::Instance()->GetWumpleMission(1);
  for (const char* id : {"PipWumple", "MarlaWumple", "Kovrin"}) Give(id);
  Open();
  // The chest's content is rolled, so the sum catches a gain in whichever kind it falls.
  const auto goods = [] {
    return Record().GetCoins() + Record().GetWumpleBerries() + Record().GetTotalBoosters();
  };
  const int before = goods();
  Picture("characters-chest");
  EXPECT_EQ(Play().Find("Collect/Chest").Get<engine::ImageView>()->GetSprite(),
            engine::Load<engine::Sprite>("Icons/WoodChest"));
  Tap("Collect");
  Play().Wait(1);
  EXPECT_EQ(Play().Find("RewardSequencePopup(Clone)").GetInChildren<engine::SkeletonRenderer>()->Skin(), "Wood")
      << "as on its button";
  // The game dies while the popup is still open. More goods after the restart prove that the
  // reward was saved without waiting for the popup to end.
  Kill();

  StartToPlay();
  EXPECT_GT(goods(), before);
  Open();
  EXPECT_FALSE(Play().IsShown("Collect"));
  EXPECT_THAT(Play().TextOf("ProgressBar"), testing::EndsWith("/8"));
}

TEST_F(CharactersPaneTest, AStepsBundleGivesACharacterThatThePlayerLacks) {
  StartAt(5);
  WumpleCollectionMissionData step{"step", 0, 1, "STORE_ITEM_BUNDLE_PACK7_2.03", ChestType::Wood};
  Give("NettleWumple");
  const int coins = Record().GetCoins();
  // The bundle passes over Nettle, who is owned already, and yields Hazel with 3500 coins.
  const RewardData reward = Steps::RollReward(step);
  Steps::Complete(step, reward);
  // The second call finds the step completed and pays nothing, so the coins rise by 3500 and not
  // by 7000.
  Steps::Complete(step, reward);
  EXPECT_TRUE(Record().OwnsWumple("HazelWumple"));
  EXPECT_EQ(Record().GetCoins(), coins + 3500);

  // With nobody left to give, or no such bundle, a chest is rolled.
  for (const char* bundle : {"STORE_ITEM_BUNDLE_PACK7_2.03", "Nonsense"}) {
    step.bundleId = bundle;
    const RewardData rolled = Steps::RollReward(step);
    EXPECT_THAT(rolled.boosters, testing::Not(IsEmpty()));
    // 3500 is the bundle's amount of coins, so its absence tells a rolled chest from the bundle.
    for (const BoosterTouple& entry : rolled.boosters) EXPECT_NE(entry.quantity, 3500);
  }
}

}  // namespace
}  // namespace game
