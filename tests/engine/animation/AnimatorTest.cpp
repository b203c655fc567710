/*
 * Checks the Animator, a state machine read from JSON that plays clips, skeleton animations and
 * behaviours on an object and those below it. The tests advance it in frames of a quarter second,
 * so each expected value can be worked out from the key times. Chest gives clips fields to move
 * and methods to call, and Telling reports when a state is entered or left. Both write to one list
 * shared by the whole file, so it has to be emptied before each test.
 */
#include "engine/animation/Animator.h"
#include "engine/animation/SimpleAnimation.h"
#include "engine/animation/SkeletonView.h"
#include "engine/objects/Methods.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

std::vector<std::string> said;
// Runs while a state is being left, which lets a test disturb the animator in the middle of a
// change.
std::function<void(Animator&)> onLeave;

class Chest : public Component {
 public:
  // The names given here are the ones tracks use, as in "lid:Chest.opacity".
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("color", color);
    f("opacity", opacity);
    f("label", label);
    f("count", count);
  }
  // Clip events find methods by these names; Say receives the text that follows its name in the
  // event.
  void Methods(engine::Methods& m) override {
    m("Open", &Chest::Open);
    m("Say", &Chest::Say);
  }
  void Open() { said.emplace_back("open"); }
  void Say(const std::string& what) { said.push_back(what); }
  // Counts writes made through the fields. A direct assignment from a test does not add to it,
  // which is how a test can tell whether a clip is still writing.
  void OnFieldsChanged() override { ++changes; }

  Color color;
  float opacity = 1;
  std::string label;
  int count = 0;
  int changes = 0;
};
ENGINE_COMPONENT(Chest);

class Telling : public AnimatorBehaviour {
 public:
  void Fields(engine::Fields& f) override { f("word", word); }
  void OnStateEnter(Animator& animator) override { said.push_back(word + " in " + animator.Object().Name()); }
  // The word is noted before onLeave runs, because the hook may take away the controller this
  // behaviour belongs to.
  void OnStateExit(Animator& animator) override {
    said.push_back(word + " out");
    if (onLeave) onLeave(animator);
  }
  std::string word;
};
ENGINE_ANIMATOR_BEHAVIOUR(Telling);

// Without a place for problems, any fault in the JSON fails the test. With one, the faults are
// handed back and replace what it held before.
std::shared_ptr<AnimatorController> ControllerOf(const char* json,
                                                 std::vector<std::string>* problems = nullptr) {
  auto controller = std::make_shared<AnimatorController>();
  FieldReader reader(FieldReader::Source::Authored, "test");
  controller->Read(Json::Parse(json, true), reader);
  if (problems) {
    *problems = reader.Problems();
  } else {
    EXPECT_THAT(reader.Problems(), IsEmpty());
  }
  return controller;
}

class AnimatorTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    said.clear();
    onLeave = nullptr;
    object = &NewObject("box");
    child = &NewObject("lid", object);
    // The chest sits on the child, so a track reaches it only through the path "lid:".
    chest = &child->Add<Chest>();
    animator = &object->Add<Animator>();
  }
  // A quarter is exact in binary, so sums of frames meet key times such as 0.5 without rounding.
  static void Quarters(int count) { Frames(count, 0.25f); }

  GameObject* object = nullptr;
  GameObject* child = nullptr;
  Chest* chest = nullptr;
  Animator* animator = nullptr;
};

