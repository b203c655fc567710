/*
 * Checks how special bubbles, pombles and boss fights are laid over a plain sketch. Block makes
 * the sketch, the placing functions write words into its places, and PlacesOf finds those words
 * again. Read turns the result into level text and parses it, so the words are also proved to be
 * ones that the game knows. The random seeds are fixed, which makes each run the same.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <stdexcept>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "engine/data/Random.h"
#include "tools/generator/dressing/Dressing.h"
#include "tools/levels/LevelText.h"

namespace game::generator {
namespace {

using shooter::BubbleType;
using Place = Sketch::Place;
using enum shooter::BubbleColorMask;

// Stripes of two rows, as wide as so many bubbles to each side of the middle.
Sketch Block(int rows, float halfWidth = 5) {
  // The zone is half the row number, so rows 0 and 1 share zone 0 and rows 2 and 3 share zone 1.
  Sketch sketch(rows);
  for (Place place : sketch.Places())
    if (std::abs(Sketch::X(place)) <= halfWidth) sketch[place] = {Role::plain, place.Row() / 2, ""};
  return sketch;
}

// Looks for part of the words, so "Wood" also finds "WoodBubble". The order of Places() is kept,
// and the tests rely on it when they take front() as the highest place and back() as the lowest.
std::vector<Place> PlacesOf(const Sketch& sketch, std::string_view word) {
  std::vector<Place> places = sketch.Places();
  std::erase_if(places, [&](Place place) { return sketch[place].bubbles.find(word) == std::string::npos; });
  return places;
}

// Writes each filled place as a line of its own and leaves the board itself empty. Problems only
// fail an expectation here, so callers still have to check the pointer before using it.
std::shared_ptr<FlatLevelData> Read(const Sketch& sketch, const std::string& settings = "") {
  std::string text = "mode: PopBubbles\nshots: 9\n" + settings;
  for (Place place : sketch.Places())
    if (sketch.IsFilled(place))
      text += "at " + std::to_string(place.Col()) + " " + std::to_string(place.Row()) + ": " +
              WordsOf(sketch[place], red, teal) + "\n";
  std::vector<std::string> problems;
  auto level = ReadLevelText(text + "board:\n.\n", problems);
  EXPECT_EQ(problems, std::vector<std::string>());
  return level;
}

int CountOf(const FlatLevelData& level, BubbleType type) {
  return static_cast<int>(std::ranges::count(level.bubbles, type, &BubbleTypeBubbleDataPair::bubbleType));
}

TEST(Dressing, EveryKindStandsSymmetricallyBelowTheCeilingInWordsThatTheGameReads) {
  for (const BubbleType& kind : SpecialKinds()) {
    SCOPED_TRACE(engine::EnumName(kind));
    engine::Random random(static_cast<int>(kind));
    Sketch sketch = Block(10);
    // The span covers just this one kind, so whatever is placed must come from it.
    PlaceKinds(sketch, {&kind, 1}, Pressure::medium, random);
    // Mirrored places must both be dressed or both be plain, and row 0 stays plain.
    for (Place place : sketch.Places()) {
      EXPECT_EQ(sketch[place].bubbles.empty(), sketch[Sketch::Mirrored(place)].bubbles.empty());
      EXPECT_TRUE(place.Row() > 0 || sketch[place].bubbles.empty());
    }
    // Pads come in pairs: to the right of each one that points right must be one that points left.
    for (Place pad : PlacesOf(sketch, "Orientation=right"))
      EXPECT_TRUE(sketch[pad + Place::Right].bubbles.ends_with("Orientation=left"));
    const auto level = Read(sketch);
    ASSERT_TRUE(level);
    EXPECT_GT(CountOf(*level, kind), 0);
  }
}

TEST(Dressing, ObstaclesGoWhereTheirRoleIsButNeverBarTheWay) {
  constexpr BubbleType kWood[] = {BubbleType::WoodBubble};
  for (int seed = 0; seed < 5; ++seed) {
    engine::Random random(seed);
    Sketch sketch = Block(8);
    // Makes row 5 a wall across the whole width, the place where wood belongs.
    for (int column = 0; column < Sketch::Columns(5); ++column)
      sketch[Sketch::At(column, 5)].role = Role::shell;
    // Dresses the same sketch again and again, so the wood adds up. However often this happens, at
    // least one place of the wall must stay open for shots to pass.
    for (int again = 0; again < 8; ++again) {
      PlaceKinds(sketch, kWood, Pressure::heavy, random);
      const auto inWall = std::ranges::count(PlacesOf(sketch, "Wood"), 5, &Place::Row);
      EXPECT_GT(inWall, 0);
      EXPECT_LT(inWall, Sketch::Columns(5));
    }
    EXPECT_GE(PlacesOf(sketch, "Wood").front().Row(), 2);
  }
}

TEST(Dressing, PomblesReachFromNearTheCeilingDownAndKindsLeaveThemAlone) {
  engine::Random random(1);
  Sketch sketch = Block(20);
  PlacePombles(sketch, Pressure::medium, random);
  const std::vector<Place> pombles = PlacesOf(sketch, "ItemBubble");
  ASSERT_GE(pombles.size(), 3u);
  // In a sketch of 20 rows the highest pomble lies in rows 2 to 4 and the lowest below row 10, so
  // they are spread over the height.
  EXPECT_GE(pombles.front().Row(), 2);
  EXPECT_LE(pombles.front().Row(), 4);
  EXPECT_GT(pombles.back().Row(), 10);
  // All kinds at heavy pressure leave the least room, yet not one pomble may move or vanish.
  PlaceKinds(sketch, SpecialKinds(), Pressure::heavy, random);
  EXPECT_EQ(PlacesOf(sketch, "ItemBubble"), pombles);
}

TEST(Dressing, ABossIsHitByTheFreezeBallsOfEachSegmentAndLastByHisCaptive) {
  engine::Random random(1);
  // The panels have 14, 6 and 6 rows, 26 together, while the fight is made of three segments of
  // ten rows each.
  const Sketch panels[] = {Block(14), Block(6, 2), Block(6)};
  const shooter::BubbleColorMask colors[] = {red, teal};
  const BossFight fight =
      StageBossFight(panels, true, SpecialKinds().first(2), colors, Pressure::heavy, random);
  ASSERT_EQ(fight.sketch.Rows(), 30);
  // Dividing the row by ten gives the segment. The top one, number 0, has no freeze balls because
  // the boss himself is there.
  for (int segment = 0; segment < 3; ++segment)
    EXPECT_EQ(std::ranges::any_of(PlacesOf(fight.sketch, "FreezeBall"),
                                  [&](Place ball) { return ball.Row() / 10 == segment; }),
              segment > 0);
  const std::vector<Place> center = PlacesOf(fight.sketch, "npcCenter");
  ASSERT_EQ(center.size(), 1u);
  EXPECT_EQ(center[0].Row() / 10, 0) << "segments are played from the bottom up";
  // The six places around the middle must all belong to him and hold nothing else.
  for (Place beside : center[0].GetNeighbors()) EXPECT_EQ(fight.sketch[beside].bubbles, "NpcBubble");

  const auto level = Read(fight.sketch, fight.settings);
  ASSERT_TRUE(level);
  // The one hit more than there are balls is the captive's, which comes last.
  EXPECT_EQ(level->vuvavedData.freezeBallsRequired, CountOf(*level, BubbleType::FreezeBall) + 1)
      << "or he would look beaten while he still has his captive";
  EXPECT_FALSE(level->vuvavedData.bossCounterAttacks.empty());
}

// Two rows are too few for pombles, which start at row 2 at the earliest. A fireball is no kind
// that can be placed in a level.
TEST(Dressing, RefusesWhatCanMakeNoLevel) {
  engine::Random random(1);
  Sketch flat = Block(2);
  constexpr BubbleType kShot[] = {BubbleType::FireballBubble};
  EXPECT_THROW(PlaceKinds(flat, kShot, Pressure::light, random), std::invalid_argument);
  EXPECT_THROW(PlacePombles(flat, Pressure::light, random), std::invalid_argument);
}

}  // namespace
}  // namespace game::generator
