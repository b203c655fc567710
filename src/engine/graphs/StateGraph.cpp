/*
 * Runs state graphs that are authored as JSON. GraphData checks a graph when it is read, SetGraph
 * builds the actions of all its states ahead of time, and from then on everything that moves the
 * graph goes through next_ and Settle. Events, Restart and the start put a state's name into
 * next_; Settle leaves the current state, enters the next and repeats until nothing is due.
 * Actions call back into the graph while it is calling them, so the loops here check next_ and
 * current_ again after each call.
 */
#include "engine/graphs/StateGraph.h"

#include <algorithm>
#include <map>

#include "engine/base/Guarded.h"
#include "engine/objects/World.h"
#include "engine/resources/AuthoredAsset.h"

namespace engine {
namespace {

using MakeAction = std::unique_ptr<GraphAction> (*)();

// Inside a function, so that the map exists whenever the static registrations of other .cpp files
// run, in whatever order.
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
  // "do" names the action and is none of its settings. It is removed from a copy, since SetGraph
  // builds from the same data again.
  settings.Remove("do");
  ReadFields(*action, settings, reader);
  return action;
}

constexpr const char* kEnding = ".graph.json";

std::shared_ptr<Asset> LoadGraph(const std::string& path) {
  return ReadAuthored<GraphData>(ReadWithBase(path, kEnding), path + kEnding);
}

const bool registered = RegisterAssetLoader(typeid(GraphData), kEnding, LoadGraph);

// Name and CurrentState return references, so their empty answer has to outlive the call.
const std::string kNone;

}  // namespace

namespace detail {
bool RegisterGraphAction(std::string name, MakeAction create) {
  // The first action of a name stays; a second one is logged and not used.
  if (Actions().emplace(name, create).second) return true;
  Log::Error("There are two graph actions " + name);
  return false;
}
}  // namespace detail

void GraphData::State::Fields(engine::Fields& f) {
  f("actions", actions);
  f("on", on);
  f("then", then);
}

void GraphData::Fields(engine::Fields& f) {
  f("name", name);
  f("start", start);
  f("inTurn", inTurn);
  f("variables", variables);
  f("events", events);
  f("states", states);
}

bool GraphData::Read(const Json& from, FieldReader& reader) {
  ReadFields(*this, from, reader);
  auto check = [&](const std::string& state) {
    if (!states.Has(state)) reader.Problem("leads to \"" + state + "\", which is no state");
  };
  // Without any states start stays empty, and the check below reports that too.
  if (start.empty() && !states.empty()) start = states.begin()->first;
  check(start);
  for (const auto& [event, state] : events) check(state);
  for (const auto& [name, state] : states) {
    FieldReader::Inside inside(reader, name);
    // Built once here, so that a wrong setting shows when the file is loaded.
    for (const Json& action : state.actions) BuildAction(action, reader);
    for (const auto& [event, next] : state.on) check(next);
    if (!state.then.empty()) check(state.then);
  }
  // Problems are reported, yet the graph still loads. A transition to an unknown state then ends
  // in Enter with no current state.
  return true;
}

// --- actions ---

GameObject& GraphAction::Object() const {
  return graph_->Object();
}

void GraphAction::Finish() {
  // Leave clears running_ as well, which is why a late Finish from an action of a state already
  // left changes nothing.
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

const std::string& StateGraph::Name() const {
  return graph_ ? graph_->name : kNone;
}

void StateGraph::SetGraph(std::shared_ptr<GraphData> graph) {
  // current_ points into states_, which is cleared below.
  if (current_) return Log::Error("Graph " + Name() + " runs and can't become another one");
  graph_ = std::move(graph);
  states_.clear();
  if (!graph_) return;
  variables_ = graph_->variables;
  FieldReader reader(FieldReader::Source::Stored);
  for (const auto& state : graph_->states) {
    // data points into the states of graph_, which this component keeps alive through its shared
    // pointer.
    RunningState& running = states_.emplace_back(RunningState{&state, {}});
    for (const Json& json : state.second.actions) {
      std::unique_ptr<GraphAction> action = BuildAction(json, reader);
      if (!action) continue;
      action->graph_ = this;
      running.actions.push_back(std::move(action));
    }
  }
  // Only after all states are built, so that OnCreate finds the graph complete.
  for (RunningState& state : states_)
    for (auto& action : state.actions) Call(*action, &GraphAction::OnCreate);
}

void StateGraph::Call(GraphAction& action, void (GraphAction::*method)()) {
  auto place = [this] { return "Graph " + Name() + ", " + CurrentState(); };
  // An action whose call fails counts as finished, or its state would wait for it forever.
  if (!Guarded(place, [&] { (action.*method)(); })) action.running_ = false;
}

void StateGraph::OnCreate() {
  LiveGraphs().push_back(this);
  SetGraph(graph_);
}

void StateGraph::OnDestroy() {
  // Taken off the list before Leave, so that a Broadcast from an action's Exit no longer reaches
  // this graph.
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
    if (action->running_) Call(*action, &GraphAction::Update);
    // Finish or Send in an Update can move the graph at once. The remaining actions of the old
    // state must then not be updated.
    if (current_ != state) return;
  }
  // Catches up on what no Settle has acted on yet: an event sent while the graph was disabled, or
  // an action that ended by failing instead of calling Finish.
  Settle();
}

