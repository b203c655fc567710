#include "rules/AimingTest.h"
#include <fstream> // PROBEINC
#include "engine/render/SpriteRenderer.h" // PROBEINC
#include "engine/resources/Template.h" // PROBEINC
#include "engine/machine/Files.h" // PROBEINC

namespace game {
namespace {

using shooter::BubbleType;
using testing::IsEmpty;

class PreviewsTest : public AimingTest {
 protected:
  // No two neighbours have one colour, so a rainbow takes no more than it touches.
  static std::string Checkered(int rows) {
    std::string text = "shots: 40\nqueue: r r r\nboard:\n";
    for (int row = 0; row < rows; ++row) {
      text += row % 2 ? " " : "";
      for (int col = 0; col < 11 - row % 2; ++col) text += {"rgb"[(col + 2 * (row % 2)) % 3], ' '};
      text += '\n';
    }
    return text;
  }
  void Load(BubbleType type) {
    if (type == BubbleType::NormalColored) return;
    if (type == BubbleType::ColorClearBooster) {
      shooter_->ActivateBoosterBubble(BoosterType::ColorClear);
    } else {
      shooter_->GetBubbleQueue()->InsertBubbleInQueue(type);
      shooter_->GetBubbleQueue()->Reposition();
    }
    driver_.Wait(0.5);
  }
};

// PROBE
TEST_F(PreviewsTest, Pictures) {
  using enum BubbleType;
  const char* places[] = {"", "Backgrounds/MorvathsCastle", "Backgrounds/ProwlixsLair"};
  int i = 0;
  for (BubbleType type : {NormalColored, RainbowBubble, SuperBubble, BounceSuper, NorthSuper, VSplit, HorizontalZapBubble, ColorClearBooster, VerticalZapBubble}) {
    std::stringstream text;
    text << std::ifstream("Data/Levels/Gym/super_bomb.txt").rdbuf();
    Begin(text.str());
    Load(type);
    Aim(i % 2 ? Vec2{4, 4.5f} : Vec2{-4, 4.9f});
    driver_.Wait(0.5);
    engine::Files::Write("/tmp/r-aim/p" + std::to_string(i++) + ".png", driver_.Picture().EncodePng());
    driver_.Release();
    driver_.Frames(3);
  }
  i = 0;
  for (std::string place : {"", "Backgrounds/MorvathsCastle", "Backgrounds/ProwlixsLair", "Probe/gymLocation", "Probe/winterLocation", "Probe/Halloween", "Probe/WumpleberriesHills"}) {
    Begin(Checkered(5));
    auto* quad = driver_.Find("Place").Get<engine::SpriteRenderer>();
    if (place != "") { quad->sprite = engine::Load<engine::Sprite>(place); quad->SetEnabled(true); if (driver_.IsShown("Backdrop")) driver_.Find("Backdrop").SetActive(false); }
    using enum shooter::BubbleColorMask;
    shooter::BubbleColorMask c[] = {yellow, purple, blue, green, teal, yellow, green};
    shooter_->GetBubbleQueue()->ActiveBubble()->SetBubbleColorMask(c[i]);
    Aim({4, i % 2 ? 2.2f : 4.f});
    engine::Files::Write("/tmp/r-aim/b" + std::to_string(i++) + ".png", driver_.Picture().EncodePng());
    driver_.Release();
    driver_.Frames(3);
  }
}
TEST_F(PreviewsTest, Fuzz) {
  using enum BubbleType;
  std::string rows[] = {"G C F M D B R R E Q Q", "Q Q E R B D M F C G r"};
  for (BubbleType type : {NormalColored, ColorClearBooster, BounceSuper}) for (int n = 0; n < 22; ++n) {
    Begin(R"(shots: 40
queue: r r r
B = r + ButterflyBubble colorMask=red
D = r + DragonflyBubble colorMask=red
G = r + GhostBubble GhostVis
M = r + MagicMirrorBubble
F = r + SuperFillBubble fillAmount=3
C = r + CoverBubble
E = r + FogBubble
Q = FoamBubble
R = StoneBubble
board:
b b g g y y y g g b b
 b g r y y r y g g b
p p b b g g g b b p p
 r r r r r r r r r r
)" + rows[n / 11] + "\n");
    Load(type);
    const Vec2 from = shooter_->GetBubbleQueue()->GetPositionOfSpawnPoint(0);
    Aim((Vec2(shooter_->Board->GetWorldPosition(shooter::VectorHex::FromColumnRowCoordinates(n % 11, 4))) - from).Normalized() * 4);
    Cells marked = MarkedBubbles(), landing = Marked(type == ColorClearBooster ? "ImpactLanding" : "ImpactEmpty");
    std::string landed;
    shooter_->GetBubbleLauncher()->BubbleLandedEvent.Add([&](shooter::IBubble* b, shooter::IBubble*) { landed = b->Position().ToString(); });
    Cells popped = Shoot();
    if (type == NormalColored && !marked.empty()) popped.insert(landed);
    Cells more, less;
    for (auto& c : popped) if (!marked.count(c)) more.insert(c);
    for (auto& c : marked) if (!popped.count(c)) less.insert(c);
    std::cout << "FUZZ " << int(type) << " " << rows[n / 11][n % 11 * 2] << n << " marked " << marked.size() << " landing " << testing::PrintToString(landing) << landed << " unmarked pops " << more.size() << (more.size() < 4 ? testing::PrintToString(more) : "") << " stays " << less.size() << (less.size() < 4 ? testing::PrintToString(less) : "") << "\n";
  }
}
// END PROBE

class EachPreviewTest : public PreviewsTest, public testing::WithParamInterface<BubbleType> {};

TEST_P(EachPreviewTest, MarksWhatTheShotTakesAtBothWallsOnOddAndEvenRows) {
  for (int rows : {9, 10})
    for (int side : {-1, 1}) {
      SCOPED_TRACE(testing::Message() << rows << " rows, side " << side);
      // A row's last bubbles hang on the far side, for a zap that runs along it.
      std::string text = Checkered(rows) + (rows % 2 ? " . " : ". . ") + ". . . y p . . . .\n";
      Begin(text);
      Load(GetParam());
      // Off the wall, and into the cell beside it.
      const Vec2 from = shooter_->GetBubbleQueue()->GetPositionOfSpawnPoint(0);
      const float height = shooter_->Board->GetWorldPosition(shooter::VectorHex::FromColumnRowCoordinates(0, rows)).y;
      Aim(Vec2{static_cast<float>(side) * 5.3f, height - from.y}.Normalized() * 4);
      const Cells marked = MarkedBubbles();
      EXPECT_THAT(marked, testing::Not(IsEmpty()));
      EXPECT_EQ(Shoot(), marked);
      EXPECT_THAT(Marked("Impact"), IsEmpty());
    }
}

INSTANTIATE_TEST_SUITE_P(Shots, EachPreviewTest,
                         testing::Values(BubbleType::RainbowBubble, BubbleType::SuperBubble,
                                         BubbleType::BounceSuper, BubbleType::NorthSuper, BubbleType::VSplit,
                                         BubbleType::HorizontalZapBubble, BubbleType::ColorClearBooster,
                                         BubbleType::VerticalZapBubble));

TEST_F(PreviewsTest, FollowsTheAimAlongTheCeilingAndEndsAfterTheFirstBounce) {
  Begin("shots: 9\nqueue: r r\nboard:\nr . . . . . . . . . r\n");
  const auto landingOf = [&](Vec2 direction) {
    const Vec2 from = shooter_->GetBubbleQueue()->GetPositionOfSpawnPoint(0);
    driver_.Move(engine::Camera::Main()->WorldToScreen(from + direction));
    driver_.Frames(2);
    return Marked("Impact");
  };
  Aim({0, 4});
  const Cells left = landingOf({-0.5f, 4});
  EXPECT_EQ(left.size(), 1u);
  EXPECT_NE(landingOf({0.5f, 4}), left);
  EXPECT_THAT(landingOf({4, 2}), IsEmpty());
  EXPECT_EQ(landingOf({-0.5f, 4}), left);
}

}  // namespace
}  // namespace game
