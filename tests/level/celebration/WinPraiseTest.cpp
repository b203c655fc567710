/*
 * Wins with the first shot, once as the last one and once with three to spare, and compares the
 * praise, the sum in the scene and the total in the popup.
 */
#include "engine/render/TextMesh.h"
#include "level/play/LevelFlowTest.h"

namespace game {
namespace {

// The first shot wins.
TEST_F(LevelFlowTest, EachShotThatIsLeftAddsItsBerriesToTheSumAndTheLastHasWordsOfItsOwn) {
  const auto text = [this](const char* name) { return Play().Find(name).Get<engine::TextMesh>()->text; };
  StartToPlay();
  for (const auto& [shots, words, berries] :
       {std::tuple{1, "Just made it!", "10"}, {4, "Well done!", "25"}}) {
    // One shot leaves none over and gives 10; four leave three, at 5 berries each: 10 + 15 = 25.
    Load("shots: " + std::to_string(shots) + "\nqueue: r r\nboard:\n. . . . . r r", 8);
    Answer("LevelInfoPopup", "Play");
    AwaitTurn();
    Shoot();
    Play().WaitUntil("the sum", [&] { return text("Berries/Sum") == berries; });
    EXPECT_EQ(text("Praise/Words"), words);
    Await("MissionTallyPopup");
    EXPECT_EQ(Play().TextOf("Total"), berries);
  }
}

}  // namespace
}  // namespace game
