/*
 * Pins down the life of objects and components in a running world: the order of their hooks, their
 * references, scenes, and what happens when hooks throw, hide or destroy things themselves.
 * Recorder and Meddler write their hooks into the shared list calls, and TakeCalls hands that list
 * over and empties it, so a check sees just what happened since the last one. Frames moves the
 * world on, and hooks such as OnStart and OnUpdate wait for it, while DestroyNow acts at once.
 */
#include "support/WorldTest.h"

#include <functional>

#include "engine/base/MainThread.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

std::vector<std::string> calls;

std::vector<std::string> TakeCalls() {
  return std::exchange(calls, {});
}

class Recorder : public Component {
 public:
  Ref<Recorder> friendly;
  Ref<GameObject> thing;

  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("friendly", friendly);
    f("thing", thing);
  }

 protected:
  void OnCreate() override { Say("create"); }
  void OnEnable() override { Say("enable"); }
  void OnStart() override { Say("start"); }
  void OnUpdate() override { Say("update"); }
  void OnLateUpdate() override { Say("late"); }
  void OnDisable() override { Say("disable"); }
  void OnDestroy() override { Say("destroy"); }

 private:
  // Reads the name at the time of the call, so a renamed object shows up under its new name.
  void Say(const char* what) { calls.push_back(Object().Name() + " " + what); }
};
// The JSON templates name Recorder, so it is registered; components that are made with NewObject
// alone, such as HidesItself, go without.
ENGINE_COMPONENT(Recorder);

class HidesItself : public Component {
 protected:
  void OnStart() override { Object().SetActive(false); }
};

class WorldLifeTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    calls.clear();
  }
};

TEST_F(WorldLifeTest, CallsHooksInOrder) {
  auto pair = TemplateOf(R"({"name":"a","Recorder":{},"children":[{"name":"b","Recorder":{}}]})");
  GameObject& a = Instantiate(pair);
  a.SetName("a");
  EXPECT_THAT(TakeCalls(), ElementsAre("a(Clone) create", "b create", "a(Clone) enable", "b enable"));
  Frames(1);
  EXPECT_THAT(TakeCalls(), ElementsAre("a start", "b start", "a update", "b update", "a late", "b late"));

  a.SetActive(false);
  Frames(1);
  EXPECT_THAT(TakeCalls(), ElementsAre("a disable", "b disable"));
  a.SetActive(true);
  Frames(1);
  EXPECT_THAT(TakeCalls(), ElementsAre("a enable", "b enable", "a update", "b update", "a late", "b late"));

  Ref<GameObject> remembered = &a;
  Destroy(&a);
  Destroy(&a);
  // Destroy waits for the end of the frame: the reference still holds here, the coming frame runs
  // in full, and the second call adds no second set of hooks.
  EXPECT_TRUE(remembered);
  Frames(1);
  EXPECT_THAT(TakeCalls(), ElementsAre("a update", "b update", "a late", "b late", "a disable", "b disable",
                                       "a destroy", "b destroy"));
  EXPECT_FALSE(remembered);
}

TEST_F(WorldLifeTest, WakesWhatIsOffOnlyWhenItIsSwitchedOn) {
  GameObject& parent = NewObject("parent");
  GameObject& child =
      Instantiate(TemplateOf(R"({"name":"c","active":false,"Recorder":{"enabled":false}})"), &parent);
  EXPECT_THAT(TakeCalls(), IsEmpty());
  parent.SetActive(false);
  child.SetActive(true);
  EXPECT_THAT(TakeCalls(), IsEmpty());
  parent.SetActive(true);
  Frames(1);
  // Creation waits until the object and its parent are both active. The component itself is still
  // disabled, so enable and start wait for SetEnabled.
  EXPECT_THAT(TakeCalls(), ElementsAre("c(Clone) create"));
  child.Get<Recorder>()->SetEnabled(true);
  Frames(1);
  EXPECT_THAT(TakeCalls(),
              ElementsAre("c(Clone) enable", "c(Clone) start", "c(Clone) update", "c(Clone) late"));
}

