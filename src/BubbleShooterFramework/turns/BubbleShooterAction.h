#pragma once

#include <functional>
#include <string>
#include <type_traits>

#include "engine/base/Event.h"
#include "engine/graphs/GraphAction.h"
#include "engine/graphs/StateGraph.h"

namespace shooter {

class BubbleShooter;

// What the states of a level's turns are made of. The graph stands on the shooter's object.
class BubbleShooterAction : public engine::GraphAction {
 public:
  void OnCreate() override;
  // An override calls its base.
  void Exit() override;

 protected:
  BubbleShooter& Shooter() const { return *bubbleShooter_; }

  // Sends the event, or finishes where none is set.
  void End(const std::string& event);
  // Hears an event of a component for as long as the state lasts.
  template <class... Args>
  void Listen(engine::Component& source, engine::Event<Args...>& event,
              std::type_identity_t<std::function<void(Args...)>> call) {
    engine::EventToken token = event.Add(&Graph(), std::move(call));
    stopListening_ = [source = engine::Ref(&source), &event, token] {
      if (source) event.Remove(token);
    };
  }

 private:
  engine::Ref<BubbleShooter> bubbleShooter_;
  std::function<void()> stopListening_;
};

// Does something at once, and goes on.
class InstantAction : public BubbleShooterAction {
 public:
  void Enter() override {
    Do();
    Finish();
  }

 protected:
  virtual void Do() = 0;
};

// Ends with an event of its own, or just finishes where none is set.
class EndingAction : public BubbleShooterAction {
 public:
  void Fields(engine::Fields& f) override { f("finishEvent", finishEvent); }

 protected:
  void End() { BubbleShooterAction::End(finishEvent); }

 private:
  std::string finishEvent;
};

// Goes on as soon as something holds: at once, or in the first frame in which it does.
class WaitingAction : public EndingAction {
 public:
  void Enter() override { Update(); }
  void Update() override {
    if (IsOver()) End();
  }

 protected:
  virtual bool IsOver() = 0;
};

// Leads on by one of two events.
class DecidingAction : public BubbleShooterAction {
 public:
  void Fields(engine::Fields& f) override {
    f("yesEvent", yesEvent);
    f("noEvent", noEvent);
  }
  void Enter() override { End(Decide() ? yesEvent : noEvent); }

 protected:
  virtual bool Decide() = 0;

 private:
  std::string yesEvent;
  std::string noEvent;
};

}  // namespace shooter
