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
//   { "name": "turns", "start": "Aim", "variables": { "tutorial": true },
//     "events": { "quit": "Leave" },                                       // from any state
//     "states": { "Aim": { "actions": [ { "do": "SetInput", "enable": true } ],
//                          "on": { "thrown": "Fly" },
//                          "then": "Wait" } } }                            // when all actions have finished
//
// One with a "base" builds on that graph and replaces its states, events and variables by name.
class GraphData : public Asset {
 public:
  struct Transition {
    std::string event;
    std::string state;
  };
  struct State {
    std::string name;
    std::vector<Json> actions;
    std::vector<Transition> transitions;
    std::string then;
  };
  std::string name;
  std::string start;
  std::vector<State> states;
  std::vector<Transition> anywhere;
  Json variables;

  const State* Find(std::string_view name) const;
};

// Runs a graph on its object. It enters the first state when it starts, so a graph that is authored disabled
// waits to be enabled; disabled later, it stands still.
class StateGraph : public Component {
 public:
  const std::string& Name() const { return graph_->name; }
  const std::string& CurrentState() const;
  // From outside or from an action. Nothing happens where neither the state nor the graph knows the event.
  void SendEvent(const std::string& event);
  // To every graph that runs.
  static void Broadcast(const std::string& event);
  // The first live graph of that name, or null.
  static StateGraph* FindByName(std::string_view name);

  // Null for a variable that the graph lacks.
  const Json* Variable(std::string_view name) const { return variables_.Find(name); }
  void SetVariable(std::string_view name, Json value) { variables_.Set(name, std::move(value)); }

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
    const GraphData::State* data;
    std::vector<std::unique_ptr<GraphAction>> actions;
  };

  void Enter(const std::string& name);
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
