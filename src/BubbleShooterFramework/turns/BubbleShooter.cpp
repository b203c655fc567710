/*
 * Sets up a level's board, launcher and queue, loads levels onto the board and ties their events
 * to the shooter. Init builds the launcher and then binds; a repeated Init first undoes both. Load
 * has BeginLevel prepare the queue, the randomizers and an empty board before it makes a bubble,
 * since colours come from the randomizers, and it places the ceiling last, once the first row is
 * known. A bubble's pop and drop events are bound while it sits on the board. Pause and Resume
 * switch input through SetInputEnabled, which passes the state on to launcher and queue.
 */
#include "BubbleShooterFramework/turns/BubbleShooter.h"

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/board/BoardSorting.h"
#include "BubbleShooterFramework/bubbles/BubbleCapabilities.h"
#include "BubbleShooterFramework/bubbles/BubbleDatabase.h"
#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/effects/BubbleFireworkLauncher.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "BubbleShooterFramework/sources/ABTesting.h"
#include "engine/data/DateTime.h"
#include "engine/data/Random.h"
#include "engine/objects/World.h"
#include "engine/render/Renderer.h"
#include "ui/widgets/SetSortingLayer.h"

namespace shooter {

using engine::GameObject;
using game::LogIt;

namespace {

void SetSorting(const IBubble& bubble, const char* sortingLayer) {
  if (GameObject* art = bubble.BubbleArt()) art->GetOrAdd<game::SetSortingLayer>().SetLayer(sortingLayer);
}

}  // namespace

// Both are defined here because the header only forward-declares IBubbleManager, and destroying
// the vector of unique_ptr needs the complete type.
BubbleShooter::BubbleShooter() = default;
BubbleShooter::~BubbleShooter() = default;

void BubbleShooter::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_bubbleDatabase", m_bubbleDatabase);
  f("m_bubbleLauncherPrefab", m_bubbleLauncherPrefab);
}

// --- set-up ---

void BubbleShooter::Init() {
  // UnBind has to come before ForgetLauncher, because it reaches the events through the launcher
  // and queue that are destroyed there.
  if (bubbleLauncher_) {
    StopAllRoutines();
    UnBind();
    ForgetLauncher();
  }
  Initialize();
  Bind();
}

void BubbleShooter::ForgetLauncher() {
  // A shot in flight has no cell yet, so clearing the board wouldn't take it back to the pool.
  IBubble* shot = bubbleLauncher_->IsShooting() ? bubbleLauncher_->LastBubbleShot() : nullptr;
  if (shot) ReturnToPool(shot);
  if (fireworkLauncher_) fireworkLauncher_->Stop();
  if (bubbleQueue_) bubbleQueue_->ClearQueue();
  engine::DestroyNow(&bubbleLauncher_->Object());
}

void BubbleShooter::Initialize() {
  motion_ = {};
  TurnCount = 0;
  madeMove_ = isPaused_ = false;
  GameIsOver = FinalBossBubbleDropped = isWinCheatActivated = false;
  // This destroys the managers of the game before, so new ones are added after Init.
  bubbleManagers_.clear();
  GameObject& launcher = engine::Instantiate(m_bubbleLauncherPrefab);
  bubbleLauncher_ = launcher.Get<BubbleLauncher>();
  bubbleQueue_ = launcher.Get<BubbleQueue>();
  fireworkLauncher_ = launcher.Get<BubbleFireworkLauncher>();
  // Listeners get the queue before its Init, and get null if the prefab has none.
  BubbleQueueSetEvent(bubbleQueue_.Get());
  if (Board) Board->Init();
  if (bubbleQueue_) bubbleQueue_->Init(Board.Get());
  bubbleLauncher_->Init(Board.Get(), bubbleQueue_.Get());
  if (fireworkLauncher_) fireworkLauncher_->Init(Board.Get(), bubbleQueue_.Get());
}

// One list serves for binding and for unbinding.
template <class Visit>
void BubbleShooter::ForEachSource(Visit visit) {
  // Each source is checked by itself, so unbinding also works when only some of them are left.
  if (Board) {
    visit(Board->BubbleAddedEvent, &BubbleShooter::OnBubbleAddedOnBoard);
    visit(Board->BubbleRemovedEvent, &BubbleShooter::OnBubbleRemovedOnBoard);
  }
  if (bubbleLauncher_) {
    visit(bubbleLauncher_->BubbleThrownEvent, &BubbleShooter::OnBubbleLauncherStartedThrow);
    visit(bubbleLauncher_->BubbleLandedEvent, &BubbleShooter::OnBubbleLauncherFinishedThrow);
  }
  if (bubbleQueue_) {
    visit(bubbleQueue_->BubbleAddedEvent, &BubbleShooter::OnBubbleAddedOnQueue);
    visit(bubbleQueue_->BubbleSwapEvent, &BubbleShooter::OnBubbleSwapped);
  }
}

