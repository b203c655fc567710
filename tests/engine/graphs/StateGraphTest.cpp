/*
 * Runs small state graphs, written as JSON, and checks the order in which their actions are
 * entered and left. Run writes the text to a resource folder, loads it and puts it on an object
 * that is still switched off, so a test decides when the graph begins. The Say action notes its
 * text in the shared list said when it is entered, and with a minus when it is left; the tests
 * compare that list after a given number of frames. Trouble fails, hides or destroys from inside
 * an action.
 */
#include <filesystem>
#include <fstream>

#include "engine/graphs/StateGraph.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

std::vector<std::string> said;

class Say : public GraphAction {
 public:
  std::string text;
  std::string event;
  int frames = 0;
  void Fields(engine::Fields& f) override {
    f("text", text);
    f("event", event);
    f("frames", frames);
  }
  void Enter() override {
    said.push_back(text);
    // Set anew on each entry, because a state can be entered again; with 0 frames the action
    // finishes at once and needs no Update.
    left_ = frames;
    Send(event);
    if (left_ == 0) Finish();
  }
  void Update() override {
    if (--left_ == 0) Finish();
  }
  void Exit() override { said.push_back("-" + text); }

 private:
  int left_ = 0;
};
ENGINE_GRAPH_ACTION(Say);

class StateGraphTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    said.clear();
    std::filesystem::create_directories(folder_);
    SetResourceFolder(folder_);
  }
  // The world ends first, while the graph files are still there; then the folder that was set
  // before comes back.
  void TearDown() override {
    WorldTest::TearDown();
    SetResourceFolder(before_);
    std::filesystem::remove_all(folder_);
  }
  void Write(const std::string& name, std::string_view json) {
    std::ofstream(folder_ + "/" + name + ".graph.json") << json;
  }
  StateGraph& Run(std::string_view json) {
    Write("g", json);
    GameObject& object = NewObject("runner");
    // Off before the graph is added, so it can't begin before SetGraph has given it its data.
    object.SetActive(false);
    StateGraph& graph = object.Add<StateGraph>();
    graph.SetGraph(Load<GraphData>("g"));
    return graph;
  }

  // The process number keeps test programs that run at the same time out of each other's folders.
  std::string folder_ = std::filesystem::temp_directory_path() / ("graphs" + std::to_string(getpid()));
  std::string before_ = ResourceFolder();
};

TEST_F(StateGraphTest, MovesOnByEventsAndWhenAllActionsHaveFinished) {
  StateGraph& graph = Run(R"({ "name": "g", "variables": {"v": true}, "events": {"quit": "End"}, "states": {
      "A": { "actions": [ {"do":"Say","text":"a"}, {"do":"Say","text":"b","frames":2} ], "then": "B" },
      "B": { "actions": [ {"do":"Say","text":"c","event":"go","frames":1}, {"do":"Say","text":"never"} ],
             "on": {"go": "C"}, "then": "A" },
      "C": { "actions": [ {"do":"Say","text":"d","frames":9} ] },
      "End": {} } })");
  graph.SetEnabled(false);
  graph.Object().SetActive(true);
  Frames(3);
  EXPECT_THAT(said, ElementsAre());
  graph.SetEnabled(true);
  Frames(1);
  EXPECT_EQ(graph.CurrentState(), "A");
  // In this frame the second update of b ends A. In B, c sends "go" while it is being entered, so
  // the graph moves to C and the action after c isn't entered.
  Frames(1);
  EXPECT_EQ(graph.CurrentState(), "C");
  EXPECT_THAT(said, ElementsAre("a", "b", "-a", "-b", "c", "-c", "d"));
  graph.SendEvent("unheard");
  StateGraph::Broadcast("quit");
  EXPECT_EQ(StateGraph::FindByName("g")->CurrentState(), "End");
  EXPECT_TRUE(graph.Variable("v")->AsBool());
  EXPECT_FALSE(graph.Variable("w"));
}

TEST_F(StateGraphTest, ActionsInTurnWaitForEachOther) {
  StateGraph& graph = Run(R"({ "inTurn": true, "events": {"again": "A"}, "states": {
      "A": { "then": "B", "actions": [
          {"do":"Say","text":"a"}, {"do":"Say","text":"b","frames":9}, {"do":"Say","text":"c"} ] },
      "B": {} } })");
  graph.Object().SetActive(true);
  Frames(3);
  // The event restarts A at once, without a frame. Both a and b are left, though a had finished
  // long ago, and b counts its 9 frames afresh.
  graph.SendEvent("again");
  EXPECT_THAT(said, ElementsAre("a", "b", "-a", "-b", "a", "b")) << "What never began isn't left";
  said.clear();
  Frames(9);
  EXPECT_THAT(said, ElementsAre("c", "-a", "-b", "-c"));
  EXPECT_EQ(graph.CurrentState(), "B");
}

