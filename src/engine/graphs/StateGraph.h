#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/graphs/GraphAction.h"
#include "engine/objects/Component.h"
#include "engine/resources/Asset.h"

namespace engine {

// What a state graph is, in "<path>.graph.json":
//
//   { "name": "turns", "start": "Aim", "inTurn": false, "variables": { "tutorial": true },
//     "events": { "quit": "Leave" },                                       // from any state
//     "states": { "Aim": { "actions": [ { "do": "SetInput", "enable": true } ],
//                          "on": { "thrown": "Fly" },
//                          "then": "Wait" } } }                            // when all actions have finished
//
// The actions of a state all begin at once; with "inTurn": true each begins when the one before has finished.
// One with a "base" builds on that graph and replaces its states, events and variables by name.
class GraphData : public Asset {
 public:
  // From events to states.
  using Transitions = OrderedMap<std::string, std::string>;
  struct State {
    std::vector<Json> actions;
    Transitions on;
    std::string then;
    void Fields(engine::Fields& f);
  };

  bool Read(const Json& from, FieldReader& reader);
  void Fields(engine::Fields& f);

  std::string name;
  std::string start;  // The first one unless it is named.
  bool inTurn = false;
  OrderedMap<std::string, State> states;
  Transitions events;
  Json variables;
};

// Runs a graph on its object. It enters the first state when it starts, so a graph that is authored disabled
// waits to be enabled. Disabled later, or on an object that is switched off, it stands still: what it is sent
// meanwhile moves it afterwards. An action that fails is over.
class StateGraph : public Component {
 public:
  // Both empty where there is none.
  const std::string& Name() const;
  const std::string& CurrentState() const;
  // From outside or from an action. Nothing happens where neither the state nor the graph knows the event.
  void SendEvent(const std::string& event);
  // Back to the first state.
  void Restart();
  // To every graph that runs.
  static void Broadcast(const std::string& event);
  // The first live graph of that name, or null.
  static StateGraph* FindByName(std::string_view name);

  // Null for a variable that the graph lacks.
  const Json* Variable(std::string_view name) const { return variables_.Find(name); }
  void SetVariable(std::string_view name, Json value) { variables_.Set(name, std::move(value)); }

  // For a graph that has not started yet.
  void SetGraph(std::shared_ptr<GraphData> graph);
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  friend class GraphAction;
  struct RunningState {
    const std::pair<std::string, GraphData::State>* data;
    std::vector<std::unique_ptr<GraphAction>> actions;
  };

  void Call(GraphAction& action, void (GraphAction::*method)());
  void Enter(const std::string& name);
  void BeginDueActions();
  void Leave();
  void Settle();
  bool IsDone() const;
  RunningState* Find(std::string_view name);

  std::shared_ptr<GraphData> graph_;
  std::vector<RunningState> states_;
  RunningState* current_ = nullptr;
  Json variables_;
  std::string next_;
  bool settling_ = false;
};

}  // namespace engine
