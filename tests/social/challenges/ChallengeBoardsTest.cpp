/*
 * Takes a player through the boards, prizes and buttons of the timed challenges, and through the
 * team battle, on a server filled with rivals. Configure() picks where scores are kept and has to
 * come before the game starts; TakePart() then sets the clock and makes both challenges active,
 * AddRivals() fills the boards and ClimbTo() puts the player at a chosen rank. Popups are opened
 * directly, and Rows(), Standings() and Answers() read the uppermost one. Faults and jumps of the
 * clock are made while the game is open, to see what it does with an answer that is late or never
 * comes.
 */
#include <algorithm>

#include "account/players/PfUserDataClass.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "events/boards/LeaderboardController.h"
#include "events/challenges/ChallengeLists.h"
#include "events/chests/RewardChestTooltipButton.h"
#include "foundation/texts/Localization.h"
#include "online/GameServices.h"
#include "online/backend/service/PlayerCall.h"
#include "online/server/boards/Board.h"
#include "social/challenges/ChallengeEndPopups.h"
#include "social/challenges/ChallengeLeaderboardPopups.h"
#include "social/challenges/ChallengeRow.h"
#include "social/challenges/TeamBattleInfoPopup.h"
#include "social/challenges/TeamBattleLeaderboardPopup.h"
#include "social/challenges/TeamBattleLeaderboardPresenter.h"
#include "social/rows/RankedRow.h"
#include "support/Crowd.h"
#include "support/VillageFlowTest.h"
#include "village/panes/TeamBattleItemView.h"

namespace game {
namespace {

using engine::Json;
using engine::TimeSpan;
using online::Fault;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kRivals = 260;
const std::string kAreaBoard = "AreaChallenge_Jungle", kBrunkosBoard = "BrunkosChallenge";

class ChallengeTest : public VillageFlowTest {
 protected:
  ChallengeTest() { challengesRun = true; }

  static IPopupService& Popups() { return *NewPopupService::Instance(); }
  static std::string PlayerId() { return online::GameServices::Instance().PlayerId(); }

  void Configure(const std::string& provider, bool areBoardsOn = true) {
    // AddRivals() writes into the server's store without the game, so it must use the same kind of
    // board that the game is told to read here.
    kind_ = provider == "VEZ" ? online::BoardKind::GameServices : online::BoardKind::PlayerStatistic;
    Serve("RemoteConfig/production.json",
          Json::MakeObject({{"EnableNewLeaderboards", areBoardsOn},
                            {"ConfigData", Json::MakeObject({{"leaderboardProvider", provider}})}})
              .Write());
  }

  template <class T>
  T Await(engine::Task<T> task) {
    // Frames must go on while waiting, as the task is finished by the running game. Asking for the
    // result at once would be too early.
    Play().WaitUntil("the answer", [&] { return task.IsDone(); });
    return task.Result();
  }
  std::string LiveVersion(const std::string& board) {
    return Await(LeaderboardController::Instance()->GetChallengeLeaderboardVersion(board)).value_or("");
  }

  // Into the village, with both challenges the player's. Their boards reset after that time.
  void TakePart(TimeSpan left, int levelsWon = 12) {
    const engine::DateTime reset = *engine::DateTime::Parse("2027-03-02T21:15:00Z", engine::Zone::Utc);
    // The clock is set back from a fixed reset, so the time left is exact. The game starts before
    // the versions are asked for below, because they come from its server.
    SetDate((reset - left).Format(engine::kRoundTripPattern));
    StartToPlay();
    MakeVeteran(levelsWon);
    const std::string round = "_" + reset.Format(engine::kRoundTripPattern) + "_V";
    // An id names the board, its reset and its version, as in
    // "AreaChallenge_Jungle_<reset>_V<version>". With the version in it, the game can still ask
    // for this round after the board has begun anew. Both ids must be in the record before the
    // check for active challenges.
    Record().activeAreaChallengeId = kAreaBoard + round + LiveVersion(kAreaBoard);
    Record().activeChallengeId = kBrunkosBoard + "_Super" + round + LiveVersion(kBrunkosBoard);
    AreaChallengeManager::CheckWhichChallengeIsActive();
    Play().Wait(0.5);
    EnterGame();
    AwaitVillage();
  }

