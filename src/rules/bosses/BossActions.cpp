// What a boss does in the course of his level.

#include <algorithm>
#include <cmath>

#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/bubbles/BubbleDatabase.h"
#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/turns/BubbleShooterAction.h"
#include "engine/data/Random.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "foundation/logging/LogIt.h"
#include "rules/bosses/BossAnimationController.h"
#include "rules/bosses/BossAnimationLoader.h"
#include "rules/bosses/BossBubbleShooter.h"
#include "rules/bosses/FreezeBallBubble.h"

namespace game {

using engine::Random;
using engine::Ref;
using engine::Routine;
using shooter::BubbleColorMask;
using shooter::BubbleType;
using shooter::IBubble;
using shooter::VectorHex;

namespace {

// Lasts as long as its routine.
class BossAction : public shooter::BubbleShooterAction {
 public:
  // The routine is started on the shooter, not on the action. On a level without a boss the action
  // logs and finishes at once, so the graph isn't held up.
  void Enter() override {
    boss_ = dynamic_cast<BossBubbleShooter*>(&Shooter());
    if (!boss_) {
      LogIt::Error(&Shooter(), "Could not find a BossBubbleShooter");
      return Finish();
    }
    running_ = boss_->StartRoutine(RunAndFinish());
  }
  // Leaving early stops the routine. If the routine has ended by itself there is nothing to stop,
  // and clearing isDone_ makes the action ready to be entered again.
  void Exit() override {
    if (!std::exchange(isDone_, false)) running_.Stop();
    BubbleShooterAction::Exit();
  }

 protected:
  virtual Routine Run() = 0;
  // Valid only once Enter has found the shooter; Run is never started otherwise.
  BossBubbleShooter& Boss() const { return *boss_; }
  // Can be null when no animation was loaded, so callers test it before use and the level goes on
  // without a figure.
  BossAnimationController* Figure() const { return boss_->BossAnimController(); }
  // Until he has taken the hits that are on their way, and has an eye for the board again.
  Routine Recover() {
    // In seconds. A ball that never lands or an animation that never ends can delay the level by
    // this much at most.
    constexpr double kLongest = 3;
    const double latest = engine::Time::Now() + kLongest;
    const auto isBusy = [this] {
      return Boss().CountDropping(BubbleType::FreezeBall) > 0 || (Figure() && Figure()->IsBusy());
    };
    while (isBusy() && engine::Time::Now() < latest) co_await engine::NextFrame();
  }

 private:
  Routine RunAndFinish() {
    co_await Run();
    // Set before Finish, so that an Exit reached from within Finish doesn't stop the very routine
    // that is calling it.
    isDone_ = true;
    Finish();
  }

