/*
 * Plays the game by chance: Move draws one weighted habit at a time, among them taps, drags,
 * kills, bad lines and clock jumps, and GoHome then tries to get back to a resting village.
 * BeginAt has to come first, as it starts the game. The choices are drawn from the seed, so the
 * same seed can be played again. Every habit reports through Note, which keeps the last moves for
 * a failure message and folds all of them into a fingerprint. When a move ends the game, Reopen
 * starts it again, so the next one finds it running.
 */
#include "whole/monkey/Monkey.h"

#include <algorithm>
#include <cstdlib>
#include <iostream>

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/app/Application.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "online/platform/PlatformSheet.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/consent/AgeGatePopup.h"
#include "services/messages/IAM.h"
#include "support/TutorialHand.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using engine::TimeSpan;
using engine::Vec2;

// Counted in steps of at least 0.4 seconds, so GoHome gives up after 600 seconds of play or more.
constexpr int kLongestWayHome = 1500;
// What the game rightly logs as errors when the line or a purchase fails.
constexpr const char* kExpectedErrors[] = {"Request error: ",
                                           "PfFriends: ",
                                           "Error loading remote settings: ",
                                           "Error loading Quest from CDN",
                                           "Error initializing IAP",
                                           "StoreListener: Purchase failed",
                                           "DownloadManager: Response is garbage",
                                           "DownloadManager: Failed to fetch",
                                           "ContentFile: ",
                                           "TPImageEx: Not able to download",
                                           "Can't open the asset bundle",
                                           "LocationBackground: null CurrentParallaxPrefab",
                                           "OfferArt: null atlas",
                                           "The consent form does not answer",
                                           "Unable to find coin amount"};

// After the step that ends a killed game, so that nothing is seen of what a kill undoes.
engine::Event<> frameBegins;
// The value matters less than its initializer, which registers the step when the program starts.
// It must stay below frameBegins, which has to be constructed first.
const bool tellsFrames = engine::AddFrameStep(engine::FramePhase::Input, -99, [] { frameBegins(); });

// Compares the end of the path, so "/Buy" keeps "Popup/Buy" and drops "Popup/BuyMore". The list is
// taken by value, and the caller's own stays whole.
std::vector<Target> Named(std::vector<Target> targets, std::initializer_list<const char*> endings) {
  std::erase_if(targets, [&](const Target& target) {
    return std::ranges::none_of(endings, [&](const char* ending) { return target.path.ends_with(ending); });
  });
  return targets;
}

}  // namespace

Monkey::Monkey(int seed) : SeededChance(seed), seed_(seed), dice_(seed) {
  levelsTeach = eventsRun = true;
  for (const char* text : kExpectedErrors) AllowErrors(text);
  frameBegins.Add(&receipts, &Receipts::Watch);
}

int Monkey::NumberIn(const char* variable, int otherwise) {
  const char* text = std::getenv(variable);
  // A variable that is set must begin with a number, or stoi throws.
  return text ? std::stoi(text) : otherwise;
}

std::vector<int> Monkey::Seeds(std::vector<int> usual) {
  const char* text = std::getenv("MONKEY_SEED");
  if (!text) return usual;
  const std::string row = text;
  const std::size_t dash = row.find('-');
  // "5-8" gives the seeds 5, 6, 7 and 8, as stoi stops at the dash, and "7" gives only 7. A range
  // that runs backwards gives none.
  const int first = std::stoi(row), last = dash == row.npos ? first : std::stoi(row.substr(dash + 1));
  std::vector<int> seeds;
  for (int seed = first; seed <= last; ++seed) seeds.push_back(seed);
  return seeds;
}

std::string Monkey::Scene() {
  return engine::World::Instance().ActiveSceneName();
}

bool Monkey::IsCovered() {
  const IPopupService& popups = *NewPopupService::Instance();
  return popups.ActivePopup() || popups.IsTransitioning() || engine::FindFirst<online::PlatformSheet>();
}

// All of this must hold at once: a graph at rest beneath an open popup isn't home yet.
bool Monkey::IsHome() {
  const engine::StateGraph* graph = engine::StateGraph::FindByName("FSM");
  return Scene() == "Collection" && graph && graph->CurrentState() == "Rest" && !IsCovered() &&
         !shooter::LoadingScreen::IsLoading() && IAM::InAppMessageStatus() == IAMState::IDLE;
}

void Monkey::BeginAt(int level) {
  Start();
  if (level == 1) return;
  ReachPlay();
  MakeVeteran(level - 1);
  // Saved at once, so that a kill in one of the first moves can't undo the levels.
  VuvavedSaveService::Instance()->Save(false);
}