const std::string& StateGraph::CurrentState() const {
  return current_ ? current_->data->first : kNone;
}

void StateGraph::SendEvent(const std::string& event) {
  if (event.empty() || !current_) return;
  const std::string* target = current_->data->second.on.Find(event);
  // The state comes first: its own "quit" wins over a "quit" in the graph's events.
  if (!target) target = graph_->events.Find(event);
  if (!target) return;
  // Replaces a target that the graph hasn't moved to yet, so of two events sent in one Enter the
  // later one counts, if it is known.
  next_ = *target;
  Settle();
}

void StateGraph::Restart() {
  // One that hasn't started yet goes there anyway.
  if (!current_) return;
  next_ = graph_->start;
  Settle();
}

void StateGraph::Broadcast(const std::string& event) {
  // A copy, because an event can create or destroy graphs and so change the list during the loop.
  std::vector<Ref<StateGraph>> graphs(LiveGraphs().begin(), LiveGraphs().end());
  for (const Ref<StateGraph>& graph : graphs)
    if (graph && graph->IsActiveAndEnabled()) graph->SendEvent(event);
}

StateGraph* StateGraph::FindByName(std::string_view name) {
  // A component without a graph has an empty name and must not be found by one.
  auto found =
      std::ranges::find_if(LiveGraphs(), [&](StateGraph* g) { return g->graph_ && g->Name() == name; });
  return found == LiveGraphs().end() ? nullptr : *found;
}

// Actions finish and send events in the middle of being entered or updated; one loop, the outermost, then
// moves the graph on until it rests.
void StateGraph::Settle() {
  // A nested call returns here; what it was called for already stands in next_ or running_, where
  // the outer loop finds it.
  if (std::exchange(settling_, true)) return;
  // Two states without actions whose "then" names the other would never rest. The 1001st move
  // within one call switches the graph off instead.
  constexpr int kMost = 1000;
  int moves = 0;
  while (IsActiveAndEnabled()) {
    if (current_) BeginDueActions();
    // An event goes before "then". current_ is checked again since beginning an action may have
    // ended the graph. Without a "then" next_ stays empty and the graph rests in this state.
    if (next_.empty() && current_ && IsDone()) next_ = current_->data->second.then;
    if (next_.empty()) break;
    if (++moves > kMost) {
      Log::Error("Graph " + Name() + " runs in a circle at " + next_);
      next_.clear();
      SetEnabled(false);
      break;
    }
    Leave();
    // next_ must be empty before Enter runs, or BeginDueActions would return before the first
    // action.
    Enter(std::exchange(next_, {}));
  }
  settling_ = false;
}

bool StateGraph::IsDone() const {
  // Enough also for actions in turn: BeginDueActions, called just before, goes on until one keeps
  // running or all have begun.
  return std::ranges::none_of(current_->actions, [](auto& action) { return action->running_; });
}

void StateGraph::Enter(const std::string& name) {
  Log::Info("Graph " + Name() + ": " + name);
  // Null for an unknown name; the graph then stands still, as SendEvent and Restart need a current
  // state.
  current_ = Find(name);
  if (current_) BeginDueActions();
}

void StateGraph::BeginDueActions() {
  RunningState* state = current_;
  for (auto& action : state->actions) {
    // The one before may have sent an event, or ended the graph.
    if (!next_.empty() || current_ != state) return;
    // Called repeatedly for one state, so entered_ skips what has begun. In turn, if the second of
    // three actions takes time, the first call stops there; once it has finished, the next call
    // passes over both and begins the third.
    if (!std::exchange(action->entered_, true)) {
      // Set before Enter, so that a Finish inside it has something to end.
      action->running_ = true;
      Call(*action, &GraphAction::Enter);
    }
    if (graph_->inTurn && action->running_) return;
  }
}

void StateGraph::Leave() {
  if (!current_) return;
  // Cleared before the actions hear of it, so that events sent from Exit are ignored.
  RunningState* left = std::exchange(current_, nullptr);
  // All stop before the first Exit runs, so that no Exit finds another action of the state still
  // running.
  for (auto& action : left->actions) action->running_ = false;
  for (auto& action : left->actions)
    if (std::exchange(action->entered_, false)) Call(*action, &GraphAction::Exit);
}

StateGraph::RunningState* StateGraph::Find(std::string_view name) {
  auto found = std::ranges::find_if(states_, [&](RunningState& state) { return state.data->first == name; });
  return found == states_.end() ? nullptr : &*found;
}

}  // namespace engine