// The end events aren't in this list. A bubble loses these three handlers when it leaves its cell,
// while its PopEndEvent or DropEndEvent must still bring it back to the pool.
template <class Visit>
void BubbleShooter::ForEachEventOf(IBubble& bubble, Visit visit) {
  visit(bubble.DropEvent, &BubbleShooter::OnBubbleDropped);
  visit(bubble.PopScheduledEvent, &BubbleShooter::OnBubbleScheduledToPop);
  visit(bubble.PopEvent, &BubbleShooter::OnBubblePopped);
}

void BubbleShooter::Bind() {
  ForEachSource([this](auto& event, auto method) { event.Add(this, method); });
}

void BubbleShooter::UnBind() {
  ForEachSource([this](auto& event, auto method) { event.Remove(this, method); });
}

void BubbleShooter::Finish() {
  if (Board) Board->Finish();
  if (fireworkLauncher_) fireworkLauncher_->Finish();
  if (bubbleLauncher_) bubbleLauncher_->Finish();
  if (bubbleQueue_) bubbleQueue_->Finish();
  LogIt::Warn(this, "BubbleShooter.Finish() does not Finish colorRandomizers.");
}

// --- loading a level ---

void BubbleShooter::Load(const Level& levelData, int levelIndex, bool testing) {
  // A level of 30 rows gets a board of 50, and a negative row count is taken as 0.
  constexpr int kSpareRows = 20;
  BeginLevel(levelData, ChooseBubbleCount(*levelData, levelIndex, testing),
             std::max(0, levelData->rowCount) + kSpareRows);
  for (const auto& saved : levelData->bubbles)
    if (IBubble* bubble = LoadBubble(saved)) PutOnBoard(*bubble);
  Board->levelBubbleColors = Board->GetBubbleColorsOnBoard(false);
  UpdateFirstRowIndex();
  UpdateCeilingPosition();
}

void BubbleShooter::BeginLevel(const Level& levelData, int bubbleCount, int rowCount) {
  levelData_ = levelData;
  // A level that is played again deals other colours.
  constexpr long long kMillisecond = engine::TimeSpan::kSecond / 1000;
  // The seed is the millisecond within the current second, 0 to 999: at 12:00:03.250 it is 250. It
  // is set before the queue and the randomizers, so that what they draw afterwards follows from
  // it.
  engine::Random::Shared().Seed(engine::DateTime::Now().TimeOfDay().Ticks() / kMillisecond % 1000);
  bubbleQueue_->SetStartingBubbles(levelData->startingBubbles);
  bubbleQueue_->SetBubbleWeights(levelData->colorWeights);
  bubbleQueue_->SetBubbleCount(bubbleCount);
  LoadColorRandomizers(*levelData);
  Board->ClearAndDestroyBubbles();
  Board->Resize(Board->ColCount(), rowCount);
}

int BubbleShooter::ChooseBubbleCount(const game::ILevelData& levelData, int levelIndex, bool testing) const {
  if (testing || BaseGameInitializer::isInfinityGame() || BaseGameInitializer::isMinimapGame())
    return levelData.bubbleCount;
  // The index counts from 0 and the test's levels from 1, so index 41 asks for level 42. Without a
  // tested value the level's own count stands.
  const std::optional<int> tested = game::ABTesting::Instance().GetBubbles(levelIndex + 1);
  if (tested && *tested < 1) LogIt::Error("BubbleShooter", "Received 0 bubble count");
  return tested.value_or(levelData.bubbleCount);
}

void BubbleShooter::LoadColorRandomizers(const game::ILevelData& levelData) {
  colorRandomizers_.clear();
  for (const auto& randomizer : levelData.colorRandomizers) {
    randomizer->ResetActiveRandomBubble();
    // Where a level has two randomizers of one type, try_emplace keeps the first.
    colorRandomizers_.try_emplace(randomizer->randomType, randomizer);
  }
}

IBubble* BubbleShooter::LoadBubble(const game::BubbleTypeBubbleDataPair& saved) {
  IBubble* bubble = MakeBubble(*m_bubbleDatabase, saved.bubbleType, saved.bubbleData, Board.Get());
  // The check comes before any colouring, and a bubble without a cell goes straight back to the
  // pool, since the caller only sees null. A null from MakeBubble passes through to the end, as
  // dynamic_cast gives null for it.
  if (bubble && !Board->IsValidGridPosition(bubble->Position())) {
    LogIt::Warn(this, "The level has a bubble where there is no cell: " + bubble->Position().ToString());
    ReturnToPool(bubble);
    return nullptr;
  }
  if (auto* colored = dynamic_cast<ColoredBubbleBase*>(bubble)) colored->TakeColor(colorRandomizers_);
  return bubble;
}

void BubbleShooter::PutOnBoard(IBubble& bubble) {
  // The former bubble is read before SetCell puts the new one in its place; the later of two in
  // the level's list wins.
  IBubble* before = Board->GetCell(bubble.Position(), bubble.Layer());
  Board->SetCell(bubble.Position(), &bubble, bubble.Layer());
  // A level may have two for one cell.
  if (before) ReturnToPool(before);
}

