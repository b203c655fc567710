// The story as a new player lives it: from the title on, by taps alone, with no prepared record.

#include <map>
#include <set>

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/canvas/Screen.h"
#include "engine/graphs/StateGraph.h"
#include "engine/render/Camera.h"
#include "level/play/VuvavedActualGame.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/cinematics/CinematicPopup.h"
#include "progression/tutorials/FtueManager.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/supers/SuperManager.h"
#include "services/messages/IAM.h"
#include "support/GameTest.h"
#include "support/TutorialHand.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionPanesController.h"

namespace game {
namespace {

using shooter::InputLocker;
using OpenOn = Ftue::OpenCondition;

constexpr int kLastLevel = 27;

// Dialogues, popups and buttons, with the levels after which they come. They come after no other.
const std::map<std::string, std::vector<int>> kStory = {
    {"RescueZinnetFTUEDialog", {1}},
    {"RescueZinnetFTUEDialog2", {1}},
    {"PurchaseFTUEDialog_Zinnet", {2}},
    {"PurchaseFTUEDialog_TuvoWumple", {2}},
    {"WumpleberryHarvestSequencePopup", {2}},
    {"WumpleDecorationRequestFTUE_1", {3}},
    {"WumpleDecorationRequestFTUE_4", {3}},
    {"CoreLoopPrefab", {3}},
    {"SocialFTUE_Dialog", {3}},
    {"RescueLevelFTUE_Dialog", {4}},
    {"RescueLevelFTUE_Dialog_2", {4}},
    {"BuyDecorationReminderFTUE_Dialog", {5}},
    {"FtueCoinShopPopup", {6}},
    {"NewBoosterPopup", {6, 9, 13, 14, 19, 21, 23}},
    {"BuyDecorationReminderFTUE_Dialog2", {7}},
    {"DailyGiftCalendar7Popup", {7}},
    {"MorvathLevelFTUE_Dialog", {9}},
    {"RescueBrunkoFTUE_Dialog", {10}},
    {"DefeatMorvelFTUE_Dialog", {10}},
    {"WumpleBarFTUE_Dialog", {10}},
    {"BuyDecorationReminderFTUE_Dialog3", {11}},
    {"gymLocation_Dialog", {15}},
    {"DecorationWumplePlacementStoreFTUE", {17}},
    {"FtueStoreWumplePopUp", {17}},
    {"FtuePlaceWumplePopUp", {17}},
    {"RescueQuilloFTUE_Dialog", {20}},
    {"QuestFtuePopup", {23}},
    {"TuvosQuestDialog", {23}},
    {"RescueTumboFTUE_Dialog", {25}},
    {"RewardedAdsFTUE_Dialog", {26}},
};

class NewPlayerTest : public GameTest {
 protected:
  NewPlayerTest() { levelsTeach = true; }

  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }
  static int LevelsWon() { return Record().highestLevelCompletedIndex + 1; }
  static int Copies(const std::string& npcId) {
    return int(std::ranges::count(Record().placematPositions.All(), npcId, &NpcPlacematData::npcId));
  }

  // Until that level or a later one is won, and the village has nothing more to say. `beforeMove` is told
  // what is in view.
  void PlayThrough(int level, const std::function<void(const std::string&)>& beforeMove = {}) {
    constexpr int kMostMoves = 400;
    for (int move = 0; move < kMostMoves; ++move) {
      Play().Wait(0.7);
      if (!IsStill() || TapIfShown("CloseAd")) continue;
      if (LevelsWon() >= level && IsVillageAtRest()) return;
      Look();
      if (beforeMove) beforeMove(inView_);
      if (IsStill()) Move();
    }
    Picture("stuck");
    FAIL() << "Stuck at \"" << inView_ << "\" after level " << LevelsWon();
  }

  // What has come into view, and how many levels were won each time.
  std::map<std::string, std::vector<int>> met;
  // The steps that were due in the levels played, whatever their boards.
  std::set<std::string> stepsDue;

 private:
  static IPopupService& Popups() { return *NewPopupService::Instance(); }
  static bool IsStill() { return !shooter::LoadingScreen::IsLoading() && !Popups().IsTransitioning(); }
  static bool IsVillageAtRest() {
    const engine::StateGraph* graph = engine::StateGraph::FindByName("FSM");
    return graph && graph->CurrentState() == "Rest" && ArePopupsAtRest() && !HandOnButton() &&
           !CollectionPanesController::Instance()->IsPaneOpen() && InputLocker::AllInputAllowed() &&
           IAM::InAppMessageStatus() == IAMState::IDLE;
  }

