/*
 * Gives commands to the popup service and compares the order in which popups come, open and go.
 * SetUp makes a service with known keys, and Get adds listeners that write a popup's events into
 * one shared list. Commands need frames to take effect, so Take settles first, then hands over the
 * list and empties it. IsUsable and IsGone describe the two states of rest, and IsDim tells
 * whether the layer behind the popups stops touches. That layer may take longer to fade than the
 * popups, hence the waits before some checks.
 */
#include "engine/animation/Animator.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "support/PopupTest.h"
#include "support/TestResources.h"
#include "ui/popups/AnimatorPopup.h"
#include "ui/views/IViewModel.h"

using game::AnimatorPopup;
using game::IPopup;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Weather : game::BaseViewModel {};

// Keeps the model it was given, so that a test can compare the pointer.
class WeatherPopup : public AnimatorPopup, public game::IPopupView<Weather> {
 public:
  void SetViewModel(Weather* viewModel) override { shown = viewModel; }
  Weather* shown = nullptr;
};
ENGINE_COMPONENT(WeatherPopup);

// Three popups, and the order in which they come and go.
class PopupServiceTest : public PopupTest {
 protected:
  void SetUp() override {
    PopupTest::SetUp();
    // C is destroyed when it hides and does without the dim layer. View gives no path; the test
    // that uses it writes Popups/View.template.json.
    MakeService(R"({"Key":"A","ResourcePath":"Popups/BasePopup"},
                   {"Key":"B","ResourcePath":"Popups/BasePopup"},
                   {"Key":"C","ResourcePath":"Popups/BasePopup","DestroyOnHide":true,"HideDim":true},
                   {"Key":"View"})");
    a = Get("A");
    b = Get("B");
  }

  IPopup* Get(const std::string& key) {
    // Listeners are added at each call, so a second call for the same living popup would note its
    // events twice.
    IPopup* popup = Service().GetPopup<AnimatorPopup>(key);
    popup->IntroStartEvent.Add([this, key](IPopup&) { happened.push_back(key + " comes"); });
    popup->IntroEndEvent.Add([this, key](IPopup&) { happened.push_back(key + " is open"); });
    popup->OutroEndEvent.Add([this, key](IPopup&) { happened.push_back(key + " is gone"); });
    return popup;
  }
  std::vector<std::string> Take() {
    Settle();
    return std::exchange(happened, {});
  }

  static bool IsUsable(const IPopup* popup) {
    return popup->IsOn() && popup->IsGameObjectActive() && popup->IsInteractable() &&
           !popup->IsTransitioningIn() && engine::CanvasGroup::LetsInteract(popup->GetGameObject());
  }
  static bool IsGone(const IPopup* popup) { return !popup->IsOn() && !popup->IsGameObjectActive(); }
  // Whether a touch beside all popups reaches the game.
  static bool IsDim() { return engine::Canvas::Hit({10, 10}); }

  IPopup* a;
  IPopup* b;
  std::vector<std::string> happened;
};

}  // namespace

TEST_F(PopupServiceTest, OpensAndCloses) {
  EXPECT_TRUE(IsGone(a));
  EXPECT_FALSE(IsDim());
  Service().OpenAndCloseOthers(a);
  EXPECT_TRUE(Service().IsTransitioning());
  Play().Frames(4);
  EXPECT_TRUE(a->IsTransitioningIn());
  // The dim layer stops touches during the intro already, while the popup itself takes none until
  // it is open.
  EXPECT_FALSE(engine::CanvasGroup::LetsInteract(a->GetGameObject()));
  EXPECT_TRUE(IsDim());
  EXPECT_THAT(Take(), ElementsAre("A comes", "A is open"));
  EXPECT_TRUE(IsUsable(a));
  EXPECT_EQ(Service().ActivePopup(), a);
  EXPECT_TRUE(Service().IsAnyPopupOpen());

  Service().ClosePopup(a);
  // Both change inside the call; the outro follows in later frames.
  EXPECT_FALSE(a->IsInteractable());
  EXPECT_FALSE(a->IsOn());
  EXPECT_THAT(Take(), ElementsAre("A is gone"));
  EXPECT_TRUE(IsGone(a));
  EXPECT_EQ(Service().ActivePopup(), nullptr);
  Play().Wait(0.5);
  EXPECT_FALSE(IsDim());
}