void BubbleShooter::UpdateFirstRowIndex() {
  const BoardSnapshot bubbles(*Board);
  const bool hasAnchor =
      std::ranges::any_of(bubbles, [](const IBubble* bubble) { return bubble->IsAnchor(); });
  // An anchor anywhere on the board makes row 0 the first row. Otherwise it is the first occupied
  // row, with a negative answer raised to 0.
  FirstRowIndex = hasAnchor ? 0 : std::max(0, Board->FirstOccupiedRow());
}

void BubbleShooter::UpdateCeilingPosition() {
  GameObject* ceiling = Board->Ceiling();
  if (!ceiling) return;
  // Only the height of this cell moves the ceiling; its x serves below to choose the texture
  // offset. FirstRowIndex must be up to date by now.
  const engine::Vec2 cell = Board->GetLocalPosition(VectorHex::FromColumnRowCoordinates(0, FirstRowIndex));
  engine::Vec3 place = ceiling->transform.LocalPosition();
  place.y = cell.y;
  ceiling->transform.SetLocalPosition(place);

  // A picture of cells follows the row's shift.
  auto* renderer = ceiling->GetInChildren<engine::Renderer>();
  if (!renderer || !renderer->SharedMaterial()) return;
  const bool isShifted = cell.x > 0.6f;
  renderer->OwnMaterial().mainTextureOffset = {isShifted ? 0.03f : -0.45f, -0.04f};
}

// --- events of board, queue and launcher ---

void BubbleShooter::OnBubbleAddedOnBoard(IBubble* bubble) {
  if (!bubble) return LogIt::Error(this, "null bubble");
  ForEachEventOf(*bubble, [this](auto& event, auto method) { event.Add(this, method); });

  // A bubble that sorts its own art is left to do so; the common sorting would overrule it.
  if (auto* sorted = As<IHandleZOrderOnBoard>(bubble)) return sorted->HandleZOrderingOnBoard();
  SortArtOnBoard(*bubble);
}

void BubbleShooter::OnBubbleRemovedOnBoard(IBubble* bubble) {
  ForEachEventOf(*bubble, [this](auto& event, auto method) { event.Remove(this, method); });
}

void BubbleShooter::OnBubbleAddedOnQueue(IBubble* bubble) {
  SetSorting(*bubble, "BubbleQueueMiddle");
}

// ActionEvent goes out before FirstActionEvent, which SetMadeMove raises on the first shot. A shot
// that doesn't land is activated here, before the board hears of the throw; the others are
// activated when they land.
void BubbleShooter::OnBubbleLauncherStartedThrow(IBubble* thrownBubble) {
  ActionEvent();
  SetMadeMove(true);
  const bool staysOff = As<IDontLandOnBoard>(thrownBubble);
  if (staysOff) thrownBubble->Activate();
  BoardSnapshot(*Board).Tell<IHandleBubbleThrown>(
      [&](auto& handler) { handler.OnBubbleThrown(thrownBubble); });
  SetSorting(*thrownBubble, "Foreground");
  // Such a shot never gets the handlers of a bubble on the board, so its return to the pool is
  // arranged here.
  if (staysOff) thrownBubble->PopEndEvent.Add(&ReturnToPool);
}

void BubbleShooter::AddBubbleManager(std::unique_ptr<IBubbleManager> manager) {
  bubbleManagers_.push_back(std::move(manager));
}

void BubbleShooter::OnUpdate() {
  if (!Board) return;
  for (const auto& manager : bubbleManagers_) manager->OnUpdate(Board.Get());
}

// --- input ---

void BubbleShooter::SetInputEnabled(bool enabled) {
  // Launcher and queue are set on every call, even when nothing changes, but the event goes out
  // only on a real change, after both have the new state.
  const bool before = std::exchange(isInputEnabled_, enabled);
  if (bubbleLauncher_) bubbleLauncher_->shootingEnabled = enabled;
  if (bubbleQueue_) bubbleQueue_->swappingEnabled = enabled;
  if (before != enabled) InputEnabledChangeEvent(enabled);
}

void BubbleShooter::SetMadeMove(bool madeMove) {
  // Only the step from false to true raises the event, so setting it back to false lets the next
  // move count as a first one again.
  if (!std::exchange(madeMove_, madeMove) && madeMove) FirstActionEvent();
}

// With input already off this does nothing, so a later Resume can't switch on what something else
// has switched off. The flag changes before the input does, here and in Resume, so listeners of
// InputEnabledChangeEvent read the new IsPaused.
void BubbleShooter::Pause() {
  if (!isInputEnabled_ || isPaused_) return;
  isPaused_ = true;
  SetInputEnabled(false);
}

void BubbleShooter::Resume() {
  if (!std::exchange(isPaused_, false)) return;
  SetInputEnabled(true);
}

}  // namespace shooter