  // A step, a dialogue, a popup or a hand, whichever is on top.
  static std::string WhatIsInView() {
    if (const Ftue* step = FtueManager::Instance()->ShownStep()) return step->name;
    if (const auto* talk = engine::FindFirst<CinematicPopup>()) return talk->CinematicId();
    if (IPopup* popup = Popups().ActivePopup()) {
      const std::string& name = popup->GetGameObject().Name();
      return name.substr(0, name.find('('));
    }
    const auto hand = HandOnButton();
    return hand ? "hand on " + engine::Canvas::Hit(*hand)->Parent()->Name() : "";
  }

  void Look() {
    const std::string seen = WhatIsInView();
    if (seen == std::exchange(inView_, seen) || seen.empty()) return;
    met[seen].push_back(LevelsWon());
    // Hands and cards move in for a moment.
    Play().Wait(0.5);
    if (std::getenv("VALLEY_PICTURES") && (met[seen].size() == 1 || kStory.contains(seen)))
      Picture(std::to_string(100 + pictures_++) + " " + seen);
  }

  void Move() {
    if (FtueManager::IsFtueShown()) return FollowStep();
    if (engine::FindFirst<CinematicPopup>()) return Play().TapAt(engine::Screen::Size() / 2);
    if (const auto hand = HandOnButton()) return Play().TapAt(*hand);
    // The profile editor opens beside the queue of popups.
    if (Play().IsShown("ChangePicture")) return Play().Tap("Answers/Save");
    if (IPopup* popup = Popups().ActivePopup()) return Answer(*popup);
    if (auto* level = engine::FindFirst<VuvavedBubbleShooter>()) return TakeTurn(*level);
    // The coin store's arrow stands beside the counter.
    if (Play().IsShown("StepTwo")) return Play().Tap("CounterSpot/CoinCounter(Clone)/PlusButton");
    if (IsVillageAtRest()) return EnterLevel();
    if (auto* panes = CollectionPanesController::Instance(); panes && panes->IsPaneOpen()) Play().Back();
  }

  bool TapIfShown(const std::string& button) {
    if (!Play().IsShown(button)) return false;
    Play().Tap(button);
    return true;
  }

  void Answer(IPopup& popup) {
    const std::string name = popup.GetGameObject().Name();
    if (name.ends_with("LevelInfoPopup(Clone)")) return void(TapIfShown("HardHint") || TapIfShown("Play"));
    // The green button, which goes past the village where it may.
    if (name == "MissionTallyPopup(Clone)") return void(TapIfShown("Next") || TapIfShown("Collect"));
    if (name == "QuestFtuePopup(Clone)") return Play().Tap("Show");
    if (name.find("SequencePopup") != std::string::npos) return Play().TapAt(engine::Screen::Size() / 2);
    Play().Back();
  }

  void FollowStep() {
    if (TapIfShown("GotIt") || TapIfShown("Gift")) return;
    if (!Play().IsShown("LitHand(Clone)")) return Shoot();
    const engine::GameObject& hand = Play().Find("LitHand(Clone)");
    Play().TapAt(hand.GetInParents<engine::Canvas>()->WorldToScreen(hand.transform.Position()));
  }

  void Shoot() { Play().TapAt(engine::Camera::Main()->WorldToScreen({0, 5})); }

  // The first shot after the level's last step wins it.
  void TakeTurn(VuvavedBubbleShooter& level) {
    if (!level.InputEnabled()) return;
    // A step may be about to open.
    Play().Wait(0.2);
    if (!IsStill() || FtueManager::IsFtueShown()) return;
    const bool isSuperToCome = LevelsWon() == 1 && !met.contains("superShoot");
    level.isWinCheatActivated = level.TurnCount >= NoteStepsDue(level) && !isSuperToCome;
    Shoot();
  }

  // Tells the turn of the last one.
  int NoteStepsDue(VuvavedBubbleShooter& level) {
    const bool hasSuper = level.super() && level.super()->supersAreEnabled;
    int lastTurn = 0;
    for (const Ftue& step : FtueManager::Instance()->Steps()) {
      if (step.levelNumber != engine::FindFirst<VuvavedActualGame>()->LevelIndex() + 1) continue;
      if (step.ClosesOn(Ftue::CloseCondition::TAP_SUPER) && !hasSuper) continue;
      if (step.openCondition == OpenOn::TURN)
        lastTurn = std::max(lastTurn, std::stoi(step.openConditionParam));
      if (step.openCondition == OpenOn::TURN || step.openCondition == OpenOn::START ||
          (step.openCondition == OpenOn::FOLLOWUP && stepsDue.contains(step.openConditionParam)))
        stepsDue.insert(step.name);
    }
    return lastTurn;
  }

