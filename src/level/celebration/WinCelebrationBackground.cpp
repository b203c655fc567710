/*
 * Switches a scrim behind the board on and off through a bool of its Animator. When the game
 * initializer reports a new shooter, the component subscribes to its fireworks and win events.
 * Fireworks dim for a set time; a win dims without a set end and adds the win effect under this
 * object. On boss levels the scrim stays as it is and only the win's effects play.
 */
#include "engine/animation/Animator.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "level/play/WumpleGameInitializer.h"
#include "rules/bosses/BossBubbleShooter.h"
#include "ui/motion/AnimatorOneShotAnimation.h"

namespace game {

// Dims what lies behind the board for the fireworks of a big turn, and celebrates the win. A boss's place is
// dark enough as it is.
class WinCelebrationBackground : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_gameInitializer", m_gameInitializer);
    f("m_scrimAnimator", m_scrimAnimator);
    f("m_scrimOnParameter", m_scrimOnParameter);
    f("m_winEffectPrefab", m_winEffectPrefab);
    f("m_bonusFireworksDuration", m_bonusFireworksDuration);
    f("levelCompleteEffect", levelCompleteEffect);
  }

 protected:
  void OnEnable() override {
    m_gameInitializer->BubbleShooterInstantiated.AddIfNew(
        this, &WinCelebrationBackground::HandleBubbleShooterInstantiated);
  }
  void OnDisable() override {
    // On teardown the initializer may have gone first.
    if (!m_gameInitializer) return;
    m_gameInitializer->BubbleShooterInstantiated.Remove(
        this, &WinCelebrationBackground::HandleBubbleShooterInstantiated);
  }

 private:
  void HandleBubbleShooterInstantiated(shooter::BubbleShooter* bubbleShooter) {
    auto* level = dynamic_cast<VuvavedBubbleShooter*>(bubbleShooter);
    if (!level) return;
    isBossLevel_ = dynamic_cast<BossBubbleShooter*>(level);
    level->WinEventStart.AddIfNew(this, &WinCelebrationBackground::HandleWinEventStart);
    level->BonusFireworksStartedEvent.AddIfNew(this, &WinCelebrationBackground::HandleBonusFireworksStarted);
  }

  void HandleBonusFireworksStarted() {
    // What falls at the win may set off fireworks too; their end must not end the celebration.
    if (isBossLevel_ || m_existingEffect) return;
    // A new burst restarts the time: with 2 seconds and bursts at 0 and 1.5 the scrim goes off at
    // 3.5. Left running, the first routine would switch it off at 2.
    fireworks_.Stop();
    fireworks_ = StartRoutine(DimForFireworks());
  }

  engine::Routine DimForFireworks() {
    SetScrim(true);
    co_await engine::Seconds(m_bonusFireworksDuration);
    SetScrim(false);
  }

  void HandleWinEventStart() {
    // A dimming still under way would switch the scrim off amid the celebration.
    fireworks_.Stop();
    // From here on HandleBonusFireworksStarted sees the effect and does nothing.
    m_existingEffect = &engine::Instantiate(m_winEffectPrefab, &Object());
    m_existingEffect->transform.Reset();
    levelCompleteEffect->Play();
    if (!isBossLevel_) SetScrim(true);
  }

  void SetScrim(bool isOn) { m_scrimAnimator->SetBool(m_scrimOnParameter, isOn); }

  engine::Ref<WumpleGameInitializer> m_gameInitializer;
  engine::Ref<engine::Animator> m_scrimAnimator;
  std::string m_scrimOnParameter = "on";
  std::shared_ptr<engine::Template> m_winEffectPrefab;
  float m_bonusFireworksDuration = 2;
  engine::Ref<AnimatorOneShotAnimation> levelCompleteEffect;

  engine::Ref<engine::GameObject> m_existingEffect;
  engine::RoutineHandle fireworks_;
  bool isBossLevel_ = false;
};
ENGINE_COMPONENT(WinCelebrationBackground);

}  // namespace game
