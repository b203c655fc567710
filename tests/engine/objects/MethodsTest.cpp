/*
 * Checks method calls that templates author as text, such as "Pane.Close", and the same calls made
 * by name from code. Trigger holds authored calls in its field pull; Pane offers its methods
 * through Methods and notes each call in shown, which the tests read.
 */
#include "engine/objects/Methods.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class Pane : public Component {
 public:
  std::vector<std::string> shown;

  void Show(Ref<GameObject> view) { shown.push_back(view->Name()); }
  bool Close() {
    shown.push_back("closed");
    return true;
  }
  void Methods(engine::Methods& m) override {
    m("Show", &Pane::Show);
    m("Close", &Pane::Close);
  }
};
ENGINE_COMPONENT(Pane);

class Trigger : public Component {
 public:
  MethodCalls pull;
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("pull", pull);
  }
};
ENGINE_COMPONENT(Trigger);

class MethodsTest : public WorldTest {};

TEST_F(MethodsTest, AuthoredCallsReachTheNearestComponentOfTheirOwnTree) {
  auto both = TemplateOf(R"({ "name": "a", "Pane": {}, "children": [
    { "name": "one", "Trigger": { "pull": "Pane.Close" } },
    { "name": "two", "Trigger": { "pull": [{ "call": "Pane.Show", "with": "one" },
                                           { "call": "Pane.Close", "on": "inner" }] } },
    { "name": "inner", "Pane": {} } ] })");
  GameObject& first = Instantiate(both);
  GameObject& second = Instantiate(both);
  second.Find("one")->Get<Trigger>()->pull();
  second.Find("two")->Get<Trigger>()->pull();
  // Both triggers find the Pane of their root, the nearest above them, while "on" sends the second
  // Close to the Pane of inner. Nothing reaches the first copy, so calls are bound within each
  // copy.
  EXPECT_THAT(second.Get<Pane>()->shown, ElementsAre("closed", "one"));
  EXPECT_THAT(second.Find("inner")->Get<Pane>()->shown, ElementsAre("closed"));
  EXPECT_TRUE(first.Get<Pane>()->shown.empty());

  EXPECT_TRUE(CallMethod(first, "Show", "two"));
  EXPECT_THAT(first.Get<Pane>()->shown, ElementsAre("two"));
  EXPECT_FALSE(CallMethod(first, "Hide"));
}

TEST_F(MethodsTest, FaultsInAuthoredCallsAreNamed) {
  // Nothing is pulled here: the faults show when the template is made, each of the four calls
  // wrong in its own way.
  TemplateOf(R"({ "name": "a", "Pane": {}, "Trigger": { "pull": [
    "Close", "Pain.Close", "Pane.Hide", { "call": "Pane.Show", "with": "nobody" } ] } })");
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("a.Trigger.pull.0: is no call"), HasSubstr("no component Pain"),
                          HasSubstr("Pane has no method \"Hide\""), HasSubstr("one object \"nobody\"")));
}

}  // namespace
}  // namespace engine