class TakesAlong : public Component {
 public:
  Ref<GameObject> thing;

 protected:
  // Ends the child while its parent is already being ended, so the child is up for destruction
  // twice.
  void OnDisable() override { DestroyNow(thing.Get()); }
};

TEST_F(WorldLifeTest, DisablesWhatEndsWhileItsSceneCloses) {
  auto& first = NewObject<TakesAlong>("first");
  first.thing = &NewObject<Recorder>("last", &first.Object()).Object();
  TakeCalls();
  DestroyNow(&first.Object());
  EXPECT_THAT(TakeCalls(), ElementsAre("last disable", "last destroy"));
  Frames(1);
  EXPECT_THAT(TakeCalls(), IsEmpty());
}

TEST_F(WorldLifeTest, StartsOnceEvenIfItHidesItself) {
  GameObject& object = NewObject<HidesItself>("shy").Object();
  Frames(1);
  EXPECT_FALSE(object.IsActive());
  object.SetActive(true);
  Frames(2);
  // A second OnStart would have hidden it again.
  EXPECT_TRUE(object.IsActive());
}

TEST_F(WorldLifeTest, NothingIsSeenBeforeItHasStarted) {
  class Maker : public Component {
   protected:
    void OnUpdate() override {
      if (!std::exchange(hasMade_, true)) NewObject<Recorder>("made");
    }

   private:
    bool hasMade_ = false;
  };
  NewObject<Maker>("maker");
  Frames(1);
  // Made during the updates, so it misses them in this frame, but it is started before the late
  // updates.
  EXPECT_THAT(TakeCalls(), ElementsAre("made create", "made enable", "made start", "made late"));
}

TEST_F(WorldLifeTest, ClonesReferToTheirOwnTree) {
  GameObject& outside = NewObject("outside");
  auto pair = TemplateOf(R"({"name":"a","Recorder":{"friendly":"b","thing":"b/c"},
      "children":[{"name":"b","Recorder":{"friendly":"a","thing":"."},"children":[{"name":"c"}]}]})");
  GameObject& a = Instantiate(pair);
  Recorder& first = *a.Get<Recorder>();
  EXPECT_EQ(&first.friendly->Object(), a.Find("b"));
  EXPECT_EQ(first.thing, a.Find("b/c"));
  EXPECT_EQ(first.friendly->friendly, &first);

  first.thing = &outside;
  // A reference that leads out of the copied tree stays as it is, while those inside lead to the
  // copy.
  GameObject& copy = Instantiate(a);
  EXPECT_EQ(copy.Get<Recorder>()->friendly, copy.Find("b")->Get<Recorder>());
  EXPECT_EQ(copy.Get<Recorder>()->thing, &outside);
}

TEST_F(WorldLifeTest, KeepsPlacesThroughNewParents) {
  GameObject& parent = NewObject("parent");
  parent.transform.SetLocalPosition({10, 0});
  parent.transform.SetLocalRotation(90);
  parent.transform.SetLocalScale(2);
  GameObject& child = NewObject("child");
  child.transform.SetLocalPosition({10, 4, 3});
  child.SetParent(&parent);
  // The child lies 4 above the parent. Turned back by 90 degrees that is 4 along x, halved by the
  // scale of 2; its own scale becomes 1 / 2.
  EXPECT_NEAR(child.transform.LocalPosition().x, 2, 1e-5);
  EXPECT_NEAR(child.transform.LocalScale().x, 0.5, 1e-5);
  parent.transform.SetLocalPosition({0, 0});
  // The local (2, 0) now gives (0, 4): doubled, turned by 90 degrees and added to the parent's new
  // place.
  EXPECT_NEAR(child.transform.Position().x, 0, 1e-5);
  EXPECT_NEAR(child.transform.Position().y, 4, 1e-5);

  parent.SetParent(&child);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("can't become a child")));
}

