/*
 * Plays the game by itself until a condition holds. PlayUntil goes round in passes: it waits, lets
 * loading and popup transitions end, notes through Look what has come into view, and makes one tap
 * through Move. Move hands over to Answer for popups, FollowStep for tutorial steps and TakeTurn
 * for a level. What was seen gathers in met, and what the levels ought to show in stepsDue, so
 * that a test can compare them.
 */
#include "support/StoryTest.h"

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/canvas/Screen.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "level/play/VuvavedActualGame.h"
#include "level/tutorials/FtueManager.h"
#include "online/platform/PlatformSheet.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/supers/SuperManager.h"
#include "services/messages/IAM.h"
#include "social/profile/EditProfilePopup.h"
#include "story/cinematics/CinematicPopup.h"
#include "support/TutorialHand.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionPanesController.h"
#include "village/hud/SideColumn.h"

namespace game {
namespace {

using OpenOn = Ftue::OpenCondition;

IPopupService& Popups() {
  return *NewPopupService::Instance();
}

bool IsStill() {
  return !shooter::LoadingScreen::IsLoading() && !Popups().IsTransitioning();
}

// "HelloPopup(Clone)" gives "HelloPopup"; a name without a bracket stays whole.
std::string NameOf(IPopup& popup) {
  const std::string& name = popup.GetGameObject().Name();
  return name.substr(0, name.find('('));
}

// A step, a dialogue, a popup or a hand, whichever is on top.
std::string WhatIsInView() {
  if (const Ftue* step = FtueManager::Instance()->ShownStep()) return step->name;
  if (const auto* talk = engine::FindFirst<CinematicPopup>()) return talk->CinematicId();
  if (IPopup* popup = Popups().ActivePopup()) return NameOf(*popup);
  const auto hand = HandOnButton();
  return hand ? "hand on " + engine::Canvas::Hit(*hand)->Parent()->Name() : "";
}

}  // namespace

VuvavedPlayerData& StoryTest::Record() {
  return *VuvavedSaveService::Record();
}

int StoryTest::LevelsWon() {
  // The index counts from zero: index 6 means seven levels won.
  return Record().highestLevelCompletedIndex + 1;
}

// Doesn't look at the loading screen; PlayUntil makes sure of that with IsStill before it asks.
// Outside the village there may be no such graph, which counts as not at rest.
bool StoryTest::IsVillageAtRest() {
  const engine::StateGraph* graph = engine::StateGraph::FindByName("FSM");
  return graph && graph->CurrentState() == "Rest" && ArePopupsAtRest() && !HandOnButton() &&
         !engine::FindFirst<online::PlatformSheet>() &&
         !CollectionPanesController::Instance()->IsPaneOpen() && shooter::InputLocker::AllInputAllowed() &&
         IAM::InAppMessageStatus() == IAMState::IDLE;
}

void StoryTest::PlayThrough(int level, const BeforeMove& beforeMove) {
  PlayUntil([&] { return LevelsWon() >= level && IsVillageAtRest(); }, beforeMove);
}

void StoryTest::PlayUntil(const std::function<bool()>& isDone, const BeforeMove& beforeMove) {
  // Passes that only wait count too, so a game that never comes to rest also ends in the error
  // below.
  constexpr int kMostMoves = 400;
  for (int move = 0; move < kMostMoves; ++move) {
    Play().Wait(0.7);
    if (!IsStill() || TapIfShown("CloseAd")) continue;
    if (isDone()) return;
    Look();
    if (beforeMove) beforeMove(inView_);
    // The test's own callback may have opened something or met the goal, so both are asked again
    // before a tap.
    if (IsStill() && !isDone()) Move();
  }
  Picture("stuck");
  throw engine::DriverError("Stuck at \"" + inView_ + "\" after level " + std::to_string(LevelsWon()));
}

void StoryTest::Look() {
  const std::string seen = WhatIsInView();
  // The exchange stores the new view and compares it with the last one, so a popup that stays up
  // over several passes is noted once. If nothing was in view in between, it is noted again.
  if (seen == std::exchange(inView_, seen) || seen.empty()) return;
  met[seen].push_back(LevelsWon());
  // Hands and cards move in for a moment.
  Play().Wait(0.5);
  // Only the first sight of each gets a picture. Counting from 100 keeps the file names in the
  // order of the story when they are sorted.
  if (std::getenv("VALLEY_PICTURES") && met[seen].size() == 1)
    Picture(std::to_string(100 + pictures_++) + " " + seen);
}

void StoryTest::Move() {
  // The first case that applies gets the whole move, so the order matters: whatever may lie over a
  // level or the village is dealt with before either is touched.
  if (auto* sheet = engine::FindFirst<online::PlatformSheet>()) return sheet->Close();
  if (FtueManager::IsFtueShown()) return FollowStep();
  if (engine::FindFirst<CinematicPopup>()) return Play().TapAt(engine::Screen::Size() / 2);
  if (const auto hand = HandOnButton()) return Play().TapAt(*hand);
  // The profile editor opens beside the queue of popups.
  for (const EditProfilePopup* editor : engine::FindAll<EditProfilePopup>())
    if (editor->IsInSight()) return Play().Tap(editor->Object().Name() + "/Frame/Answers/Save");
  if (IPopup* popup = Popups().ActivePopup()) return Answer(NameOf(*popup));
  if (auto* level = engine::FindFirst<VuvavedBubbleShooter>()) return TakeTurn(*level);
  // The coin store's arrow stands beside the counter.
  if (Play().IsShown("StepTwo")) return Play().Tap("CounterSpot/CoinCounter(Clone)/PlusButton");
  if (TapIfShown("MissionHud/Complete")) return;
  if (IsVillageAtRest()) return EnterLevel();
  const auto* panes = CollectionPanesController::Instance();
  // A hand may still be on its way.
  if (panes && panes->IsPaneTransitioning()) return;
  if ((panes && panes->IsPaneOpen()) ||
      std::ranges::any_of(engine::FindAll<SideColumn>(), &SideColumn::IsSheetOpen))
    Play().Back();
}

bool StoryTest::TapIfShown(const std::string& button) {
  if (!Play().IsShown(button)) return false;
  Play().Tap(button);
  return true;
}

void StoryTest::Answer(const std::string& popup) {
  // The "or" stops at the first button that is shown, so "Play" waits for a later move when
  // "HardHint" was there to tap.
  if (popup.ends_with("LevelInfoPopup")) return void(TapIfShown("HardHint") || TapIfShown("Play"));
  // The green button, which goes past the village where it may.
  if (popup == "MissionTallyPopup") return void(TapIfShown("Next") || TapIfShown("Collect"));
  if (popup == "QuestFtuePopup") return Play().Tap("Show");
  if (popup.ends_with("SequencePopup")) return Play().TapAt(engine::Screen::Size() / 2);
  Play().Back();
}

void StoryTest::FollowStep() {
  if (TapIfShown("GotIt") || TapIfShown("Gift")) return;
  // Without a hand to follow, the step is answered with a shot.
  if (!Play().IsShown("LitHand(Clone)")) return Shoot();
  const engine::GameObject& hand = Play().Find("LitHand(Clone)");
  Play().TapAt(hand.GetInParents<engine::Canvas>()->WorldToScreen(hand.transform.Position()));
}

void StoryTest::Shoot() {
  Play().TapAt(engine::Camera::Main()->WorldToScreen({0, 5}));
}

void StoryTest::TakeTurn(VuvavedBubbleShooter& level) {
  // The move is given up without harm: PlayUntil comes back after its next wait.
  if (!level.InputEnabled()) return;
  // A step may be about to open, when the last shot has been seen to its end.
  Play().WaitUntil("the end of the last shot", [&] { return !level.IsShotCelebrated(); });
  Play().Wait(0.2);
  // If a step or popup has come up meanwhile, the shot is left out, and the next move answers that
  // instead.
  if (!IsStill() || FtueManager::IsFtueShown()) return;
  // Which is luck, for who always shoots straight up.
  constexpr int kPatience = 12;
  // In the second level, shots go on past the last step that is due, until the super's step has
  // been met or read, or twelve turns are over.
  const bool isSuperToCome =
      LevelsWon() == 1 && level.TurnCount < kPatience && !met.contains("superShoot") && !HasRead("superFull");
  // NoteStepsDue stands first so that it runs, and fills stepsDue, whatever the super says.
  if (level.TurnCount >= NoteStepsDue(level) && !isSuperToCome) return FinishLevel(level);
  Shoot();
}

void StoryTest::FinishLevel(VuvavedBubbleShooter& level) {
  level.isWinCheatActivated = true;
  Shoot();
}

bool StoryTest::HasRead(const std::string& step) {
  return std::ranges::count(Record().completedFtues, step) > 0;
}

// Answers the turn in which the last of them opens.
int StoryTest::NoteStepsDue(VuvavedBubbleShooter& level) {
  const bool hasSuper = level.super() && level.super()->supersAreEnabled;
  // Steps name levels counted from one, while the index counts from zero.
  const int levelNumber = engine::FindFirst<VuvavedActualGame>()->LevelIndex() + 1;
  int lastTurn = 0;
  for (const Ftue& step : FtueManager::Instance()->Steps()) {
    // Steps tied to an obstacle are passed over, since they don't depend on the level's number
    // alone, and so are those closed by tapping a super where none is enabled.
    if (step.obstacleId != 0 || step.levelNumber != levelNumber ||
        (step.ClosesOn(Ftue::CloseCondition::TAP_SUPER) && !hasSuper))
      continue;
    const bool isOfTurn = step.openCondition == OpenOn::TURN;
    // Steps for turns 2 and 5 give 5, so TakeTurn finishes the level once its count reaches 5.
    // Without any, the result is 0 and the level may be finished at once.
    if (isOfTurn) lastTurn = std::max(lastTurn, std::stoi(step.openConditionParam));
    // A follow-up counts only if the step it names is already in stepsDue, so that one has to come
    // earlier in the list or have been noted on an earlier call.
    if (isOfTurn || step.openCondition == OpenOn::START ||
        (step.openCondition == OpenOn::FOLLOWUP && stepsDue.contains(step.openConditionParam)))
      stepsDue.insert(step.name);
  }
  return lastTurn;
}

}  // namespace game
