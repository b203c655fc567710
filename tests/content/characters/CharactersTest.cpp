/*
 * Plays character animations in a simulated world and checks which clip runs, which callbacks
 * arrive and which animator parameters are set. Make creates a character and leaves its skeleton
 * renderer in figure_, from which Playing reads the current clip, so Make has to come first. Time
 * moves only as the tests advance frames.
 */
#include <set>

#include "content/characters/BaseNpcAnimationController.h"
#include "content/characters/CollectNpcAnimController.h"
#include "content/characters/VuvavedSpineBuilder.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonRenderer.h"
#include "support/TestResources.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class CharactersTest : public WorldTest {
 protected:
  BaseNpcAnimationController& Make(const std::string& name) {
    auto& object = engine::Instantiate(engine::Load<engine::Template>("SuperWumples/" + name));
    figure_ = object.GetInChildren<engine::SkeletonRenderer>();
    Frames(1);
    return *object.Get<BaseNpcAnimationController>();
  }
  std::string Playing() const { return std::string(figure_->Player()->Playing(0)); }
  // Advances in steps of a tenth of a second: Wait(3) runs 30 frames.
  static void Wait(int seconds) { Frames(seconds * 10, 0.1f); }

  engine::Ref<engine::SkeletonRenderer> figure_;
};

TEST_F(CharactersTest, EachHasItsClipsAndIdlesAgainAfterItsSuper) {
  for (const char* name : {"Zinnet", "Brunko", "Quillo", "Tumbo"}) {
    SCOPED_TRACE(name);
    BaseNpcAnimationController& character = Make(name);
    character.Super();
    EXPECT_EQ(Playing(), "Super");
    // Three seconds are enough for the super to end. Either resting clip may follow, so both are
    // accepted.
    Wait(3);
    EXPECT_THAT(Playing(), testing::AnyOf("idle", "wave"));
    character.Win();
    EXPECT_EQ(Playing(), "Win");
    character.Lose(nullptr);
    EXPECT_EQ(Playing(), "Lose");
  }
}

TEST_F(CharactersTest, OnlyTheLastClipAskedForCallsBackAndOnlyOnce) {
  BaseNpcAnimationController& character = Make("Zinnet");
  std::vector<std::string> ended;
  auto play = [&](const char* clip) {
    character.PlaySuperWumpleAnim(clip, [&ended, clip] { ended.emplace_back(clip); });
  };
  play("Win");
  // Replaces "Win" before it ends, so the callback of "Win" is dropped for good.
  play("Super");
  EXPECT_THAT(ended, testing::IsEmpty());
  Wait(3);
  // Looping the same clip must not call the finished callback again.
  character.LoopSuperWumpleAnim("Super");
  Wait(3);
  // A clip that does not exist logs an error and calls back at once, without a frame passing, so a
  // caller waiting for the end is not left hanging.
  play("Unknown");
  EXPECT_THAT(ended, ElementsAre("Super", "Unknown"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("cannot find clip Unknown")));
}

TEST_F(CharactersTest, AVillagerBuiltAtRunTimeWalksAndFacesItsWay) {
  // Needed only for its skeleton data, which serves both ids below.
  Make("Tumbo");
  auto& builder = engine::NewObject<VuvavedSpineBuilder>("Builder");
  const std::string ids[] = {"one", "other"};
  builder.CreateSkeletonDataForMultipleNpcs(ids, figure_->Data());
  auto& skeleton = VuvavedSpineBuilder::CreateInstance(builder.GetSkeletonData("other"));
  auto& villager = engine::NewObject<CollectNpcAnimController>("Villager");
  villager.SetSkeletonAnimator(skeleton, engine::Load<engine::AnimatorController>("Characters/Villager"));
  villager.SetIsWalking(true);
  Wait(1);
  EXPECT_EQ(skeleton.Player()->Playing(0), "walk");

  // Pairs a direction with the expected parameter. No movement at all, the last case, gives 1.
  const std::pair<engine::Vec2, int> facings[] = {{{-1, 1}, 2}, {{0, 1}, 3}, {{-1, 0}, 4}, {{0, 0}, 1}};
  for (const auto& [direction, facing] : facings) {
    villager.SetDirection(direction);
    EXPECT_EQ(skeleton.Object().Get<engine::Animator>()->GetInt("Direction"), facing);
  }
}

TEST_F(CharactersTest, ATrappedOneIdlesInEveryWayThatHasWeight) {
  TestResources resources;
  resources.Write("Trapped.animator.json", R"({"ints": {"WhichIdle": 0}, "states": {"Empty": {}}})");
  auto& object = engine::Instantiate(TemplateOf(R"({
    "Animator": {"controller": "Trapped"},
    "TrappedWumpleAnimationController": {"m_trappedWumpleAnimator": ".", "idleWeights": [1, 0, 1]}})"));
  std::set<int> seen;
  // Way 1 has weight 0 and must not turn up, while 60 draws leave ample room for both 0 and 2 to
  // appear.
  for (int i = 0; i < 60; ++i) {
    Frames(1, 0.1f);
    seen.insert(object.Get<engine::Animator>()->GetInt("WhichIdle"));
  }
  EXPECT_THAT(seen, ElementsAre(0, 2));
}

}  // namespace
}  // namespace game
