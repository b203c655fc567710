/*
 * Takes bubbles through their lives on a board: popping, falling, pooling, loading and the effect
 * shown over a pop. Time passes only while frames are run, so the tests schedule something, run
 * frames and then compare what the event handlers heard. Whether the pool has reused an object is
 * seen by comparing addresses. The effect tests pop each bubble through one helper, which resets
 * the count of arrivals first.
 */
#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/board/BoardTest.h"
#include "BubbleShooterFramework/bubbles/BubbleDatabase.h"
#include "BubbleShooterFramework/effects/IPopEffectPoolable.h"
#include "BubbleShooterFramework/effects/ParticleEffectPoolable.h"
#include "BubbleShooterFramework/loading/SaveData.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/physics/Collider.h"
#include "rules/supers/SuperManager.h"
#include "support/TestResources.h"

namespace shooter {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr float kFrame = 1.0f / 60;

// Runs the world until the condition holds and returns the number of frames that took. The
// condition is asked before each frame, so 0 means that it held from the start. After the given
// limit it gives up, so a condition that stays false ends in a failed comparison instead of a
// hang; 600 frames are ten seconds.
int FramesUntil(const std::function<bool()>& holds, int most = 600) {
  int frames = 0;
  for (; !holds() && frames < most; ++frames) engine::World::Instance().Frame(kFrame);
  return frames;
}

class BubbleTest : public BoardTest {};

TEST_F(BubbleTest, AKindWhoseTemplateIsNotOneBubbleIsReported) {
  game::TestResources resources;
  resources.Write("Bubbles/GlassBubble.template.json", R"({"BaseBubble": {}})");
  resources.Write("Bubbles/StoneBubble.template.json", "{}");
  // The two entries count as two bubbles in one template, hence the 2 in the report.
  resources.Write("Bubbles/WoodBubble.template.json", R"({"BaseBubble": {}, "BaseBubble#2": {}})");
  // The constructor examines the templates, so the files must be written before it. The object
  // itself isn't needed.
  BubbleDatabase();
  const std::vector<std::string> errors = TakeErrors();
  EXPECT_THAT(errors, testing::Not(testing::Contains(HasSubstr("GlassBubble"))));
  EXPECT_THAT(errors, testing::Contains(HasSubstr("Bubbles/StoneBubble holds 0")));
  EXPECT_THAT(errors, testing::Contains(HasSubstr("Bubbles/WoodBubble holds 2")));
}

TEST_F(BubbleTest, PopsAtTheEarliestTimeAskedFor) {
  // Runs both orders: a later call can bring the pop forward from 1.0 to 0.2 seconds, but can't
  // put it off from 0.2 to 1.0.
  for (auto [first, second] : {std::pair{1.0f, 0.2f}, {0.2f, 1.0f}}) {
    BaseBubble& bubble = Put(0, 0);
    std::vector<std::string> heard;
    bubble.PopScheduledEvent.Add([&](IBubble*, float delay) { heard.push_back(std::to_string(delay)); });
    bubble.ActivateEvent.Add([&](IBubble*) { heard.push_back("activated"); });
    bubble.SchedulePop(first, false);
    bubble.SchedulePop(second, true);
    EXPECT_NEAR(FramesUntil([&] { return bubble.IsPopped(); }) * kFrame, 0.2f, 2 * kFrame);
    // PopScheduledEvent is raised by the first call alone, with the delay given there, even where
    // the second call changes the time.
    EXPECT_THAT(heard, ElementsAre(std::to_string(first), "activated"));
    EXPECT_FALSE(bubble.IsScheduledToPop());
    // A bubble that has popped can't be scheduled again.
    bubble.SchedulePop(0, true);
    EXPECT_FALSE(bubble.IsScheduledToPop());
    board->Clear();
  }
}

TEST_F(BubbleTest, PopsOrFallsOnceAndSaysWhenItIsOver) {
  // Equal bounds leave nothing to chance: the fall lasts 1.5 seconds.
  BaseBubble& bubble = Put(0, 0, Make(R"("BaseBubble":{"minDropDuration":1.5,"maxDropDuration":1.5})"));
  std::vector<std::string> heard;
  bubble.PopEvent.Add([&](IBubble*) { heard.push_back("pop"); });
  bubble.PopEndEvent.Add([&](IBubble*) { heard.push_back("pop end"); });
  bubble.DropEndEvent.Add([&](IBubble*) { heard.push_back("drop end"); });
  const float height = bubble.GetTransform().Position().y;
  bubble.SchedulePop(0.1f, false);
  bubble.Drop();
  // Neither this pop nor the one scheduled for 0.1 seconds may be heard once the bubble falls. The
  // first thing heard is the end of the fall at 1.5 seconds.
  bubble.Pop();
  EXPECT_NEAR(FramesUntil([&] { return !heard.empty(); }) * kFrame, 1.5f, 2 * kFrame);
  EXPECT_LT(bubble.GetTransform().Position().y, height - 8);
  EXPECT_THAT(heard, ElementsAre("drop end"));
  // This pops even a bubble that has fallen. The plain Pop after it adds nothing, so each of the
  // two events is heard once.
  bubble.PopIgnoreDrop();
  bubble.Pop();
  EXPECT_THAT(heard, ElementsAre("drop end", "pop", "pop end"));
}

TEST_F(BubbleTest, ReportsTheEndOfAFallThatIsCutShort) {
  BaseBubble& bubble = Put(0, 0);
  int ends = 0;
  // The handler stores the bubble in the pool while the bubble is still reporting its end, so
  // pooling must work from inside this event.
  bubble.DropEndEvent.Add([&](IBubble* fallen) {
    ++ends;
    PoolManager::PoolObject(&fallen->GetGameObject());
  });
  bubble.Drop();
  Frames(3);
  // Switching the object off in mid-fall ends the fall at once, without another frame.
  bubble.Object().SetActive(false);
  EXPECT_EQ(ends, 1);
  // The first call gets the stored bubble back and the second must get another one. Had the bubble
  // been stored twice, both calls would return it.
  EXPECT_EQ(&Make(plain), &bubble);
  EXPECT_NE(&Make(plain), &bubble) << "stored twice";
  Frames(3);
  EXPECT_EQ(bubble.GetTransform().LocalPosition().y, 0) << "falls on in its next life";

  BaseBubble& last = Put(0, 0);
  last.DropEndEvent.Add([&](IBubble* fallen) {
    ++ends;
    PoolManager::PoolObject(&fallen->GetGameObject());
  });
  last.Drop();
  // The scene changes while the bubble falls. By the end of the next frame this too must have been
  // reported as the end of the fall.
  engine::World::Instance().OpenScene(*TemplateOf(R"({"name":""})"), "next");
  Frames(1);
  EXPECT_EQ(ends, 2);
}

// Changes the state of a bubble in many ways, stores it and takes it out again. What the first
// life left behind must be gone: lock, volume, pop condition, schedule, position and the handler
// of PopEvent.
TEST_F(BubbleTest, BeginsEveryLifeAnew) {
  BaseBubble& bubble = Put(2, 1);
  const int id = bubble.Id();
  int pops = 0, activations = 0;
  bubble.PopEvent.Add([&](IBubble*) { ++pops; });
  bubble.ActivateEvent.Add([&](IBubble*) { ++activations; });
  bubble.AddLock();
  EXPECT_FALSE(bubble.IsPoppable());
  bubble.popSfxVolume = 0.1f;
  bubble.SetWasPoppedBy(PopCondition::Match);
  bubble.SchedulePop(5, true);
  board->Clear();
  PoolManager::PoolObject(&bubble.Object());

  ASSERT_EQ(&Make(plain), &bubble);
  // Ids belong to lives, not to objects: the same object comes back with the next number.
  EXPECT_EQ(bubble.Id(), id + 1);
  EXPECT_TRUE(bubble.IsPoppable());
  EXPECT_FALSE(bubble.IsLeaving());
  EXPECT_EQ(bubble.popSfxVolume, 1);
  EXPECT_EQ(bubble.WasPoppedBy(), PopCondition::Unknown);
  // Column -1, row -1 is the position of a bubble that hasn't been put on the board.
  EXPECT_EQ(bubble.Position(), VectorHex::FromColumnRowCoordinates(-1, -1));
  bubble.Activate();
  bubble.Pop();
  EXPECT_EQ(pops, 0);
  EXPECT_EQ(activations, 1);
  bubble.RemoveLock();
  EXPECT_TRUE(bubble.IsPoppable());
  // The lock of the former life is gone, so removing one brings the count to -1. That is reported,
  // yet the bubble stays poppable.
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("m_lock = -1. That doesn't seem right.")));
}