// Without a "when", a state is left once its clip is over; Intro lasts until its last key at 0.5.
// The frame that enters a state shows its time 0, so Intro shows scale 0, then 0.5, and in the
// third frame the change to On comes with scale 1.
TEST_F(AnimatorTest, RunsAPopupThroughItsStates) {
  animator->SetController(ControllerOf(R"({
    "bools": {"isOn": false},
    "states": {
      "Off": {"next": [{"to": "Intro", "when": "isOn"}]},
      "Intro": {"clip": {"tracks": {":scale": [[0, 0, "Linear"], [0.5, 1]]}}, "behaviours": {"Telling": {"word": "intro"}},
                "next": [{"to": "On"}]},
      "On": {"next": [{"to": "Outro", "when": "!isOn"}]},
      "Outro": {"clip": {"length": 0.25}, "behaviours": {"Telling": {"word": "outro"}}, "next": [{"to": "Off"}]}
    }})"));
  Quarters(1);
  EXPECT_EQ(animator->StateName(), "Off");
  EXPECT_THAT(said, IsEmpty());

  animator->SetBool("isOn", true);
  Quarters(1);
  EXPECT_EQ(animator->StateName(), "Intro") << "in the same frame";
  EXPECT_FLOAT_EQ(object->transform.LocalScale().x, 0);
  Quarters(1);
  EXPECT_FLOAT_EQ(object->transform.LocalScale().x, 0.5f);
  EXPECT_FLOAT_EQ(animator->NormalizedTime(), 0.5f);
  Quarters(1);
  EXPECT_EQ(animator->StateName(), "On");
  EXPECT_FLOAT_EQ(object->transform.LocalScale().x, 1) << "a clip's last moment is never left out";

  // Hiding a popup switches its animator off, in the middle of the change.
  onLeave = [](Animator& left) { left.SetEnabled(false); };
  animator->SetBool("isOn", false);
  // The first frame enters Outro and the second reaches its end at 0.25. The hook switches the
  // animator off there, yet the change to Off is completed; only later frames no longer count.
  Quarters(2);
  EXPECT_THAT(said, ElementsAre("intro in box", "intro out", "outro in box", "outro out"));
  EXPECT_EQ(animator->StateName(), "Off");
  animator->SetBool("isOn", true);
  Quarters(1);
  EXPECT_EQ(animator->StateName(), "Off");
  animator->SetEnabled(true);
  Quarters(1);
  EXPECT_EQ(animator->StateName(), "Intro") << "what was set meanwhile counts";
}

// Glow is both a bool and a trigger here. With "= true" or "!" the condition reads the bool, while
// the bare name means the trigger. Conditions joined by commas must all hold.
TEST_F(AnimatorTest, KeepsParametersOfOneNameApartByKind) {
  animator->SetController(ControllerOf(R"({
    "bools": {"Glow": false}, "triggers": ["Glow", "Hit"], "ints": {"State": 2}, "floats": {"Fill": 0},
    "states": {
      "Idle": {"next": [{"to": "ByBool", "when": "Glow = true"}, {"to": "ByTrigger", "when": "Glow"}]},
      "ByBool": {"next": [{"to": "Idle", "when": "!Glow, State > 3, Fill < 0.5, State != 7"}]},
      "ByTrigger": {}
    },
    "any": [{"to": "Idle", "when": "Hit"}]})"));
  EXPECT_EQ(animator->GetInt("State"), 2);
  animator->SetBool("Glow", true);
  Quarters(1);
  EXPECT_EQ(animator->StateName(), "ByBool");
  animator->SetBool("Glow", false);
  // 7 is above 3 but excluded by the last condition, so the state stays. 4 meets them all.
  animator->SetInt("State", 7);
  Quarters(1);
  EXPECT_EQ(animator->StateName(), "ByBool");
  animator->SetInt("State", 4);
  animator->SetTrigger("Glow");
  // One update may pass through several states: ByBool leads to Idle, and the waiting trigger
  // leads straight on to ByTrigger.
  animator->UpdateNow();
  EXPECT_EQ(animator->StateName(), "ByTrigger") << "at once, and on through Idle";

  animator->SetTrigger("Hit");
  animator->ResetTrigger("Hit");
  Quarters(1);
  EXPECT_EQ(animator->StateName(), "ByTrigger");
  // Hit leads to Idle from any state. Were the trigger Glow still set, the animator would not stop
  // in Idle.
  animator->SetTrigger("Hit");
  Quarters(1);
  EXPECT_EQ(animator->StateName(), "Idle") << "the trigger Glow was used up";

  // An empty name, one in the wrong case and one of another kind are all ignored. None of them
  // adds a parameter, so there are still five, with Glow counted twice.
  for (const char* missing : {"", "hit", "Fill"}) {
    animator->SetTrigger(missing);
    animator->SetBool(missing, true);
    EXPECT_FALSE(animator->GetBool(missing));
  }
  EXPECT_EQ(animator->Parameters().size(), 5u);
}

