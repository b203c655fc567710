/*
 * Draws skeletons and particle effects into an off-screen picture of 100 x 100 pixels and looks at
 * the colour of single points. The fixture supplies a camera and an atlas with a red and a green
 * square, so a colour tells which picture was drawn and a position tells where. Frames advance the
 * world, whereas drawing happens separately when a test asks for it. Other tests count particles
 * and arrivals instead of looking at pixels.
 */
#include "engine/animation/ParticleSystem.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/animation/Tween.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Screen.h"
#include "engine/render/Atlas.h"
#include "engine/render/Camera.h"
#include "engine/render/Painter.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

const Rgba kRed(255, 0, 0), kGreen(0, 255, 0), kBlack(0, 0, 0);

// A camera that sees 10 x 10 units on 100 x 100 pixels, and two plain pictures of one unit's size.
class EffectsTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    Screen::Resize({100, 100});
    NewObject<Camera>("Camera").Object().SetTag("MainCamera");
    // One texture holds both pictures: red is left in the first 100 columns and green is written
    // over the rest. The rectangles in the atlas below have to match this.
    auto texture = std::make_shared<Texture>(Image(200, 100, kRed));
    texture->Write(100, 0, Image(100, 100, kGreen));
    SpriteLibrary::Instance().Add("test",
                                  std::make_shared<Atlas>(R"({"pages": [""], "density": 1, "sprites": {
      "Test/red": {"page": 0, "rect": [0, 0, 100, 100], "offset": [0, 0], "size": [100, 100], "pivot": [0.5, 0.5],
                   "border": [0, 0, 0, 0], "pixelsPerUnit": 100},
      "Test/green": {"page": 0, "rect": [100, 0, 100, 100], "offset": [0, 0], "size": [100, 100], "pivot": [0.5, 0.5],
                     "border": [0, 0, 0, 0], "pixelsPerUnit": 100}}})",
                                                          texture));
  }
  void TearDown() override {
    // The library is shared by the whole process, so the test atlas would otherwise stay in it for
    // the tests that follow.
    SpriteLibrary::Instance().Remove("test");
    WorldTest::TearDown();
  }
  // Draws the current state without advancing time, then reads one pixel. Screen y counts from the
  // bottom and picture rows from the top: with the camera at the origin, {-2, 2} is x 30, y 70 and
  // thus row 29.
  Rgba At(Vec2 world) {
    painter->BeginFrame();
    Camera::DrawAll(*painter);
    Canvas::DrawAll(*painter);
    painter->EndFrame();
    Vec2 pixel = Camera::Main()->WorldToScreen(world);
    return painter->Read().At(static_cast<int>(pixel.x), 99 - static_cast<int>(pixel.y));
  }
  // A quarter of a second is exact in binary, so four frames add up to precisely one second.
  static void Quarters(int count) { Frames(count, 0.25f); }

  std::unique_ptr<Painter> painter = Painter::OffScreen(100, 100);
};

// A red square sits on the head, 200 above the foot, which is 2 units in the world. The nod
// carries it 400, or 4 units, to the right in one second. The skin "lost" names a picture the
// atlas doesn't have, and a mix of 0 keeps blending out of the results.
std::shared_ptr<SkeletonData> Figure() {
  auto data = std::make_shared<SkeletonData>();
  FieldReader reader(FieldReader::Source::Authored);
  data->Read(Json::Parse(R"({"art": "Test", "mix": 0,
    "bones": {"foot": {}, "head": {"parent": "foot", "at": [0, 200]}},
    "slots": {"head": {"piece": "red"}},
    "skins": {"spring": {"red": "green"}, "lost": {"red": "blue"}},
    "animations": {"nod": {"bones": {"head": {"move": [[0, 0, 0, "Linear"], [1, 400, 0]]}}}}})"),
             reader);
  EXPECT_THAT(reader.Problems(), testing::IsEmpty());
  return data;
}

TEST_F(EffectsTest, ASkeletonIsDrawnInItsPoseSkinAndColour) {
  auto& figure = NewObject<SkeletonRenderer>("figure");
  EXPECT_FALSE(figure.Play("nod")) << "without data nothing happens";
  figure.SetData(Figure());
  figure.GetTransform().SetPosition({-2, 0});
  EXPECT_EQ(At({-2, 2}), kRed);
  EXPECT_EQ(At({-2, 0}), kBlack);
  EXPECT_TRUE(figure.SetSkin("spring"));
  EXPECT_FALSE(figure.SetSkin("autumn"));
  EXPECT_EQ(At({-2, 2}), kGreen);

  std::vector<std::string> ended;
  figure.Player()->Completed.Add([&](const std::string& name) { ended.push_back(name); });
  figure.Play("nod");
  // One second is the whole nod, so the head goes from x = -2 to x = 2 and the end is told once.
  Quarters(4);
  EXPECT_EQ(At({2, 2}), kGreen);
  EXPECT_THAT(ended, ElementsAre("nod"));
  AlphaTo(figure, 0, 0.25f);
  Quarters(1);
  EXPECT_EQ(At({2, 2}), kBlack);

  EXPECT_TRUE(figure.SetSkin("lost"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("there is no picture \"Test/blue\"")));
}