TEST_F(BubbleTest, SavesWhatItsKindKeeps) {
  BaseBubble& bubble = Make();
  bubble.Load({{"col", 3}, {"row", 5}, {"colorMask", 4}, {"from another kind", "?"}});
  // This kind keeps its place alone; the colour and the unknown key are dropped without harm to
  // the rest.
  EXPECT_EQ(bubble.GetSaveData(), (SaveData{{"col", 3}, {"row", 5}}));

  const SaveData random = {{"col", 1},
                           {"row", 0},
                           {"colorMask", 8},
                           {"isRandomizable", true},
                           {"randomType", 3},
                           {"isRandomComplement", false},
                           {"randomComplementMethod", 2}};
  BaseBubble& colored = Make(plain);
  colored.Load(random);
  // A coloured bubble gives back all seven values, with the mask 8 read as blue.
  EXPECT_EQ(colored.GetSaveData(), random);
  EXPECT_EQ(colored.GetBubbleColorMask(), BubbleColorMask::blue);
}

// --- the effect ---

// Reports the arrival of its particles when it is told to.
class Flight : public ParticleEffectPoolable, public IPopEffectPoolable {
 public:
  // Kept so that a test can compare it with the orb of the meter.
  engine::Ref<engine::GameObject> target;
  void InitTarget(engine::GameObject* to) override { target = to; }
};
ENGINE_COMPONENT(Flight);