TEST_F(AnimatorTest, ClipsMoveAnythingBelowTheObject) {
  animator->SetController(ControllerOf(R"({"states": {"Open": {"clip": {
    "tracks": {
      "lid:position.y": [[0, 0, "Linear"], [1, 4]],
      "lid:rotation": [[0, 0, "Linear"], [1, 90]],
      "lid:Chest.opacity": [[0, 1, "Linear"], [1, 0]],
      "lid:Chest.color": [[0, "#000000"], [1, "#FFFFFF"]],
      "lid:Chest.label": [[0, "shut"], [0.5, "ajar"]],
      "lid:Chest.count": [[0, 0, "Linear"], [1, 10]],
      "lid:active": [[0, true], [1, false]]
    }}}}})"));
  child->transform.SetLocalPosition({3, 9});
  // The first frame shows time 0, so three frames reach 0.5, the middle of the tracks. Only y is
  // moved and x stays 3. A text cannot be blended and takes the value of the last key reached.
  Quarters(3);
  EXPECT_EQ(child->transform.LocalPosition(), (Vec3{3, 2}));
  EXPECT_FLOAT_EQ(child->transform.LocalRotation(), 45);
  EXPECT_FLOAT_EQ(chest->opacity, 0.5f);
  EXPECT_FLOAT_EQ(chest->color.g, 0.5f);
  EXPECT_EQ(chest->label, "ajar");
  EXPECT_EQ(chest->count, 5);
  Quarters(2);
  EXPECT_FALSE(child->IsActiveSelf());
  int changes = chest->changes;
  // The clip ended at time 1 and does not loop. A value set by hand now stays, because a finished
  // clip no longer writes.
  chest->opacity = 0.3f;
  Quarters(4);
  EXPECT_EQ(chest->changes, changes) << "at rest it leaves things alone";
  EXPECT_FLOAT_EQ(chest->opacity, 0.3f);
}

TEST_F(AnimatorTest, ClipsCallMethodsOnceARound) {
  // Events are called on the animator's own object. The chest on the lid hears nothing, or "open"
  // would be noted twice.
  object->Add<Chest>();
  animator->SetController(ControllerOf(R"({"states": {"Loop": {"clip": {
    "length": 1, "loop": true, "events": [[0, "Open"], [0.5, "Say", "half"], [1, "Say", "end"], [0.7, "Fly"]]}}}})"));
  Quarters(1);
  EXPECT_THAT(said, ElementsAre("open"));
  Quarters(3);
  EXPECT_THAT(said, ElementsAre("open", "half"));
  // From 0.75 to 1.75 the clip passes its end: the event at 1 comes first, then the one at 0 of
  // the new round. The missing method is due at 0.7 and again at 1.7, but only one error is
  // logged.
  Quarters(4);
  EXPECT_THAT(said, ElementsAre("open", "half", "end", "open", "half"));
  EXPECT_FLOAT_EQ(animator->NormalizedTime(), 1.75f);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("nothing there has a method \"Fly\""))) << "told once";
}

TEST_F(AnimatorTest, PassesSmoothlyIntoTheNextState) {
  animator->SetController(ControllerOf(R"({"triggers": ["Go"],
    "states": {
      "Low": {"clip": {"tracks": {":position": [[0, 0, 0]]}}, "next": [{"to": "High", "when": "Go", "blend": 0.5}]},
      "High": {"clip": {"tracks": {":position": [[0, 8, 0]]}}}
    }})"));
  Quarters(1);
  animator->SetTrigger("Go");
  // The frame that takes the trigger begins the blend at weight 0. A quarter later it is 0.25 /
  // 0.5, or halfway from 0 to 8, and after another quarter the change is complete.
  Quarters(1);
  EXPECT_TRUE(animator->IsInTransition());
  EXPECT_FLOAT_EQ(object->transform.LocalPosition().x, 0);
  Quarters(1);
  EXPECT_FLOAT_EQ(object->transform.LocalPosition().x, 4);
  Quarters(1);
  EXPECT_FLOAT_EQ(object->transform.LocalPosition().x, 8);
  EXPECT_FALSE(animator->IsInTransition());
}

TEST_F(AnimatorTest, LeavesALoopAtTheGivenPlaceOfAnyRound) {
  animator->SetController(ControllerOf(R"({"bools": {"stop": false},
    "states": {
      "Spin": {"clip": {"length": 1, "loop": true}, "speed": 2, "next": [{"to": "Still", "when": "stop", "after": 0.5}]},
      "Still": {}
    }})"));
  // At speed 2 a frame covers half a round, and the first shows time 0, so four frames give 1.5.
  // That place has been passed when stop is set, so the state goes on through 2 and is left at
  // 2.5.
  Quarters(4);
  EXPECT_FLOAT_EQ(animator->NormalizedTime(), 1.5f);
  animator->SetBool("stop", true);
  Quarters(1);
  EXPECT_EQ(animator->StateName(), "Spin");
  Quarters(1);
  EXPECT_EQ(animator->StateName(), "Still");
  EXPECT_FLOAT_EQ(animator->NormalizedTime(), 1) << "nobody waits for a state without a clip";
}