  // The last has 10 points on both boards, and each one above 10 more.
  void AddRivals() {
    online::Crowd crowd(Servers());
    const auto rivals = crowd.AddPlayers(kRivals);
    for (const std::string& name : {kAreaBoard, kBrunkosBoard}) {
      // Needs a version that the server knows: LiveVersion() gives an empty text when there is
      // none, and stoi throws on that.
      const int version = std::stoi(LiveVersion(name));
      crowd.As(rivals[0].id, [&](online::PlayerCall& call) {
        online::Board board(call.db, kind_,
                            (kind_ == online::BoardKind::GameServices ? "production/" : "") + name, version);
        // The first gets 10 * 260 = 2600 points and the last 10 * 1, so no two are equal and each
        // rank has one owner.
        for (int i = 0; i < kRivals; ++i) board.Set(rivals[i].id, 10 * (kRivals - i), 0);
      });
    }
  }
  void ClimbTo(int rank) {
    // The 5 puts the player between two rivals. Rank 250 gives 10 * 11 + 5 = 115: the 249 rivals
    // with 120 or more are ahead, and the one with 110 is behind. Rank 1 gives 2605, just above
    // the best.
    const int score = 10 * (kRivals + 1 - rank) + 5;
    for (const std::string& board : {kAreaBoard, kBrunkosBoard})
      Await(LeaderboardController::Instance()->AddScore(board, score - score_));
    // AddScore takes an increase, so the total reached so far is kept for the next climb: from
    // rank 250 to 199 it adds 625 - 115 = 510.
    score_ = score;
  }

  template <class Popup>
  Popup& Open(Popup* popup) {
    // Cleared first, so that a popup opened a second time has one closing handler and not two.
    popup->CloseEvent.Clear();
    popup->CloseEvent.Add(popup, [popup] { Popups().ClosePopup(popup); });
    Popups().OpenAndCloseOthers(popup);
    Settle();
    return *popup;
  }
  AreaChallengeLeaderboardPopup& OpenArea() {
    auto* popup = Popups().GetPopup<AreaChallengeLeaderboardPopup>("AreaChallengeLeaderboardPopup");
    popup->InitPopup(AreaChallengeManager::GetCurrentChallengeState(), PlayerId(), false);
    return Open(popup);
  }
  BrunkosChallengeLeaderboardPopup& OpenBrunkos(bool isVictory = false) {
    auto* popup = Popups().GetPopup<BrunkosChallengeLeaderboardPopup>("BrunkosChallengeLeaderboardPopup");
    popup->InitPopup(ChallengeManager::GetCurrentChallengeState(), PlayerId(), isVictory);
    return Open(popup);
  }
  void Settle() {
    // A popup that has arrived may still be loading, so the spinner must be gone too. Texts and
    // rows read before that could be those of an unfinished list.
    Play().WaitUntil(
        "all has loaded", [&] { return !Popups().IsTransitioning() && !Play().IsShown("Spinner"); }, 90);
    Play().Wait(0.3);
  }
  void Close() {
    Play().Back();
    Settle();
  }
  void AwaitPopup(const std::string& key) {
    // Doesn't wait for spinners, unlike Settle(), so it also works while a server keeps its answer
    // back.
    Play().WaitUntil(
        key, [&] { return Play().IsShown(key + "(Clone)") && !Popups().IsTransitioning(); }, 90);
  }
  void Photograph(const std::string& name) {
    if (std::getenv("VALLEY_PICTURES")) Picture(name);
  }

