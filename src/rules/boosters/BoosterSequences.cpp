/*
 * Plays out the boosters that a level starts with, both those chosen beforehand and those earned
 * by a streak. Both paths run as routines that await one booster after another, so their
 * animations don't overlap, and they share the same helpers for extra bubbles and the star shower.
 * Most effects first play an entrance at the launcher and then act on the shooter, its queue or
 * its board. Whatever adds shots also raises the count of bubbles that the level began with, so
 * the two stay in step.
 */
#include "rules/boosters/BoosterSequences.h"

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/bubbles/BubbleDatabase.h"
#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "BubbleShooterFramework/bubbles/IBubble.h"
#include "BubbleShooterFramework/loading/SaveData.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/animation/Tween.h"
#include "engine/data/Random.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/pool/PoolManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/StartBoosters.h"
#include "rules/shooter/LevelReports.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/analytics/FirebaseConstants.h"
#include "services/analytics/UserLevelStats.h"
#include "ui/audio/AudioManager.h"

namespace game {

using engine::Routine;
using shooter::BubbleType;
using shooter::IBubble;
using shooter::VectorHex;

ENGINE_COMPONENT(BoosterSequences);

namespace {
constexpr int kExtraBubbles = 3;
constexpr int kStars = 5;
// Counted up from the lowest occupied row, which is one of the ten.
constexpr int kStarRows = 10;
}  // namespace

// Each Entrance is bound part by part under three names of its own, so these strings don't follow
// the member names.
void BoosterSequences::Fields(engine::Fields& f) {
  f("m_starShowerPrefab", m_starShowerPrefab);
  f("m_starShowerSfx", m_starShowerSfx);
  f("m_starBubbleIntroSfx", m_starBubbleIntroSfx);
  f("m_starBubbleIntroVFXPrefab", m_starBubbleIntroVFXPrefab);
  f("m_starBubblePopDelay", m_starBubblePopDelay);
  f("m_starBubblePopInterval", m_starBubblePopInterval);
  f("m_starBubbleScaleDuration", m_starBubbleScaleDuration);
  f("m_moreBubblesAnimationPrefab", moreBubbles_.prefab);
  f("m_moreBubblesAnimationDuration", moreBubbles_.seconds);
  f("m_moreBubblesActivationSfx", moreBubbles_.sfx);
  f("m_streakVerticalZapBoosterAnimPrefab", verticalZap_.prefab);
  f("m_streakVerticalZapAnimationDuration", verticalZap_.seconds);
  f("m_verticalZapStreakActivationSfx", verticalZap_.sfx);
  f("m_streakHorizontalZapBoosterAnimPrefab", horizontalZap_.prefab);
  f("m_streakHorizontalZapAnimationDuration", horizontalZap_.seconds);
  f("m_horizontalZapStreakActivationSfx", horizontalZap_.sfx);
  f("m_streakSuperFillBoosterAnimPrefab", superFillRate_.prefab);
  f("m_streakSuperFillBoosterAnimationDuration", superFillRate_.seconds);
  f("m_increasedSuperFillRateActivationSfx", superFillRate_.sfx);
}

// The streak is copied once, here; without a record it stays 0.
void BoosterSequences::OnCreate() {
  if (const VuvavedPlayerData* record = VuvavedSaveService::Record())
    streakAtStart_ = record->currentStreakProgress;
}

// The result is dereferenced unchecked, so this component needs a VuvavedBubbleShooter on its own
// object.
VuvavedBubbleShooter& BoosterSequences::Shooter() const {
  return *Object().Get<VuvavedBubbleShooter>();
}

Routine BoosterSequences::Prelevel() {
  *StartBoosters::haveBegun = true;
  if (StartBoosters::Has(BoosterType::MoreBubbles)) {
    LevelReports::TellQuests(QuestType::useExtraBubbles);
    co_await MoreBubbles(kExtraBubbles);
  }
  if (StartBoosters::Has(BoosterType::StarShower)) {
    LevelReports::TellQuests(QuestType::useStarShower);
    co_await StarShower();
  }
  if (StartBoosters::Has(BoosterType::SuperFill)) {
    LevelReports::TellQuests(QuestType::useSuperFill);
    Shooter().FillSuperMeter();
  }
}

// The event is taken by value because the routine outlives the call that starts it and still needs
// the event's boosters between waits.
Routine BoosterSequences::Streak(StreakEventData event, int progress) {
  for (BoosterType booster : event.BoostersAt(progress)) co_await StreakReward(booster);
}

Routine BoosterSequences::StreakReward(BoosterType booster) {
  switch (booster) {
    // This reward has no Entrance, so fixed pauses before and after set the filling apart from its
    // neighbours.
    case BoosterType::SuperFill:
      co_await engine::Seconds(0.25f);
      Shooter().FillSuperMeter();
      co_await engine::Seconds(0.7f);
      break;
    case BoosterType::MoreBubbles:
      ++*UserLevelStats::boostersUsed_streakPlusThreeBubbles;
      co_await MoreBubbles(kExtraBubbles);
      break;
    case BoosterType::HorizontalZap:
      co_await Play(horizontalZap_);
      // Only a zap that was really activated counts as an extra shot; otherwise the bubble in the
      // sling is an ordinary one and must not be flagged.
      if (Shooter().ActivateHorizontalZap()) GiveActiveBubble();
      break;
    case BoosterType::VerticalZap:
      co_await Play(verticalZap_);
      if (Shooter().ActivateVerticalZap()) GiveActiveBubble();
      break;
    case BoosterType::StarShower:
      co_await StarShower();
      break;
    case BoosterType::IncreasedSuperFillRate:
      ++*UserLevelStats::boostersUsed_streakSuperRate;
      co_await Play(superFillRate_);
      Shooter().ActivateIncreasedSuperFill();
      break;
    // Other boosters have no streak effect here; they are passed over and Streak goes on to the
    // next.
    default:
      break;
  }
}

// The reference is used again after the wait, so the entrance must outlive the routine; the
// callers pass members of this component. Without a prefab or a sound the wait still takes place.
Routine BoosterSequences::Play(const Entrance& entrance) {
  engine::Ref<engine::GameObject> animation;
  if (entrance.prefab)
    animation = &engine::Instantiate(entrance.prefab, &Shooter().GetBubbleLauncher()->Object());
  if (entrance.sfx) AudioManager::Instance().PlaySoundEffect(entrance.sfx);
  co_await engine::Seconds(entrance.seconds);
  // Checked again, since the animation may have gone during the wait.
  if (animation) engine::Destroy(animation.Get());
}

// Call it only straight after a successful activation, while the new bubble is still the active
// one; ActiveBubble is dereferenced unchecked.
void BoosterSequences::GiveActiveBubble() {
  ++*FirebaseConstants::BubbleCountBeginning;
  Shooter().FlagAsStreakBooster(*Shooter().GetBubbleQueue()->ActiveBubble());
}

Routine BoosterSequences::MoreBubbles(int quantity) {
  co_await Play(moreBubbles_);
  shooter::BubbleQueue& queue = *Shooter().GetBubbleQueue();
  // Must be read before the count is raised. With one shot left nothing is queued behind it, so
  // going from 1 to 4 needs a next bubble made here; going from 10 to 13 doesn't.
  const bool wasLastShot = queue.BubbleCount() == 1;
  queue.SetBubbleCount(queue.BubbleCount() + quantity);
  *FirebaseConstants::BubbleCountBeginning += quantity;
  if (wasLastShot && queue.GenerateNextBubble()) queue.Reposition();
}

// --- the star shower ---

Routine BoosterSequences::StarShower() {
  if (m_starShowerPrefab) shooter::PoolManager::GetInstance(m_starShowerPrefab);
  if (m_starShowerSfx) AudioManager::Instance().PlaySoundEffect(m_starShowerSfx);
  // The candidates are gathered once, before the waits. With the default times the whole shower
  // takes 1 + 5 * 0.25 + 0.3 = 2.55 seconds.
  std::vector<VectorHex> cells = CellsForStars();
  co_await engine::Seconds(m_starBubblePopDelay);
  for (int star = 0; star < kStars && !cells.empty(); ++star) {
    // Relies on Int leaving out its upper bound, as end() can't be used. Erasing the chosen cell
    // afterwards keeps two stars from landing in one place.
    const auto chosen = cells.begin() + engine::Random::Shared().Int(0, static_cast<int>(cells.size()));
    PutStarAt(*chosen);
    cells.erase(chosen);
    co_await engine::Seconds(m_starBubblePopInterval);
  }
  // The last one is still growing, and aiming would notice.
  co_await engine::Seconds(m_starBubbleScaleDuration);
}

// Those of the lowest rows that hold a plain bubble and nothing else.
std::vector<VectorHex> BoosterSequences::CellsForStars() const {
  const shooter::IBoard& board = *Shooter().Board;
  // With the last occupied row at 24 this gives 15, so rows 15 to 24 qualify. On a short board it
  // goes below 0 and lets in every row.
  const int firstRow = board.LastOccupiedRow() - kStarRows + 1;
  std::vector<VectorHex> cells;
  for (const IBubble* bubble : board.GetCells(0)) {
    const VectorHex cell = bubble->Position();
    const bool isPlain = bubble->GetBubbleType() == BubbleType::NormalColored;
    // A size of 1 means that no other layer has anything in this cell, such as a cover over the
    // bubble.
    if (isPlain && cell.Row() >= firstRow && board.GetCells(cell).size() == 1) cells.push_back(cell);
  }
  return cells;
}

void BoosterSequences::PutStarAt(VectorHex cell) {
  shooter::IBoard& board = *Shooter().Board;
  IBubble* plain = board.GetCell(cell, 0);
  // The cell may have been emptied since it was chosen; that star is then skipped, not moved
  // elsewhere.
  if (!plain) return;
  IBubble* star = MakeBubble(*Shooter().GetBubbleDatabase(), BubbleType::BombBubble, {}, &board);
  if (!star) return;
  engine::GameObject& object = star->GetGameObject();
  // The star is made first and takes over the cell before the plain bubble goes back to the pool,
  // so a failure to make it leaves the board as it was.
  board.SetCell(cell, star, 0);
  ReturnToPool(plain);
  AudioManager::Instance().PlaySoundEffect(m_starBubbleIntroSfx);
  if (engine::GameObject* glint = m_starBubbleIntroVFXPrefab
                                      ? shooter::PoolManager::GetInstance(m_starBubbleIntroVFXPrefab)
                                      : nullptr)
    glint->transform.SetPosition(object.transform.Position());
  // Starts from nothing and grows to full size; StarShower waits this duration once more after its
  // last star.
  object.transform.SetLocalScale(0.f);
  engine::ScaleTo(object, 1.f, m_starBubbleScaleDuration);
}

}  // namespace game
