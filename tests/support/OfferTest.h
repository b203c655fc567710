#pragma once

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/constants/GameConstants.h"
#include "engine/files/Files.h"
#include "engine/graphs/StateGraph.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "store/purchases/PurchaseService.h"
#include "support/CoinStoreTest.h"

namespace game {

// The whole game with the platform's store ready, for what stands in the village's scene or runs in its
// graph.
class OfferTest : public CoinStoreTest {
 protected:
  // A graph of this one action, from its first frame on.
  void StartAction(const std::string& action, const std::string& variables = "{}") {
    auto data = std::make_shared<engine::GraphData>();
    engine::FieldReader reader(engine::FieldReader::Source::Authored);
    data->Read(engine::Json::Parse(R"({"variables": )" + variables + R"(, "states": {"Busy": {"actions": [)" +
                                   action + R"(], "then": "Done"}, "Done": {}}})"),
               reader);
    ASSERT_THAT(reader.Problems(), testing::IsEmpty());
    AllowErrors("CollectionFsmReferences: null");  // The village's own objects are not there.
    engine::GameObject& owner = Make(R"({"name": "Graph", "active": false, "StateGraph": {},
        "CollectionFsmReferences": {"m_boosterDatabase": "BoosterDatabase", "_mIconDatabase": "IconDatabase",
                                    "m_cinematicDatabase": "CinematicDatabase"}})");
    graph = owner.Get<engine::StateGraph>();
    graph->SetGraph(data);
    owner.SetActive(true);
    Play().Frames();
  }
  bool IsDone() const { return graph->CurrentState() == "Done"; }
  void AwaitDone() {
    Play().WaitUntil(
        "the action has finished", [&] { return IsDone(); }, 30);
  }
  // In the middle of a canvas of its own.
  template <class T>
  T& Show(const std::string& path) {
    engine::GameObject& screen = Make(R"({"name": "Screen", "Canvas": {}})");
    return *engine::Instantiate(engine::Load<engine::Template>(path), &screen).Get<T>();
  }

  // Another device of the same player's. Their records meet in the cloud, if it is served.
  void TakeUp(const std::string& device) {
    const std::string file = "persistent/Identity/user.json";
    const std::optional<std::string> signIn = engine::Files::ReadText(Device().Path(file));
    UseDevice(device);
    if (signIn) ASSERT_TRUE(engine::Files::Write(Device().Path(file), *signIn));
  }
  void ServeCloud() {
    Serve("RemoteConfig/production.json",
          R"({"EnableSavePlayerDataToAzure": true, "ReadPlayerDataFromAzure310": true})");
  }
  void AwaitSync() {
    Play().WaitUntil(
        "no sync runs", [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; }, 40);
  }
  void Sync() {
    std::optional<bool> isSynced;
    AwaitSync();
    VuvavedSaveService::Instance()->SyncPlayerData(
        [&](bool success, const std::string&) { isSynced = success; });
    Play().WaitUntil(
        "the sync", [&] { return isSynced.has_value(); }, 40);
    EXPECT_TRUE(*isSynced);
  }

  bool IsOpen(const std::string& popup) { return Play().IsShown(popup + "(Clone)"); }
  void Await(const std::string& popup) {
    Play().WaitUntil(
        popup, [&] { return IsOpen(popup); }, 120);
    Settle();
  }
  void WatchRewards() {
    Await("RewardSequencePopup");
    for (int taps = 0; taps < 30 && IsOpen("RewardSequencePopup"); ++taps) {
      Play().TapAt({270, 480});
      Play().Wait(1);
    }
  }
  // From the popup before the level, or after a lost one, to the next such.
  void Lose() {
    Play().Tap("Answers/Play");
    const auto shooter = [] { return engine::FindFirst<VuvavedBubbleShooter>(); };
    Play().WaitUntil(
        "the player's turn",
        [&] { return shooter() && shooter()->InputEnabled() && !shooter::LoadingScreen::IsLoading(); }, 40);
    Record().usedFreebeeSecondChance = true;
    shooter()->GetBubbleQueue()->SetBubbleCount(0);
    shooter()->Lose();
    Await("SecondChancePopup");
    Play().Tap("CloseButton");
    Await("VuvavedLosePopup");
  }
  // The platform takes the money, and the game is killed before it has saved anything of it.
  void PayAndBeKilled() {
    Play().WaitUntil("the platform asks", [&] { return Play().IsShown("StoreSheet"); });
    AwaitSync();  // It tells of the order, and saves.
    const auto pay = [this] {
      AnswerSheet("Buy");
      Play().Wait(3);
    };
    ASSERT_TRUE(KillAtSave(1, pay, Moment::Before));
  }
  // The village gives what was paid for and never came.
  void CollectLatePurchase() {
    StartAction(R"({"do": "FulfillUnfulfilledAction"})");
    WatchRewards();
    AwaitDone();
  }
  static int Owned(BoosterType booster) { return Record().boosterInventory.GetQuantity(booster); }
  static void SetLevel(int number) { Record().highestLevelCompletedIndex = number - 2; }

  engine::Ref<engine::StateGraph> graph;

 private:
  static engine::GameObject& Make(const std::string& content) {
    return engine::Instantiate(engine::BuildTemplate(engine::Json::Parse(content), "test"));
  }
};

}  // namespace game
