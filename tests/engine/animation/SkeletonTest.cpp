/*
 * Tests how skeleton data is read, how bones, skins and slots make up a pose, and how a player
 * moves through animations in time. The usual path is Play or Queue, then Step to advance time,
 * then Apply to write the pose into a Skeleton, which is read afterwards. Step alone changes no
 * bone. Expected values follow from the one small figure below, whose numbers are chosen to be
 * worked out by hand.
 */
#include <gmock/gmock.h>

#include "engine/animation/SkeletonPlayer.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Tests use positions in these lists: bone 1 is the arm, slot 2 the eyes, pieces 2 and 3 are
// "open" and "shut". Keys count from the figure's own pose, so with the arm at rest at 90 degrees,
// "lift" ends at 180 and "drop" stands at 0. "lift" has its last key at 1 but lasts 2 seconds, and
// "mix" makes a change of animation take half a second.
constexpr const char* kFigure = R"({
  "art": "Characters/Moth", "scale": 0.1, "mix": 0.5,
  "bones": {
    "body": {"at": [0, 10]},
    "arm": {"parent": "body", "at": [20, 0], "rotation": 90},
    "eyes": {"parent": "body", "inherit": "NoScale"}
  },
  "pieces": {"arm": {"at": [5, 0]}},
  "slots": {"arm": {}, "body": {"color": "#FF0000"}, "eyes": {"piece": "open"}},
  "skins": {"night": {"body": "bodyDark", "open": ""}},
  "animations": {
    "turn": {"bones": {"body": {"scale": [[0, -2, 1]]}}},
    "stretch": {"bones": {"body": {"scale": [[0, 1, "Linear"], [1, 3]]}}},
    "lift": {"bones": {"arm": {"rotate": [[0, 0, "Linear"], [1, 90]]}}, "length": 2},
    "drop": {"bones": {"arm": {"rotate": [[0, -90]]}}, "length": 1},
    "blink": {"slots": {"eyes": {"piece": [[0, "shut"], [0.2, "open"]], "color": [[0, "#FFFFFF"], [1, "#FFFFFF00"]]}}}
  }
})";

std::shared_ptr<SkeletonData> Data(const std::string& text, std::vector<std::string>* problems = nullptr) {
  auto data = std::make_shared<SkeletonData>();
  FieldReader reader(FieldReader::Source::Authored, "moth");
  data->Read(Json::Parse(text, true), reader);
  if (problems) {
    *problems = reader.Problems();
  } else {
    EXPECT_THAT(reader.Problems(), testing::IsEmpty());
  }
  return data;
}

class SkeletonTest : public testing::Test {
 protected:
  // Collects the names in the order they are told, for the tests of ends and queues.
  SkeletonTest() {
    player.Completed.Add([this](const std::string& name) { ended.push_back(name); });
  }
  float ArmAngle() {
    player.Apply(skeleton);
    return skeleton.bones[1].rotation;
  }
  // Poses the skeleton first, then carries a point of the bone into the figure's space. Rounding
  // to thousandths allows comparing with ==.
  Vec2 Apply(const char* bone, Vec2 point) {
    player.Apply(skeleton);
    Vec2 at = skeleton.PlaceOf(data->FindBone(bone)).Apply(point);
    return {std::round(at.x * 1000) / 1000, std::round(at.y * 1000) / 1000};
  }

  std::shared_ptr<const SkeletonData> data = Data(kFigure);
  Skeleton skeleton{data};
  SkeletonPlayer player{data};
  std::vector<std::string> ended;
};

