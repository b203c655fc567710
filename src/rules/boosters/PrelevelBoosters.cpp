// What the boosters that were chosen before a level do at its start.

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/bubbles/BubbleDatabase.h"
#include "BubbleShooterFramework/bubbles/IBubble.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "BubbleShooterFramework/turns/BubbleShooterAction.h"
#include "engine/machine/Random.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "foundation/pool/PoolManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/quests/QuestEventBus.h"
#include "rules/boosters/StartBoosters.h"
#include "rules/supers/SuperManager.h"
#include "services/analytics/FirebaseConstants.h"
#include "ui/audio/AudioManager.h"

namespace game {

using shooter::BubbleType;
using shooter::IBubble;
using shooter::VectorHex;

// Stands on the shooter's object, and plays them one after the other.
class PrelevelBoosters : public engine::Component {
 public:
  void Play() { sequence_ = StartRoutine(Sequence()); }
  bool IsPlaying() const { return sequence_.IsRunning(); }

  void Fields(engine::Fields& f) override {
    f("m_starShowerSfx", m_starShowerSfx);
    f("m_starBubbleIntroSfx", m_starBubbleIntroSfx);
    f("m_starBubblePopDelay", m_starBubblePopDelay);
    f("m_starBubblePopInterval", m_starBubblePopInterval);
    f("m_starBubbleScaleDuration", m_starBubbleScaleDuration);
    f("m_moreBubblesAnimationPrefab", m_moreBubblesAnimationPrefab);
    f("m_moreBubblesAnimationDuration", m_moreBubblesAnimationDuration);
    f("m_moreBubblesActivationSfx", m_moreBubblesActivationSfx);
  }

 private:
  static constexpr int kExtraBubbles = 3;
  static constexpr int kStars = 5;
  static constexpr int kStarRows = 10;

  shooter::BubbleShooter& Shooter() const { return *Object().Get<shooter::BubbleShooter>(); }

  engine::Routine Sequence() {
    *StartBoosters::haveBegun = true;
    if (StartBoosters::Has(BoosterType::MoreBubbles)) {
      QuestEventBus::Publish(QuestType::useExtraBubbles, 1);
      co_await MoreBubbles();
    }
    if (StartBoosters::Has(BoosterType::StarShower)) {
      QuestEventBus::Publish(QuestType::useStarShower, 1);
      co_await StarShower();
    }
    if (StartBoosters::Has(BoosterType::SuperFill)) {
      QuestEventBus::Publish(QuestType::useSuperFill, 1);
      if (SuperManager::Current()) SuperManager::Current()->Fill();
    }
  }

  engine::Routine MoreBubbles() {
    engine::Ref<engine::GameObject> animation;
    if (m_moreBubblesAnimationPrefab)
      animation =
          &engine::Instantiate(m_moreBubblesAnimationPrefab, &Shooter().GetBubbleLauncher()->Object());
    AudioManager::Instance().PlaySoundEffect(m_moreBubblesActivationSfx);
    co_await engine::Seconds(m_moreBubblesAnimationDuration);
    if (animation) engine::Destroy(animation.Get());

    shooter::BubbleQueue& queue = *Shooter().GetBubbleQueue();
    const bool wasLastShot = queue.BubbleCount() == 1;
    queue.SetBubbleCount(queue.BubbleCount() + kExtraBubbles);
    *FirebaseConstants::BubbleCountBeginning += kExtraBubbles;
    *FirebaseConstants::BubbleRemaining += kExtraBubbles;
    if (wasLastShot && queue.GenerateNextBubble()) queue.Reposition();
  }

  engine::Routine StarShower() {
    AudioManager::Instance().PlaySoundEffect(m_starShowerSfx);
    std::vector<VectorHex> cells = CellsForStars();
    co_await engine::Seconds(m_starBubblePopDelay);
    engine::Random random;
    for (int star = 0; star < kStars && !cells.empty(); ++star) {
      const auto chosen = cells.begin() + random.Int(0, static_cast<int>(cells.size()));
      PutStarAt(*chosen);
      cells.erase(chosen);
      co_await engine::Seconds(m_starBubblePopInterval);
    }
    // The last one is still growing, and aiming would notice.
    co_await engine::Seconds(m_starBubbleScaleDuration);
  }

