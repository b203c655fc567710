/*
 * Runs seasonal goals from schedule to payment: the pick of an event, its announcement, progress
 * made in levels, the buying of the rest, and the end as paid or missed. StartWith puts a goal and
 * its progress straight into the player's state, and ComeBack starts the game again with the same
 * goal in the table. Short levels written as text give exact counts of popped bubbles. Popups are
 * awaited one by one where their order matters, and the record, coins and wealth show what a step
 * has done, also across kills, devices and clocks.
 */
#include <map>
#include <set>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/bubbles/ColoredBubble.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "content/bundles/AssetBundleManager.h"
#include "content/constants/GameConstants.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/render/Camera.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/Localization.h"
#include "level/play/WumpleGameInitializer.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/record/EventEnds.h"
#include "playerdata/saving/RecordMerge.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/supers/SuperManager.h"
#include "story/links/Deeplinks.h"
#include "support/CutOffTexts.h"
#include "support/FixedLevels.h"
#include "support/VillageFlowTest.h"
#include "tools/levels/LevelText.h"
#include "village/events/SeasonalEventHUD.h"

namespace game {
namespace {

using engine::TimeSpan;
using shooter::BubbleColorMask;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using Manager = SeasonalEventManager;

// Seasonal events run, and no others.
class SeasonalEventTest : public VillageFlowTest {
 protected:
  // The pick and the checks use the parsed dates, so ParseDates must be called again after a
  // date's text is changed. The goal runs for 36 hours and asks for 100 at a full price of 1000.
  static SeasonalEventData Goal(const std::string& id) {
    SeasonalEventData event = {.ID = id,
                               .headerLocID = "Season_Roses",
                               .objectiveIcon = "GoalRed",
                               .blurbID = "Season_PopRed",
                               .startDateTime = "03/01/2027 00:00:00",
                               .endDateTime = "03/02/2027 12:00:00",
                               .amount = 100,
                               .basePayToWinCost = 1000};
    event.ParseDates();
    return event;
  }
  static void Schedule(std::vector<SeasonalEventData> events) {
    GameConstants::strings["SEASONAL_DATA_GROUP"] = "A";
    Manager::Instance()->m_seasonalEventDatabase.UpdateData({{{"A", std::move(events)}}});
  }
  static void SetCoins(int coins) {
    WumpleInventory::RemoveCoins(WumpleInventory::CoinCount(), CoinEffector::OTHER);
    WumpleInventory::AddCoins(coins, CoinEffector::OTHER);
  }
  // On the title, with an event that the player knows.
  void StartWith(int progress, SeasonalEventData event = Goal("roses")) {
    StartAsVeteran(30);
    Schedule({event});
    Manager::SetNewSeasonalEventData({event.ID, "A", progress, true}, false);
  }
  void ComeBack() {
    StartToPlay();
    Schedule({Goal("roses")});
  }
  void Sync() {
    VuvavedSaveService::Instance()->SyncPlayerData();
    Play().WaitUntil("the sync ends", [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; });
  }
  void Await(const std::string& key) {
    const auto stands = [&] {
      // The beginning of the name is enough, because the object in the scene may carry a suffix
      // such as (Clone). A popup that still moves or lies under a loading screen doesn't count.
      const IPopupService& popups = *NewPopupService::Instance();
      return popups.ActivePopup() && popups.ActivePopup()->GetGameObject().Name().starts_with(key) &&
             !popups.IsTransitioning() && !shooter::LoadingScreen::IsLoading();
    };
    Play().WaitUntil(key, stands, 40);
    Play().Wait(0.6);
    if (std::getenv("VALLEY_PICTURES")) Picture(key);
  }
  void OpenLevel(const char* text) {
    using Initializer = WumpleGameInitializer;
    std::vector<std::string> problems;
    // The level comes from the text instead of a level file, and its data must be in the
    // configuration before PlayLevel starts the scene. The turn begins when the shooter takes
    // input and the loading screen has gone; an earlier tap would meet a closed input.
    Initializer::SetLevelConfiguration(Initializer::levelIndexKey, 30);
    Initializer::SetLevelConfiguration(Initializer::isGymLevel, true);
    Initializer::SetLevelConfiguration(Initializer::gymDataKey,
                                       std::make_shared<ILevelData>(*ReadLevelText(text, problems)));
    Initializer::SetLevelConfiguration(Initializer::isReplayKey, true);
    Initializer::PlayLevel("VuvavedGameplay", true);
    Play().WaitUntil("the turn", [] {
      const auto* shooter = engine::FindFirst<VuvavedBubbleShooter>();
      return shooter && shooter->InputEnabled() && !shooter::LoadingScreen::IsLoading();
    });
    Play().Wait(1);
  }
  void Shoot() { Play().TapAt(engine::Camera::Main()->WorldToScreen({0, 5})); }
  void PlayLevel(const char* text) {
    OpenLevel(text);
    Shoot();
  }
  void OpenOffer() {
    Await("SeasonalEventPopup");
    Play().Tap("Finish");
    Await("SeasonalEventPayToWinPopup");
  }
};

TEST_F(SeasonalEventTest, OnDaysOfTenYearsAGoalRunsAndAMapRunsOrComes) {
  eventsRun = true;
  Device().SetZone("Europe/Berlin");
  // A New Year, a leap day, both sides of a change to summer time, and the day between two maps.
  for (const char* date : {"2026-12-31T23:00:30Z", "2028-02-29T18:00:00Z", "2030-03-31T00:59:00Z",
                           "2030-03-31T01:30:00Z", "2033-07-14T20:00:00Z", "2036-12-24T09:00:00Z"}) {
    SCOPED_TRACE(date);
    SetDate(date);
    // The reset, the cleared list and the new Init make each date choose from nothing, so an event
    // from the date before can't answer for it.
    StartAsVeteran(59, [] { Manager::ResetSeasonalEventData(); });
    Record().seasonalEventsPlayed.clear();
    Manager::Init();
    EXPECT_TRUE(Manager::GetCurrentSeasonalEventState() && Manager::seasonalEventInProgress());
    EXPECT_TRUE(MinimapEventManager::Instance()->FindCurrentAndLevelRequirementMetEvents());
    EXPECT_GT(Manager::GetComingSeasonalEventInDays(7).parsedStartTime, Now());
    Quit();
  }
}

TEST_F(SeasonalEventTest, TheScheduleHasNoGapAndAllThatItsGoalsNeed) {
  eventsRun = true;
  Device().SetZone("America/Los_Angeles");
  StartToPlay();
  const auto& events = Manager::Instance()->m_seasonalEventDatabase->GetSeasonalEventsForCohort("A");
  ASSERT_GT(events.size(), 1040u);
  std::set<std::string> ids, goals;
  for (std::size_t i = 0; i < events.size(); ++i) {
    const SeasonalEventData& event = events[i];
    ASSERT_TRUE(ids.insert(event.ID).second) << event.ID;
    // Equal times rule out both a gap and an overlap between neighbours.
    ASSERT_TRUE(i == 0 || event.parsedStartTime == events[i - 1].parsedEndTime) << event.ID;
    // Goals return many times under the same header, so their texts and files are looked at once.
    if (!goals.insert(event.headerLocID).second) continue;
    EXPECT_TRUE(Localization::HasTextId(event.headerLocID) && Localization::HasTextId(event.blurbID));
    for (const std::string& file : event.filesToDownload)
      Play().WaitUntil(file, [&] { return DownloadManager::Instance()->IsDownloaded(file); });
  }
  EXPECT_EQ(goals.size(), 12u);
}

TEST_F(SeasonalEventTest, ThePickTakesTheFirstEventThatCanBePlayedAndForgetsOneThatIsGone) {
  StartAsVeteran(9);
  // Three events are passed over: one lacks its file, one asks for level 11 and one has no end.
  // Then the order of the list decides, so "first" wins over "second".
  SeasonalEventData noArt = Goal("noArt"), tooHigh = Goal("tooHigh"), first = Goal("first"),
                    noEnd = Goal("noEnd");
  noArt.filesToDownload = {"missing.Android"};
  tooHigh.requiredLevel = 11;
  first.requiredLevel = 10;
  noEnd.parsedEndTime = {};
  Schedule({noArt, tooHigh, noEnd, first, Goal("second")});
  Manager::Init();
  EXPECT_THAT(Record().seasonalEventsPlayed, ElementsAre("first"));

  // Damaged text is refused with one logged error and leaves the old table in force, so the next
  // Init keeps its event.
  EXPECT_FALSE(Manager::Instance()->m_seasonalEventDatabase.LoadFromJsonString("damaged"));
  EXPECT_EQ(TakeErrors().size(), 1u);
  Manager::Init();
  EXPECT_EQ(Record().activeSeasonalEventId, "first");

  AllowErrors("first");
  // The table's own update is awaited first, so that it can't replace the test's events
  // afterwards. With "first" gone from the table, Init has to give it up and choose "second".
  Play().WaitUntil("the table", [] { return Manager::Instance()->m_seasonalEventDatabase.IsUpToDate(); });
  Schedule({Goal("second")});
  Manager::Init();
  EXPECT_EQ(Record().activeSeasonalEventId, "second");
}

TEST_F(SeasonalEventTest, OnlyWhatTheGoalNamesCountsAndThePriceFallsWithIt) {
  Start("");
  SeasonalEventData event = Goal("roses");
  const auto stateOf = [&] {
    *ActiveSeasonalEvent::seasonalEventData = std::make_shared<SeasonalEventData>(event);
    return ActiveSeasonalEvent();
  };
  struct Bubble : shooter::ColoredBubble {
    BubbleColorMask GetBubbleColorMask() const override { return mask; }
    BubbleColorMask mask{};
  } bubble;
  event.color = {BubbleColorMask::red, BubbleColorMask::blue};
  // Masks 1 and 8 each match a named colour and count. 4 is another colour, 9 is 1 and 8 at once,
  // and 0 is none: a bubble must have exactly one named colour. Each row starts from a new state,
  // so nothing adds up.
  for (const auto& [mask, counted] : {std::pair{1, 1}, {8, 1}, {4, 0}, {9, 0}, {0, 0}}) {
    ActiveSeasonalEvent state = stateOf();
    bubble.mask = BubbleColorMask(mask);
    state.BubblePopped(bubble);
    state.WinLevel("Bomb");
    EXPECT_EQ(state.progress, counted) << mask;
  }

  event.missionType = EventMissionType::UseSuper;
  // Bomb stands in the list twice, so one use counts 2; North isn't listed and adds nothing.
  event.superType = {"Bomb", "Bomb"};
  ActiveSeasonalEvent state = stateOf();
  state.SuperActivated("Bomb");
  state.SuperActivated("North");
  EXPECT_EQ(state.progress, 2);

  // Half of the share reached comes off the price: 30 of 100 takes 15 percent from 1000 and leaves
  // 850. 33 would leave 835, which is brought down to 830, a multiple of ten.
  for (const auto& [progress, price] : {std::pair{0, 1000}, {30, 850}, {33, 830}}) {
    state.progress = progress;
    EXPECT_EQ(state.PayToWinCost(), price);
  }
}

TEST_F(SeasonalEventTest, ANewEventIsIntroducedOnceAndShowsItsOwnArt) {
  StartAsVeteran(30);
  SeasonalEventData event = Goal("lanterns");
  event.assetBundleName = "seasonal-lanterns";
  event.filesToDownload = {"seasonal-lanterns.Android"};
  ASSERT_FALSE(DownloadManager::Instance()->IsDownloaded(event.filesToDownload[0]));
  Schedule({event});
  // While the art is missing the event isn't picked. After the download the test calls no Init, so
  // entering the village must make the pick.
  Manager::Init();
  EXPECT_THAT(Record().seasonalEventsPlayed, IsEmpty());
  Play().WaitUntil("the art",
                   [&] { return DownloadManager::Instance()->IsDownloaded(event.filesToDownload[0]); });

  EnterWithoutSales();
  Await("SeasonalEventFTUEPopup");
  Play().Tap("OK");
  Await("SeasonalEventPopup");
  EXPECT_EQ(Play().TextOf("Blurb"), "Pop 100 red bubbles in levels you win!");
  EXPECT_EQ(Graph().CurrentState(), "Seasonal");
  const auto art =
      AssetBundleManager::LoadDownloaded(event.assetBundleName)->LoadAsset<engine::Sprite>("Banner");
  ASSERT_TRUE(art);
  EXPECT_EQ(Play().Find("Body/Stage").Get<engine::ImageView>()->OverrideSprite(), art);
  Play().Back();
  PlayThrough();
  EXPECT_THAT(Play().TextOf("SeasonalButton/Face/Tag"), testing::StartsWith("23:59:"));
  Picture("SeasonalButton");
  Play().Tap("SeasonalButton/Face");
  Await("SeasonalEventPopup");
  UseRealLevels();
  Play().Tap("OK");
  Play().WaitUntil("the next level",
                   [] { return engine::World::Instance().ActiveSceneName() == "VuvavedGameplay"; });

  Restart();
  ReachPlay();
  Schedule({event});
  EXPECT_THAT(Visit(), IsEmpty());
  EXPECT_TRUE(Play().IsShown("SeasonalButton"));
}

TEST_F(SeasonalEventTest, TheAnnouncementLeadsToTheGoalHoweverItIsClosed) {
  StartAsVeteran(30);
  Schedule({Goal("roses")});
  Manager::Init();
  EnterWithoutSales();
  Await("SeasonalEventFTUEPopup");
  // Back must lead on to the goal just as OK does. The kill afterwards shows that the announcement
  // had been noted in time.
  Play().Back();
  Await("SeasonalEventPopup");
  Play().Back();
  Play().Wait(2);
  EXPECT_TRUE(Play().IsShown("SeasonalButton"));
  Kill();
  ComeBack();
  EXPECT_THAT(Visit(), IsEmpty()) << "once is enough";
}

TEST_F(SeasonalEventTest, AGoalIsAnnouncedOnceAlsoAfterALevelThatHasShownIt) {
  StartWith(4);
  // StartWith marks the goal as seen, so the flag is taken back. The level shows the goal but must
  // leave the flag alone, or the village would stay silent.
  Record().activeSeasonalEventPlayerHasSeen = false;
  PlayLevel("shots: 1\nqueue: r\nboard:\n. . . . . r r");
  Await("MissionTallyPopup");
  EXPECT_THAT(ComeHome(), Contains("SeasonalEventFTUEPopup"));
  EXPECT_THAT(ComeHome(), testing::Not(Contains("SeasonalEventFTUEPopup")));
}

TEST_F(SeasonalEventTest, OnlyAWonLevelCountsAndTheReachedGoalPaysInTheVillage) {
  StartWith(98);
  // The shot and two reds make three, but the blue bubble stays and the single shot is spent. The
  // level isn't won, so its pops are lost and 98 remains.
  PlayLevel("shots: 1\nqueue: r\nboard:\nb . . . . r r");
  Await("SecondChancePopup");
  Quit();
  ComeBack();
  EXPECT_EQ(Record().activeSeasonalEventProgress, 98);

  PlayLevel("shots: 1\nqueue: r\nboard:\n. . . . . r r");
  Await("SeasonalEventVictoryFlowPopup");
  EXPECT_EQ(Play().TextOf("Meter/Text"), "100/100");
  // 98 and 3 make 101. The record keeps the surplus, while the meter stops at 100.
  EXPECT_EQ(Record().activeSeasonalEventProgress, 101);
  Await("MissionTallyPopup");
  Quit();
  ComeBack();
  // This copy from before the payment plays the part of a device that hasn't heard of it. Merged
  // with the paid record, it must not bring the goal back.
  VuvavedPlayerData onTablet = Record();
  EXPECT_THAT(Visit(), Contains("SeasonalEventCompletedPopup"));
  EXPECT_EQ(Record().activeSeasonalEventId, "");
  EXPECT_EQ(MergePlayerData(onTablet, Record()).activeSeasonalEventId, "") << "it pays once";
  EXPECT_FALSE(Play().IsShown("SeasonalButton"));
  EXPECT_FALSE(Play().IsShown("EventWallButton/Badge"));
}

TEST_F(SeasonalEventTest, TheNextGoalStartsAsTheLastEndsAndIsAnnouncedOnce) {
  for (const int progress : {0, 100}) {
    SCOPED_TRACE(progress);
    UseDevice(std::to_string(progress));
    SeasonalEventData over = Goal("over");
    // This goal is over before the visit: with progress 0 it has failed, with 100 it has been
    // reached. Either way the next one is announced in the same visit.
    over.endDateTime = "03/01/2027 11:00:00";
    over.ParseDates();
    StartWith(progress, over);
    Schedule({over, Goal("next")});
    const char* end = progress < 100 ? "SeasonalEventFailedPopup" : "SeasonalEventCompletedPopup";
    EXPECT_THAT(Visit(), testing::IsSupersetOf({end, "SeasonalEventFTUEPopup"}));
    EXPECT_EQ(Record().activeSeasonalEventId, "next");
    EXPECT_TRUE(Play().IsShown("SeasonalButton"));
    EXPECT_TRUE(Manager::seasonalEventInProgress());
    Restart();
    ReachPlay();
    Schedule({Goal("next")});
    EXPECT_THAT(Visit(), testing::Not(Contains("SeasonalEventFTUEPopup")));
  }
}

// Neither has reached it by itself.
TEST_F(SeasonalEventTest, AGoalThatTwoDevicesReachTogetherIsPaidOnceAndAtOnce) {
  const auto add = [](int progress) {
    ActiveSeasonalEvent state = Manager::GetCurrentSeasonalEventState().value();
    state.progress += progress;
    Manager::SetNewSeasonalEventData(state, false);
  };
  for (const std::string place : {"title", "village"}) {
    SCOPED_TRACE(place);
    const auto take = [&](const std::string& device) {
      UseDevice(device + " in the " + place).settings["GAMES_PLATFORM_PLAYER"] = place;
      StartToPlay();
      Schedule({Goal("roses")});
    };
    take("phone");
    MakeVeteran(30);
    Manager::SetNewSeasonalEventData({"roses", "A", 40, true}, false);
    Sync();
    take("tablet");
    add(30);
    Sync();

    // The phone can't read what the tablet added, so it knows of 75. Together the parts make 40 +
    // 30 + 35 = 105, which comes out only after Mend and Sync.
    Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
    take("phone");
    add(35);
    if (place == "village") Visit();
    Mend();
    Sync();
    const int before = Wealth();
    // In this case the sync comes while the player is in the village. He leaves for another scene,
    // and the payment still has to follow without a new start.
    if (place == "village") shooter::LoadingScreen::LoadLevel("Collection");
    EXPECT_THAT(place == "village" ? PlayThrough() : Visit(), Contains("SeasonalEventCompletedPopup"));
    EXPECT_GT(Wealth(), before);
    EXPECT_EQ(Record().activeSeasonalEventId, "");
    EXPECT_FALSE(Play().IsShown("SeasonalButton"));
    Sync();
    const int after = Wealth();
    for (const char* device : {"tablet", "phone"}) {
      take(device);
      EXPECT_THAT(Visit(), testing::Not(Contains("SeasonalEventCompletedPopup")));
      EXPECT_EQ(Wealth(), after);
    }
  }
}

TEST_F(SeasonalEventTest, AGoalThatBeganWhileTheClockWasAheadIsPaidOnce) {
  AllowErrors("");
  Device().settings["GAMES_PLATFORM_PLAYER"] = "pia";
  // The goal is begun offline with a clock twelve hours fast, so what is saved then bears a time
  // ahead of the right one. That must neither block the payment nor let a later sync bring the
  // goal back.
  Device().clockAhead = TimeSpan::FromHours(12);
  Device().isOnline = false;
  StartWith(100);
  Quit();
  Device().clockAhead = {};
  Device().isOnline = true;
  ComeBack();
  Sync();
  EXPECT_THAT(Visit(), Contains("SeasonalEventCompletedPopup"));
  Sync();
  Quit();
  ComeBack();
  EXPECT_THAT(Visit(), testing::Not(Contains("SeasonalEventCompletedPopup")));
}

TEST_F(SeasonalEventTest, ALevelReportsItsDropsItsSupersAndItsWin) {
  using enum EventMissionType;
  // The shot pops three reds and the blue bubble below them drops, which makes 4 for PopBubbles.
  // One super and one won level count 1 each, so the meter reads 7 or 4 of 100.
  for (const auto& [kind, counted] : {std::pair{PopBubbles, 4}, {UseSuper, 1}, {WinLevels, 1}}) {
    UseDevice(std::to_string(static_cast<int>(kind)));
    SeasonalEventData event = Goal("roses");
    event.missionType = kind;
    StartWith(3, event);
    OpenLevel("shots: 2\nqueue: r\nsuper: Bomb, red, 20\nboard:\n. . . . . r r\n . . . . . . b");
    if (kind == UseSuper) {
      SuperManager::Current()->Fill();
      engine::FindFirst<VuvavedBubbleShooter>()->ActivateSuper();
      Play().Wait(2);
    }
    Shoot();
    Await("SeasonalEventVictoryFlowPopup");
    EXPECT_EQ(Play().TextOf("Meter/Text"), std::to_string(3 + counted) + "/100");
    EXPECT_EQ(Record().activeSeasonalEventProgress, 3 + counted);
  }
}

TEST_F(SeasonalEventTest, EveryGoalFitsItsPopupsInEveryLanguage) {
  eventsRun = true;
  StartToPlay();
  // The map of goals keeps pointers into this table, so it has to stay in hand until the loops are
  // done. Under each header the last event wins, and one is enough.
  const auto table = Manager::Instance()->m_seasonalEventDatabase.Get();
  std::map<std::string, const SeasonalEventData*> goals;
  for (const SeasonalEventData& event : table->GetSeasonalEventsForCohort("A"))
    goals[event.headerLocID] = &event;
  *ActiveSeasonalEvent::seasonalEventData = std::make_shared<SeasonalEventData>(*goals.begin()->second);
  std::set<std::string> cutOff;
  for (const std::string key :
       {"SeasonalEventFTUEPopup", "SeasonalEventPopup", "SeasonalEventVictoryFlowPopup"}) {
    auto* popup = NewPopupService::Instance()->GetPopup<ClosePopup>(key);
    NewPopupService::Instance()->OpenAndCloseOthers(popup);
    Await(key);
    for (const std::string& language : Localization::GetActiveLanguages()) {
      Localization::SetLanguage(language);
      for (const auto& [name, goal] : goals) {
        *ActiveSeasonalEvent::seasonalEventData = std::make_shared<SeasonalEventData>(*goal);
        // Sending the start event again makes the open popup fill in the new goal and language.
        // The check for the header's text guards against measuring words left from the goal
        // before.
        popup->DispatchIntroStartEvent();
        Play().Frames();
        ASSERT_THAT(popup->GetGameObject().GetAllInChildren<engine::Text>(),
                    Contains(testing::Pointee(
                        testing::Property(&engine::Text::GetText, Localization::GetText(name)))));
        FindCutOffTexts(popup->GetGameObject(), key, cutOff);
      }
    }
    popup->DispatchIntroEndEvent();
  }
  EXPECT_THAT(cutOff, IsEmpty());
}

TEST_F(SeasonalEventTest, TheRestCanBeBoughtForExactlyItsPrice) {
  StartWith(30);
  Visit();
  // This is one coin short of 850: the tap leads to the store and takes nothing. With exactly 850
  // the purse is empty afterwards.
  SetCoins(849);
  Play().Tap("SeasonalButton/Face");
  OpenOffer();
  EXPECT_EQ(Play().TextOf("Pay/Price"), "850");
  Play().Tap("Pay");
  Await("CoinStore");
  EXPECT_EQ(WumpleInventory::CoinCount(), 849);
  EXPECT_THAT(PlayThrough(), testing::IsSupersetOf({"SeasonalEventPayToWinPopup", "SeasonalEventPopup"}));

  SetCoins(850);
  Deeplinks::Process("levelsChallenge");
  OpenOffer();
  Play().Tap("Pay");
  Play().Frames(2);
  EXPECT_EQ(WumpleInventory::CoinCount(), 0);
  // Between the payment and the chest no input may get through; it is allowed again when the flow
  // is done.
  EXPECT_FALSE(shooter::InputLocker::AllInputAllowed());
  const int before = Wealth();
  Await("RewardSequencePopup");
  EXPECT_THAT(PlayThrough(), ElementsAre("RewardSequencePopup", "SeasonalEventCompletedPopup"));
  EXPECT_TRUE(shooter::InputLocker::AllInputAllowed());
  EXPECT_GT(Wealth(), before);
  EXPECT_FALSE(Play().IsShown("SeasonalButton"));
}

TEST_F(SeasonalEventTest, AnOfferEndsWithItsEventAndSaysSo) {
  StartWith(30);
  Visit();
  SetCoins(5000);
  Play().Tap("SeasonalButton/Face");
  OpenOffer();
  const TimeSpan left = *ActiveSeasonalEvent::timeRemaining();
  Pass(left - TimeSpan::FromSeconds(2));
  TakeGift();
  EXPECT_TRUE(Play().IsShown("Pay"));
  Play().Wait(2.1);
  // The button may still stand when the time is up. A click at that moment must not take the 850,
  // so the 5000 coins stay whole.
  if (Play().IsShown("Pay")) Play().Find("Pay").Get<engine::Button>()->Click();
  Await("SeasonalEventFailedPopup");
  EXPECT_EQ(WumpleInventory::CoinCount(), 5000);
  EXPECT_THAT(PlayThrough(), ElementsAre("SeasonalEventFailedPopup"));
}

// After so long the village opens anew.
TEST_F(SeasonalEventTest, AnEndThatComesWhileThePlayerIsAwayFromTheOfferIsToldOnReturn) {
  SetDate("2027-03-02T10:00:00Z");
  StartWith(30);
  Visit();
  Play().Tap("SeasonalButton/Face");
  OpenOffer();
  Leave();
  // Three hours from 10:00 lead past the end at 12:00 while the offer is still open.
  Pass(TimeSpan::FromHours(3));
  Return();
  Await("SeasonalEventFailedPopup");
  EXPECT_THAT(PlayThrough(), ElementsAre("SeasonalEventFailedPopup"));
  EXPECT_EQ(Record().activeSeasonalEventId, "");
}

TEST_F(SeasonalEventTest, AGoalThatIsBoughtOnTwoDevicesBeforeTheySyncCostsOnce) {
  std::vector<VuvavedPlayerData> before, bought;
  for (const char* device : {"phone", "tablet"}) {
    UseDevice(device);
    StartWith(30);
    Visit();
    SetCoins(850);
    before.push_back(Record());
    Play().Tap("SeasonalButton/Face");
    OpenOffer();
    Play().Tap("Pay");
    Play().Frames(2);
    bought.push_back(Record());
  }
  // Each device has paid 850 from its own record. Merged, the two purchases must count as one, or
  // the coins would drop by 1700.
  EXPECT_EQ(MergePlayerData(bought[0], bought[1]).GetUnadjustedCoins(),
            MergePlayerData(before[0], before[1]).GetUnadjustedCoins() - 850);
}

TEST_F(SeasonalEventTest, APaidRewardSurvivesAKillAndComesOnce) {
  StartWith(0);
  Manager::SetNewSeasonalEventData({"roses", "A", 100, true, true}, false);
  const int before = Wealth();
  EnterWithoutSales();
  Await("RewardSequencePopup");
  Kill();

  ComeBack();
  // Wealth has risen before a popup is played: the reward was saved by the time its chest
  // appeared. The empty visit shows that it isn't given again.
  EXPECT_GT(Wealth(), before);
  EXPECT_THAT(Visit(), IsEmpty());
}

TEST_F(SeasonalEventTest, AMissedGoalEndsOnlyByTheServersTime) {
  StartWith(37);
  Quit();
  Pass(TimeSpan::FromDays(365));
  ComeBack();
  // The clock is kept so that it can be put back. Without it a goal long past its end hides its
  // button, but is neither failed nor forgotten.
  ServerTime* time = ServerTime::Instance();
  ServerTime::SetInstance(nullptr);
  EXPECT_THAT(Visit(), testing::Not(Contains("SeasonalEventFailedPopup")));
  EXPECT_FALSE(Play().IsShown("SeasonalButton"));
  EXPECT_EQ(Record().activeSeasonalEventId, "roses");

  ServerTime::SetInstance(time);
  const int before = Wealth();
  int answers = 0;
  // The callback is held back while the popup is open and comes once after it has closed.
  SeasonalEventHUD::CheckEvent([&] { ++answers; });
  Await("SeasonalEventFailedPopup");
  EXPECT_EQ(Play().TextOf("Progress/Meter/Text"), "37/100");
  EXPECT_EQ(answers, 0);
  PlayThrough();
  EXPECT_EQ(answers, 1);
  EXPECT_EQ(Record().activeSeasonalEventId, "");
  EXPECT_EQ(Wealth(), before);
}

TEST_F(SeasonalEventTest, AGoalThatEndsWhileItIsIntroducedLeavesTheVillageAtRest) {
  StartWith(1);
  Record().activeSeasonalEventPlayerHasSeen = false;
  EnterWithoutSales();
  Await("SeasonalEventFTUEPopup");
  // These 25 hours go past the end while the announcement is open. OK then leads to the failure
  // instead of the goal's own popup.
  Pass(TimeSpan::FromHours(25));
  Play().Tap("OK");
  Await("SeasonalEventFailedPopup");
  PlayThrough();
  EXPECT_EQ(Record().activeSeasonalEventId, "");
}

TEST_F(SeasonalEventTest, TheVillageEndsAGoalThatRanOutMeanwhile) {
  StartWith(37);
  Pass(TimeSpan::FromHours(25));
  TakeGift();
  EXPECT_THAT(Visit(), Contains("SeasonalEventFailedPopup"));
  EXPECT_EQ(Record().activeSeasonalEventId, "");
  EXPECT_FALSE(Play().IsShown("SeasonalButton"));
}

}  // namespace
}  // namespace game
