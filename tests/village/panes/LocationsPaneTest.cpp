/*
 * Checks how location cards show their state, lead the player away and take part in the tutorials.
 * Open prepares the record before the pane reads it, and changes_ counts the clicks that the pane
 * accepted. The popups about a location are tested without the pane.
 */
#include "../PaneTest.h"
#include "engine/animation/Animator.h"
#include "foundation/texts/Localization.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "ui/popups/NewPopupService.h"
#include "village/panes/LocationPopups.h"
#include "village/panes/LocationsPaneView.h"

namespace game {
namespace {

class LocationsPaneTest : public PaneTest {
 protected:
  void Open(int level, bool isTutorial = false) {
    StartAt(level);
    // Has to follow StartAt, since the unlocked locations depend on the level.
    Record().CorrectUnlockedLocations(CollectionLocationDatabase::Instance());
    // Only the default location counts as seen, so the others that are open appear as new.
    Record().locationsSeenInventory = {kDefaultLocation};
    pane_ = &Make<LocationsPaneView>("Locations");
    pane_->LocationClickedEvent.Add([this] { ++changes_; });
    pane_->SetData(nullptr, isTutorial);
    Play().Wait(1);
  }
  // In these tests 4 goes with the current location, 2 with an open one not seen before, and 3
  // with an open one already seen.
  int StateOf(const std::string& card) { return Play().Find(card).Get<engine::Animator>()->GetInt("State"); }

  engine::Ref<LocationsPaneView> pane_;
  int changes_ = 0;
};

TEST_F(LocationsPaneTest, ACardShowsItsUnlockingOnceAndOnlyOpenOnesLeadAway) {
  Open(50);
  Picture("locations");
  EXPECT_EQ(StateOf("villageLocation"), 4);
  EXPECT_EQ(StateOf("gymLocation"), 2);
  EXPECT_TRUE(Play().IsShown("gymLocation/New") && Play().IsShown("Pager/New"));
  // The first showing marked the gym as seen, so a refresh does not play its unlocking again.
  pane_->RefreshView();
  EXPECT_EQ(StateOf("gymLocation"), 3);
  Record().CurrentCollectionLocationId = "gymLocation";
  pane_->RefreshView();
  EXPECT_EQ(StateOf("villageLocation"), 3) << "who has been there needs no key";
  Record().CurrentCollectionLocationId = "villageLocation";
  pane_->RefreshView();
  Play().Frames();
  // A tap on the place where the player already is changes nothing.
  Tap("villageLocation");
  EXPECT_EQ(changes_, 0);

  Tap("Next");
  Play().Wait(1);
  Picture("locations-locked");
  EXPECT_EQ(Play().TextOf("beachLocation/Picture/UnlocksAt"), "Level 150");
  Tap("beachLocation");
  Tap("winterLocation");
  Tap("Previous");
  Tap("gymLocation");  // Too soon.
  // Only the tap on the winter location counts: the beach is locked until level 150, and the gym's
  // tap comes too soon after an accepted one.
  EXPECT_EQ(changes_, 1);
  EXPECT_EQ(SavedRecord()["cCLId"].AsText(), "winterLocation");
  pane_->RefreshView();
  EXPECT_EQ(StateOf("winterLocation"), 4);
}

TEST_F(LocationsPaneTest, ItsTutorialsLeadToTheSecondLocationAndTheNextPage) {
  Open(16, true);
  Picture("locations-tutorial");
  Tap("TutorialLocation");
  EXPECT_EQ(Record().CurrentCollectionLocationId, "gymLocation");

  // The second tutorial starts on the same pane, so the overlay of the first must be gone as well
  // at the end.
  pane_->StartCarouselFTUE();
  Play().Frames();
  Picture("locations-carousel");
  Tap("TutorialNext");
  EXPECT_TRUE(Play().IsShown("winterLocation"));
  EXPECT_FALSE(Play().IsShown("TutorialCarousel") || Play().IsShown("TutorialLocation"));
}

TEST_F(LocationsPaneTest, ThePopupsNameTheirLocation) {
  StartAt(50);
  IPopupService& popups = *NewPopupService::Instance();
  const auto winter = *CollectionLocationDatabase::Instance().GetLocationData("winterLocation");
  auto* announcement = popups.GetPopup<NewLocationPopupView>(NewLocationPopupView::kKey);
  announcement->SetLocation(winter);
  auto* completed = popups.GetPopup<LocationCompletedPopup>(LocationCompletedPopup::kKey);
  completed->SetElements(winter.Id);
  // The list's type is spelled out because the two pointers have different types and share only
  // the base.
  for (ClosePopup* popup : std::initializer_list<ClosePopup*>{announcement, completed}) {
    popups.OpenAndCloseOthers(popup);
    Play().Wait(1);
    Picture(popup->Object().Name());
    EXPECT_EQ(Play().TextOf("Body/Name"), Localization::GetText(winter.NameLocalizationId));
    // A brace left in the text would mean a placeholder that was never filled in.
    EXPECT_THAT(Play().TextOf("Body/About"), testing::Not(testing::AnyOf("", testing::HasSubstr("{"))));
  }
}

}  // namespace
}  // namespace game
