#include "engine/base/Event.h"

#include <gmock/gmock.h>

#include <memory>
#include <string>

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
  event.Remove(&a, &Listener::Hear);
  event(2);
  EXPECT_THAT(heard, ElementsAre("a2", "b2"));
}

TEST_F(EventTest, ToleratesChangesWhileItCalls) {
  Listener late(heard, "late"), removed(heard, "removed");
  EventToken self = event.Add([&](int) {
    heard.push_back("first");
    event.Remove(self);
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
    event.reset();
  });
  event->Add([&] { ++calls; });
  (*event)();
  EXPECT_EQ(calls, 2);
}

}  // namespace
}  // namespace engine
