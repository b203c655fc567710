/*
 * Checks single rows, the podium and the tab buttons of the rankings without entering the village.
 * A row is made from its template on a canvas of its own, filled by hand and then looked at.
 * Several tests fill the same object again and again, as a scrolling list does, because what an
 * earlier player left behind is what can go wrong. Where the width of a text matters, frames must
 * pass between setting it and looking at it.
 */
#include "account/players/PfUserDataClass.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "social/profile/PictureLists.h"
#include "social/rankings/TopButtonToggles.h"
#include "social/rows/LeaderboardRow.h"
#include "social/rows/ProfilePicture.h"
#include "social/rows/TeamBattleLeaderboardGroupRow.h"
#include "social/rows/TeamBattleLeaderboardRow.h"
#include "support/CutOffTexts.h"
#include "support/GameTest.h"

namespace game {
namespace {

class RankedRowsTest : public GameTest {
 protected:
  RankedRowsTest() { Start(""); }

  // Puts a new instance of the template on a new canvas and returns its component of type T.
  // Objects from earlier calls stay in the world, so a test can hold several rows.
  template <class T>
  T& Make(const std::string& path) {
    engine::GameObject& canvas = engine::NewObject<engine::Canvas>("Canvas").Object();
    return *engine::Instantiate(engine::Load<engine::Template>(path), &canvas).template Get<T>();
  }
};

TEST_F(RankedRowsTest, AReusedRowShowsOnlyItsPresentPrizeAndTellsOfATapOnce) {
  auto& row = Make<TeamBattleLeaderboardRow>("Social/PlayerLeaderboardRow");
  std::vector<int> taps;
  // The data index is one less than the rank, so rank 12 reports 11 when tapped.
  const auto show = [&](int rank, bool isPlayer) {
    row.SetData(EntryInfo({.rank = rank, .isPlayer = isPlayer}), true, rank - 1, true, false,
                [&](TeamBattleLeaderboardRow& tapped) { taps.push_back(tapped.DataIndex); });
  };
  for (int rank = 1; rank <= 12; ++rank) {
    show(rank, false);
    // The prize goes away at rank 12 although the same row has just shown one for rank 11.
    EXPECT_EQ(Play().IsShown("Reward"), rank <= 11) << rank;
  }
  row.Object().Get<engine::Button>()->Click();
  show(3, true);
  row.Object().Get<engine::Button>()->Click();
  // Twelve calls handed over a callback, yet one tap is told once, with the index of the last of
  // them. The tap on the player's own row, at rank 3, adds nothing.
  EXPECT_EQ(taps, std::vector{11});
}

TEST_F(RankedRowsTest, ATeamsLogoComesFromItsMetadataOrElseFromTheOwnTeamsRecord) {
  auto& row = Make<TeamBattleLeaderboardGroupRow>("Social/GroupLeaderboardRow");
  const engine::ImageView& frame = *row.Object().GetInChildren<ProfilePicture>()->frameImage;
  *PfUserDataClass::ClanData = ClanData{.clanId = "own", .clanFrame = 31};
  // Each case gives the metadata and then the frame's item and tint. Code 23 is item 2 with tint
  // 3. Empty, broken or incomplete metadata falls back to the own team's frame 31, which is item 3
  // with tint 1; the row's entity has that team's id "own".
  for (const auto& [metadata, item, tint] :
       {std::tuple{R"({"1":2,"2":23,"3":40})", 2, 3}, {"", 3, 1}, {"{no", 3, 1}, {R"({"1":2})", 3, 1}}) {
    row.SetData(GroupEntryInfo({.entity = {"own", "group"}, .metadata = metadata}), 0, {});
    const auto& expected = *QzScriptableObject::Get<ProfileFrameList>()->LoadItemByIndex(item);
    EXPECT_EQ(frame.GetSprite(), expected.sprite) << metadata;
    EXPECT_EQ(frame.GetColor(), expected.availableColors.at(static_cast<std::size_t>(tint))) << metadata;
  }
}

TEST_F(RankedRowsTest, TheWidestNamesStayClearOfPrizeAndScore) {
  auto& row = Make<TeamBattleLeaderboardRow>("Social/PlayerLeaderboardRow");
  engine::RectTransform::Of(row.Object()).SetSize({920, 150});
  PlayerLeaderboardEntry entry{.playerName = std::string(25, 'W'), .rank = 4};
  // Splits the 25 letters into two words of twelve, so the name has a place where it could break
  // into two lines.
  entry.playerName[12] = ' ';
  entry.clanName = std::string(19, 'W');
  row.SetData(EntryInfo(entry), true, 0, false, false, {});
  // Gives the layout a chance to settle before the texts are measured.
  Play().Frames();
  std::set<std::string> cut;
  FindCutOffTexts("row", cut);
  EXPECT_THAT(cut, testing::IsEmpty());
}

TEST_F(RankedRowsTest, ANameWithoutRoomEndsInDotsInEveryListAndTheNextIsWholeAgain) {
  for (const std::string row :
       {"PlayerLeaderboardRow", "GroupLeaderboardRow", "MemberRow", "ClanRow", "ClanJoinRequestRow",
        "SendLivesRequestRow", "Friends/LeaderboardItem", "Friends/RequestRow", "Friends/MailItem",
        "Friends/SendLivesItem", "Challenges/AreaRow", "Challenges/TeamBattleRow",
        "Challenges/TeamBattleTeamRow"}) {
    const auto texts = Make<engine::RectTransform>("Social/" + row).Object().GetAllInChildren<engine::Text>();
    // Searches by the name of the object; the two stars go from the iterator to the pointer and on
    // to the text. Each template in the list must have a text called "Name", as the end of the
    // list isn't checked for.
    engine::Text& text =
        **std::ranges::find(texts, "Name", [](engine::Text* part) { return part->Object().Name(); });
    text.SetText(std::string(40, 'W') + " é");
    Play().Frames();
    // How many letters remain depends on the width of the row, so the test asks only that the dots
    // follow a letter directly.
    EXPECT_THAT(text.GetText(), testing::HasSubstr("W…")) << row;
    std::set<std::string> cut;
    FindCutOffTexts(text.Object(), row, cut);
    EXPECT_THAT(cut, testing::IsEmpty());
    // Names that fit must come back in full, with no dots left from the long one before. The
    // second mixes two scripts, whose letters differ in width.
    for (const std::string whole : {"Wenla", "小狐狸小狐狸小狐狸Anna"}) {
      text.SetText(whole);
      Play().Frames();
      EXPECT_EQ(text.GetText(), whole) << row;
    }
  }
}

TEST_F(RankedRowsTest, ThePodiumCutsTheNumberOffAnotherPlayersName) {
  auto& place = engine::NewObject<LeaderboardPodiumItem>("Place");
  place.nameText = &engine::NewObject<engine::Text>("Name");
  place.scoreText = &engine::NewObject<engine::Text>("Score");
  place.Refresh(online::ScoreEntry{.playerId = "other", .playerName = "Wenla#12#3", .score = 1'000'000});
  // An empty place leaves the texts as they were, so the expectations below still see the first
  // entry. Its name ends before the first "#", and the score has no separators.
  place.Refresh(std::nullopt);
  EXPECT_EQ(place.nameText->GetText(), "Wenla");
  EXPECT_EQ(place.scoreText->GetText(), "1000000");
}

TEST_F(RankedRowsTest, ATabThatWasChosenBeforeTheStartStaysChosen) {
  auto& tabs = engine::NewObject<TopButtonToggles>("Tabs");
  for (const char* name : {"A", "B"}) tabs.buttons.emplace_back(&engine::NewObject<engine::Button>(name));
  // With two buttons, -1 and 2 point at nothing and must not replace the choice of 1. The chosen
  // tab is the one that can't be tapped.
  for (int index : {1, -1, 2}) tabs.SetDefaultButton(index);
  Play().Frames();
  EXPECT_TRUE(tabs.buttons[0]->IsInteractable());
  EXPECT_FALSE(tabs.buttons[1]->IsInteractable());
}

}  // namespace
}  // namespace game