TEST_F(SkeletonTest, BonesCarryTheirChildrenAndPieces) {
  // Turned by 90 degrees, {10, 0} becomes {0, 10}; adding the arm's {20, 0} and the body's {0, 10}
  // gives {20, 20}, and the scale of 0.1 makes it {2, 2}.
  EXPECT_EQ(Apply("arm", {10, 0}), (Vec2{2, 2}));
  ASSERT_EQ(skeleton.Parts().size(), 3u);
  Vec2 pivot = skeleton.Parts()[0].place.Apply({0, 0});
  EXPECT_NEAR(pivot.y, 1.5f, 1e-5) << "the piece lies out along its bone";

  player.Play(0, "stretch");
  player.Step(1);
  // The body's scale of 3 turns {20, 10} into {60, 30} before its own place is added, hence {60,
  // 40} and then {6, 4}.
  EXPECT_EQ(Apply("arm", {10, 0}), (Vec2{6, 4}));
  EXPECT_EQ(Apply("eyes", {10, 0}), (Vec2{1, 1})) << "moves along, but keeps its size";
  player.Play(0, "turn");
  // A full second, so that the half second of mixing is over and the scale is purely that of
  // "turn".
  player.Step(1);
  EXPECT_EQ(Apply("eyes", {10, 5}), (Vec2{-1, 1.5f})) << "but is mirrored with the rest";
}

TEST_F(SkeletonTest, SkinsAndAnimationsChangePictures) {
  EXPECT_TRUE(skeleton.SetSkin("night"));
  EXPECT_FALSE(skeleton.SetSkin("noon"));
  // "shut" isn't mentioned by the skin and keeps its own name in the art folder. An empty picture
  // stays empty instead of becoming the bare folder.
  EXPECT_THAT(skeleton.Skin().pictures,
              ElementsAre("Characters/Moth/arm", "Characters/Moth/bodyDark", "", "Characters/Moth/shut"));

  player.Play(0, "blink");
  player.Step(0.1f);
  player.Apply(skeleton);
  EXPECT_EQ(skeleton.slots[2].piece, 3);
  // At 0.5 seconds the eyes have been open again since 0.2, and their alpha is halfway from 1 to
  // 0.
  player.Step(0.4f);
  player.Apply(skeleton);
  EXPECT_EQ(skeleton.slots[2].piece, 2);
  EXPECT_EQ(skeleton.slots[2].color.a, 0.5f);
  EXPECT_EQ(skeleton.Parts()[1].color, (Color{1, 0, 0, 1}));
  player.Step(1);
  player.Apply(skeleton);
  EXPECT_EQ(skeleton.Parts().size(), 2u) << "what can't be seen isn't drawn";
}

TEST_F(SkeletonTest, APieceCanBeOfSkinsOnlyAndItsPictureOfAnotherFolder) {
  const auto guest =
      Data(R"({"art": "Characters/Moth", "bones": {"hat": {}}, "pieces": {"hat": {"picture": ""}},
      "slots": {"hat": {}}, "skins": {"red": {"hat": "Hats/Red"}}})");
  // The default skin has nothing to show for this piece, and the picture from the other folder
  // isn't put under "Characters/Moth".
  EXPECT_THAT(guest->FindSkin(kDefaultSkin)->pictures, ElementsAre(""));
  EXPECT_THAT(guest->FindSkin("red")->pictures, ElementsAre("Hats/Red"));
}

TEST_F(SkeletonTest, OneAnimationPassesIntoTheNext) {
  player.Play(0, "lift");
  player.Step(1);
  EXPECT_FLOAT_EQ(ArmAngle(), 180) << "a first animation shows at once";
  player.Play(0, "drop");
  EXPECT_FLOAT_EQ(ArmAngle(), 180);
  // Half of the mixing time, so halfway from 180 to 0.
  player.Step(0.25f);
  EXPECT_FLOAT_EQ(ArmAngle(), 90);
  player.Step(0.25f);
  EXPECT_FLOAT_EQ(ArmAngle(), 0);

  // "stretch" has no keys for the arm, which therefore heads from 0 to its rest at 90 and is at 45
  // midway.
  player.Play(0, "stretch");
  player.Step(0.25f);
  EXPECT_FLOAT_EQ(ArmAngle(), 45) << "what the next one leaves alone goes back to the figure's own pose";

  player.Play(1, "lift");
  player.Step(1);
  EXPECT_FLOAT_EQ(ArmAngle(), 180) << "a higher track covers the lower one";
  EXPECT_FLOAT_EQ(skeleton.bones[0].scale.x, 3) << "only where it has keys";
  // Clearing mixes out as well: the arm needs the half second to come back to 90, and then nothing
  // is left to do.
  player.ClearAll();
  player.Step(0.5f);
  EXPECT_FLOAT_EQ(ArmAngle(), 90);
  EXPECT_TRUE(player.IsAtRest());
}