  Ref<BossBubbleShooter> boss_;
  engine::RoutineHandle running_;
  bool isDone_ = false;
};

}  // namespace

class BubbleShooterBossInstantiateAnim : public BossAction {
  Routine Run() override {
    const auto& loader = Boss().bossAnimationLoader;
    if (!loader) {
      LogIt::Error(&Boss(), "null bossAnimationLoader");
      co_return;
    }
    loader->LoadBossAnimation(nullptr, Boss().Opponent());
    while (loader && loader->IsLoading()) co_await engine::NextFrame();
    // A missing figure is only logged; the actions that follow do their work without it.
    if (!Figure()) LogIt::Error(&Boss(), "Error instantiating bossAnim");
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterBossInstantiateAnim);

class BubbleShooterBossIntroAnim : public BossAction {
  // Starts the intro and finishes at once, so the graph doesn't wait for it.
  Routine Run() override {
    if (Figure()) Figure()->Intro();
    co_return;
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterBossIntroAnim);

class BubbleShooterBossDeathAnim : public BossAction {
  Routine Run() override {
    if (!Figure()) co_return;
    Figure()->Die();
    // Gives the figure a frame to become busy; Recover could otherwise find it idle and return
    // immediately.
    co_await engine::NextFrame();
    co_await Recover();
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterBossDeathAnim);

// Casts the freeze balls of the segment, and waits until the last has landed.
class BubbleShooterBossOnSegmentLoaded : public BossAction {
  Routine Run() override {
    // Held as Ref because a ball may disappear during the waits below; each is tested again before
    // it is used.
    std::vector<Ref<FreezeBallBubble>> balls;
    for (IBubble* bubble : shooter::BoardSnapshot(*Boss().Board))
      if (auto* ball = dynamic_cast<FreezeBallBubble*>(bubble)) balls.emplace_back(ball);
    // The pause belongs to the boss's gesture, so without balls or without a figure it is skipped.
    // Balls without a figure are still cast.
    if (!balls.empty() && Figure()) {
      co_await Recover();
      Figure()->Cast();
      co_await engine::Seconds(0.8f);
    }
    // All the casts start together and are then waited for in turn, so the whole wait is as long
    // as the longest of them.
    for (const auto& ball : balls)
      if (ball) ball->PlayCastAnimation();
    for (const auto& ball : balls)
      while (ball && ball->IsBeingCast()) co_await engine::NextFrame();
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterBossOnSegmentLoaded);

// Strikes back, once for each threshold that the boss's life has passed since the last time.
class BubbleShooterBossOnHealthLoss : public BossAction {
  static constexpr float kUnseen = 0.00001f;

  // The order matters: the new bubbles enter the board first, while their art is still too small
  // to see, and only after the boss has recovered does he raise them and the art fly in.
  Routine Run() override {
    const float life = Boss().bossLife;
    // The exchange hands over the life seen last time and stores the present one, even when no
    // attack follows, so a threshold already passed isn't answered again on the next run.
    const auto attacks = AttacksBetween(std::exchange(Boss().countersRunUpToBossHealth, life), life);
    // Stands before the early return, because low health shows whether or not an attack is due.
    if (life <= 0.25f && Figure()) Figure()->LowHealth();
    if (attacks.empty()) co_return;
    // The list belongs to the action and would still hold the flights of the last run.
    raised_.clear();
    // One breath for all that a single hit has provoked. What has lost its hold comes down meanwhile.
    co_await engine::Seconds(1);
    for (const CounterAttackSetting& attack : attacks)
      if (IsValid(attack)) Perform(attack);
    Boss().Board->RepositionBubbles();
    // No art was raised, so there is nothing for the boss to lift and no reason to wait.
    if (raised_.empty()) co_return;
    while (IsCastAhead()) co_await engine::NextFrame();
    co_await Recover();
    Boss().BossCounterActivated();
    if (Figure()) Figure()->RaiseBubbles();
    co_await FlyIn();
  }

  // Of a segment that has just come.
  bool IsCastAhead() const {
    return std::ranges::any_of(shooter::BoardSnapshot(*Boss().Board), [](const IBubble* bubble) {
      const auto* ball = dynamic_cast<const FreezeBallBubble*>(bubble);
      return ball && ball->AwaitsCast();
    });
  }

  // Takes the thresholds from current up to, but not including, previous. A fall from 0.8 to 0.45
  // brings the attacks at 75 and 50 percent, not the one at 25. A life of exactly 0.5 sets off the
  // one at 50, and the next run, starting from 0.5, leaves it out.
  std::vector<CounterAttackSetting> AttacksBetween(float previous, float current) const {
    std::vector<CounterAttackSetting> attacks;
    for (const CounterAttackSetting& attack : Boss().LevelData()->vuvavedData.bossCounterAttacks) {
      const float threshold = attack.healthPercent / 100.f;
      if (attack.enabled && current <= threshold && previous > threshold) attacks.push_back(attack);
    }
    // Uses the setting's own ordering; attacks that compare equal keep their order in the level
    // data.
    std::stable_sort(attacks.begin(), attacks.end());
    return attacks;
  }

