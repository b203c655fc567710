/*
 * Feeds a popup manager with two popups and compares which are open and which one it calls active.
 * Commands take effect over later frames, so Look first runs 60 of them and insists that nothing
 * moves any more. Its answer names the open popups, then the active one; the two differ while a
 * popup waits for its turn.
 */
#include "support/ScreenTest.h"
#include "ui/popups/AnimatorPopup.h"
#include "ui/popups/PopupManager.h"

using game::IPopup;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class PopupManagerTest : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    manager = &engine::NewObject<game::PopupManager>("Manager");
    Show(R"({"template":"Popups/BasePopup","name":"A","active":false},
            {"template":"Popups/BasePopup","name":"B","active":false})");
    // Both start inactive, so the search has to be told to include such objects.
    a = engine::FindObject("A", engine::Inactive::Include)->Get<IPopup>();
    b = engine::FindObject("B", engine::Inactive::Include)->Get<IPopup>();
  }
  // Which are open, and which is on top, once nothing moves.
  std::string Look() {
    Frames(60);
    EXPECT_FALSE(manager->IsTransitioning());
    std::string open;
    for (IPopup* popup : {a, b})
      if (popup->IsOn() && popup->IsGameObjectActive()) open += popup->GetGameObject().Name();
    IPopup* top = manager->ActivePopup();
    return open + ", " + (top ? top->GetGameObject().Name() : "none") + " on top";
  }

  game::PopupManager* manager = nullptr;
  IPopup* a = nullptr;
  IPopup* b = nullptr;
};

}  // namespace

TEST_F(PopupManagerTest, ShowsTheTop) {
  std::vector<std::string> gone;
  manager->PopupOutroEndEvent.Add([&](IPopup& popup) { gone.push_back(popup.GetGameObject().Name()); });
  manager->QueuePopup(a);
  manager->QueuePopup(b);
  EXPECT_EQ(Look(), "A, B on top") << "B waits for its turn";
  manager->ClosePopup(a);
  EXPECT_EQ(Look(), "B, B on top");

  // B goes to make room but stays in the queue, and returns when A closes.
  manager->OpenAndGoToFrontOfQueue(a);
  EXPECT_EQ(Look(), "A, A on top");
  manager->ClosePopup(a);
  EXPECT_EQ(Look(), "B, B on top");

  manager->OpenPopupAndClosePrevious(a);
  manager->OpenPopupAndClosePrevious(b);  // One a frame.
  EXPECT_EQ(Look(), "A, A on top");
  manager->ClosePopup(a);
  EXPECT_EQ(Look(), ", none on top");
  // A goes three times because it is closed, B twice to make room for A.
  EXPECT_THAT(gone, ElementsAre("A", "B", "A", "B", "A"));
}

TEST_F(PopupManagerTest, ForgetsWhatClosesBelowTheTop) {
  manager->QueuePopup(a);
  Frames(60);
  manager->OpenAndGoToFrontOfQueue(b);
  EXPECT_EQ(Look(), "B, B on top");
  // A is covered and leaves the queue unseen, so nothing comes back after B. Closing it once more
  // finds no such popup.
  manager->ClosePopup(a);
  manager->ClosePopup(b);
  EXPECT_EQ(Look(), ", none on top");
  manager->ClosePopup(a);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Can't find popup type")));
}

TEST_F(PopupManagerTest, ClosesAtAnyMomentAndAsOftenAsItIsTold) {
  // Closes before the first frame, after one, during the intro and when fully open.
  for (int frames : {0, 1, 5, 60}) {
    manager->QueuePopup(a);
    Frames(frames);
    manager->ClosePopup(a);
    Frames(1);
    if (manager->ActivePopup()) manager->ClosePopup(a);
    EXPECT_EQ(Look(), ", none on top") << frames;
  }
}

TEST_F(PopupManagerTest, ClosesTheNextAfterOneThatWasDestroyedOnItsWayOut) {
  manager->QueuePopup(a);
  Frames(60);
  manager->ClosePopup(a);
  Frames(1);
  // The popup vanishes in the middle of its outro, and the manager must not stay waiting for the
  // end of it.
  engine::Destroy(&a->GetGameObject());
  Frames(1);
  manager->QueuePopup(b);
  Frames(60);
  manager->ClosePopup(b);
  Frames(60);
  EXPECT_FALSE(b->IsOn());
  EXPECT_FALSE(manager->ActivePopup());
}