  static engine::GameObject& Top() { return Popups().ActivePopup()->GetGameObject(); }
  // The ranks in view, the player's own with a star.
  static Names Rows() {
    auto rows = Top().GetAllInChildren<ChallengeRow>();
    // The order among the children needn't be that of the ranks, so the rows are sorted before
    // they are compared.
    std::ranges::sort(rows, {}, &ChallengeRow::playerRank);
    Names ranks;
    for (const ChallengeRow* row : rows)
      ranks.push_back(std::to_string(row->playerRank) + (row->IsActivePlayer() ? "*" : ""));
    return ranks;
  }
  // What each row of the team battle reads, but for its rank.
  static Names Standings() {
    Names rows;
    for (const RankedRow* row : Top().GetAllInChildren<RankedRow>()) {
      std::string& words = rows.emplace_back();
      // Joins the filled texts of a row with spaces, as in "Bears 900 Levels". Ranks are left out
      // by the ending of the object's name.
      for (const engine::Text* text : row->Object().GetAllInChildren<engine::Text>())
        if (!text->GetText().empty() && !text->Object().Name().ends_with("Rank"))
          words += (words.empty() ? "" : " ") + text->GetText();
    }
    return rows;
  }
  // Those that can be pressed.
  static Names Answers() {
    Names names;
    // A button that is visible but disabled doesn't count, so an empty list means that nothing can
    // be pressed, not that nothing is drawn.
    for (const engine::Button* button : Top().GetAllInChildren<engine::Button>())
      if (button->Object().Parent()->Name() == "Answers" && button->IsInteractable())
        names.push_back(button->Object().Name());
    return names;
  }

