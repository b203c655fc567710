#pragma once

#include <string>
#include <string_view>

#include "engine/base/Fields.h"
#include "engine/routines/Routine.h"

namespace engine {

class GameObject;
class StateGraph;

// One thing that a state does. Its settings are its fields. A state is done when all its actions have
// finished.
class GraphAction {
 public:
  virtual ~GraphAction() = default;
  virtual void Fields(engine::Fields&) {}

  // When the graph's object comes to life.
  virtual void OnCreate() {}
  // May finish or send an event at once.
  virtual void Enter() {}
  // Each frame until it has finished.
  virtual void Update() {}
  // When the state is left, whether the action had finished or not.
  virtual void Exit() {}

 protected:
  StateGraph& Graph() const { return *graph_; }
  // The object that the graph belongs to.
  GameObject& Object() const;
  // Twice, or after the state was left, does nothing.
  void Finish();
  // An empty name sends nothing.
  void Send(const std::string& event);
  // Runs on behalf of the graph, also after the state was left.
  RoutineHandle StartRoutine(Routine routine);
  bool IsRunning() const { return running_; }

 private:
  friend class StateGraph;
  StateGraph* graph_ = nullptr;
  bool running_ = false;
  bool entered_ = false;
};

namespace detail {
bool RegisterGraphAction(std::string name, std::unique_ptr<GraphAction> (*create)());
}  // namespace detail

}  // namespace engine

// In the class's .cpp file, in its namespace: makes the action known to authored graphs.
#define ENGINE_GRAPH_ACTION(Type)                                                               \
  [[maybe_unused]] static const bool Type##_registered = ::engine::detail::RegisterGraphAction( \
      #Type, []() -> std::unique_ptr<::engine::GraphAction> { return std::make_unique<Type>(); })
