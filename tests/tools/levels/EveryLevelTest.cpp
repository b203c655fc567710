/*
 * Holds the levels that players get against the rules of the campaign, partly by reading and
 * partly by playing them. EveryLevel loads the files once, keeps a Facts of each level that loads,
 * and its checks run over that sorted list or look up a map number with OfMap. The remaining tests
 * play levels through LevelFigures, QuickGames or PlayGame and hold wins, turns and useless shots
 * against what plans and texts promise. Since they play few games, several limits leave room for
 * chance.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include "BubbleShooterFramework/board/VectorHex.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelLoader.h"
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "BubbleShooterFramework/data/SuperType.h"
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "engine/files/Files.h"
#include "support/FixedLevels.h"
#include "tools/generator/Campaign.h"
#include "tools/generator/dressing/Dressing.h"
#include "tools/levels/LevelShelf.h"
#include "tools/selfplay/LevelBatch.h"
#include "tools/selfplay/LevelFigures.h"
#include "tools/selfplay/LevelTrial.h"
#include "tools/selfplay/ShotCount.h"

namespace game {
namespace {

using engine::Files;
using shooter::BubbleType;
using shooter::VectorHex;
using testing::IsEmpty;

constexpr int kSegmentRows = 10;
constexpr int kFirstHardLevel = 15;
constexpr int kFirstLongLevel = 30;
// Win rates in percent: up to 20 is hard, from 50 on is easy, and between them a level is neither.
constexpr int kHardUpTo = 20;
constexpr int kEasyFrom = 50;

std::string Texts() {
  return Files::PathOf(Files::Folder::Data, "Levels");
}

// What the rules ask about a level. All levels themselves would fill gigabytes.
struct Facts : ShelvedLevel {
  std::string mode;
  VuvavedLevelData settings;
  int rows = 0;
  int winRate = 0;
  int shots = 0;
  std::map<BubbleType, int> kinds;  // How many of each.
  std::vector<VectorHex> captive;
  std::vector<VectorHex> captiveCenters;
  std::size_t board = 0;  // A hash of what stands where.

  int Count(BubbleType kind) const { return kinds.contains(kind) ? kinds.at(kind) : 0; }
  bool IsHard() const { return winRate <= kHardUpTo; }
};

Facts FactsOf(const ShelvedLevel& shelved, const FlatLevelData& level) {
  // Filled in the order of the declaration, the base first, so a new field in between shifts the
  // values after it. The fields from kinds on start empty and are filled below.
  Facts facts{shelved,        level.gameMode,      level.vuvavedData,
              level.rowCount, level.targetWinRate, static_cast<int>(level.bubbleCount)};
  for (const auto& [kind, data] : level.bubbles) {
    const auto number = [&data](std::string_view key) { return static_cast<int>(data.Find(key)->AsInt()); };
    const auto place = VectorHex::FromColumnRowCoordinates(number("col"), number("row"));
    ++facts.kinds[kind];
    if (kind == BubbleType::NpcBubble) {
      facts.captive.push_back(place);
      if (data.Find("npcCenter")->AsBool()) facts.captiveCenters.push_back(place);
    }
    const int cell[] = {place.Q(), place.R(), static_cast<int>(kind), number("colorMask")};
    // Hashes are added up, so the order in which a level lists its bubbles makes no difference.
    // The four ints lie without gaps, so nothing but their values enters the hash.
    facts.board += std::hash<std::string_view>()({reinterpret_cast<const char*>(cell), sizeof cell});
  }
  return facts;
}

// The levels that players get, each loaded as the game does it. That takes seconds, so one test tries all
// rules: others might run in other processes, which would load them again.
class EveryLevel {
 public:
  EveryLevel() {
    UseRealLevels();
    std::vector<std::string> problems;
    // OfMap searches by halves and HasEachKindToItselfFirstAndIsEasyThen takes the first match, so
    // levels_ has to keep the sorted order in which the shelf lists them.
    for (const ShelvedLevel& shelved : ListLevelTexts(Texts(), problems)) {
      const auto level = LevelLoader::Instance().TryLoadFromResources(shelved.FilePath());
      EXPECT_TRUE(level) << shelved.TextPath();
      // A level that does not load is reported and left out, and the others are still checked.
      if (level) levels_.push_back(FactsOf(shelved, *level));
    }
    EXPECT_THAT(problems, IsEmpty());
  }

  void HasASuperAndABoardOfItsOwn() const;
  void HasACaptiveOfSevenCellsIfItIsAMission() const;
  void HasWholeSegmentsAndAsManyFreezeBallsAsItsBossTakes() const;
  void TakesTwentyToFortyShotsIfItIsALaterOne() const;
  void HasEachKindToItselfFirstAndIsEasyThen() const;
  void IsHardLateAndNeverInARow() const;
  void GetsHarderByAndByAmongTheFirst() const;
  void IsThereAndComesInWaves() const;

 private:
  // Null if the map has no such level.
  const Facts* OfMap(int number) const {
    const ShelvedLevel wanted{.number = MaxPlayableLevel::FileNumberOf(number)};
    // Facts derives from ShelvedLevel, and both less and == look at that part alone. Thus a bare
    // ShelvedLevel with a number will do as the key.
    const auto found = std::ranges::lower_bound(levels_, wanted, std::less<ShelvedLevel>());
    return found != levels_.end() && *found == wanted ? &*found : nullptr;
  }

  std::vector<Facts> levels_;
};

TEST(EveryLevelTest, KeepsTheRulesOfTheCampaign) {
  const EveryLevel level;
  level.HasASuperAndABoardOfItsOwn();
  level.HasACaptiveOfSevenCellsIfItIsAMission();
  level.HasWholeSegmentsAndAsManyFreezeBallsAsItsBossTakes();
  level.TakesTwentyToFortyShotsIfItIsALaterOne();
  level.HasEachKindToItselfFirstAndIsEasyThen();
  level.IsHardLateAndNeverInARow();
  level.GetsHarderByAndByAmongTheFirst();
  level.IsThereAndComesInWaves();
}

void EveryLevel::HasASuperAndABoardOfItsOwn() const {
  std::map<std::size_t, std::string> boards;
  for (const Facts& level : levels_) {
    const VuvavedLevelData& own = level.settings;
    const bool hasSuper =
        SuperType::IsKnown(own.superType) && own.superType != SuperType::none && own.superBubblesRequired > 0;
    // A level with the number 0 may do without a super.
    EXPECT_TRUE(hasSuper || level.number == 0) << level.TextPath() << " has no super";
    // emplace leaves the first entry in place, so the message for a repeated board can name the
    // level that had it first.
    const auto [first, isNew] = boards.emplace(level.board, level.TextPath());
    EXPECT_TRUE(isNew) << level.TextPath() << " has the board of " << first->second;
  }
}

void EveryLevel::HasACaptiveOfSevenCellsIfItIsAMission() const {
  LevelMetaDatabase::Initialize();
  // LevelMetaDatabase counts from 0 and the plans from 1: plan 10 is compared with index 9.
  for (int number = 2; number <= generator::kLastLevel; ++number)
    if (OfMap(number))
      EXPECT_EQ(LevelMetaDatabase::IsMissionLevel(number - 1), generator::PlanOf(number).isMission) << number;

  for (const Facts& level : levels_) {
    const bool isMission = level.IsOfMap() && generator::PlanOf(level.number).isMission;
    // Seven cells are a centre and its six neighbours, which is what GetInRange(1) has to give for
    // the permutation below to hold.
    EXPECT_EQ(level.captive.size(), isMission ? 7u : 0u) << level.TextPath();
    EXPECT_EQ(level.captiveCenters.size(), isMission ? 1u : 0u) << level.TextPath();
    for (VectorHex center : level.captiveCenters)
      EXPECT_TRUE(std::ranges::is_permutation(level.captive, center.GetInRange(1))) << level.TextPath();
  }
}

void EveryLevel::HasWholeSegmentsAndAsManyFreezeBallsAsItsBossTakes() const {
  for (const Facts& level : levels_) {
    if (!IsBossGameMode(level.mode)) continue;
    // The board of a boss is made of segments of ten rows, so 30 rows pass and 35 do not.
    EXPECT_EQ(level.rows % kSegmentRows, 0) << level.TextPath();
    // A captive costs him as much as a ball. With less life he would look beaten too early.
    EXPECT_EQ(level.Count(BubbleType::FreezeBall) + std::ssize(level.captiveCenters),
              level.settings.freezeBallsRequired)
        << level.TextPath();
    // With neither of them the sum above would hold as 0 = 0, and the boss would need no beating.
    EXPECT_TRUE(level.settings.freezeBallsRequired > 0 || !level.captive.empty()) << level.TextPath();
  }
}

void EveryLevel::TakesTwentyToFortyShotsIfItIsALaterOne() const {
  // Levels outside the map have to keep to 20 to 40 shots whatever their number; those of the map
  // do so from 30 on.
  for (const Facts& level : levels_)
    if (!level.IsOfMap() || level.number >= kFirstLongLevel)
      EXPECT_TRUE(level.shots >= 20 && level.shots <= 40) << level.TextPath() << " has " << level.shots;
}

void EveryLevel::HasEachKindToItselfFirstAndIsEasyThen() const {
  for (BubbleType kind : generator::SpecialKinds()) {
    const auto first = std::ranges::find_if(
        levels_, [&](const Facts& level) { return level.IsOfMap() && level.Count(kind) > 0; });
    if (first == levels_.end()) continue;
    SCOPED_TRACE(engine::EnumName(kind) + " in " + first->TextPath());
    EXPECT_GE(first->winRate, kEasyFrom);
    // The count includes the kind itself, so 1 means that no other special kind comes along.
    EXPECT_EQ(std::ranges::count_if(generator::SpecialKinds(),
                                    [&](BubbleType any) { return first->Count(any) > 0; }),
              1);
  }
}

void EveryLevel::IsHardLateAndNeverInARow() const {
  for (int number = 0; number <= generator::kLastLevel; ++number) {
    const Facts* level = OfMap(number);
    if (!level || !level->IsHard()) continue;
    EXPECT_GE(number, kFirstHardLevel);
    const Facts* before = OfMap(number - 1);
    EXPECT_FALSE(before && before->IsHard()) << number;
  }
}

void EveryLevel::GetsHarderByAndByAmongTheFirst() const {
  constexpr int kStep = 20;
  double before = 100;
  for (int first = 1; first < generator::kFirstGeneratedLevel; first += kStep) {
    // Compares the mean win rates of 1 to 20, 21 to 40 and so on. Each mean has to be below the
    // one before, while a single easy level among harder ones does no harm.
    double rates = 0;
    for (int number = first; number < first + kStep; ++number) rates += OfMap(number)->winRate;
    EXPECT_LT(rates / kStep, before) << first;
    before = rates / kStep;
  }
}

// Played, not read: what a text says may have been measured on another board.
TEST(EveryLevelTest, BeginnersWinTheFirstLevelsOftenEnough) {
  constexpr int kGames = 20;
  const auto play = [](const PlannedLevel& level) {
    return LevelFigures::Measure(level.file, kGames, 1, PlayerSkill::beginner).ToText();
  };
  const auto take = [&](const PlannedLevel& level, const std::string& figures) {
    const double least = ShotGoal::Of(level.plan).lowestRate;
    // Two standard deviations of a win rate in percent. With a least rate of 60, 20 games give 2 *
    // sqrt(60 * 40 / 20), about 22, so 8 wins, or 40 percent, still pass.
    const double byChance = 2 * std::sqrt(least * (100 - least) / kGames);
    EXPECT_GE(LevelFigures::FromText(figures).WinRate(), least - byChance) << level.file;
  };
  EXPECT_EQ(ForEachLevel(FindLevels("1-60", Texts()), play, take), 0);
}

// With as many shots as it takes: the cage of the first boss hangs where a beginner's shots get past it.
TEST(EveryLevelTest, TheFirstBossIsBeatenByWhoeverShootsOn) {
  constexpr int kFirstSeed = 101, kGames = 20, kPlenty = 80, kMostTurns = 35;
  const QuickGames games(Texts() + "/" + generator::PlanOf(10).TextPath());
  for (int seed = kFirstSeed; seed < kFirstSeed + kGames; ++seed) {
    // With 80 shots a lack of balls hardly decides the game, but the win still has to come within
    // 35 turns.
    const PlayedGame game = games.Play(seed, kPlenty, PlayerSkill::beginner);
    EXPECT_TRUE(game.isWon && game.turns <= kMostTurns) << "seed " << seed << ": " << game.turns << " turns";
  }
}

// Two games each, since this runs with sanitizers, too: they show a bad fault of one level, and a small one
// of all together. --check-levels plays more.
TEST(EveryLevelTest, TheFirstLevelsAreWonAsOftenAsTheySayBeginWithTwoGoodBubblesAndHaveStrongSupers) {
  constexpr int kGames = 2;
  constexpr double kMostUseless = 0.12, kUsuallyBest = 70;
  double promised = 0;
  LevelFigures all;
  for (int number = 1; number < generator::kFirstGeneratedLevel; ++number) {
    const std::string file = Texts() + "/" + generator::PlanOf(number).TextPath();
    const LevelFigures level = LevelFigures::Measure(file, kGames, 1);
    // Chance gets four times the root of what is expected: 50 turns let 6 useless shots be
    // expected and 15 pass, as 6 + 4 * 2.45 is 15.8.
    const double expected = kMostUseless * level.turns;
    EXPECT_LE(level.uselessShots, expected + 4 * std::sqrt(expected)) << file;
    EXPECT_EQ(level.uselessAtFirst, 0) << file;
    // A level with a target of 60 promises 1.2 wins in two games. The wins of all levels together
    // may then miss the sum by 15 percent.
    promised += kGames * level.target / 100.0;
    all.won += level.won;
    all.turns += level.turns;
    all.uselessShots += level.uselessShots;
    all.withSupers += level.withSupers;
    all.ledBySupers += level.ledBySupers;
  }
  EXPECT_NEAR(all.won, promised, 0.15 * promised);
  EXPECT_FALSE(all.HasTooManyUseless());
  EXPECT_GT(all.ShareLedBySupers(), kUsuallyBest);
}

// Nobody who meets a new kind of bubble should have to wait for one to shoot it with, or wonder what supers
// are for.
TEST(EveryLevelTest, TheFirstTwentyWasteHardlyAnyShotsAndHaveStrongSupers) {
  constexpr int kGames = 5, kLast = 20;
  constexpr double kMostUseless = 5, kUsuallyBest = 70;
  LevelFigures all;
  for (int number = 0; number <= kLast; ++number) {
    const std::string file = Texts() + "/" + generator::PlanOf(number).TextPath();
    const LevelFigures level = LevelFigures::Measure(file, kGames, 1);
    EXPECT_EQ(level.uselessAtFirst, 0) << file;
    // Sums rather than averages of shares, so a level with many turns weighs more than a short
    // one.
    all.turns += level.turns;
    all.uselessShots += level.uselessShots;
    all.withSupers += level.withSupers;
    all.ledBySupers += level.ledBySupers;
  }
  EXPECT_LE(all.UselessShare(), kMostUseless);
  EXPECT_GT(all.ShareLedBySupers(), kUsuallyBest);
}

void EveryLevel::IsThereAndComesInWaves() const {
  double easy = 0, hard = 0;
  for (int number = 0; number <= generator::kLastLevel; ++number) {
    const Facts* level = OfMap(number);
    // Ends this check at a gap, since the next line needs the level.
    ASSERT_TRUE(level) << number;
    easy += level->winRate >= kEasyFrom;
    hard += level->IsHard();
  }
  // So 50 to 70 percent have to be easy and 6 to 14 percent hard; the rest lies between.
  EXPECT_NEAR(easy / generator::kLastLevel, 0.6, 0.1);
  EXPECT_NEAR(hard / generator::kLastLevel, 0.1, 0.04);
  for (const generator::LevelPlan& plan : generator::PlansOf("endless,event"))
    EXPECT_TRUE(Files::Exists(Texts() + "/" + plan.TextPath())) << plan.TextPath();
}

TEST(EveryLevelTest, ASampleWithEachKindAndModePlaysToItsEnd) {
  const std::vector<generator::LevelPlan> plans = generator::PlansOf("61-4490,endless,event");
  std::set<std::string> met;
  // Names what a plan would add to the sample: its mode, where it is played, whether it is a
  // mission and its kinds, without those that met holds already.
  const auto newIn = [&](const generator::LevelPlan& plan) {
    std::vector<std::string> names = {engine::EnumName(plan.mode),
                                      plan.isEvent    ? "event"
                                      : plan.playlist ? "endless"
                                                      : "map",
                                      plan.isMission ? "mission" : "no mission"};
    for (BubbleType kind : plan.kinds) names.push_back(engine::EnumName(kind));
    std::erase_if(names, [&](const std::string& name) { return met.contains(name); });
    return names;
  };
  // Always the level that brings the most, so that few games are needed.
  for (;;) {
    // Each round adds at least one name to met, so the loop ends once even the best plan has
    // nothing new.
    const generator::LevelPlan& plan =
        *std::ranges::max_element(plans, {}, [&](const auto& each) { return newIn(each).size(); });
    const std::vector<std::string> names = newIn(plan);
    if (names.empty()) break;
    met.insert(names.begin(), names.end());
    // Winning or losing does not matter here; the game has to end without an exception.
    EXPECT_NO_THROW(PlayGame(Texts() + "/" + plan.TextPath(), 1, PlayerSkill::fair));
  }
}

}  // namespace
}  // namespace game