  std::string inView_;
  int pictures_ = 0;
};

TEST_F(NewPlayerTest, MeetsEverythingOnceAndAtItsLevel) {
  Device().screen = {540, 720};
  StartToPlay();
  EnterGame();
  // She will thank the player for her rescue, so she is in the bubble and nowhere else.
  Play().Wait(2);
  EXPECT_TRUE(engine::FindObject("TrappedZinnetBubbleArt(Poolable)"));
  EXPECT_TRUE(engine::FindObject("Tuvo(Clone)"));
  while (LevelsWon() < kLastLevel) {
    // Old enough for a daily gift, a level before there is one.
    if (LevelsWon() == 5) Pass(engine::TimeSpan::FromHours(25));
    ASSERT_NO_FATAL_FAILURE(PlayThrough(LevelsWon() + 1));
    const int level = LevelsWon();
    SCOPED_TRACE("after level " + std::to_string(level));
    EXPECT_EQ(Copies("WumpleHousePinkDecor"), 1);
    EXPECT_EQ(Copies("BrunkoWumple"), level >= 10);
    EXPECT_EQ(Copies("QuilloWumple"), level >= 20);
    EXPECT_EQ(Copies("TumboWumple"), level >= 25);
    EXPECT_EQ(Record().CurrentCollectionLocationId, level >= 15 ? "gymLocation" : "villageLocation");
    if (level != 2) continue;
    const int berries = Record().GetWumpleBerries();
    Play().Tap("HarvestButton");
    Play().Wait(2);
    Play().ScrollTo("StoreHarvestButton");
    Play().Tap("StoreHarvestButton");
    ASSERT_NO_FATAL_FAILURE(PlayThrough(level));
    EXPECT_GT(Record().GetWumpleBerries(), berries);
  }

  for (auto [what, levels] : kStory) {
    std::erase_if(levels, [](int level) { return level > kLastLevel; });
    EXPECT_EQ(met[what], levels) << what;
  }
  EXPECT_THAT(met["WumpleInBubbleRewardSequencePopup"], testing::IsSupersetOf({1, 10, 20, 25}));
  EXPECT_THAT(stepsDue,
              testing::IsSupersetOf({"aim", "swap", "superBought", "starShower", "colorClearShoot"}));
  // What the boards bring about, and how many levels were won before.
  for (const auto& [step, levelsWon] : std::map<std::string, int>{
           {"superFull", 1}, {"pomble", 4}, {"cover", 7}, {"bomb", 11}, {"bird", 16}, {"foam", 22}})
    EXPECT_EQ(met[step], std::vector{levelsWon}) << step;
  for (const Ftue& step : FtueManager::Instance()->Steps()) {
    const bool isDue = stepsDue.contains(step.name) || met.contains(step.name);
    EXPECT_EQ(met[step.name].size(), isDue) << step.name;
    EXPECT_EQ(std::ranges::count(Record().completedFtues, step.name), isDue) << step.name;
  }
}

TEST_F(NewPlayerTest, KilledAtEveryStepThePlayerStillGetsOn) {
  // They hold both purchases. It can be raised to kLastLevel, which takes half a minute.
  constexpr int kLevels = 3;
  Device().screen = {450, 1050};
  StartToPlay();
  EnterGame();
  std::set<std::string> killedAt;
  const auto killOnce = [&](const std::string& inView) {
    if (inView.empty() || !killedAt.insert(inView + std::to_string(LevelsWon())).second) return;
    Kill();
    StartToPlay();
    EnterGame();
  };
  while (LevelsWon() < kLevels) ASSERT_NO_FATAL_FAILURE(PlayThrough(LevelsWon() + 1, killOnce));
  EXPECT_GT(killedAt.size(), 10u);
  EXPECT_EQ(Copies("WumpleHousePinkDecor"), 1);
  EXPECT_TRUE(Record().shopFTUEPopupShown && Record().wumpleRequestFTUEShown);
}

}  // namespace
}  // namespace game