TEST_F(EffectsTest, ACallBackMayTakeTheSkeletonAway) {
  auto& figure = NewObject<SkeletonRenderer>("figure");
  figure.SetData(Figure());
  figure.Play("nod");
  // The handler takes away the data, and with it the player that is just reporting. The fifth
  // quarter runs a frame after that has happened.
  figure.Player()->Completed.Add([&](const std::string&) { figure.SetData(nullptr); });
  Quarters(5);
  EXPECT_EQ(figure.Player(), nullptr);
  EXPECT_EQ(At({0, 2}), kBlack);
}

TEST_F(EffectsTest, ASkeletonStandsOnACanvas) {
  auto& canvas = NewObject<Canvas>("Canvas");
  GameObject& object = NewObject("figure", &canvas.Object());
  object.transform.SetLocalScale(100);
  object.Add<SkeletonRenderer>().SetData(Figure());
  // No frame runs in this test, so the layout is brought up to date by hand. The camera isn't
  // drawn either; red can come from the canvas alone.
  Canvas::UpdateLayouts();
  painter->BeginFrame();
  Canvas::DrawAll(*painter);
  painter->EndFrame();
  EXPECT_GT(std::ranges::count(painter->Read().pixels, kRed), 0);
}

TEST_F(EffectsTest, ParticlesFollowTheirObjectOrStayInTheWorld) {
  for (bool world : {false, true}) {
    auto& system = NewObject<ParticleSystem>("effect");
    system.settings.bursts = {{0, {1, 1}}};
    system.settings.speed = {0, 0};
    system.settings.size = {1, 1};
    system.settings.worldSpace = world;
    system.sprite = Load<Sprite>("Test/red");
    system.GetTransform().SetPosition({-3, 0});
    Quarters(1);
    EXPECT_EQ(At({-3, 0}), kRed);
    // No frame passes after the move, so the picture shows whether particles are placed by where
    // the object is now or by where they were born.
    system.GetTransform().SetPosition({3, 0});
    EXPECT_EQ(At({-3, 0}), world ? kRed : kBlack);
    EXPECT_EQ(At({3, 0}), world ? kBlack : kRed);
    // Otherwise the square of the first round would still be seen at {3, 0} in the second.
    DestroyNow(&system.Object());
  }
}

TEST_F(EffectsTest, ParticlesPlayWithTheirChildrenAndReachTheirTarget) {
  auto& burst = NewObject<ParticleSystem>("burst");
  auto& smoke = NewObject("smoke", &burst.Object()).Add<ParticleSystem>();
  for (ParticleSystem* system : {&burst, &smoke}) {
    // Stopped before the settings change, so that Play below starts both from the beginning with
    // the new bursts.
    system->Stop();
    system->settings.bursts = {{0, {3, 3}}};
  }
  // After one quarter the smoke is still waiting; after three, at 0.75 seconds, its burst is out.
  smoke.settings.delay = 0.5f;
  burst.Play();
  GameObject& orb = NewObject("orb");
  orb.transform.SetPosition({2, 2});
  burst.SetTarget(&orb);
  int arrived = 0;
  burst.ParticleArrived.Add([&] { ++arrived; });
  Quarters(1);
  EXPECT_EQ(burst.Particles().size(), 3u);
  EXPECT_EQ(smoke.Particles().size(), 0u);
  Quarters(2);
  EXPECT_EQ(smoke.Particles().size(), 3u);
  Quarters(2);
  EXPECT_EQ(arrived, 3);
  EXPECT_FALSE(burst.IsPlaying());
  EXPECT_TRUE(smoke.IsPlaying());

  burst.Object().SetActive(false);
  EXPECT_FALSE(smoke.IsPlaying()) << "nobody waits for an effect that is switched off";
  burst.Play();
  EXPECT_FALSE(burst.IsPlaying());
  // Switching the object on again starts what plays on creation. This holds back the parent, while
  // the child still starts by itself.
  burst.playOnCreate = false;
  burst.Object().SetActive(true);
  EXPECT_FALSE(burst.IsPlaying());
  EXPECT_TRUE(smoke.IsPlaying());
  // Simulate and Clear take the child along: 0.75 seconds is past the smoke's delay of 0.5.
  burst.Simulate(0.75f);
  EXPECT_EQ(burst.Particles().size(), 3u);
  EXPECT_EQ(smoke.Particles().size(), 3u);
  burst.Clear();
  EXPECT_EQ(smoke.Particles().size(), 0u);
}

}  // namespace
}  // namespace engine