TEST_F(PopupServiceTest, PutsOneOnTopOfAnother) {
  Service().OpenAndCloseOthers(a);
  Take();
  Service().OpenAndGoToFrontOfQueue(b);
  // B is the active one at once, although A has to go before B comes.
  EXPECT_EQ(Service().ActivePopup(), b);
  EXPECT_THAT(Take(), ElementsAre("A is gone", "B comes", "B is open"));
  EXPECT_TRUE(IsGone(a));
  EXPECT_TRUE(IsDim());

  Service().ClosePopup(b);
  bool stayedDim = true;
  // The comma operator looks at the layer at each poll and then returns whether A is back; &=
  // remembers a single miss.
  Play().WaitUntil("A is back", [&] { return stayedDim &= IsDim(), IsUsable(a); });
  EXPECT_TRUE(stayedDim) << "The game could be touched between two popups";
  EXPECT_THAT(Take(), ElementsAre("B is gone", "A comes", "A is open"));
  EXPECT_EQ(Service().ActivePopup(), a);

  // Whatever lies below comes back once more when all is cleared away for a new one.
  Service().OpenAndGoToFrontOfQueue(b);
  Take();
  IPopup* c = Get("C");
  Service().OpenAndCloseOthers(c);
  EXPECT_THAT(Take(), ElementsAre("B is gone", "A comes", "A is open", "A is gone", "C comes", "C is open"));
  Play().Wait(0.5);
  EXPECT_FALSE(IsDim()) << "C hides the dim layer";
  engine::Ref<IPopup> old = c;
  Service().ClosePopup(c);
  Take();
  EXPECT_FALSE(old) << "C is made anew each time";
  c = Get("C");
  Service().OpenAndCloseOthers(c);
  Take();
  // C would be destroyed after its outro, but an opening that waits for it keeps it alive. Of the
  // two openings one is carried out, and the other reports that C is already open.
  Service().ClosePopup(c);
  Service().OpenAndGoToFrontOfQueue(c);
  Service().OpenAndCloseOthers(c);
  Take();
  EXPECT_TRUE(IsUsable(c)) << "... but not while somebody waits for this one";
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("already open")));
}

TEST_F(PopupServiceTest, CarriesOutCommandsOfOneFrameInTurn) {
  // The second command waits until the first is done, so A opens fully before it goes.
  Service().OpenAndCloseOthers(a);
  Service().OpenAndCloseOthers(b);
  EXPECT_THAT(Take(), ElementsAre("A comes", "A is open", "A is gone", "B comes", "B is open"));

  // Put on top together, they open one after the other and come back in that order.
  IPopup* c = Get("C");
  // B goes, A opens, and C covers A. Closing C then uncovers A, and closing A uncovers B.
  Service().OpenAndGoToFrontOfQueue(a);
  Service().OpenAndGoToFrontOfQueue(c);
  Take();
  EXPECT_TRUE(IsUsable(c));
  EXPECT_TRUE(IsGone(a));
  EXPECT_TRUE(IsGone(b));
  Service().ClosePopup(c);
  EXPECT_THAT(Take(), ElementsAre("C is gone", "A comes", "A is open"));

  // Someone taps twice, then everything closes: what comes too late is dropped.
  Service().ClosePopup(a);
  Service().ClosePopup(a);
  EXPECT_THAT(Take(), ElementsAre("A is gone", "B comes", "B is open"));
  EXPECT_TRUE(IsUsable(b));
  // Closing everything also drops the opening that follows in the same frame: B goes and A doesn't
  // come.
  Service().CloseAllPopups();
  Service().OpenAndCloseOthers(a);
  EXPECT_THAT(Take(), ElementsAre("B is gone"));
}

TEST_F(PopupServiceTest, ClosesAPopupThatOpens) {
  Service().OpenAndCloseOthers(a);
  Play().Frames(5);
  // The intro runs to its end first, hence "A is open" before "A is gone".
  Service().ClosePopup(a);
  EXPECT_THAT(Take(), ElementsAre("A comes", "A is open", "A is gone"));
  EXPECT_TRUE(IsGone(a));

  // Beside the queue nothing waits: in the same frame, in the next, and in the middle of the intro.
  for (int frames : {0, 1, 5}) {
    Service().OpenPopupOnly(b);
    Play().Frames(frames);
    Service().ClosePopup(b);
    Take();
    Play().Wait(0.5);
    EXPECT_TRUE(IsGone(b)) << frames;
    EXPECT_FALSE(IsDim()) << frames;
  }
}

