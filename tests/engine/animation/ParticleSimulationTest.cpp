/*
 * Steps the particle simulation by itself, with neither a world nor drawing, and checks counts,
 * positions and arrivals after given times. Tests change the settings of the fixture, call Play or
 * Simulate, and let Run advance the time in frames. Playing, stopping and being at rest are told
 * apart: a stopped effect can still have particles in the air.
 */
#include <gmock/gmock.h>

#include "engine/animation/ParticleSimulation.h"

namespace engine {
namespace {

constexpr float kFrame = 1 / 60.0f;

class ParticleSimulationTest : public testing::Test {
 protected:
  // The number of steps is rounded, as a quotient just below a whole number would otherwise lose a
  // frame. The result is the sum of arrivals over all steps.
  int Run(float seconds, float step = kFrame, Vec2 emitter = {}) {
    int arrived = 0;
    for (int i = 0, steps = static_cast<int>(std::lround(seconds / step)); i < steps; ++i)
      arrived += simulation.Step(step, Affine::Of(emitter, 0, {1, 1}));
    return arrived;
  }
  std::size_t Live() const { return simulation.particles.size(); }

  // Has to stand before the simulation, which is built from it. Changes made later in a test still
  // take effect there.
  ParticleSettings settings;
  ParticleSimulation simulation{settings, 7};
};

TEST_F(ParticleSimulationTest, EmitsBurstsAndAStreamAfterItsDelay) {
  settings.delay = 0.5f;
  settings.lifetime = {10, 10};
  settings.bursts = {{0, {5, 5}}, {0.5f, {2, 4}}};
  settings.rate = 10;
  simulation.Play();
  Run(0.45f);
  EXPECT_EQ(Live(), 0u);
  // This is 0.25 seconds after the delay: 5 from the first burst and 2 from the stream, since 10 *
  // 0.25 = 2.5 makes two whole ones. The burst at 0.5 is yet to come.
  Run(0.3f);
  EXPECT_EQ(Live(), 5u + 2u);
  Run(5);
  EXPECT_THAT(Live(), testing::AllOf(testing::Ge(5u + 2u + 10u), testing::Le(5u + 4u + 10u)));
  EXPECT_TRUE(simulation.IsPlaying()) << "until the last one is gone";
  // The stream ends 1.5 seconds after Play, so with a life of 10 the last particle is gone by
  // 11.5; this run ends at 11.75.
  Run(6);
  EXPECT_FALSE(simulation.IsPlaying());
  EXPECT_TRUE(simulation.IsAtRest());
}

TEST_F(ParticleSimulationTest, LoopsUntilItIsStopped) {
  settings.loop = true;
  settings.duration = 0.5f;
  settings.lifetime = {0.2f, 0.2f};
  settings.bursts = {{0, {3, 3}}};
  simulation.Play();
  // The first three died at 0.2 seconds, so these are from the second round, which began at 0.5.
  Run(0.55f);
  EXPECT_EQ(Live(), 3u);
  simulation.Play();
  EXPECT_EQ(Live(), 3u) << "playing already";
  simulation.Stop();
  EXPECT_FALSE(simulation.IsPlaying());
  EXPECT_EQ(Live(), 3u);
  Run(0.3f);
  EXPECT_TRUE(simulation.IsAtRest());
  simulation.Play();
  Run(0.1f);
  EXPECT_EQ(Live(), 3u) << "starts anew";

  settings.loop = false;
  settings.most = 4;
  // Sets the effect back to its start and holds it there, so time passing in Run emits nothing.
  simulation.Simulate(0, true);
  Run(1);
  EXPECT_EQ(Live(), 0u) << "stands until Play";
  settings.bursts = {{0, {50, 50}}};
  simulation.Play();
  Run(0.1f);
  EXPECT_EQ(Live(), 4u);
}

TEST_F(ParticleSimulationTest, ParticlesFlyAndFade) {
  settings.bursts = {{0, {1, 1}}};
  settings.lifetime = {2, 2};
  settings.direction = {90, 90};
  settings.speed = {4, 4};
  settings.spin = {90, 90};
  settings.gravity = {0, -4};
  settings.size = {2, 2};
  settings.sizeOverLife = Curve({{0, 1, Curve::Course::Eased}, {1, 0}});
  settings.colorOverLife = Gradient({{0, {1, 0, 0}}}, {{0, 1}, {1, 0}});
  simulation.Play();
  // After one second of a life of two, y is 4 * 1 - 4 * 1² / 2 = 2, and size and alpha have come
  // down by half. Small steps keep the error of adding up gravity within the tolerance.
  Run(1, 0.01f);
  ASSERT_EQ(Live(), 1u);
  const Particle& particle = simulation.particles[0];
  EXPECT_NEAR(particle.position.y, 2, 0.05f);
  EXPECT_NEAR(particle.rotation, 90, 1e-2f);
  EXPECT_NEAR(particle.size, 1, 1e-3f);
  EXPECT_NEAR(particle.color.a, 0.5f, 1e-3f);
}

TEST_F(ParticleSimulationTest, StartsWithinItsArea) {
  settings.bursts = {{0, {100, 100}}};
  settings.areaSize = {4, 4};
  settings.speed = {0, 0};
  // An area 4 wide has a radius of 2, and the corner of the box lies at sqrt(8), about 2.83. The
  // farthest particle must also reach 90 percent of that, so a cluster in the middle fails.
  for (auto [area, least, most] : {std::tuple{ParticleArea::Point, 0.0f, 0.0f},
                                   {ParticleArea::Rim, 1.99f, 2.01f},
                                   {ParticleArea::Circle, 0.0f, 2.01f},
                                   {ParticleArea::Box, 0.0f, 2.84f}}) {
    settings.area = area;
    simulation.Clear();
    simulation.Simulate(0.01f, true);
    EXPECT_EQ(Live(), 100u);
    float farthest = 0;
    for (const Particle& particle : simulation.particles) {
      EXPECT_GE(particle.position.Length(), least);
      farthest = std::max(farthest, particle.position.Length());
    }
    EXPECT_LE(farthest, most) << EnumName(area);
    EXPECT_GE(farthest, most * 0.9f) << EnumName(area);
  }
}

TEST_F(ParticleSimulationTest, StayBehindInWorldSpaceOnly) {
  settings.bursts = {{0, {1, 1}}};
  settings.speed = {0, 0};
  for (bool world : {false, true}) {
    settings.worldSpace = world;
    simulation.Clear();
    // Play does nothing while the effect is running, so it is stopped for each round to emit a new
    // burst.
    simulation.Stop();
    simulation.Play();
    Run(0.1f, kFrame, {8, 0});
    Run(0.1f, kFrame, {9, 0});
    ASSERT_EQ(Live(), 1u);
    EXPECT_FLOAT_EQ(simulation.particles[0].position.x, world ? 8 : 0);
  }
}

TEST_F(ParticleSimulationTest, ATargetPullsThemAllInAtAnyFrameRate) {
  settings.bursts = {{0, {6, 6}}};
  settings.speed = {1, 3};
  simulation.target = Vec2{5, 5};
  simulation.Play();
  EXPECT_EQ(Run(0.7f), 0);
  // A copy, because the particles are removed as they arrive in the next run.
  Vec2 fine = simulation.particles[0].position;
  EXPECT_EQ(Run(0.4f), 6);
  EXPECT_EQ(Live(), 0u);

  // The same 7 as in the fixture makes the particles comparable: seven steps of 0.1 must end near
  // where 42 short frames did.
  ParticleSimulation coarse(settings, 7);
  coarse.target = simulation.target;
  coarse.Play();
  for (int i = 0; i < 7; ++i) coarse.Step(0.1f);
  EXPECT_LT(Distance(coarse.particles[0].position, fine), 0.1f);
  EXPECT_EQ(coarse.Step(20), 6) << "a long frame loses nobody";

  coarse.Play();
  EXPECT_EQ(coarse.Step(20), 6) << "not even those that were born in it";
}

}  // namespace
}  // namespace engine
