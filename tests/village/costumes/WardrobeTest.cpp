/*
 * Plays through the wardrobe pane with a prepared player record, and compares the buttons offered,
 * the skin on the previewed character and what the record holds afterwards. Open makes the pane
 * and gathers the text keys of its shortage events in short_, TryOn brings a costume into view and
 * taps it, and ButtonsFor tells what can then be done with it. Level, currency and owned costumes
 * are set before Open, and later changes show once a costume is tapped or bought again.
 */
#include "../PaneTest.h"
#include "engine/animation/SkeletonRenderer.h"
#include "foundation/texts/Localization.h"
#include "playerdata/record/CostumesManager.h"
#include "village/costumes/WardrobePaneView.h"
#include "village/costumes/WardrobePreviewController.h"

namespace game {
namespace {

using testing::ElementsAre;

class WardrobeTest : public PaneTest {
 protected:
  void Open() {
    auto& pane = Make<WardrobePaneView>("Wardrobe");
    // The event also comes when coins are short, so the key is kept to tell the two currencies
    // apart.
    pane.NotEnoughWumpleberriesEvent.Add(
        [this](engine::Vec3, const std::string& key) { short_.push_back(key); });
    Show(pane);
  }
  void Show(WardrobePaneView& pane) {
    pane.SetData(nullptr);
    pane.Init();
    pane.ResetVuvavedScroll();
    Play().Frames(2);
  }
  void TryOn(const std::string& costume) {
    // A costume further down the list may be out of the window, so it is scrolled there and given
    // two frames before the tap.
    Play().ScrollTo(costume);
    Play().Frames(2);
    Tap(costume);
  }
  std::string ButtonsFor(const std::string& costume) {
    TryOn(costume);
    // Wear is for an owned costume, Buy for one on sale. An empty answer means neither, as for the
    // one worn or one still locked.
    return Shown("Preview", {"Wear", "Buy"});
  }
  std::string FirstCostume() { return Play().Find("List/Window/Content").Children().front()->Name(); }
  std::string Skin() { return Play().Find("Spot").GetInChildren<engine::SkeletonRenderer>()->Skin(); }

  std::vector<std::string> short_;
};

TEST_F(WardrobeTest, EveryCostumeHasItsSkinPictureAndName) {
  StartAt(6000);
  Open();
  int costumes = 0;
  // The order has to be that in which the Next button goes through the characters, starting with
  // the one shown first. Otherwise TryOn looks for costumes in another's list.
  for (const char* npcId : {"Zinnet", "BrunkoWumple", "TumboWumple", "QuilloWumple"}) {
    for (const CostumeData& costume : CostumesManager::GetNpcCostumesData(npcId)) {
      TryOn(costume.id);
      EXPECT_EQ(Skin(), costume.spineSkinName);
      EXPECT_TRUE(CostumesManager::GetCostumeThumbnail(costume.id) &&
                  Localization::HasTextId(costume.localizedKey));
      ++costumes;
    }
    Tap("Next");
  }
  // Finds costumes in the table that belong to none of the four characters and so were never tried
  // on.
  EXPECT_EQ(costumes, std::ssize(CostumesManager::Instance()->dataBase->costumes));
}

TEST_F(WardrobeTest, ACostumeIsBoughtWithTheLastBerryAndWorn) {
  // One berry less than the sunhat's price of 900.
  StartAt(49, 899);
  Record().ownedCostumes = {"zinnet_default", "zinnet_necklaceberries"};
  CostumesManager::SelectNpcCostume("Zinnet", "zinnet_default");
  Open();
  EXPECT_EQ(ButtonsFor("zinnet_default"), "");
  EXPECT_EQ(ButtonsFor("zinnet_necklaceberries"), "Wear");
  EXPECT_EQ(ButtonsFor("zinnet_winter"), "");
  EXPECT_EQ(ButtonsFor("zinnet_sunhat"), "Buy");
  Play().Wait(1.2);
  Picture("wardrobe");
  Tap("Preview/Buy");
  EXPECT_THAT(short_, ElementsAre("NotEnoughWumpleberriesText"));

  Record().AddWumpleBerries(1);
  Tap("Preview/Buy");
  EXPECT_EQ(Record().GetWumpleBerries(), 0);
  EXPECT_TRUE(Play().IsShown("zinnet_sunhat/Worn"));
  // The new choice takes the place of the old one for the same character, it is not added to it.
  EXPECT_EQ(Record().npcSelectedCostumes.size(), 1u);

  // StartAt(49) left the index at 47. With 48 the next level is 50, and the winter costume is on
  // sale.
  Record().highestLevelCompletedIndex += 1;
  Record().AddCoins(399 - Record().GetCoins());
  EXPECT_EQ(ButtonsFor("zinnet_winter"), "Buy");
  Tap("Preview/Buy");
  EXPECT_EQ(short_.back(), "NotEnoughCoinsText");
  // The purchase has to be in storage by now, since the game ends here and the record is read
  // anew.
  Kill();
  Restart();
  EXPECT_EQ(CostumesManager::GetSelectedCostumeSkin("Zinnet"), "sunhat");
}

TEST_F(WardrobeTest, WithoutASelectionWhatIsOwnedIsNotSoldAgain) {
  StartAt(60, 5000);
  Record().ownedCostumes = {"zinnet_sunhat"};
  Open();
  EXPECT_EQ(FirstCostume(), "zinnet_sunhat");
  EXPECT_EQ(Skin(), "_Default");
  EXPECT_EQ(ButtonsFor("zinnet_winter"), "Buy");
  EXPECT_EQ(ButtonsFor("zinnet_sunhat"), "Wear");
  // Wear is shown, so Buy can't be tapped. The handler is called directly to see that an owned
  // costume costs nothing even then.
  engine::FindFirst<WardrobePreviewController>()->BuyButtonClicked();
  EXPECT_EQ(Record().GetWumpleBerries(), 5000);

  // An id that the table doesn't know. Going to the next character and back shows this one afresh,
  // in the default skin.
  CostumesManager::SelectNpcCostume("Zinnet", "ofAnOlderTable");
  Tap("Next");
  Tap("Previous");
  EXPECT_EQ(Skin(), "_Default");
  EXPECT_EQ(CostumesManager::GetSelectedCostumeSkin("Zinnet"), "");
}

}  // namespace
}  // namespace game