TEST_F(SkeletonTest, TellsEveryEndAndGoesOnWithWhatIsQueued) {
  player.Play(0, "drop", true);
  // A single long step has to tell both ends it passes and keep the remaining 0.5 seconds.
  player.Step(2.5f);
  EXPECT_THAT(ended, ElementsAre("drop", "drop"));
  EXPECT_FLOAT_EQ(player.Time(0), 0.5f);
  EXPECT_FALSE(player.IsAtRest());

  player.Queue(0, "lift");
  player.Queue(0, "stretch", true);
  EXPECT_EQ(player.Playing(0), "drop") << "its round comes to an end first";
  // 0.5 seconds finish the round of "drop", 2 go to "lift" and 0.25 are left for "stretch".
  player.Step(2.75f);
  EXPECT_EQ(player.Playing(0), "stretch");
  EXPECT_FLOAT_EQ(player.Time(0), 0.25f) << "no time is lost between them";
  EXPECT_THAT(ended, ElementsAre("drop", "drop", "drop", "lift"));

  player.Play(0, "lift");
  player.Step(9);
  EXPECT_EQ(player.Playing(0), "lift");
  EXPECT_TRUE(player.IsAtRest());
  // "lift" is still named as playing though it has ended, so the queued animation starts at once.
  player.Queue(0, "drop");
  EXPECT_EQ(player.Playing(0), "drop") << "what has ended keeps nobody waiting";

  // An unknown name is refused without disturbing the track.
  EXPECT_FALSE(player.Play(0, "fly"));
  EXPECT_FALSE(player.Queue(0, "fly"));
  EXPECT_EQ(player.Playing(0), "drop");
}

TEST_F(SkeletonTest, AHandlerChoosesWhatFollows) {
  // Both calls reach the player from inside its own Step. Time left over must go to what the
  // handler chose: "lift" starts 0.25 seconds in, so 2 more seconds end it and leave 0.25 for
  // "stretch".
  player.Completed.Add([this](const std::string& name) {
    if (name == "drop") player.Queue(0, "lift");
    if (name == "lift") player.Play(0, "stretch", true);
  });
  player.Play(0, "drop", true);
  player.Step(1.25f);
  EXPECT_EQ(player.Playing(0), "lift");
  player.Step(2);
  EXPECT_EQ(player.Playing(0), "stretch");
  EXPECT_FLOAT_EQ(player.Time(0), 0.25f);
}

TEST(SkeletonDataTest, NamesEveryFaultAndKeepsWhatItHad) {
  std::vector<std::string> problems;
  // Each text has a single fault and must give a single problem. In the first the body does exist,
  // but after the arm: a parent has to come before its children.
  for (auto [text, expected] : {
           std::pair{R"({"bones": {"arm": {"parent": "body"}, "body": {}}})",
                     R"(bones.arm: there is no bone "body")"},
           {R"({"bones": {"a": {}}, "slots": {"b": {}}})", R"(slots.b: there is no bone "b")"},
           {R"({"bones": {"a": {}}, "skins": {"red": {"b": "c"}}})", R"(skins.red: there is no piece "b")"},
           {R"({"bones": {"a": {}}, "animations": {"go": {"slots": {"b": {}}}}})",
            R"(animations.go: there is no slot)"},
           {R"({"bones": {"a": {}}, "animations": {"go": {"bones": {"a": {"move": [[0, 1, 2, 3]]}}}}})",
            "is no key"},
           {R"({})", "needs a bone"},
       }) {
    auto data = Data(text, &problems);
    EXPECT_THAT(problems, ElementsAre(HasSubstr(expected))) << text;
    // Nothing of a refused text is kept, not even bones that were in order themselves.
    EXPECT_TRUE(data->bones.empty());
  }
}

}  // namespace
}  // namespace engine