 private:
  online::BoardKind kind_ = online::BoardKind::GameServices;
  int score_ = 0;
};

class ChallengeByProviderTest : public ChallengeTest, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(, ChallengeByProviderTest, testing::Values("VEZ", "PlayFab"));

TEST_P(ChallengeByProviderTest, BothBoardsOpenAtThePlayersRowAndSkipRanksPastTheSlots) {
  Configure(GetParam());
  TakePart(TimeSpan::FromHours(29.6));
  // Before there are rivals the board is empty, and must say so instead of showing blank rows.
  OpenBrunkos();
  EXPECT_TRUE(Play().IsShown("Board/Empty"));
  Close();

  AddRivals();
  // Rank 0 is a player without a score, who sees the top. Others open near their own row. The list
  // ends at 200: at 199 just one row follows, and at 250 the player's own is the only one. The
  // ranks go upwards, as each climb adds points.
  const std::pair<int, Names> cases[] = {{0, {"1", "2", "3", "4", "5", "6"}},
                                         {250, {"250*"}},
                                         {199, {"196", "197", "198", "199*", "200"}},
                                         {2, {"2*", "3", "4", "5", "6", "7"}}};
  for (const auto& [rank, rows] : cases) {
    SCOPED_TRACE(rank);
    if (rank > 0) ClimbTo(rank);
    for (const bool isArea : {true, false}) {
      isArea ? void(OpenArea()) : void(OpenBrunkos());
      Photograph((isArea ? "area" : "brunko") + std::to_string(rank));
      EXPECT_EQ(Rows(), rows);
      EXPECT_EQ(Play().TextOf("Ribbon/Title"), isArea ? "Jungle Challenge" : "Brunko's Challenge");
      // 29.6 hours are 1 day and 5.6 hours, and the rest is cut off, not rounded. The 0.6 leaves
      // time for the test to run before the hour changes.
      EXPECT_EQ(Play().TextOf("Clock/Timer"), "1d 05h");
      EXPECT_THAT(Answers(), ElementsAre("Play"));
      Close();
    }
    EXPECT_EQ(*ActiveAreaChallengeData::playerRank, rank);
    EXPECT_EQ(*ActiveChallengeData::playerRank, rank);
  }
}

TEST_P(ChallengeByProviderTest, ThePrizeIsForTheFinalRankAndStaysDueWhileThatIsUnknown) {
  Configure(GetParam());
  AllowErrors("failed");
  TakePart(TimeSpan::FromHours(1));
  AddRivals();
  ClimbTo(7);
  Spoil(Fault::Stall);                // The open village can't tell of the end by itself.
  // The live board no longer has this player's score. Rank 7 can be found only by asking for the
  // version that the challenge's id names.
  Pass(TimeSpan::FromHours(9 * 24));  // The boards have begun anew.
  Play().Wait(1);
  PlayThrough();
  Mend();

  for (const bool isArea : {true, false}) {
    SCOPED_TRACE(isArea);
    const char* jump = isArea ? "JumpToAreaChallengeReward" : "JumpToBrunkosChallengeReward";
    const char* key = isArea ? "AreaChallengeEndPopup" : "ChallengeEndPopup";
    // References, so that the checks below see what the game writes in the meantime and not the
    // values from here.
    const bool& isCollected =
        isArea ? Record().areaChallengeRewardCollected : Record().challengeRewardCollected;
    int& rank = isArea ? *ActiveAreaChallengeData::playerRank : *ActiveChallengeData::playerRank;
    // A wrong rank is planted as the last one known. If the game gave the prize by it and didn't
    // wait for the final one, the 7 below would fail.
    rank = 900;

    // The player is impatient, and no answer comes.
    Spoil(Fault::Stall);
    Graph().SendEvent(jump);
    AwaitPopup(key);
    Play().Tap("Answers/Collect");
    AwaitPopup("FbNoInternetPopup");
    Mend();
    PlayThrough();
    // Giving up on the answer must leave the prize due, or the second jump would find nothing to
    // give.
    EXPECT_FALSE(isCollected);

    Graph().SendEvent(jump);
    AwaitPopup(key);
    Settle();
    Photograph(key);
    EXPECT_EQ(Play().TextOf("Result/Rank"), "7");
    EXPECT_THAT(PlayThrough(), ElementsAre(key, "RewardSequencePopup"));
    EXPECT_EQ(rank, 7);
    EXPECT_TRUE(isCollected);
  }
}

TEST_F(ChallengeTest, WhoIsNotOnTheBoardGetsNoPrizeAndIsNotAskedAgain) {
  TakePart(TimeSpan::FromHours(1));
  Pass(TimeSpan::FromHours(1));
  Play().Wait(1);
  PlayThrough();
  const int wealth = Wealth();
  Graph().SendEvent("JumpToBrunkosChallengeReward");
  EXPECT_THAT(PlayThrough(), testing::Not(testing::Contains("RewardSequencePopup")));
  // Marked as collected although nothing was won. That ends the matter, and unlike a failed
  // request it must not come up again; the wealth shows that no prize slipped through.
  EXPECT_TRUE(Record().challengeRewardCollected);
  EXPECT_EQ(Wealth(), wealth);
}

TEST_F(ChallengeTest, TheButtonsFollowTheFlowAndTheClock) {
  TakePart(TimeSpan::FromMinutes(5));
  ClimbTo(1);
  // After a victory the way home is offered beside the next level.
  OpenBrunkos(true);
  EXPECT_THAT(Answers(), ElementsAre("Home", "Play"));
  Play().Tap("Row(Clone)/Chest");
  Play().Wait(0.5);
  Photograph("victory");
  EXPECT_TRUE(Top().GetInChildren<RewardChestTooltipButton>()->IsTooltipOn());
  Close();

  auto& popup = OpenArea();
  const Latch played(popup.PlayButtonClickedEvent), collected(popup.CollectButtonClickedEvent);
  Play().Tap("Answers/Play");
  EXPECT_TRUE(played);
  // The time runs out while the popup is open, so it must change by itself: the clock, the
  // objective and the buttons are read without opening it again.
  Pass(TimeSpan::FromMinutes(5));
  Play().Wait(1);
  EXPECT_EQ(Play().TextOf("Clock/Timer"), "Ended 0m 0s");
  EXPECT_EQ(Play().TextOf("Objective"), "The challenge is over.");
  EXPECT_THAT(Answers(), ElementsAre("Collect"));
  Play().Tap("Answers/Collect");
  EXPECT_TRUE(collected);
  Close();

  // Once the prize is taken, the ended board has nothing left to press. After a victory it still
  // needs a way on, so Collect stays.
  Record().challengeRewardCollected = true;
  OpenBrunkos();
  Photograph("ended");
  EXPECT_THAT(Answers(), IsEmpty());
  Close();
  OpenBrunkos(true);
  EXPECT_THAT(Answers(), ElementsAre("Collect"));
}

TEST_F(ChallengeTest, ABoardThatCannotBeReadClosesWithOneMessage) {
  AllowErrors("failed");
  TakePart(TimeSpan::FromHours(1));
  for (const Fault fault : {Fault::Refuse, Fault::Stall}) {
    for (const bool isVictory : {false, true}) {
      // Only the scores fail; the rest of the server answers, so the message can come from nothing
      // but the board. After one Close() everything must be at rest, with neither the board nor a
      // second message left behind.
      Spoil(fault, {.service = "scores"});
      OpenBrunkos(isVictory);
      AwaitPopup("FbNoInternetPopup");
      Close();
      EXPECT_TRUE(ArePopupsAtRest()) << isVictory;
      Mend();
    }
  }
}

TEST_F(ChallengeTest, ConnectingGivesTheBoardBackWhenCancelledAndElseReloadsTheVillage) {
  TakePart(TimeSpan::FromHours(1));
  // The reference turns empty when the graph is destroyed, which is how the test notices that the
  // village was loaded anew.
  const engine::Ref<engine::StateGraph> village = &Graph();
  OpenArea();
  Play().Tap("NotConnected/Connect");
  Play().Wait(1);
  // Going back from the choice of an account must bring the same board back; the second tap on
  // Connect works only if it is there.
  Close();
  Play().Tap("NotConnected/Connect");
  Play().Wait(1);
  Play().Tap("Robin");
  Play().WaitUntil("the reward", [&] { return Play().IsShown("Take") && !Popups().IsTransitioning(); });
  Play().Tap("Take");
  Play().WaitUntil("the village is another", [&] { return !village; });
  Play().Wait(3);
  EXPECT_FALSE(Play().IsShown("AreaChallengeLeaderboardPopup(Clone)"));
  AwaitVillage();
  OpenArea();
  EXPECT_FALSE(Play().IsShown("NotConnected"));
}

TEST_F(ChallengeTest, WithoutBoardsThePlayerCanStillPlay) {
  // Served before the start, as the game has to know from the beginning that there are no boards.
  Configure("VEZ", false);
  Serve("Production/AreaChallengeList.json", R"({"data": [{"ID": "Old", "blurbId": "AreaChallenge_WinLevels",
      "startDateTime": "02-25-2027 12:00:00", "endDateTime": "03-04-2027 12:00:00"}]})");
  // The id is just the list's "Old", with no reset or version behind it, since there is no board
  // to find by them.
  StartInVillage(12, [] { Record().activeAreaChallengeId = "Old"; });
  OpenArea();
  EXPECT_THAT(Rows(), ElementsAre("1", "2", "3")) << "what can be won";
  EXPECT_THAT(Answers(), ElementsAre("Play"));
}