TEST_F(AnimatorTest, LayersRunSideBySide) {
  animator->SetController(ControllerOf(R"({"bools": {"SlideIn": false},
    "states": {"IdleOut": {"next": [{"to": "IdleIn", "when": "SlideIn"}]}, "IdleIn": {}},
    "layers": {"Glow": {"states": {"Dim": {}, "Bright": {"clip": {"tracks": {":scale": [[0, 2]]}, "length": 3}}}}}})"));
  animator->SetBool("SlideIn", true);
  // Play enters the state at once, at half its length, so the next frame already moves it on by
  // 0.25 of 3 seconds. The stated length counts here, although the only key is at 0.
  animator->Play("Bright", 1, 0.5f);
  Quarters(1);
  EXPECT_TRUE(animator->IsInState("Base Layer.IdleIn"));
  EXPECT_TRUE(animator->IsInState("IdleIn"));
  EXPECT_FALSE(animator->IsInState("Base Layer.Nowhere"));
  EXPECT_TRUE(animator->IsInState("Glow.Bright", 1));
  EXPECT_NEAR(animator->NormalizedTime(1), 0.5f + 0.25f / 3, 1e-5f);
  // A state that does not exist is ignored, and the current one goes on.
  animator->Play("Nowhere");
  EXPECT_TRUE(animator->IsInState("IdleIn"));
}

TEST_F(AnimatorTest, StartsAnewWhenItsObjectComesBack) {
  auto controller = ControllerOf(R"({"bools": {"on": false}, "ints": {"Color": 0},
    "states": {"A": {"next": [{"to": "B", "when": "on"}]}, "B": {"behaviours": {"Telling": {"word": "b"}}}}})");
  animator->SetController(controller);
  animator->SetBool("on", true);
  Quarters(1);
  EXPECT_EQ(animator->StateName(), "B");
  // Switching the object off returns the animator to its first state and the parameters to their
  // starting values.
  object->SetActive(false);
  EXPECT_EQ(animator->StateName(), "A");
  EXPECT_FALSE(animator->GetBool("on"));
  // What is set or played while the object is off is kept, but no behaviour hears of it. Coming
  // back enters B once and does not reset Color again.
  animator->SetInt("Color", 5);
  said.clear();
  animator->Play("B");
  EXPECT_THAT(said, IsEmpty());
  object->SetActive(true);
  Quarters(1);
  EXPECT_THAT(said, ElementsAre("b in box"));
  animator->Play("A");
  EXPECT_EQ(animator->GetInt("Color"), 5);

  // A behaviour may end the whole run that called it.
  animator->SetBool("on", true);
  Quarters(1);
  onLeave = [&](Animator& left) { left.SetController(controller); };
  animator->Play("A");
  EXPECT_EQ(animator->StateName(), "A");
  // The hook runs inside Play("A"), while B is being left. With the controller gone, Play must not
  // go on into a state, and the name is empty from then on.
  onLeave = [](Animator& left) { left.SetController(nullptr); };
  animator->SetBool("on", true);
  Quarters(1);
  animator->Play("A");
  Quarters(1);
  EXPECT_EQ(animator->StateName(), "");
}

// The smallest component that can show a skeleton: it hands itself to the view and wakes it when
// enabled.
class Puppet : public Component, public SkeletonView {
 public:
  Puppet() : SkeletonView(this) {}

 protected:
  void OnEnable() override { Awaken(); }
};