TEST_F(PopupServiceTest, KeepsTheDimLayerUnderWhatStaysOpen) {
  Service().OpenAndCloseOthers(a);
  Take();
  Service().OpenPopupOnly(b);
  Play().Wait(0.5);
  EXPECT_TRUE(IsUsable(a));
  EXPECT_TRUE(IsUsable(b));
  // B was opened beside A, and closing it must leave the layer that A still needs.
  Service().ClosePopup(b);
  Take();
  Play().Wait(0.5);
  EXPECT_TRUE(IsUsable(a));
  EXPECT_TRUE(IsDim());
}

TEST_F(PopupServiceTest, OpensOneOnlyWhenTheOtherIsGone) {
  Service().OpenAndCloseOthers(a);
  Service().OpenAndGoToFrontOfQueue(b);
  Take();
  // The one that is covered goes while another one waits for its turn.
  IPopup* c = Get("C");
  // A is covered here, so it leaves without an event and doesn't show up between B and C.
  Service().ClosePopup(a);
  Play().Frames(1);
  Service().OpenAndGoToFrontOfQueue(c);
  EXPECT_THAT(Take(), ElementsAre("B is gone", "C comes", "C is open"));

  Service().OpenAndCloseOthers(a);
  Take();
  Service().OpenPopupOnly(b);
  Play().Wait(0.5);
  Take();
  // B is open beside A already. Putting it on top sends A away, and B has no second intro.
  Service().OpenAndGoToFrontOfQueue(b);
  EXPECT_THAT(Take(), ElementsAre("A is gone"));
  Play().Wait(0.5);
  EXPECT_TRUE(IsUsable(b));
  EXPECT_TRUE(IsDim()) << "The game could be touched below an open popup";

  Service().ClosePopup(b);
  Service().OpenPopupOnly(b);
  EXPECT_THAT(Take(), ElementsAre("B is gone", "A comes", "A is open")) << "It can't come while it goes";
}

TEST_F(PopupServiceTest, ClosesEverythingWithTheScene) {
  Service().OpenAndCloseOthers(a);
  Service().OpenAndGoToFrontOfQueue(b);
  Play().Frames(5);
  ASSERT_TRUE(a->IsTransitioningIn());
  a->OnHide.Add([](IPopup&) { Service().GetPopup<IPopup>("C"); });  // One more, while they are reset.
  OpenScene();
  // No Settle stands in between: after the change of scene nothing may still be on its way.
  EXPECT_TRUE(IsGone(a));
  EXPECT_FALSE(Service().IsTransitioning());
  EXPECT_EQ(Service().ActivePopup(), nullptr);
  Play().Wait(0.5);
  EXPECT_FALSE(IsDim());
  Take();

  Service().OpenAndCloseOthers(a);
  EXPECT_THAT(Take(), ElementsAre("A comes", "A is open"));
  EXPECT_TRUE(IsUsable(a));
}

TEST_F(PopupServiceTest, OpensAPopupAgainThatWasResetOrSwitchedOffAtAnyMoment) {
  const std::function<void()> interruptions[] = {[&] { a->ResetPopup(); },
                                                 [&] { a->SetGameObjectActive(false); }};
  const struct {
    const char* name;
    // -1 in framesClosing means that the popup is closed after the interruption instead of before
    // it; 0 closes it in the very same frame.
    int framesOpen, framesClosing;
  } moments[] = {{"opening", 6, -1}, {"open", 40, -1}, {"about to close", 40, 0}, {"closing", 40, 3}};
  for (const auto& interrupt : interruptions) {
    for (const auto& moment : moments) {
      SCOPED_TRACE(moment.name);
      const double start = engine::Time::Now();
      Service().OpenAndCloseOthers(a);
      Play().Frames(moment.framesOpen);
      if (moment.framesClosing >= 0) {
        Service().ClosePopup(a);
        Play().Frames(moment.framesClosing);
      }
      // Takes the popup out of its animation, so the service can't count on the usual end of an
      // intro or outro.
      interrupt();
      EXPECT_FALSE(a->IsTransitioningIn() || a->IsTransitioningOut());
      if (moment.framesClosing < 0) Service().ClosePopup(a);
      Take();
      Service().OpenAndCloseOthers(a);
      EXPECT_THAT(Take(), ElementsAre("A comes", "A is open"));
      EXPECT_TRUE(IsUsable(a));
      // A service that sat waiting for an interrupted animation would lose time here.
      EXPECT_LT(engine::Time::Now() - start, 2);
      Service().ClosePopup(a);
      Take();
    }
  }
}

