#include "engine/graphs/StateGraph.h"

#include <algorithm>
#include <map>

#include "engine/base/Log.h"
#include "engine/objects/World.h"

namespace engine {
namespace {

using MakeAction = std::unique_ptr<GraphAction> (*)();

std::map<std::string, MakeAction>& Actions() {
  static std::map<std::string, MakeAction> actions;
  return actions;
}

std::vector<StateGraph*>& LiveGraphs() {
  static std::vector<StateGraph*> graphs;
  return graphs;
}

std::unique_ptr<GraphAction> BuildAction(const Json& json, FieldReader& reader) {
  const std::string& name = json["do"].AsText();
  auto make = Actions().find(name);
  FieldReader::Inside inside(reader, name);
  if (make == Actions().end()) {
    reader.Problem("there is no such action");
    return nullptr;
  }
  std::unique_ptr<GraphAction> action = make->second();
  Json settings = json;
  settings.Remove("do");
  ReadFields(*action, settings, reader);
  return action;
}

// Also builds every action once, so that a wrong setting shows when the file is loaded.
class GraphReader {
 public:
  GraphReader(const Json& json, const std::string& file)
      : json_(json), reader_(FieldReader::Source::Authored, file) {}

  std::shared_ptr<GraphData> Read() {
    auto graph = std::make_shared<GraphData>();
    graph->name = json_["name"].AsText();
    graph->variables = json_["variables"];
    graph->anywhere = Transitions(json_["events"]);
    for (const auto& [name, state] : json_["states"].Members()) {
      FieldReader::Inside inside(reader_, name);
      for (const auto& [member, value] : state.Members())
        if (member != "actions" && member != "on" && member != "then")
          reader_.Problem("has no \"" + member + "\"");
      graph->states.push_back(
          {name, state["actions"].Elements(), Transitions(state["on"]), state["then"].AsText()});
      for (const Json& action : state["actions"].Elements()) BuildAction(action, reader_);
      if (state.Has("then")) Check(state["then"].AsText());
    }
    graph->start = json_["start"].AsText(graph->states.empty() ? "" : graph->states[0].name);
    Check(graph->start);
    LogProblems(reader_);
    return graph;
  }

 private:
  std::vector<GraphData::Transition> Transitions(const Json& json) {
    std::vector<GraphData::Transition> transitions;
    for (const auto& [event, state] : json.Members()) {
      Check(state.AsText());
      transitions.push_back({event, state.AsText()});
    }
    return transitions;
  }
  void Check(const std::string& state) {
    if (!json_["states"].Has(state)) reader_.Problem("leads to \"" + state + "\", which is no state");
  }

  const Json& json_;
  FieldReader reader_;
};

constexpr const char* kEnding = ".graph.json";

// With what it takes over from the graph that it builds on, if any.
Json ReadGraph(const std::string& path, std::vector<std::string> above = {}) {
  Json json = ReadJsonResource(path + kEnding);
  const std::string base = json["base"].AsText();
  if (base.empty()) return json;
  above.push_back(path);
  if (std::ranges::count(above, base) > 0) {
    Log::Error(path + kEnding + ": graphs build on one another in a circle");
    return {};
  }
  Json whole = ReadGraph(base, above);
  if (whole.IsNull()) Log::Error(path + kEnding + ": there is no graph \"" + base + "\"");
  for (const auto& [name, member] : json.Members()) {
    if (!member.IsObject()) {
      whole.Set(name, member);
      continue;
    }
    Json merged = whole[name];
    for (const auto& [key, value] : member.Members()) merged.Set(key, value);
    whole.Set(name, merged);
  }
  return whole;
}

std::shared_ptr<Asset> LoadGraph(const std::string& path) {
  Json json = ReadGraph(path);
  return json.IsNull() ? nullptr : GraphReader(json, path + kEnding).Read();
}

const bool registered = RegisterAssetLoader(typeid(GraphData), kEnding, LoadGraph);

const std::string* Target(const std::vector<GraphData::Transition>& transitions, const std::string& event) {
  auto found = std::ranges::find(transitions, event, &GraphData::Transition::event);
  return found == transitions.end() ? nullptr : &found->state;
}

const std::string kNoState;

}  // namespace

namespace detail {
bool RegisterGraphAction(std::string name, MakeAction create) {
  Actions()[std::move(name)] = create;
  return true;
}
}  // namespace detail

const GraphData::State* GraphData::Find(std::string_view wanted) const {
  auto found = std::ranges::find(states, wanted, &State::name);
  return found == states.end() ? nullptr : &*found;
}

// --- actions ---

GameObject& GraphAction::Object() const {
  return graph_->Object();
}

void GraphAction::Finish() {
  if (!std::exchange(running_, false)) return;
  graph_->Settle();
}

void GraphAction::Send(const std::string& event) {
  graph_->SendEvent(event);
}

RoutineHandle GraphAction::StartRoutine(Routine routine) {
  return graph_->StartRoutine(std::move(routine));
}

// --- the graph ---

ENGINE_COMPONENT(StateGraph);

void StateGraph::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("graph", graph_);
}