  // Those of the lowest rows that hold a plain bubble and nothing else.
  std::vector<VectorHex> CellsForStars() const {
    const shooter::IBoard& board = *Shooter().Board;
    const int firstRow = board.LastOccupiedRow() - kStarRows + 1;
    std::vector<VectorHex> cells;
    for (const IBubble* bubble : board.GetCells(0)) {
      const VectorHex cell = bubble->Position();
      const bool isPlain = bubble->GetBubbleType() == BubbleType::NormalColored;
      if (isPlain && cell.Row() >= firstRow && board.GetCells(cell).size() == 1) cells.push_back(cell);
    }
    return cells;
  }

  void PutStarAt(VectorHex cell) {
    shooter::IBoard& board = *Shooter().Board;
    IBubble* plain = board.GetCell(cell, 0);
    if (!plain) return;
    engine::GameObject* object = shooter::PoolManager::GetInstance(
        Shooter().GetBubbleDatabase()->GetBubblePrefab(BubbleType::BombBubble));
    IBubble* star = object ? object->Get<IBubble>() : nullptr;
    if (!star) return;
    star->SetBoard(&board);
    star->SetBubbleType(BubbleType::BombBubble);
    board.SetCell(cell, star, 0);
    shooter::PoolManager::PoolObject(&plain->GetGameObject());
    AudioManager::Instance().PlaySoundEffect(m_starBubbleIntroSfx);
    StartRoutine(Grow(object));
  }

  engine::Routine Grow(engine::Ref<engine::GameObject> star) {
    const double begin = engine::Time::Now();
    while (star && engine::Time::Now() - begin < m_starBubbleScaleDuration) {
      star->transform.SetLocalScale(static_cast<float>(engine::Time::Now() - begin) /
                                    m_starBubbleScaleDuration);
      co_await engine::NextFrame();
    }
    if (star) star->transform.SetLocalScale(1.f);
  }

  std::shared_ptr<engine::AudioClip> m_starShowerSfx, m_starBubbleIntroSfx, m_moreBubblesActivationSfx;
  float m_starBubblePopDelay = 1;
  float m_starBubblePopInterval = 0.25f;
  float m_starBubbleScaleDuration = 0.3f;
  std::shared_ptr<engine::Template> m_moreBubblesAnimationPrefab;
  float m_moreBubblesAnimationDuration = 2;
  engine::RoutineHandle sequence_;
};
ENGINE_COMPONENT(PrelevelBoosters);

class WumpleActivatePrelevelBoostersAction : public shooter::WaitingAction {
 public:
  void Enter() override {
    boosters_ = Shooter().Object().Get<PrelevelBoosters>();
    if (boosters_) boosters_->Play();
    WaitingAction::Enter();
  }

 private:
  bool IsOver() override { return !boosters_ || !boosters_->IsPlaying(); }

  engine::Ref<PrelevelBoosters> boosters_;
};
ENGINE_GRAPH_ACTION(WumpleActivatePrelevelBoostersAction);

// The first action of a level, so that nothing is refunded before it was taken.
class UsePrelevelBoosterInventoryAction : public shooter::BubbleShooterAction {
 public:
  void Enter() override {
    if (!StartBoosters::All().empty()) TakeFromInventory();
    Finish();
  }

 private:
  static void TakeFromInventory() {
    VuvavedSaveService* saves = VuvavedSaveService::Instance();
    if (!saves) return LogIt::Error("UsePrelevelBoosterInventoryAction", "null SaveService");
    using enum BoosterType;
    for (BoosterType booster : {MoreBubbles, QueueExtend, SuperFill, StarShower})
      if (StartBoosters::Has(booster)) saves->playerData.boosterInventory.Remove(booster, 1);
    saves->Save(true);
  }
};
ENGINE_GRAPH_ACTION(UsePrelevelBoosterInventoryAction);

}  // namespace game