// Does what its name says when it is entered.
class Trouble : public GraphAction {
 public:
  std::string kind;
  void Fields(engine::Fields& f) override { f("kind", kind); }
  void Enter() override {
    if (kind == "fail") throw std::runtime_error("no such board");
    if (kind == "hide") Object().SetActive(false);
    if (kind == "end") DestroyNow(&Object());
    Finish();
  }
};
ENGINE_GRAPH_ACTION(Trouble);

TEST_F(StateGraphTest, GoesOnAfterAnActionThatFails) {
  StateGraph& graph =
      Run(R"({ "states": { "A": { "actions": [ {"do":"Trouble","kind":"fail"} ], "then": "B" },
      "B": { "actions": [ {"do":"Say","text":"b"} ], "then": "C" }, "C": {} } })");
  graph.Object().SetActive(true);
  Frames(2);
  EXPECT_EQ(graph.CurrentState(), "C");
  // The name is empty since the JSON gives none. The failed action counts as finished, which is
  // why B could follow.
  EXPECT_THAT(TakeErrors(), ElementsAre("Graph , A: no such board"));
}

TEST_F(StateGraphTest, StandsStillWhileItsObjectIsOff) {
  StateGraph& graph = Run(R"({ "events": {"jump": "C"}, "states": {
      "A": { "actions": [ {"do":"Trouble","kind":"hide"} ], "then": "B" },
      "B": { "actions": [ {"do":"Say","text":"b","frames":9} ] }, "C": {} } })");
  graph.Object().SetActive(true);
  Frames(2);
  // A is done, but the graph moves on to B only after the object is back on.
  EXPECT_EQ(graph.CurrentState(), "A");
  graph.Object().SetActive(true);
  Frames(1);
  EXPECT_EQ(graph.CurrentState(), "B");
  graph.SetEnabled(false);
  // An event sent to a disabled graph is kept, and acted on once the graph is enabled and a frame
  // has passed.
  graph.SendEvent("jump");
  EXPECT_EQ(graph.CurrentState(), "B");
  graph.SetEnabled(true);
  Frames(1);
  EXPECT_EQ(graph.CurrentState(), "C");
}

TEST_F(StateGraphTest, EntersNothingMoreOnceAnActionHasEndedIt) {
  StateGraph& graph = Run(R"({ "states": { "A": { "actions": [ {"do":"Say","text":"a","frames":9},
      {"do":"Trouble","kind":"end"}, {"do":"Say","text":"never"} ] } } })");
  graph.Object().SetActive(true);
  Frames(2);
  EXPECT_THAT(said, ElementsAre("a", "-a"));
}

TEST_F(StateGraphTest, ReplacesStatesOfTheGraphThatItBuildsOn) {
  Write("base", R"({ "name": "base", "variables": {"v": 1, "w": 2}, "start": "A", "states": {
      "A": { "then": "B" }, "B": { "actions": [ {"do":"Say","text":"old"} ], "then": "C" }, "C": {} } })");
  StateGraph& graph = Run(R"({ "base": "base", "name": "g", "variables": {"w": 3}, "states": {
      "B": { "actions": [ {"do":"Say","text":"new"} ], "then": "C" } } })");
  graph.Object().SetActive(true);
  // One frame takes the graph through A and the replaced B to C, as nothing in them waits. Of the
  // variables, v = 1 comes from the base and w = 3 replaces its 2.
  Frames(1);
  EXPECT_EQ(graph.Name(), "g");
  EXPECT_EQ(graph.CurrentState(), "C");
  EXPECT_THAT(said, ElementsAre("new", "-new"));
  EXPECT_EQ(graph.Variable("v")->AsInt(), 1);
  EXPECT_EQ(graph.Variable("w")->AsInt(), 3);

  Write("circle", R"({ "base": "circle" })");
  EXPECT_TRUE(Load<GraphData>("circle") == nullptr);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("build on one another in a circle")));
}

TEST_F(StateGraphTest, ReportsFaultsAndCircles) {
  StateGraph& graph = Run(R"({ "name": "g", "states": {
      "A": { "actions": [ {"do":"Say","txt":"a"}, {"do":"Sing"} ], "then": "B" }, "B": { "then": "A", "on": {"x":"Y"} } } })");
  EXPECT_THAT(TakeErrors(), ElementsAre("g.graph.json: A.Say.txt: is no field here",
                                        "g.graph.json: A.Sing: there is no such action",
                                        "g.graph.json: B: leads to \"Y\", which is no state"));
  // Neither A nor B waits for a frame, so without a check the two would follow each other for good
  // inside one update.
  graph.Object().SetActive(true);
  Frames(1);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("runs in a circle")));
}

}  // namespace
}  // namespace engine