class PopEffectTest : public BoardTest {
 protected:
  // The particles don't start on creation, so an effect that plays has been started by the pop.
  static constexpr const char* kParticles =
      R"("ParticleSystem":{"playOnCreate":false,"duration":0.1,"bursts":[[0,1]],"lifetime":0.2})";

  // Pops a bubble with this effect over it; answers the effect while it plays.
  engine::GameObject* Pop(BaseBubble& bubble, const BaseBubble::Prefab& effect) {
    // Leaves a single handler on the bubble, as the same bubble can come here again in a later
    // life and would otherwise count an arrival twice.
    arrivals = 0;
    bubble.OverridePopEffectPrefab = effect;
    bubble.ParticlesReachedMeterEvent.Clear();
    bubble.ParticlesReachedMeterEvent.Add([this](IBubble*) { ++arrivals; });
    // The board is emptied before the pop, so that the last child afterwards is the effect. No
    // children means that none was shown.
    board->Clear();
    bubble.Pop();
    const auto& shown = board->Object().Children();
    return shown.empty() ? nullptr : shown.back();
  }
  // The meter takes red, and its orb is in sight.
  void MakeMeter() {
    auto& supers = engine::NewObject<game::SuperManager>("Supers");
    auto& launcher = engine::NewObject<BubbleLauncher>("Launcher");
    supers.Init(nullptr, &launcher);
    supers.supersAreEnabled = true;
    supers.superColor = BubbleColorMask::red;
    launcher.BubbleThrownEvent(&Put(9, 9));
    // The meter and the fixture hold the same object, which lets a test check where a flight is
    // aimed.
    supers.meterOrb = orb = &engine::Instantiate(TemplateOf(R"({"name":"Orb"})"));
  }

  engine::GameObject* orb = nullptr;
  int arrivals = 0;
};

TEST_F(PopEffectTest, TakesTheBubblesPlaceAndGoesBackToThePool) {
  auto effect =
      TemplateOf("{\"name\":\"Effect\",\"ParticleEffectPoolable\":{}," + std::string(kParticles) + "}");
  BaseBubble& bubble = Put(2, 1);
  bool isOver = false;
  bubble.PopEndEvent.Add([&](IBubble*) { isOver = true; });
  engine::GameObject* shown = Pop(bubble, effect);
  ASSERT_NE(shown, nullptr);
  EXPECT_EQ(engine::Vec2(shown->transform.Position()), board->GetWorldPosition(bubble.Position()));
  // The popped bubble can't be hit while its effect plays.
  EXPECT_FALSE(bubble.Collider2d()->IsEnabled());
  // The end of the pop waits for the effect; without that it would come after 0 frames.
  EXPECT_GT(FramesUntil([&] { return isOver; }), 5);
  // The pool hands out the very object that was shown, so the effect had gone back by itself.
  EXPECT_EQ(PoolManager::GetInstance(effect), shown);

  // Nobody sees what happens above the screen.
  board->Object().transform.SetPosition({0, 30});
  BaseBubble& hidden = Put(0, 0);
  EXPECT_EQ(Pop(hidden, effect), nullptr);
  // No effect was made, and then the collider is left on.
  EXPECT_TRUE(hidden.Collider2d()->IsEnabled());
}

TEST_F(PopEffectTest, FliesToTheSuperMeter) {
  auto plainEffect =
      TemplateOf("{\"name\":\"Plain\",\"ParticleEffectPoolable\":{}," + std::string(kParticles) + "}");
  auto flying = TemplateOf("{\"name\":\"Flying\",\"Flight\":{}," + std::string(kParticles) + "}");
  MakeMeter();
  // The meter takes this colour, but the effect has nothing to send there, so the arrival is
  // reported during the pop itself.
  Pop(Put(0, 0, BubbleColorMask::red), plainEffect);
  EXPECT_EQ(arrivals, 1) << "without particles that fly";
  // Blue isn't the colour of the meter, so nothing arrives.
  Pop(Put(0, 0, BubbleColorMask::blue), plainEffect);
  EXPECT_EQ(arrivals, 0);

  BaseBubble& bubble = Put(0, 0, BubbleColorMask::red);
  auto* flight = Pop(bubble, flying)->Get<Flight>();
  EXPECT_EQ(flight->target, orb);
  // A flying effect puts the arrival off until it reports that it has reached its target.
  EXPECT_EQ(arrivals, 0);
  flight->EffectReachedTarget();
  EXPECT_EQ(arrivals, 1);

  // In its next life it follows the effect of that life, and the first one no longer speaks for it.
  PoolManager::PoolObject(&bubble.Object());
  ASSERT_EQ(&Put(0, 0, BubbleColorMask::red), &bubble);
  // Takes a flying effect out of the pool, so that the next pop has to use a different one.
  auto* held = PoolManager::GetInstance(flying)->Get<Flight>();
  auto* next = Pop(bubble, flying)->Get<Flight>();
  ASSERT_NE(next, held);
  next->EffectReachedTarget();
  EXPECT_EQ(arrivals, 1);
  // Even an effect that can fly reports no arrival for a colour the meter doesn't take.
  Pop(Put(1, 0, BubbleColorMask::blue), flying);
  EXPECT_EQ(arrivals, 0);
}

}  // namespace
}  // namespace shooter
