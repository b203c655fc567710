/*
 * Drives the quest pane by taps and compares its cards with the player's record. Where a test
 * needs known quests, it writes them into the record first and then calls OpenPane, which
 * initializes QuestManager before it shows the pane. Collect takes a finished quest's chest and
 * leaves the screen free of popups for the next tap. Record is what the running game holds, while
 * Saved shows what has reached the save.
 */
#include "content/records/QuestEventBus.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "progression/quests/QuestManager.h"
#include "support/RewardTest.h"
#include "village/quests/MissionPaneView.h"
#include "village/quests/QuestItems.h"

namespace game {
namespace {

using engine::TimeSpan;

class MissionPaneTest : public RewardTest {
 protected:
  static void GiveQuests() {
    // beatLevel3 is one win short of its goal of 3, so that a single event finishes it.
    Record().currentQuestStatusList = {
        {"beatLevel3", 2}, {"popAnyBubble1500", 400, true}, {"placeBeehiveDecor"}};
    Record().AddEncounteredQuest("beatLevel3");
    Record().lastQuestRefreshTime = engine::DateTime::UtcNow();
  }
  MissionPaneView& OpenPane() {
    QuestManager::Initialize();
    auto& pane = Show<MissionPaneView>("Village/Panes/Missions");
    pane.ShowPane();
    Play().Wait(1);
    return pane;
  }
  template <class Card>
  static std::size_t Count() {
    return engine::FindAll<Card>().size();
  }
  void Collect() {
    Play().Tap("Collect");
    TapReward();
    AwaitNoPopup();
  }
};

TEST(QuestDescriptionTest, TheGoalTakesThePlaceOfTheFirstLongNumber) {
  // A number needs two digits to be replaced, so the 3 stars stay and the 10 goes. A space inside
  // 1 000 doesn't end the number, and a text with single digits alone is left as it is.
  for (auto [text, expected] : {std::pair{"Pop 150 of 20.", "Pop # of 20."},
                                {"Pop 1 000", "Pop #"},
                                {"3 stars in 10 levels", "3 stars in # levels"},
                                {"Win 3 levels 5", "Win 3 levels 5"}})
    EXPECT_EQ(WithGoal(text, "#"), expected);
}

TEST_F(MissionPaneTest, BeforeItsLevelItIsLockedAndWithQuestsOffItIsEmpty) {
  Begin(22);
  MissionPaneView& pane = OpenPane();
  EXPECT_EQ(Count<LockedQuestItem>(), 3u);
  EXPECT_EQ(Play().TextOf("LockedQuest(Clone)"), "Level 23");
  Play().Tap("LockedQuest(Clone)");
  Play().Frames(2);
  Picture("quests-locked");
  EXPECT_THAT(Play().TextOf("QuestLockedToolTip(ToolTip)"), testing::HasSubstr("23"));

  // The pane is open while the level goes up, and has to change its cards without being opened
  // again.
  ++Record().highestLevelCompletedIndex;
  Play().Frames(2);
  EXPECT_EQ(Count<ActiveQuestItem>(), 3u);
  EXPECT_EQ(Count<LockedQuestItem>() + Count<CooldownQuestItem>(), 0u);

  GameConstants::ints["TUVOS_QUEST_IS_ON"] = 0;
  GameConstants::ConstantsLoadedEvent();
  pane.RefreshContent();
  Picture("quests-off");
  EXPECT_EQ(Count<ActiveQuestItem>(), 0u);
  EXPECT_TRUE(Play().IsShown("NoQuests"));
}

TEST_F(MissionPaneTest, AFinishedQuestIsCollectedAndTheNextComesWhenItsCountdownEnds) {
  Begin();
  GiveQuests();
  // More than a day, so the countdown has to show 25 hours and not start over at 24.
  GameConstants::ints["TUVOS_QUEST_COOLDOWN"] = 26;
  MissionPaneView& pane = OpenPane();
  Picture("quests");
  EXPECT_FALSE(Play().IsShown("Collect"));
  const std::vector cards = engine::FindAll<ActiveQuestItem>();
  EXPECT_EQ(cards.at(1)->Object().Find("Face/Description")->Get<engine::Text>()->GetText(),
            "Pop 1,500 bubbles.");

  pane.HidePane();
  // Published while the pane is hidden: the win takes beatLevel3 from 2 to 3, and the bar fills
  // only after the pane is shown again. After 0.4 seconds it is still filling, after a full second
  // the quest can be collected.
  QuestEventBus::Publish(QuestType::beatLevel, 1);
  pane.ShowPane();
  Play().Wait(0.4);
  EXPECT_FALSE(Play().IsShown("Collect")) << "while the bar fills";
  Play().Wait(0.6);
  Picture("quests-complete");
  pane.RefreshContent();
  Play().Frames(2);
  const int coins = Record().GetCoins();
  Collect();
  Picture("quests-countdown");
  EXPECT_GT(Saved().GetCoins(), coins);
  EXPECT_EQ(Count<ActiveQuestItem>(), 2u);
  EXPECT_THAT(Play().TextOf("Countdown"), testing::StartsWith("25:59:"));

  Pass(TimeSpan::FromHours(26));
  Play().Frames(2);
  EXPECT_EQ(Count<ActiveQuestItem>(), 3u);
  EXPECT_EQ(Count<CooldownQuestItem>(), 0u);
}

TEST_F(MissionPaneTest, AQuestThatAnothersChestFinishesCanBeCollectedAtOnce) {
  Begin();
  GiveQuests();
  // The second quest has one of its two chests. Opening the chest of the first counts for it, so
  // it is finished while the pane stays open.
  Record().currentQuestStatusList = {{"beatLevel3", 3}, {"openChest2", 1}};
  OpenPane();
  Collect();
  Play().Wait(0.5);
  Collect();
  EXPECT_THAT(Saved().currentQuestStatusList, testing::IsEmpty());
}

TEST_F(MissionPaneTest, OfSeveralFinishedQuestsTheFirstCallsAndThenTheNext) {
  Begin();
  Record().currentQuestStatusList = {{"popAnyBubble1500", 400}, {"beatLevel3", 3}, {"openChest2", 2}};
  OpenPane();
  // Gives the places of the cards whose Collect button is green. Two quests are finished at first,
  // yet only one button may be green at a time.
  const auto greenCards = [this](const std::string& picture) {
    Play().Wait(1);
    Picture(picture);
    std::vector<int> cards;
    for (const auto* card : engine::FindAll<ActiveQuestItem>())
      if (card->Object().Find("Face/Collect")->Get<engine::ImageView>()->GetSprite() ==
          engine::Load<engine::Sprite>("UI/ButtonGreen"))
        cards.push_back(card->Object().SiblingIndex());
    return cards;
  };
  EXPECT_THAT(greenCards("quests-two-finished"), testing::ElementsAre(1));
  Collect();
  EXPECT_THAT(greenCards("quests-one-left"), testing::ElementsAre(1));
  Collect();
  EXPECT_THAT(greenCards("quests-none-left"), testing::IsEmpty());
}

TEST_F(MissionPaneTest, KilledAtAnySaveThePlayerHasTheChestOrStillTheQuest) {
  // Each round plays the same on a fresh device and kills the game at a later save. KillAtSave
  // returns false once Collect gets through before that save comes, and this ends the loop: with
  // two saves in Collect, rounds 1 and 2 are killed and round 3 completes.
  for (int save = 1;; ++save) {
    UseDevice("phone" + std::to_string(save));
    Begin();
    GiveQuests();
    Record().currentQuestStatusList[0].progress = 3;
    VuvavedSaveService::Instance()->Save(false);
    const int coins = Record().GetCoins();
    OpenPane();
    const bool wasKilled = KillAtSave(save, [this] { Collect(); });
    // Exactly one of the two must hold: more coins, or still all three quests. Both would let the
    // chest be had twice, neither would lose it.
    EXPECT_NE(Saved().GetCoins() > coins, Saved().currentQuestStatusList.size() == 3) << save;
    if (wasKilled) continue;
    EXPECT_GT(save, 1);
    return;
  }
}

TEST_F(MissionPaneTest, ASwapIsAskedForAndAllowedOnceADay) {
  Begin();
  GiveQuests();
  OpenPane();
  // Returns the card's title after the answer; Onward! is that of the quest before the swap, so
  // another title means that it was swapped. isUsedMeanwhile spends the day's swap while the
  // question is open.
  const auto swap = [this](const char* answer, bool isUsedMeanwhile = false) {
    Play().Tap("Swap");
    Play().Wait(0.7);
    Picture("quests-swap");
    if (isUsedMeanwhile) Record().lastQuestChangeTime = Now();
    Play().Tap(answer);
    AwaitNoPopup();
    return Play().TextOf("Face/Title");
  };
  EXPECT_EQ(swap("No"), "Onward!");
  Record().lastQuestChangeTime = Now() - TimeSpan::FromDays(1);
  EXPECT_EQ(swap("Yes", true), "Onward!") << "no longer allowed by then";
  EXPECT_EQ(Play().Find("Face").transform.LocalScale().y, 1);

  Record().lastQuestChangeTime = Now() - TimeSpan::FromDays(1);
  engine::FindFirst<MissionPaneView>()->RefreshContent();
  EXPECT_NE(swap("Yes"), "Onward!");
  EXPECT_FALSE(Play().IsShown("Swap"));
  EXPECT_EQ(Saved().currentQuestStatusList.at(0).id, "popAnyBubble1500");
  EXPECT_EQ(Count<ActiveQuestItem>(), 3u);
}

TEST_F(MissionPaneTest, QuestsArriveInTheVillageReportTheirProgressAndAreCollectedInTheirTab) {
  StartInVillage(23);
  Picture("village");
  ASSERT_EQ(QuestManager::GetActiveQuests().size(), 3u);
  const QuestData first = QuestManager::GetActiveQuests()[0]->questData;
  QuestEventBus::Publish(first.questType, first.goalAmount, first.decorationId);
  Play().Wait(1.4);
  Picture("village-progress");
  EXPECT_THAT(Play().TextOf("QuestProgressToolTip(ToolTip)/Bar"),
              testing::StartsWith(std::to_string(first.goalAmount)));
  const auto cornerOf = [this](const char* name, int corner) {
    engine::GameObject& object = Play().Find(name);
    // Screen points make the two comparable, even if they hang in different canvases.
    return object.GetInParents<engine::Canvas>()->WorldToScreen(
        engine::RectTransform::Of(object).WorldCorners()[corner]);
  };
  EXPECT_LT(cornerOf("QuestProgressToolTip(ToolTip)", 1).y, cornerOf("CoinCounter", 0).y)
      << "it hides what flies to its counter";

  Play().Tap("MissionTab");
  Play().Wait(1.5);
  Play().Tap("Chest");
  Play().Wait(0.3);
  Picture("village-quests");
  Collect();
  EXPECT_EQ(Saved().currentQuestStatusList.size(), 2u);
  EXPECT_EQ(Count<CooldownQuestItem>(), 1u);
}

}  // namespace
}  // namespace game