  // A bad setting is logged and passed over, and the others of the same hit are still performed.
  // Only 1 to 99 percent is accepted.
  bool IsValid(const CounterAttackSetting& attack) const {
    if (attack.healthPercent < 1 || attack.healthPercent > 99) {
      LogIt::Warn(&Boss(), "Cancelling counter attack because healthPercent is not a valid value. " +
                               std::to_string(attack.healthPercent));
      return false;
    }
    if (attack.numberOfAttacks > 0) return true;
    LogIt::Warn(&Boss(), "Canceling counter attack because numberOfAttacks is " +
                             std::to_string(attack.numberOfAttacks));
    return false;
  }

  void Perform(const CounterAttackSetting& attack) {
    // Several attacks add to the same list, so only growth since this point shows that this one
    // achieved something.
    const size_t before = raised_.size();
    // Looked up anew for each attack, so a later one can build on the bubbles of an earlier one.
    // Within an attack the cells are fixed: five bubbles with three free cells give three.
    std::vector<VectorHex> cells = GetValidPositions();
    for (int n = 0; n < attack.numberOfAttacks && !cells.empty(); ++n) {
      const auto cell = cells.begin() + Random::Shared().Int(0, static_cast<int>(cells.size()));
      const Kind* kind = Draw(attack);
      if (!kind) break;
      Raise(*kind, *cell);
      // A coverPercent of 30 matches the draws 0 to 29 out of 0 to 99. The cover goes into the
      // same cell, on the layer that it reports for itself.
      if (kind->type == BubbleType::NormalColored && Random::Shared().Int(0, 100) < attack.coverPercent)
        Raise({nullptr, BubbleType::CoverBubble}, *cell);
      cells.erase(cell);
    }
    if (raised_.size() == before) LogIt::Error(&Boss(), "Counter ended up with zero counter bubbles.");
  }

  // The empty cells that touch a bubble.
  std::vector<VectorHex> GetValidPositions() const {
    const shooter::IBoard& board = *Boss().Board;
    const auto isTaken = [&](VectorHex cell) {
      // Rows from the bottom line on count as free without asking the board, so nothing there
      // gives a new bubble its hold.
      return cell.Row() < BossBubbleShooter::BOTTOM_LINE_FOR_BUBBLES && !board.GetCells(cell).empty();
    };
    std::vector<VectorHex> cells;
    for (int col = 0; col < board.ColCount(); ++col) {
      for (int row = BossBubbleShooter::TOP_LINE_FOR_BUBBLES;
           row < BossBubbleShooter::BOTTOM_LINE_FOR_BUBBLES; ++row) {
        const auto cell = VectorHex::FromColumnRowCoordinates(col, row);
        if (board.IsValidGridPosition(cell) && !isTaken(cell) &&
            std::ranges::any_of(cell.GetNeighbors(), isTaken))
          cells.push_back(cell);
      }
    }
    return cells;
  }

  struct Kind {
    // Names the weight's field in the setting, so one table serves every attack. It is null for a
    // cover, which is never drawn.
    std::int16_t CounterAttackSetting::*weight;
    BubbleType type;
    BubbleColorMask color = BubbleColorMask::colorless;
  };

