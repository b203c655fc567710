/*
 * Checks that effects from the pool finish by themselves and report it. Frames are run to just
 * before and just after the expected end. Both tests use an effect again after its first life,
 * since leftovers would show there.
 */
#include "BubbleShooterFramework/effects/ParticleEffectPoolable.h"
#include "BubbleShooterFramework/effects/ScoreTextEffect.h"
#include "engine/render/TextMesh.h"
#include "foundation/pool/PoolManager.h"
#include "support/WorldTest.h"

namespace shooter {
namespace {

class PoolablesTest : public WorldTest {};

TEST_F(PoolablesTest, AnEffectGoesWhenItHasPlayed) {
  const std::string particles = R"("ParticleSystem":{"duration":0.1,"bursts":[[0,1]],"lifetime":0.2}})";
  auto pooled = TemplateOf(
      R"({"name":"a","ParticleEffectPoolable":{"autoDestroy":true,"poolOnDestroy":true},)" + particles);
  auto passing = TemplateOf(R"({"name":"b","ParticleEffectPoolable":{"autoDestroy":true},)" + particles);
  // The second round gets the stored effect again, which must play and leave as it did the first
  // time.
  for (int life = 0; life < 2; ++life) {
    engine::Ref<engine::GameObject> first = PoolManager::GetInstance(pooled);
    engine::Ref<engine::GameObject> second = PoolManager::GetInstance(passing);
    Frames(9);
    EXPECT_TRUE(first->IsActive());
    Frames(9);
    ASSERT_TRUE(first);
    // With poolOnDestroy the object lives on, switched off; without it the object is destroyed and
    // the reference turns empty.
    EXPECT_FALSE(first->IsActive());
    EXPECT_FALSE(second);
  }
}

TEST_F(PoolablesTest, AScoreTellsWhenItHasRisen) {
  auto score = engine::Load<engine::Template>("Bubbles/Effects/ScoreText");
  int ends = 0;
  auto play = [&] {
    auto* effect = PoolManager::GetInstance(score)->Get<ScoreTextEffect>();
    effect->AnimationEndEvent.Add([&](IScoreTextEffect*) { ++ends; });
    effect->SetScore(250);
    effect->Play();
    Frames(3);
    return effect;
  };
  auto* effect = play();
  EXPECT_EQ(effect->Object().GetInChildren<engine::TextMesh>()->text, "250");
  EXPECT_EQ(ends, 0);
  Frames(60);
  EXPECT_EQ(ends, 1);
  // Stored while still rising, the effect must not report an end later, so the count stays at 1.
  PoolManager::PoolObject(play());
  Frames(60);
  EXPECT_EQ(ends, 1);
}

}  // namespace
}  // namespace shooter