TEST_F(AnimatorTest, DrivesASkeleton) {
  auto data = std::make_shared<SkeletonData>();
  FieldReader reader(FieldReader::Source::Authored);
  data->Read(
      Json::Parse(R"({"bones": {"a": {}}, "animations": {"idle": {"length": 1}, "wave": {"length": 0.5}}})"),
      reader);
  // The puppet sits on the child, while the animator on the parent drives it.
  auto& puppet = child->Add<Puppet>();
  puppet.SetData(data);
  animator->SetController(ControllerOf(R"({"triggers": ["Wave"], "states": {
    "Idle": {"skeleton": "idle", "loop": true, "next": [{"to": "Wave", "when": "Wave"}]},
    "Wave": {"skeleton": "wave", "next": [{"to": "Idle"}]}}})"));
  Quarters(1);
  EXPECT_EQ(puppet.Player()->Playing(0), "idle");
  animator->SetTrigger("Wave");
  Quarters(1);
  EXPECT_EQ(puppet.Player()->Playing(0), "wave");
  // Wave lasts 0.5, and its first frame was at 0, so two more frames bring it to its end and back
  // to Idle.
  Quarters(2);
  EXPECT_EQ(puppet.Player()->Playing(0), "idle") << "a state lasts as long as its skeleton's animation";
}

TEST_F(AnimatorTest, SimpleAnimationPlaysAClipByItself) {
  auto clip = std::make_shared<AnimationClip>();
  FieldReader reader(FieldReader::Source::Authored);
  clip->Read(Json::Parse(R"({"tracks": {":position": [[0, 1, 0, "Linear"], [1, 3, 0]]}})"), reader);
  auto& simple = object->Add<SimpleAnimation>();
  simple.Play(clip);
  // Here the first frame already moves the clip, unlike in an Animator: two quarters give 0.5,
  // halfway from 1 to 3.
  Quarters(2);
  EXPECT_FLOAT_EQ(object->transform.LocalPosition().x, 2);
  EXPECT_TRUE(simple.IsPlaying());
  simple.Stop();
  Quarters(1);
  EXPECT_FLOAT_EQ(object->transform.LocalPosition().x, 2);
  // Stop leaves the object where it was. Rewind shows the clip's start in the next frame, even
  // though nothing is playing.
  simple.Rewind();
  Quarters(1);
  EXPECT_FLOAT_EQ(object->transform.LocalPosition().x, 1);
  simple.Play();
  Quarters(4);
  EXPECT_FLOAT_EQ(object->transform.LocalPosition().x, 3);
  EXPECT_FALSE(simple.IsPlaying());
}

// Each text holds a single fault, and exactly one problem must be named, so one mistake does not
// bring others with it.
TEST(AnimatorControllerTest, NamesItsFaults) {
  std::vector<std::string> problems;
  for (auto [json, expected] :
       {std::pair{R"({})", "has no state"},
        {R"({"states": {"A": {"next": [{"to": "B"}]}}})", "there is no state \"B\""},
        {R"({"states": {"A": {"next": [{"to": "A", "when": "isOn"}]}}})", "\"isOn\" is no condition here"},
        {R"({"ints": {"n": 0}, "states": {"A": {"next": [{"to": "A", "when": "n > many"}]}}})",
         "is no condition here"},
        {R"({"states": {"A": {"behaviours": {"Sing": {}}}}})", "there is no such behaviour"},
        {R"({"states": {"A": {"clip": {"events": [["Open"]]}}}})", "is no event"},
        {R"({"states": {"A": {"clip": "No/Such"}}})", "there is no such asset"}}) {
    ControllerOf(json, &problems);
    EXPECT_THAT(problems, ElementsAre(HasSubstr(expected))) << json;
  }
}

TEST_F(AnimatorTest, TellsWhatLeadsNowhere) {
  animator->SetController(ControllerOf(R"({"states": {"A": {"clip": {"tracks": {
    "lid:Chest.height": [[0, 1]], "lod:scale": [[0, 1]], "lid:Chest.opacity": [[0, "much"]], "lid:scale.x": [[0, 2]]}}}}})"));
  Quarters(1);
  // Three of the four tracks fail: one names an unknown field, one an object that is not there,
  // and one has a value that is no number.
  EXPECT_EQ(TakeErrors().size(), 3u);
  EXPECT_FLOAT_EQ(child->transform.LocalScale().x, 2) << "the rest of the clip plays";
  // A and B lead to each other without a condition, and neither has a clip to wait for. One update
  // would circle forever, so the animator breaks off and reports it.
  animator->SetController(
      ControllerOf(R"({"states": {"A": {"next": [{"to": "B"}]}, "B": {"next": [{"to": "A"}]}}})"));
  Quarters(1);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("without end")));
}

}  // namespace
}  // namespace engine