  // Draws by weight. With blue 3, dragonfly 2 and the rest 0 the total is 5; a draw of 4 leaves 1
  // after blue, stays 1 at gnashet and falls to -1 at dragonfly, which is chosen. The result
  // points into the static table, so it stays valid.
  const Kind* Draw(const CounterAttackSetting& attack) const {
    using Setting = CounterAttackSetting;
    static const Kind kinds[] = {
        {&Setting::blueWeight, BubbleType::NormalColored, BubbleColorMask::blue},
        {&Setting::gnashetWeight, BubbleType::GnashetBubble},
        {&Setting::dragonFlyWeight, BubbleType::PrimeExplodeBubble},
        {&Setting::greenWeight, BubbleType::NormalColored, BubbleColorMask::green},
        {&Setting::purpleWeight, BubbleType::NormalColored, BubbleColorMask::purple},
        {&Setting::redWeight, BubbleType::NormalColored, BubbleColorMask::red},
        {&Setting::stoneWeight, BubbleType::StoneBubble},
        {&Setting::tealWeight, BubbleType::NormalColored, BubbleColorMask::teal},
        {&Setting::yellowWeight, BubbleType::NormalColored, BubbleColorMask::yellow}};
    int total = 0;
    for (const Kind& kind : kinds) total += attack.*kind.weight;
    // Starting at 1 keeps a kind of weight 0 from being chosen. If all the weights are 0, the 1 is
    // never used up and the draw ends in null.
    int left = total > 0 ? Random::Shared().Int(1, total + 1) : 1;
    for (const Kind& kind : kinds)
      if ((left -= attack.*kind.weight) <= 0) return &kind;
    LogIt::Error(&Boss(), "Failed to GetCounterAttackBubble");
    return nullptr;
  }

  // Puts the bubble into the board at once and leaves its art for FlyIn. If none can be made, the
  // cell stays as it was.
  void Raise(const Kind& kind, VectorHex cell) {
    IBubble* bubble = shooter::MakeBubble(*Boss().GetBubbleDatabase(), kind.type, {}, Boss().Board.Get());
    if (!bubble) return;
    if (kind.type == BubbleType::NormalColored) bubble->SetBubbleColorMask(kind.color);
    bubble->SetPosition(cell);
    Boss().Board->SetCell(cell, bubble, bubble->Layer());
    if (engine::GameObject* art = bubble->BubbleArt()) {
      art->transform.SetLocalScale(kUnseen);
      // Only bubbles with art are listed. The random delay keeps them from all setting off
      // together.
      raised_.push_back({art, {}, Random::Shared().Float(0, kLatestStart)});
    }
  }

  // The bubbles are in their cells already; only their art comes from below the screen.
  Routine FlyIn() {
    const engine::Camera* camera = engine::Camera::Main();
    for (Flight& flight : raised_)
      if (camera) flight.start = camera->ViewportToWorld({Random::Shared().Float(0, 1), -1});
    // Runs for about a second: the latest start of a third plus a flight of two thirds, so even
    // the last to leave has its full time.
    for (float time = 0; time < kLatestStart + kFlightSeconds; time += engine::Time::Delta()) {
      for (const Flight& flight : raised_) {
        // Until its delay is over the art keeps the tiny scale from Raise; art that has gone is
        // skipped.
        if (!flight.art || time <= flight.delay) continue;
        // Fast at first, then slowing: halfway through the flight the share is 1 - 2^-5, about
        // 0.97, and at its end 1 - 2^-10, about 0.999.
        const float share = 1 - std::exp2(-10 * (time - flight.delay) / kFlightSeconds);
        flight.art->transform.SetLocalPosition({flight.start * (1 - share), 0});
        flight.art->transform.SetLocalScale(share);
      }
      co_await engine::NextFrame();
    }
    // The curve never quite reaches 1, so the reset closes the last gap.
    for (const Flight& flight : raised_)
      if (flight.art) flight.art->transform.Reset();
  }

  struct Flight {
    Ref<engine::GameObject> art;
    engine::Vec2 start;
    float delay;
  };
  static constexpr float kLatestStart = 0.33333f, kFlightSeconds = 0.6666f;
  std::vector<Flight> raised_;
};
ENGINE_GRAPH_ACTION(BubbleShooterBossOnHealthLoss);

// Holds the graph until the final bubble has dropped or the boss has no life left; with any other
// shooter it ends at once.
class BubbleShooterWaitForBossBubbleToEndDropping : public shooter::WaitingAction {
  bool IsOver() override {
    const auto* boss = dynamic_cast<const BossBubbleShooter*>(&Shooter());
    return Shooter().FinalBossBubbleDropped || !boss || boss->bossLife <= 0;
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterWaitForBossBubbleToEndDropping);

}  // namespace game