TEST_F(WorldLifeTest, ChangesScenesButKeepsWhatShouldStay) {
  World::Instance().OpenScene(
      *TemplateOf(R"({"children":[{"name":"a","Recorder":{}},{"name":"b","Recorder":{}}]})"), "one");
  EXPECT_THAT(TakeCalls(), ElementsAre("a create", "b create", "a enable", "b enable"));
  KeepAcrossScenes(*FindObject("b"));
  World::Instance().OpenScene(*TemplateOf(R"({"children":[{"name":"c"}]})"), "two");
  EXPECT_THAT(TakeCalls(), ElementsAre("a disable", "a destroy"));
  EXPECT_EQ(World::Instance().ActiveSceneName(), "two");
  EXPECT_FALSE(FindObject("a"));
  EXPECT_TRUE(FindObject("b")->IsActive());

  auto load = World::Instance().LoadScene("NoSuchScene");
  Frames(1);
  EXPECT_TRUE(load->done && load->failed);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("NoSuchScene")));
}

class Thrower : public Component {
 protected:
  void OnUpdate() override { throw std::runtime_error("broken"); }
};

TEST_F(WorldLifeTest, OneBrokenPartDoesNotStopTheFrame) {
  NewObject<Thrower>("bad");
  NewObject<Recorder>("good");
  RunOnMainThread([] { throw std::runtime_error("work"); });
  RunOnMainThread([] { calls.push_back("more work"); });
  Frames(1);
  // The queued work is run before the updates, hence this order, and one throwing piece doesn't
  // keep the next from running.
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("work"),
                                        HasSubstr("bad (engine::(anonymous namespace)::Thrower): broken")));
  EXPECT_THAT(TakeCalls(), testing::IsSupersetOf({"more work", "good late"}));
}

TEST_F(WorldLifeTest, UsingWhatIsGoneCostsOneCall) {
  class User : public Component {
   public:
    Ref<Recorder> used;

   protected:
    void OnUpdate() override { used->friendly = nullptr; }
  };
  auto& user = NewObject<User>("user");
  user.used = &NewObject<Recorder>("used");
  Frames(1);
  // Leaves user.used referring to something gone. The next use ends that one OnUpdate with an
  // error, and the other components go on.
  DestroyNow(&user.used->Object());
  TakeCalls();
  NewObject<Recorder>("next");
  Frames(1);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Recorder that is referred to here is missing")));
  EXPECT_THAT(TakeCalls(), testing::Contains("next update"));
}

TEST_F(WorldLifeTest, StepsAsLongAsTheFramesTake) {
  class Stepper : public Component {
   public:
    float stepped = 0;

   protected:
    void OnFixedUpdate() override { stepped += Time::Delta(); }
  };
  auto& stepper = NewObject<Stepper>("stepper");
  Frames(100, 0.013f);
  // 100 * 0.013 = 1.3 seconds. The fixed steps may lag behind by part of a step, hence the
  // tolerance; outside them Delta is the frame's time again.
  EXPECT_NEAR(stepper.stepped, 1.3f, Time::kFixedStep);
  EXPECT_EQ(Time::Delta(), 0.013f);
}

// Does something in one of its hooks, once.
class Meddler : public Component {
 public:
  enum When { Create, Disable, End };
  When when = Create;
  std::function<void(Meddler&)> act;
  // Static because OnCreate runs inside Add, before a test has a component whose act it could set.
  // The first one created takes it, so later ones aren't touched.
  static inline std::function<void(Meddler&)> actOnCreate;

 protected:
  void OnCreate() override {
    act = std::exchange(actOnCreate, nullptr);
    Say("create", Create);
  }
  void OnEnable() override { calls.push_back("enable"); }
  void OnDisable() override { Say("disable", Disable); }
  void OnDestroy() override { Say("destroy", End); }

 private:
  void Say(const char* what, When now) {
    calls.push_back(what);
    // act is emptied before it runs, since it can bring on further hooks that would run it again.
    // The function taken out lives until the call ends, even if the component doesn't.
    if (now == when && act) std::exchange(act, nullptr)(*this);
  }
};
ENGINE_COMPONENT(Meddler);