void Monkey::Move(std::span<const Habit> habits) {
  int sum = 0;
  for (const Habit& habit : habits) sum += habit.weight;
  // With weights 5, 3 and 2, a ticket of 6 becomes 1 after the first habit and -2 after the
  // second, so the second one moves. A habit of weight 0 is never drawn.
  int ticket = dice_.Int(0, sum);
  for (const Habit& habit : habits) {
    if ((ticket -= habit.weight) >= 0) continue;
    (this->*habit.move)();
    break;
  }
  // Often before the game has answered the last move.
  Play().Frames(OneIn(4) ? dice_.Int(0, 4) : dice_.Int(10, 40));
  if (engine::Application::IsQuitting()) Reopen();
  if (!Device().isOnline && OneIn(30)) ChangeLine();
}

bool Monkey::GoHome() {
  Note("goes home");
  // The way home is tried on a good line, so that a fault left by an earlier move isn't what keeps
  // him away.
  Device().isOnline = true;
  Mend();
  for (int step = 0; step < kLongestWayHome; ++step) {
    // The order matters, as VillageAnswers taps something. When this returns true, the game is
    // therefore already opening whatever was tapped.
    if (IsHome() && VillageAnswers()) return true;
    StepTowardsHome();
    Play().Wait(0.4);
    if (engine::Application::IsQuitting()) Reopen();
  }
  return false;
}

void Monkey::Reopen() {
  Note("opens the game again");
  // After a kill there is nothing left to quit. The receipts are collected while no game is
  // running, between the old run and the new one.
  if (IsRunning()) Quit();
  receipts.Collect();
  Start();
}

std::string Monkey::LastMoves() {
  Picture("monkey" + std::to_string(seed_));
  std::string text = "\nSeed " + std::to_string(seed_) + ", last:";
  for (const std::string& line : lastMoves_) text += "\n  " + line;
  return text;
}

Vec2 Monkey::Anywhere() {
  return {dice_.Float(0, Device().screen.x), dice_.Float(0, Device().screen.y)};
}

TimeSpan Monkey::AnyTime() {
  // The longer spans lie just past round ones: 1900 seconds is over half an hour, 25 hours over a
  // day and 8 days over a week.
  static constexpr double kSeconds[] = {2, 40, 600, 1900, 4 * 3600, 25 * 3600, 8 * 86400};
  return TimeSpan::FromSeconds(AnyOf(kSeconds));
}

void Monkey::Note(const std::string& what) {
  const std::string line = std::to_string(moves) + " " + (IsRunning() ? Scene() : "") + ": " + what;
  // At once: a crash leaves no time for it.
  if (std::getenv("MONKEY_TRACE")) std::cout << line << std::endl;
  // The order counts, as the sum is multiplied before each line is added. Fingerprints are
  // comparable only within one build, since std::hash may differ between libraries.
  fingerprint = fingerprint * 31 + std::hash<std::string>()(line);
  lastMoves_.push_back(line);
  if (lastMoves_.size() > 15) lastMoves_.pop_front();
}

// --- habits ---

void Monkey::Tap(const Target& target) {
  Note("taps " + target.path);
  Play().TapAt(target.place);
}

void Monkey::TapTarget() {
  std::vector<Target> targets = TargetsOnScreen();
  // Who deletes his account loses what he bought, and rightly.
  std::erase_if(targets,
                [](const Target& target) { return target.path.find("Delete") != std::string::npos; });
  // Else he would hardly ever shoot, or pay.
  if (targets.empty() || (Scene() == "VuvavedGameplay" && !IsCovered() && !OneIn(4))) return TapAnywhere();
  // Levels take so many moves that he would see little else.
  const std::vector<Target> tempting =
      Scene() == "Title" ? Named(targets, {"/PlayButton"}) : Named(targets, {"/Buy", "/Quit", "/Collect"});
  // One time in four the choice is narrowed to the tempting buttons, if there are any.
  Tap(AnyOf(!tempting.empty() && OneIn(4) ? tempting : targets));
}

// Faster than the game can answer.
void Monkey::TapTwice() {
  const std::vector<Target> targets = TargetsOnScreen();
  if (targets.empty()) return;
  const Target target = AnyOf(targets);
  Tap(target);
  Play().Frames(dice_.Int(1, 15));
  // Goes to the same place as the first tap, whatever stands there by now.
  Tap(target);
}

void Monkey::TapAnywhere() {
  Note("taps anywhere");
  Play().TapAt(Anywhere());
}

void Monkey::TapHand() {
  const auto hand = HandOnButton();
  hand ? Tap({"the hand", *hand}) : TapAnywhere();
}

