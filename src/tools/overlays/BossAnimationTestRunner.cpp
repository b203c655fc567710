/*
 * Loads a boss through the BossAnimationLoader on the same object, plays his intro and then starts
 * a routine that picks a random move again and again. If the loader or the animation is missing,
 * it logs an error with the frame number instead.
 */
#include "engine/data/Random.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Time.h"
#include "foundation/logging/LogIt.h"
#include "rules/bosses/BossAnimationController.h"
#include "rules/bosses/BossAnimationLoader.h"

namespace game {
namespace {

// Shows the first boss, in another of his moves every two seconds.
class BossAnimationTestRunner : public engine::Component {
 protected:
  void OnStart() override {
    auto* bossLoader = Object().Get<BossAnimationLoader>();
    if (!bossLoader) return Complain(" The BossAnimationLoader cannot be found.");
    // Loading may end after this component is gone, so the callback holds a Ref and does nothing
    // once that is empty.
    const auto onLoaded = [self = engine::Ref(this)](BossAnimationController* animation) {
      if (self) self->HandleAnimLoaded(animation);
    };
    bossLoader->LoadBossAnimation(onLoaded, Boss::Morvath);
  }

  void HandleAnimLoaded(BossAnimationController* animation) {
    bossAnim = animation;
    if (!bossAnim) return Complain(kNoAnimation);
    // He is hidden until his intro.
    bossAnim->Intro();
    StartRoutine(PlayForEver());
  }

  engine::Routine PlayForEver() {
    for (;;) {
      // The wait comes first, which gives the intro two seconds before another move cuts in.
      co_await engine::Seconds(2);
      PlayRandomBossAnimation();
    }
  }

  void PlayRandomBossAnimation() {
    using Boss = BossAnimationController;
    // The alias hides the enum Boss inside this method. All moves must take no arguments and
    // return nothing to fit the table.
    constexpr void (Boss::* kMoves[])() = {&Boss::Cast,  &Boss::Die,       &Boss::GetHit,
                                           &Boss::Intro, &Boss::LowHealth, &Boss::RaiseBubbles};
    if (!bossAnim) return Complain(kNoAnimation);
    (bossAnim.Get()->*kMoves[engine::Random::Shared().Int(0, std::size(kMoves))])();
  }

  void Complain(const char* what) const { LogIt::Error(this, std::to_string(engine::Time::Frame()) + what); }

  static constexpr const char* kNoAnimation = " HandleAnimLoaded got a null animation.";

  engine::Ref<BossAnimationController> bossAnim;
};
ENGINE_COMPONENT(BossAnimationTestRunner);

}  // namespace
}  // namespace game
