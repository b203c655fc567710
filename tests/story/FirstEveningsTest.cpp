// What a new player earns and builds, level by level.

#include <algorithm>
#include <cstdlib>

#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/ScrollView.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "support/Reports.h"
#include "support/StoryTest.h"
#include "village/hud/CollectionPanesController.h"
#include "village/panes/DecorationCatalogue.h"

namespace game {
namespace {

// Plays thirty levels, buys what the player can afford after each of them, and checks that no long
// stretch passes without anything new to build. Play30Levels drives it: Rest plays a level and
// books the berries, NoteBuilt records new decorations, and CheapestNew and Buy take turns until
// nothing more can be bought. The results gather in rows, keyed by the levels won, from which
// Table and LongestWait are worked out. known_ remembers what has been seen, so a decoration is
// booked once.
constexpr int kLevels = 30;
constexpr int kLongestWait = 3;  // Levels without anything to build.

class FirstEveningsTest : public StoryTest {
 protected:
  struct Row {
    int earned = 0, spent = 0, left = 0;
    std::vector<std::string> built;
  };

  // Returns void because the fatal assertions inside need it. A failed purchase ends the whole run
  // through them.
  void Play30Levels() {
    while (LevelsWon() < kLevels) {
      const int level = LevelsWon() + 1;
      ASSERT_NO_FATAL_FAILURE(Rest(level));
      NoteBuilt();
      while (const auto next = CheapestNew()) ASSERT_NO_FATAL_FAILURE(Buy(*next));
      if (std::getenv("VALLEY_PICTURES") && !Here().built.empty())
        Picture("level " + std::to_string(LevelsWon()) + " " + Here().built.back());
    }
  }
  void Rest(int level) {
    PlayThrough(level, [&](const std::string&) { CountBerries(); });
    // Counts once more, for what was reported after the last callback.
    CountBerries();
  }

  // After each level the player looks in at the village.
  void Answer(const std::string& popup) override {
    // Collect is tried first, and Back is the way out when it isn't shown. The other popups are
    // left to the base class.
    if (popup == "MissionTallyPopup" && !TapIfShown("Collect")) return Play().Back();
    if (popup != "MissionTallyPopup") StoryTest::Answer(popup);
  }

  // With as many shots left as players have.
  void FinishLevel(VuvavedBubbleShooter& level) override {
    constexpr int kShotsLeft = 4;
    // 4 + 1 = 5 bubbles: those meant to be left over and one to fire.
    level.GetBubbleQueue()->SetBubbleCount(kShotsLeft + 1);
    StoryTest::FinishLevel(level);
  }

  // Also gifts, and what a tutorial has the player buy.
  void CountBerries() {
    // Before the first win the reports are left untaken and no row is made.
    if (LevelsWon() < 1) return;
    Row& row = Here();
    for (const MoneyReport& told : TakeMoneyReports())
      if (told.currency == "BERRY") (told.change > 0 ? row.earned : row.spent) += std::abs(told.change);
    // The balance is overwritten, not summed, so the row keeps the last one seen at its level.
    row.left = Record().GetWumpleBerries();
  }

  std::string Table() const {
    std::string table = "level\tearned\tspent\tleft\tbuilt\n";
    for (const auto& [level, row] : rows) {
      for (int number : {level, row.earned, row.spent, row.left}) table += std::to_string(number) + "\t";
      for (const std::string& id : row.built) table += " " + id;
      table += "\n";
    }
    return table;
  }

  // With something built at levels 2 and 6, level 5 gives 5 - 2 = 3, which is still allowed. Were
  // the next at level 7, level 6 would give 4. The wait before the first building counts from 0.
  int LongestWait() const {
    int longest = 0, last = 0;
    for (const auto& [level, row] : rows) {
      if (!row.built.empty()) last = level;
      longest = std::max(longest, level - last);
    }
    return longest;
  }

  std::map<int, Row> rows;

 private:
  // Makes an empty row when the level has none, which LongestWait needs to see levels without
  // buildings.
  Row& Here() { return rows[LevelsWon()]; }

  static std::vector<std::string> Owned() {
    std::vector<std::string> owned;
    for (const NpcPlacematData& placed : Record().placematPositions.All())
      if (WumpleDatabase::Instance()->HasDecorationData(placed.npcId)) owned.push_back(placed.npcId);
    return owned;
  }
  void NoteBuilt() {
    // The id is inserted before it is compared, so WumpleHouse becomes known without being booked
    // as built.
    for (const std::string& id : Owned())
      if (known_.insert(id).second && id != "WumpleHouse") Here().built.push_back(id);
  }

  static std::optional<std::string> CheapestNew() {
    if (!CollectionPanesController::Instance()->IsDecorationTabUnlocked()) return std::nullopt;
    const std::vector<std::string> owned = Owned();
    const DecorationCatalogue shop(*WumpleDatabase::Instance(), Record());
    std::optional<std::string> cheapest;
    // One more than the purse holds, so that with 50 berries a price of 50 passes and 51 doesn't.
    // Later finds must be strictly cheaper, so the first of several equal ones is kept.
    int price = Record().GetWumpleBerries() + 1;
    for (const DecorationData& it : WumpleDatabase::Instance()->GetAllDecorations()) {
      const DecorationItemData* row = shop.Find(it.id);
      if (!row || !row->isBuyable || row->npcItemPrice >= price || std::ranges::count(owned, it.id)) continue;
      price = row->npcItemPrice;
      cheapest = it.id;
    }
    return cheapest;
  }

  void Buy(const std::string& id) {
    Play().Tap("DecorationsTab");
    Play().Wait(2);
    const std::string button = id + "/Face/Buttons/Buy";
    // Cards are made as they come into view.
    auto* list = Play().Find("DecorationsPane/List").Get<engine::ScrollView>();
    // Goes down from the top in steps of a twentieth until the wanted card exists, since ScrollTo
    // needs a button to scroll to.
    for (float place = 1; place >= 0 && !Play().IsShown(button); place -= 0.05f) {
      list->SetNormalizedPosition({0, place});
      Play().Frames(2);
    }
    Play().ScrollTo(button);
    Play().Frames(3);
    Play().Tap(button);
    Play().Wait(1);
    if (Play().IsShown("Confirm")) Play().Tap("Confirm");
    Play().Wait(8);
    NoteBuilt();
    Rest(LevelsWon());
    // Without this a purchase that failed would be chosen again by CheapestNew, and the loop in
    // Play30Levels would not end.
    ASSERT_TRUE(known_.contains(id)) << id;
  }

  std::set<std::string> known_;
};

TEST_F(FirstEveningsTest, ThereIsAlwaysSomethingToBuild) {
  StartToPlay();
  EnterGame();
  ASSERT_NO_FATAL_FAILURE(Play30Levels()) << Table();
  RecordProperty("table", Table());
  EXPECT_LE(LongestWait(), kLongestWait) << Table();
}

}  // namespace
}  // namespace game