void Monkey::Drag() {
  Note("drags");
  const Vec2 from = Anywhere(), to = Anywhere();
  Play().Press(from);
  // Held long enough, it lifts what stands in the village.
  Play().Frames(OneIn(4) ? 50 : 2);
  // The steps are even, and the last one lands exactly on the goal, as step / steps is then 1.
  for (int step = 1, steps = dice_.Int(2, 15); step <= steps; ++step) {
    Play().Move(from + (to - from) * (static_cast<float>(step) / steps));
    Play().Frames();
  }
  // Happens while the finger is still down, so the release comes only after the back key or the
  // return to the game.
  if (OneIn(10)) OneIn(2) ? BackKey() : SwitchAway();
  Play().Release();
  Play().Frames();
}

void Monkey::BackKey() {
  Note("presses back");
  Play().Back();
}

void Monkey::Idle() {
  Note("waits");
  Play().Wait(dice_.Float(1, 4));
}

void Monkey::SwitchAway() {
  Note("switches away");
  Leave();
  Pass(AnyTime());
  Return();
}

void Monkey::ChangeLine() {
  using enum online::Fault;
  static constexpr online::Fault kFaults[] = {Refuse, Garble, Cut, Stall};
  // Earlier faults are cleared first, so that they don't add up. Then the line is off one time in
  // four, and a third of the rest is bad, which makes a quarter of all changes.
  Mend();
  Device().isOnline = !OneIn(4);
  const bool isBad = Device().isOnline && OneIn(3);
  if (isBad) Spoil(AnyOf(kFaults), {.times = dice_.Int(1, 6)});
  Note(isBad ? "has a bad line" : Device().isOnline ? "is online" : "is offline");
}

void Monkey::JumpClock() {
  // One time in three the clock is set right again. Otherwise it goes ahead or back with equal
  // chance.
  const double seconds = OneIn(3) ? 0 : AnyTime().TotalSeconds();
  Device().clockAhead = TimeSpan::FromSeconds(OneIn(2) ? seconds : -seconds);
  Note("sets the clock off by " + std::to_string(Device().clockAhead.TotalSeconds()));
}

void Monkey::KillNow() {
  Note("kills the game");
  Kill();
  Reopen();
}

void Monkey::KillWhileSaving() {
  Note("kills the game at a save");
  const auto playOn = [this] {
    for (int tap = 0; tap < 6; ++tap) {
      TapTarget();
      Play().Wait(0.5);
    }
  };
  const Moment moment = OneIn(2) ? Moment::Before : Moment::After;
  // The taps are there to make the game save. If no kill came of them the game is still running
  // and is left as it is.
  if (KillAtSave(dice_.Int(1, 3), playOn, moment)) Reopen();
}

// --- the way home ---

void Monkey::StepTowardsHome() {
  // Takes a single step, or none while something is loading or moving. GoHome calls it again until
  // the village rests.
  if (shooter::LoadingScreen::IsLoading() || NewPopupService::Instance()->IsTransitioning()) return;
  if (auto* ageGate = dynamic_cast<AgeGatePopup*>(NewPopupService::Instance()->ActivePopup()))
    return ageGate->AgeReceived(30);
  // Nearly every choice from here on leaves a chance for the next one. A hand or a button that
  // leads nowhere can't hold him for good.
  if (const auto hand = HandOnButton(); hand && !OneIn(4)) return Tap({"the hand", *hand});
  const std::vector<Target> targets = TargetsOnScreen();
  std::vector<Target> exits = Scene() == "Collection" ? Named(targets, {"/Close", "/Cancel", "/No"})
                              : Scene() == "Title"    ? Named(targets, {"/PlayButton", "/Agree", "/Ok"})
                                                   : Named(targets, {"/Quit", "/Yes", "/Confirm", "/Home"});
  if (!exits.empty() && !OneIn(5)) return Tap(AnyOf(exits));
  // An uncovered village may still be working through its graph, so waiting is mostly the better
  // step.
  if (Scene() == "Collection" && !IsCovered() && !OneIn(4)) return Note("waits for the village");
  if (OneIn(2)) return BackKey();
  if (OneIn(8)) return Drag();
  OneIn(3) ? TapAnywhere() : TapTarget();
}

// Play must be within reach, and a button must open something.
bool Monkey::VillageAnswers() {
  const std::vector<Target> targets = TargetsOnScreen();
  if (Named(targets, {"/PlayButton"}).empty()) return false;
  // Any target may be tapped, not just the play button. If nothing comes of it within 120 frames,
  // GoHome goes on and tries again.
  Tap(AnyOf(targets));
  for (int frame = 0; frame < 120; ++frame, Play().Frames())
    if (IsCovered() || shooter::LoadingScreen::IsLoading() || Scene() != "Collection") return true;
  return false;
}

}  // namespace game
