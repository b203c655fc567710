/*
 * Checks whom an event calls, in which order, and what happens when handlers, owners or the event
 * itself go away, even in the middle of a call. Listeners write what they hear into one shared
 * list, which the tests compare after each call. Owners derive from Trackable, by which the event
 * learns of their end.
 */
#include <gmock/gmock.h>

#include <memory>
#include <string>

#include "engine/base/Event.h"

namespace engine {
namespace {

using testing::ElementsAre;

struct Listener : Trackable {
  explicit Listener(std::vector<std::string>& heard, std::string name) : heard(heard), name(name) {}
  void Hear(int value) { heard.push_back(name + std::to_string(value)); }
  std::vector<std::string>& heard;
  std::string name;
};

class EventTest : public testing::Test {
 protected:
  std::vector<std::string> heard;
  Event<int> event;
};

TEST_F(EventTest, CallsInOrderOfAddingAndRemovesByIdentity) {
  Listener a(heard, "a"), b(heard, "b");
  event.Add(&a, &Listener::Hear);
  event.Add(&b, &Listener::Hear);
  event.Add(&a, &Listener::Hear);
  event(1);
  EXPECT_THAT(heard, ElementsAre("a1", "b1", "a1"));

  heard.clear();
  // Takes away one entry, the later one: a, b, a becomes a, b.
  event.Remove(&a, &Listener::Hear);
  event(2);
  EXPECT_THAT(heard, ElementsAre("a2", "b2"));

  heard.clear();
  // Does nothing, as a is still there; a second entry would be heard as another "a3".
  event.AddIfNew(&a, &Listener::Hear);
  event(3);
  EXPECT_THAT(heard, testing::UnorderedElementsAre("a3", "b3"));
}

struct Opens {
  virtual void OnOpen(int value) = 0;
};
struct Closes {
  virtual void OnClose(int value) = 0;
};
struct Door : Trackable, Opens, Closes {
  explicit Door(std::vector<std::string>& heard) : heard(heard) {}
  void OnOpen(int) override { heard.push_back("open"); }
  void OnClose(int) override { heard.push_back("close"); }
  std::vector<std::string>& heard;
};

TEST_F(EventTest, TellsTheMethodsOfSeveralInterfacesApart) {
  Door door(heard);
  event.Add(&door, &Opens::OnOpen);
  event.Add(&door, &Closes::OnClose);
  // The base pointer may have another address than the door that was added, and each method is the
  // first virtual one of its interface. Neither part alone is enough to tell the handlers apart.
  event.Remove(static_cast<Opens*>(&door), &Opens::OnOpen);
  event(1);
  EXPECT_THAT(heard, ElementsAre("close"));
}

TEST_F(EventTest, RefusesAnOwnerWhoseEndNobodyCanTell) {
  struct Stranger : Opens {
    void OnOpen(int) override {}
  } stranger;
  // Opens is no Trackable, which shows only at run time, by a failed cast.
  EXPECT_THROW(event.Add(&stranger, &Opens::OnOpen), std::bad_cast);
}

TEST_F(EventTest, ToleratesHandlersThatHoldWhatListens) {
  struct Leaver : Trackable {
    Leaver(Event<int>& event, Listener& other) : event(event), other(other) {}
    ~Leaver() override { event.Remove(&other, &Listener::Hear); }
    Event<int>& event;
    Listener& other;
  };
  Listener other(heard, "other");
  auto leaver = std::make_shared<Leaver>(event, other);
  EventToken token = event.Add([leaver](int) {});
  event.Add(&other, &Listener::Hear);
  // From here on the handler alone keeps the leaver alive. Removing it destroys the leaver, whose
  // destructor calls Remove on the same event while the first Remove is still at work.
  leaver.reset();
  event.Remove(token);
  event(1);
  EXPECT_TRUE(heard.empty());
  EXPECT_FALSE(event.HasHandlers());
}

TEST_F(EventTest, ToleratesChangesWhileItCalls) {
  Listener late(heard, "late"), removed(heard, "removed");
  EventToken self = event.Add([&](int) {
    heard.push_back("first");
    event.Remove(self);
    // Removing works at once, even for a handler whose turn is yet to come, while one that is
    // added has to wait for the next call.
    event.Remove(&removed, &Listener::Hear);
    event.Add(&late, &Listener::Hear);
  });
  event.Add(&removed, &Listener::Hear);
  event(1);
  EXPECT_THAT(heard, ElementsAre("first"));
  event(2);
  EXPECT_THAT(heard, ElementsAre("first", "late2"));
}

TEST_F(EventTest, FinishesACallThatForgetsItsHandlers) {
  // Unlike Remove, Clear lets the running call reach the remaining handlers; only the next call
  // finds none.
  event.Add([&](int) { event.Clear(); });
  event.Add([&](int) { heard.push_back("second"); });
  event(1);
  event(2);
  EXPECT_THAT(heard, ElementsAre("second"));
}

TEST_F(EventTest, NeverCallsIntoAnObjectThatIsGone) {
  auto gone = std::make_unique<Listener>(heard, "gone");
  event.Add(gone.get(), &Listener::Hear);
  event.Add(gone.get(), [&](int) { heard.push_back("function"); });
  gone.reset();
  event(1);
  EXPECT_TRUE(heard.empty());
  EXPECT_FALSE(event.HasHandlers());
}

TEST(EventLifeTest, MayDestroyItsOwnOwnerWhileItCalls) {
  int calls = 0;
  auto event = std::make_unique<Event<>>();
  event->Add([&] {
    ++calls;
    // Destroys the event in the middle of its own call. The second handler is still called, so the
    // call can't depend on the event being alive.
    event.reset();
  });
  event->Add([&] { ++calls; });
  (*event)();
  EXPECT_EQ(calls, 2);
}

}  // namespace
}  // namespace engine

TEST(EventThatIsNeverCalled, LetsGoOfTheHandlersOfObjectsThatAreGone) {
  struct Owner : engine::Trackable {};
  engine::Event<> event;
  const auto held = std::make_shared<int>();
  for (int i = 0; i < 100; ++i) {
    Owner owner;
    event.Add(&owner, [held] {});
  }
  // Each handler holds a copy of the pointer, which would make 101. As nothing calls the event,
  // adding has to clear out the dead ones.
  EXPECT_LT(held.use_count(), 10);
}