TEST_F(PopupServiceTest, DimsTheGameUntilTheLastPopupBesideTheStackIsGone) {
  // B opens beside the stack in the first round and on it in the second. In both, A still needs
  // the layer when B is gone.
  for (auto open : {&game::IPopupService::OpenPopupOnly, &game::IPopupService::OpenAndCloseOthers}) {
    Service().OpenPopupOnly(a);
    Play().Wait(0.5);
    (Service().*open)(b);
    Play().Wait(0.5);
    Service().ClosePopup(b);
    Play().Wait(1);
    EXPECT_TRUE(IsDim());
    Service().ClosePopup(a);
    Play().Wait(1);
    EXPECT_FALSE(IsDim());
  }
}

TEST_F(PopupServiceTest, WaitsForNoBrokenPopup) {
  Service().OpenAndCloseOthers(a);
  Take();
  // Without a controller nothing is animated, so the service has to stop waiting for A by itself
  // and report it.
  a->GetGameObject().Get<engine::Animator>()->SetController(nullptr);
  Service().OpenAndCloseOthers(b);
  EXPECT_THAT(Take(), ElementsAre("A is gone", "B comes", "B is open"));
  EXPECT_TRUE(IsGone(a));
  Service().OpenAndGoToFrontOfQueue(a);
  Service().OpenAndCloseOthers(b);
  // A has no intro that could start, so "A comes" is missing, yet it is opened and closed in its
  // turn.
  EXPECT_THAT(Take(), ElementsAre("B is gone", "A is open", "A is gone", "B comes", "B is open"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("its outro"), HasSubstr("its intro")));

  // Commands for a popup that somebody destroyed are dropped, and what lies below it comes back.
  Service().OpenAndGoToFrontOfQueue(b);
  IPopup* c = Get("C");
  Service().OpenAndGoToFrontOfQueue(c);
  // C is destroyed before a frame could carry out its opening, so B has to end up on top.
  engine::DestroyNow(&c->GetGameObject());
  Take();
  EXPECT_TRUE(IsUsable(b));
  EXPECT_EQ(Service().ActivePopup(), b);
}

TEST_F(PopupServiceTest, HandsOutViewsWithTheirModel) {
  game::TestResources resources;
  resources.Write(
      "Popups/View.template.json",
      R"({"name":"View","CanvasGroup":{},"Animator":{},"WeatherPopup":{"canvasGroup":".","animator":"."}})");
  auto& service = dynamic_cast<game::NewPopupService&>(Service());
  Weather rain;
  auto* view = service.GetPopupView("View", &rain);
  ASSERT_TRUE(view);
  EXPECT_EQ(dynamic_cast<WeatherPopup*>(view)->shown, &rain);
  // The popup A exists but is no view of Weather, so the answer is null and an error.
  EXPECT_EQ(service.GetPopupView("A", &rain), nullptr);
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("Unable to find a PopupView with popupKey A with ViewModel Weather")));
}

TEST_F(PopupServiceTest, RefusesWhatItCantOpen) {
  EXPECT_EQ(Service().GetPopup<AnimatorPopup>(""), nullptr);
  EXPECT_EQ(Service().GetPopup<AnimatorPopup>("Z"), nullptr);
  Service().OpenAndCloseOthers(nullptr);
  Service().ClosePopup(nullptr);
  // The errors come in the order of the calls, and the two commands with null set nothing in
  // motion.
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("Missing popupKey"), HasSubstr("Cannot find PopupConfig for Z"),
                          HasSubstr("Cannot open a null popup."), HasSubstr("Cannot close a null popup.")));
  EXPECT_FALSE(Service().IsTransitioning());
}