void StateGraph::SetGraph(std::shared_ptr<GraphData> graph) {
  graph_ = std::move(graph);
  states_.clear();
  current_ = nullptr;
  if (!graph_) return;
  variables_ = graph_->variables;
  FieldReader reader(FieldReader::Source::Stored);
  for (const GraphData::State& state : graph_->states) {
    RunningState& running = states_.emplace_back(RunningState{&state, {}});
    for (const Json& json : state.actions) {
      std::unique_ptr<GraphAction> action = BuildAction(json, reader);
      if (!action) continue;
      action->graph_ = this;
      running.actions.push_back(std::move(action));
    }
  }
  for (RunningState& state : states_)
    for (auto& action : state.actions) action->OnCreate();
}

void StateGraph::OnCreate() {
  LiveGraphs().push_back(this);
  SetGraph(graph_);
}

void StateGraph::OnDestroy() {
  std::erase(LiveGraphs(), this);
  Leave();
}

void StateGraph::OnStart() {
  if (!graph_) return;
  next_ = graph_->start;
  Settle();
}

void StateGraph::OnUpdate() {
  if (!current_) return;
  RunningState* state = current_;
  for (auto& action : state->actions) {
    if (action->running_) action->Update();
    if (current_ != state) return;
  }
  Settle();
}

const std::string& StateGraph::CurrentState() const {
  return current_ ? current_->data->name : kNoState;
}

void StateGraph::SendEvent(const std::string& event) {
  if (event.empty() || !current_) return;
  const std::string* target = Target(current_->data->transitions, event);
  if (!target) target = Target(graph_->anywhere, event);
  if (!target) return;
  next_ = *target;
  Settle();
}

void StateGraph::Broadcast(const std::string& event) {
  std::vector<Ref<StateGraph>> graphs(LiveGraphs().begin(), LiveGraphs().end());
  for (const Ref<StateGraph>& graph : graphs)
    if (graph && graph->IsActiveAndEnabled()) graph->SendEvent(event);
}

StateGraph* StateGraph::FindByName(std::string_view name) {
  auto found =
      std::ranges::find_if(LiveGraphs(), [&](StateGraph* g) { return g->graph_ && g->Name() == name; });
  return found == LiveGraphs().end() ? nullptr : *found;
}

// Actions finish and send events in the middle of being entered or updated; one loop, the outermost, then
// moves the graph on until it rests.
void StateGraph::Settle() {
  if (std::exchange(settling_, true)) return;
  constexpr int kMost = 1000;
  int moves = 0;
  while (true) {
    if (next_.empty() && current_ && IsDone()) next_ = current_->data->then;
    if (next_.empty()) break;
    if (++moves > kMost) {
      Log::Error("Graph " + Name() + " runs in a circle at " + next_);
      next_.clear();
      SetEnabled(false);
      break;
    }
    Leave();
    Enter(std::exchange(next_, {}));
  }
  settling_ = false;
}

bool StateGraph::IsDone() const {
  return std::ranges::none_of(current_->actions, [](auto& action) { return action->running_; });
}

void StateGraph::Enter(const std::string& name) {
  Log::Info("Graph " + Name() + ": " + name);
  current_ = Find(name);
  if (!current_) return;
  for (auto& action : current_->actions) action->running_ = true;
  for (auto& action : current_->actions) {
    action->entered_ = true;
    action->Enter();
    if (!next_.empty()) return;
  }
}

void StateGraph::Leave() {
  if (!current_) return;
  RunningState* left = std::exchange(current_, nullptr);
  for (auto& action : left->actions) action->running_ = false;
  for (auto& action : left->actions)
    if (std::exchange(action->entered_, false)) action->Exit();
}

StateGraph::RunningState* StateGraph::Find(std::string_view name) {
  auto found = std::ranges::find_if(states_, [&](RunningState& state) { return state.data->name == name; });
  return found == states_.end() ? nullptr : &*found;
}

}  // namespace engine
