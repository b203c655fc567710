/*
 * Runs coroutines under a world whose frames the tests advance by hand, and checks in which frame
 * each part runs and how it ends. The coroutines write to the shared list steps, a Scope adds a
 * line when its coroutine is unwound, and TakeSteps hands the list over and empties it, so each
 * check sees only what happened since the last. Routines are started by the world or by an owner;
 * tasks also carry a result or an error to whoever awaits them.
 */
#include <thread>

#include "engine/routines/Routine.h"
#include "engine/routines/Task.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

std::vector<std::string> steps;
std::vector<std::string> TakeSteps() {
  return std::exchange(steps, {});
}

struct Scope {
  std::string name;
  // Runs both when a coroutine reaches its end and when it is destroyed at a wait, so it shows
  // when the locals really go.
  ~Scope() { steps.push_back("end of " + name); }
};

class Owner : public Component {};

class RoutineTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    // The list outlives each test, and coroutines unwound after a test's last check may still have
    // added to it.
    steps.clear();
  }
};

// The name is taken by value: a coroutine keeps its parameters across waits, and a reference could
// outlive the string.
Routine Inner(std::string name, int frames) {
  Scope scope{name};
  for (int i = 0; i < frames; ++i) {
    steps.push_back(name + std::to_string(i));
    co_await NextFrame();
  }
}

Routine Outer() {
  steps.push_back("outer");
  co_await Inner("x", 2);
  co_await Inner("none", 0);
  steps.push_back("after");
}

TEST_F(RoutineTest, RunsToItsFirstWaitAtOnceAndNests) {
  // Two waits cost two frames and nesting costs none: the frame that ends "x" also runs the empty
  // Inner and the rest of Outer.
  RoutineHandle handle = StartRoutine(Outer());
  EXPECT_THAT(TakeSteps(), ElementsAre("outer", "x0"));
  Frames(1);
  EXPECT_THAT(TakeSteps(), ElementsAre("x1"));
  Frames(1);
  EXPECT_THAT(TakeSteps(), ElementsAre("end of x", "end of none", "after"));
  EXPECT_FALSE(handle.IsRunning());
}

Routine Clocks() {
  co_await Seconds(0.5);
  steps.push_back("game " + std::to_string(Time::Frame()));
  co_await RealSeconds(0.25);
  steps.push_back("real " + std::to_string(Time::Frame()));
  co_await Seconds(0);
  steps.push_back("none " + std::to_string(Time::Frame()));
  co_await Until([] { return true; });
  steps.push_back("until " + std::to_string(Time::Frame()));
  co_await EndOfFrame();
  steps.push_back("end " + std::to_string(Time::Frame()));
}

TEST_F(RoutineTest, WaitsByTheClockItNames) {
  Time::SetScale(0.5f);
  StartRoutine(Clocks());
  // At half speed a frame of 0.125 adds 0.0625 of game time, so Seconds(0.5) ends at frame 8.
  // RealSeconds(0.25) then takes two frames although the game stands still. Seconds(0) does not go
  // on while the scale is 0, so it ends at frame 13, and the two waits after it end within that
  // frame.
  Frames(8, 0.125f);
  Time::SetScale(0);
  Frames(4, 0.125f);
  EXPECT_THAT(TakeSteps(), ElementsAre("game 8", "real 10"));
  Time::SetScale(1);
  Frames(1, 0.125f);
  EXPECT_THAT(TakeSteps(), ElementsAre("none 13", "until 13", "end 13"));
}

TEST_F(RoutineTest, EndsWithItsObjectUnwound) {
  Owner& owner = NewObject<Owner>("owner");
  owner.StartRoutine(Inner("off", 9));
  // Switching off the component leaves its routine running. Switching off the object unwinds it at
  // once, without waiting for a frame.
  owner.SetEnabled(false);
  Frames(1);
  EXPECT_THAT(TakeSteps(), ElementsAre("off0", "off1"));
  owner.Object().SetActive(false);
  EXPECT_THAT(TakeSteps(), ElementsAre("end of off"));
  EXPECT_FALSE(owner.StartRoutine(Inner("never", 1)));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("switched off")));
}

Routine EndsItself(Ref<Owner> owner) {
  Scope scope{"itself"};
  co_await NextFrame();
  // This destroys the owner of the very routine that runs. The code goes on to its next wait and
  // is unwound there, so nothing after that wait happens.
  DestroyNow(&owner->Object());
  steps.push_back("still here");
  co_await NextFrame();
  steps.push_back("never");
}

TEST_F(RoutineTest, MayDestroyItsOwner) {
  Owner& owner = NewObject<Owner>("owner");
  owner.StartRoutine(EndsItself(&owner));
  Frames(3);
  EXPECT_THAT(TakeSteps(), ElementsAre("still here", "end of itself"));
}

// The step after the wait must not be reached, whether the condition destroys the owner or throws.
Routine WaitsFor(std::function<bool()> condition) {
  Scope scope{"wait"};
  co_await Until(condition);
  steps.push_back("never");
}