TEST_F(WorldLifeTest, EndsOnceWhateverItsHooksEndToo) {
  // Each action is tried on disable and on destroy, and with the component or its whole object
  // ended first: 5 * 2 * 2 = 20 rounds.
  const std::pair<const char*, std::function<void(Meddler&)>> cases[] = {
      {"its object", [](Meddler& m) { DestroyNow(&m.Object()); }},
      {"itself", [](Meddler& m) { DestroyNow(&m); }},
      {"its parent", [](Meddler& m) { DestroyNow(m.Object().Parent()); }},
      {"its sibling", [](Meddler& m) { DestroyNow(m.Object().Parent()->Find("b")); }},
      {"its object, woken again",
       [](Meddler& m) {
         m.Object().SetActive(false);
         m.Object().SetActive(true);
       }},
  };
  for (const auto& [what, act] : cases) {
    for (auto when : {Meddler::Disable, Meddler::End}) {
      for (bool alone : {false, true}) {
        SCOPED_TRACE(std::string(what) + (when == Meddler::End ? " on destroy" : " on disable"));
        GameObject& parent = NewObject("parent");
        auto& meddler = NewObject<Meddler>("a", &parent);
        NewObject<Recorder>("b", &parent);
        Frames(1);
        TakeCalls();
        meddler.when = when;
        meddler.act = act;
        if (alone) {
          DestroyNow(&meddler);
        } else {
          DestroyNow(&meddler.Object());
        }
        DestroyNow(&parent);
        Frames(2);
        std::vector<std::string> heard = TakeCalls();
        // Counts instead of comparing the whole list, because waking the object may add an enable.
        for (const char* once : {"disable", "destroy", "b disable", "b destroy"})
          EXPECT_EQ(std::ranges::count(heard, once), 1) << once;
      }
    }
  }
}

TEST_F(WorldLifeTest, NeverEnablesWhatEndedItselfAtCreation) {
  Meddler::actOnCreate = [](Meddler& m) { DestroyNow(&m); };
  GameObject& object = NewObject("object");
  // What Add returns is already destroyed here, so it isn't used.
  object.Add<Meddler>();
  EXPECT_THAT(TakeCalls(), ElementsAre("create", "destroy"));
  EXPECT_FALSE(object.Get<Meddler>());
  Frames(1);
}

TEST_F(WorldLifeTest, WhatAClosingSceneMakesGoesWithItOrBelongsToTheNext) {
  World::Instance().OpenScene(*TemplateOf(R"({"children":[{"name":"a","Meddler":{}}]})"), "one");
  auto& meddler = *FindObject("a")->Get<Meddler>();
  meddler.when = Meddler::End;
  meddler.act = [](Meddler&) { NewObject<Recorder>("late"); };
  World::Instance().SceneUnloaded.Add([](const std::string&) { NewObject<Recorder>("early"); });
  TakeCalls();
  World::Instance().OpenScene(*TemplateOf(R"({"children":[{"name":"b"}]})"), "two");
  // The object late is made while scene one is closing and ends with it; early is made after the
  // objects of that scene are gone, so it lives on in two.
  EXPECT_THAT(TakeCalls(), ElementsAre("disable", "destroy", "late create", "late enable", "late disable",
                                       "late destroy", "early create", "early enable"));
  Frames(2);
  EXPECT_THAT(TakeCalls(), testing::Contains("early update"));
}

TEST_F(WorldLifeTest, ALoadThatIsReplacedIsOver) {
  // Gallery has to be a scene that exists, since the second load must succeed; the first is over
  // without a frame having passed.
  auto first = World::Instance().LoadScene("NoSuchScene"), second = World::Instance().LoadScene("Gallery");
  EXPECT_TRUE(first->done && first->failed) << "somebody may wait for it";
  EXPECT_FALSE(second->done);
  Frames(1);
  EXPECT_TRUE(second->done && !second->failed);
}

TEST_F(WorldLifeTest, FindsByPathBehindOthersOfTheFirstName) {
  NewObject("row");
  GameObject& button = NewObject("button", &NewObject("row"));
  // The first row has no button, so the search has to go on to the second one instead of giving
  // up.
  EXPECT_EQ(FindObject("row/button"), &button);
}

}  // namespace
}  // namespace engine