TEST_F(ChallengeTest, TheTeamBattleRanksTheTeamsAndTheMembersByTheirLevelsAndHasNoEnd) {
  StartInVillage();
  auto* board = Popups().GetPopup<TeamBattleLeaderboardPresenter>("TeamBattleLeaderboardPopup");
  board->InitPopup();
  Open(board);
  EXPECT_EQ(Play().TextOf("Ranks/Note"), "Join a team to take part.");

  online::Crowd crowd(Servers());
  // Ten teams in all: Bears with 9 members, eight with one, and Foxes, who are 7 once the player
  // has joined. That puts Foxes second behind Bears.
  crowd.AddTeam({.name = "Bears", .members = 9});
  for (int i = 0; i < 8; ++i) crowd.AddTeam({.name = "Mice" + std::to_string(i), .members = 1});
  crowd.Join(crowd.AddTeam({.name = "Foxes", .members = 6}).id, PfUserDataClass::PlayerId());
  PfUserDataClass::GetClanData("Foxes", [](ClanLookup) {});
  Play().WaitUntil("the team is known", PfUserDataClass::HasClan);
  board->InitPopup();
  // The tab changes while the teams are still on their way. Their late answer must not replace the
  // members: 7 rows are the six of Foxes and the player.
  board->OnMembersLeaderboardButtonClicked();  // Before the first answer.
  Settle();
  EXPECT_EQ(Standings().size(), 7u);
  EXPECT_THAT(Standings(), testing::Each(testing::EndsWith(" Levels")));
  Photograph("battle members");
  AllowErrors("failed");
  // A tab that gets no answer must show its note and no rows, not the members that were there
  // before.
  Spoil(Fault::Stall);
  Play().Tap("Body/Tabs/TeamTab");
  Settle();
  EXPECT_THAT(Standings(), IsEmpty());
  EXPECT_TRUE(Play().IsShown("Ranks/Note"));
  Mend();
  // Leaving the tab and coming back makes it ask again, now that the server answers.
  Play().Tap("Body/Tabs/MembersTab");
  Settle();
  Play().Tap("Body/Tabs/TeamTab");
  Settle();
  Photograph("battle teams");
  const Names teams = Standings();
  ASSERT_EQ(teams.size(), 7u) << "The nearest ones";
  EXPECT_THAT(teams[0], testing::StartsWith("Bears "));
  // Built from the score that the game holds for its own team, so the row on the board and the
  // player's data must agree.
  EXPECT_EQ(teams[1],
            "Foxes " + Localization::ConvertInt((*PfUserDataClass::ClanData)->clanLevelScore) + " Levels");
  EXPECT_FALSE(Play().IsShown("Body/Head/Clock"));

  const Latch wantsInfo(board->InfoButtonClickedEvent);
  Play().Tap("Head/Info");
  EXPECT_TRUE(wantsInfo);
  auto* info = Popups().GetPopup<TeamBattleInfoPopup>("TeamBattleInfoPopup");
  info->InitPopup();
  const Latch wantsBoard(Open(info).LeaderboardButtonClickedEvent);
  Photograph("info");
  EXPECT_FALSE(Play().IsShown("Body/Head/Clock"));
  EXPECT_THAT(Answers(), ElementsAre("Leaderboard"));
  Play().Tap("Answers/Leaderboard");
  EXPECT_TRUE(wantsBoard);
}