TEST_F(RoutineTest, EndsWhereItsConditionEndsItOrFails) {
  Owner& owner = NewObject<Owner>("owner");
  owner.StartRoutine(WaitsFor([&] {
    // Both conditions are harmless at frame 0, so the routines get to wait first. This one then
    // answers true, yet the routine does not go on, because its owner is gone.
    if (Time::Frame() > 0) DestroyNow(&owner.Object());
    return Time::Frame() > 0;
  }));
  StartRoutine(WaitsFor([] {
    if (Time::Frame() > 0) throw std::runtime_error("no condition");
    return false;
  }));
  Frames(3);
  EXPECT_THAT(TakeSteps(), ElementsAre("end of wait", "end of wait"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("no condition")));
}

TEST_F(RoutineTest, NeverStartsForAnOwnerThatIsGone) {
  Owner& owner = NewObject<Owner>("owner");
  DestroyNow(&owner);
  // The body never begins, so not even its Scope reports an end.
  EXPECT_FALSE(owner.StartRoutine(Inner("orphan", 1)));
  EXPECT_THAT(TakeSteps(), ElementsAre());
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("destroyed")));
}

Routine Fails() {
  co_await NextFrame();
  throw std::runtime_error("deep");
}
Routine Catches() {
  try {
    co_await Fails();
  } catch (const std::exception& error) {
    steps.push_back(error.what());
  }
  // Nothing catches this second error, so it goes to the log. The first was caught above and is
  // not logged, which leaves one error for two throws.
  co_await Fails();
}

TEST_F(RoutineTest, PassesErrorsUpAndLogsTheLast) {
  StartRoutine(Catches());
  Frames(3);
  EXPECT_THAT(TakeSteps(), ElementsAre("deep"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("deep")));
}

// Its methods look at their object after each wait.
class Walker : public Component {
 public:
  Routine Walk() {
    Scope scope{name_};
    for (int i = 0;; ++i) {
      steps.push_back(name_ + std::to_string(i));
      // The size stands on both sides and cancels out, leaving Frame() > i + 1. It is there to
      // read the walker each time the condition is asked, which must not happen once the walker is
      // destroyed.
      co_await Until([this, i] { return name_.size() + Time::Frame() > name_.size() + i + 1; });
    }
  }
  Task<int> Count() {
    Scope scope{name_};
    for (int i = 0; i < 3; ++i) co_await NextFrame();
    steps.push_back(name_ + " counted");
    co_return 3;
  }

 private:
  // Too long for the buffer inside a usual std::string, so the text lies in memory of its own that
  // is freed with the walker.
  std::string name_ = "a walker with a name of some length";
};

// This routine does not belong to the walker, so it lives on. When Walk is cut short it simply
// continues, while Ask gets an exception, since there is no number to give it.
Routine Follow(Ref<Walker> walker) {
  co_await walker->Walk();
  steps.push_back("alone");
}
Task<> Ask(Ref<Walker> walker) {
  try {
    co_await walker->Count();
  } catch (const std::exception&) {
    steps.push_back("no count");
  }
}

TEST_F(RoutineTest, MethodsEndWithTheirObject) {
  Walker& walker = NewObject<Walker>("walker");
  StartRoutine(Follow(&walker));
  Ask(&walker);
  // Nobody holds this task, but it still runs until the walker is destroyed.
  static_cast<void>(walker.Count());
  Frames(1);
  walker.Object().SetActive(false);
  Frames(1);
  EXPECT_THAT(TakeSteps(), testing::Not(testing::Contains(testing::StartsWith("end"))));
  DestroyNow(&walker.Object());
  // These are the Scopes of the two Count tasks. Walk is unwound in a later frame, together with
  // the news to those who await.
  EXPECT_EQ(TakeSteps().size(), 2u) << "tasks unwind before their object is gone";
  Frames(3);
  EXPECT_THAT(TakeSteps(), testing::UnorderedElementsAre("no count", "alone", testing::StartsWith("end")));
}

Task<int> Add(Task<int> a, int b) {
  // co_await binds tighter than the plus, so this waits for a and then adds b.
  int sum = co_await a + b;
  co_return sum;
}
Task<> Report(Task<int> sum) {
  steps.push_back("sum " + std::to_string(co_await sum));
}
Task<int> Broken() {
  co_await NextFrame();
  throw std::runtime_error("no answer");
}

TEST_F(RoutineTest, TasksAnswerFromOtherThreadsWithinOneFrame) {
  TaskSource<int> source;
  Task<> report = Report(Add(Add(source.GetTask(), 1), 10));
  // Set only leaves the answer. The waiting tasks go on in the next frame, not in this thread, and
  // the whole chain of 100 + 1 + 10 is done within that one frame.
  std::thread([source] { source.Set(100); }).join();
  EXPECT_FALSE(report.IsDone());
  Frames(1);
  EXPECT_TRUE(report.IsDone());
  EXPECT_THAT(TakeSteps(), ElementsAre("sum 111"));
  EXPECT_EQ(Add(source.GetTask(), 2).Result(), 102) << "an answered task goes on at once";
}

TEST_F(RoutineTest, TasksThatFailTellWhoeverAwaitsOrElseTheLog) {
  {
    // The error of Broken passes through Add to Result. The braces destroy the task before the log
    // is checked, so an error that was handed over is shown not to be logged again.
    Task<int> sum = Add(Broken(), 1);
    Frames(2);
    EXPECT_THROW(sum.Result(), std::runtime_error);
  }
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
  Broken();
  Frames(2);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("no answer")));
}

}  // namespace
}  // namespace engine
