/*
 * Checks the small containers and helpers through their public calls: what an observed list
 * reports, how a two-way dictionary refuses and removes pairs, and how raffles, shuffle bags,
 * shuffled lists and queued actions spread their results. Random results are judged over many
 * rounds, with bounds wide enough not to fail by chance. Where a call should refuse its input, a
 * CapturedLog set up beforehand collects the lines to compare.
 */
#include <gmock/gmock.h>

#include <map>
#include <memory>
#include <set>

#include "foundation/collections/DelegateRandomizer.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/collections/ObservedList.h"
#include "foundation/collections/OneToOneDictionary.h"
#include "foundation/collections/Raffle.h"
#include "foundation/collections/ShuffleBag.h"
#include "support/CapturedLog.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(ObservedListTest, TellsOnlyOfReplacedElements) {
  ObservedList<int> list{1, 2, 3};
  std::vector<std::pair<int, int>> told;
  list.Changed.Add([&](int index) { told.emplace_back(index, list[index]); });
  list.push_back(4);
  list.erase(list.begin());
  EXPECT_TRUE(told.empty());
  // The list is now 2, 3, 4, so index 2 holds the 4 to replace and index 3 is out of range. The
  // listener reads the list itself and finds 5, so the event has to come after the new value is
  // stored.
  list.Set(2, 5);
  EXPECT_THAT(told, ElementsAre(std::pair(2, 5)));
  EXPECT_THROW(list.Set(3, 6), std::out_of_range);
}

TEST(OneToOneDictionaryTest, KeepsBothDirectionsInStep) {
  CapturedLog log;
  OneToOneDictionary<std::string, int> pairs;
  EXPECT_TRUE(pairs.TryAddKeyValue("a", 1));
  EXPECT_FALSE(pairs.TryAddKeyValue("b", 1));
  EXPECT_FALSE(pairs.TryAddKeyValuePair({"a", 2}));
  // Taken before 3 is added and read afterwards, so it has to follow the dictionary rather than
  // hold a snapshot.
  auto values = pairs.Values();
  EXPECT_TRUE(pairs.TryAddKeyValuePair({"c", 3}));
  EXPECT_THAT(std::vector(values.begin(), values.end()), ElementsAre(1, 3));

  std::string key = "untouched";
  EXPECT_TRUE(pairs.TryRemoveKey("a"));
  EXPECT_FALSE(pairs.TryGetKey(1, key));
  EXPECT_EQ(key, "untouched");
  // Succeeds only if removing "a" also freed the value 1 in the other direction.
  EXPECT_TRUE(pairs.TryAddKeyValue("b", 1));
  EXPECT_TRUE(pairs.TryGetKey(1, key));
  EXPECT_EQ(key, "b");
  EXPECT_TRUE(pairs.TryRemoveValue(3));
  EXPECT_FALSE(pairs.ContainsKey("c"));
  EXPECT_EQ(pairs.Count(), 1);
}

TEST(OneToOneDictionaryTest, RefusesWhatIsMissing) {
  CapturedLog log;
  OneToOneDictionary<int, std::shared_ptr<int>> pairs;
  EXPECT_FALSE(pairs.TryAddKeyValue(1, nullptr));
  EXPECT_FALSE(pairs.TryRemoveValue(nullptr));
  EXPECT_FALSE(pairs.TryRemoveKey(7));
  EXPECT_THAT(log.lines, ElementsAre(HasSubstr("Cannot add a null key or a null value."),
                                     HasSubstr("Cannot remove a null valueToRemove"),
                                     HasSubstr("Could not find keyToRemove 7")));
}

TEST(RaffleTest, DrawsByWeight) {
  Raffle<std::string> raffle;
  raffle.SetWeight("never", 0);
  raffle.SetWeight("often", 1);
  raffle.SetWeight("seldom", 1);
  raffle.SetWeight("often", 3);
  std::map<std::string, int> wins;
  // Weights 3 and 1 give "often" 3 of 4 draws, so 3000 of 4000. The standard deviation is about
  // 27, which leaves 300 as ample room.
  for (int i = 0; i < 4000; ++i) ++wins[raffle.PickWinner()];
  EXPECT_EQ(wins.size(), 2u);
  EXPECT_NEAR(wins["often"], 3000, 300);
}

TEST(RaffleTest, TellsWhenNothingCanWin) {
  CapturedLog log;
  Raffle<int*> raffle;
  raffle.SetWeight(nullptr, 3);
  EXPECT_EQ(raffle.PickWinner(), nullptr);
  EXPECT_THAT(log.lines, ElementsAre("error: Raffle<int*>: SetWeight received a null winnable",
                                     "error: Raffle<int*>: No winner found"));
}

TEST(ShuffleBagTest, DealsEachItemOncePerRound) {
  ShuffleBag<int> bag(3);
  for (int item : {1, 2, 3}) bag.Add(item);
  std::set<std::vector<int>> rounds;
  for (int round = 0; round < 200; ++round) {
    std::vector<int> dealt{bag.Next(), bag.Next(), bag.Next()};
    EXPECT_THAT(dealt, testing::UnorderedElementsAre(1, 2, 3));
    rounds.insert(dealt);
  }
  EXPECT_GT(rounds.size(), 2u);

  // Adding in mid-round starts a new round with the dealt item back in, hence 1, 2, 3 and twice 4
  // in the next five draws.
  bag.Next();
  bag.Add(4, 2);
  std::vector<int> dealt;
  for (int i = 0; i < 5; ++i) dealt.push_back(bag.Next());
  EXPECT_THAT(dealt, testing::UnorderedElementsAre(1, 2, 3, 4, 4));
}

TEST(ListExtensionsTest, ShufflesAndPicksFromTheWholeList) {
  std::vector<int> list{1, 2, 3};
  std::set<std::vector<int>> orders;
  std::set<int> picked;
  for (int i = 0; i < 500; ++i) {
    Randomize(list);
    orders.insert(list);
    picked.insert(RandomElement(list));
  }
  EXPECT_EQ(orders.size(), 6u);
  EXPECT_EQ(picked.size(), 3u);
}

TEST(DelegateRandomizerTest, RunsEachActionOnceAndForgetsThem) {
  DelegateRandomizer actions;
  std::vector<int> ran;
  for (int i = 0; i < 3; ++i) actions.Add([&, i] { ran.push_back(i); });
  // An action added during the run still runs in it, but after those already queued, even if its
  // adder came first.
  actions.Add([&] { actions.Add([&] { ran.push_back(9); }); });
  actions.Add(nullptr);
  actions.RunRandomlyAndClear();
  EXPECT_THAT(ran, testing::UnorderedElementsAre(0, 1, 2, 9));
  EXPECT_EQ(ran.back(), 9);
  actions.RunRandomlyAndClear();
  EXPECT_EQ(ran.size(), 4u);
}

}  // namespace
}  // namespace game