TEST_F(ChallengeTest, TheTeamBattlesTimedBoardIsBrunkosAndItsTileChangesTheLocation) {
  TakePart(TimeSpan::FromHours(1), 400);
  ClimbTo(1);
  auto* popup = Popups().GetPopup<TeamBattleLeaderboardPopup>("TeamBattleTimedPopup");
  popup->InitPopup(ChallengeManager::GetCurrentChallengeState(), PlayerId(), false);
  Open(popup);
  // The state comes from ChallengeManager, as for Brunko's board, and there are no rivals here:
  // the one row is the score from ClimbTo(1).
  EXPECT_THAT(Rows(), ElementsAre("1*"));
  EXPECT_THAT(Answers(), ElementsAre("Play"));
  Close();

  const auto card = engine::Load<engine::Template>("Social/Challenges/TeamBattleLocation");
  auto* tile = engine::Instantiate(card, &Popups().AttachPoint()).Get<TeamBattleItemView>();
  const Latch clicked(tile->TeamBattleClickedEvent);
  // Needs a second unlocked location, hence the 400 levels won above; at() throws when there is
  // only one. It must also differ from the current one, or the move at the end would prove
  // nothing.
  const std::string other = Record().UnlockedCollectionLocations.at(1);
  ASSERT_NE(Record().CurrentCollectionLocationId, other);
  tile->SetData(*CollectionLocationDatabase::Instance().GetLocationData(other), &Graph(), false);
  tile->GoToLocation();
  EXPECT_TRUE(clicked);
  EXPECT_EQ(Record().CurrentCollectionLocationId, other);
}

}  // namespace
}  // namespace game
