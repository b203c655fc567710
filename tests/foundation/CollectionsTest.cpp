/*
 * Pins down what two containers promise their callers: a list that reports replaced elements, and
 * a dictionary that can be searched from either side. The dictionary tests capture the log,
 * because refusals are answered with false and a logged line, not with an exception.
 */
#include <gmock/gmock.h>

#include <memory>

#include "foundation/CapturedLog.h"
#include "foundation/ObservedList.h"
#include "foundation/OneToOneDictionary.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(ObservedListTest, TellsOnlyOfReplacedElements) {
  ObservedList<int> list{1, 2, 3};
  std::vector<std::pair<int, int>> told;
  // Reads the element inside the handler, which proves that the new value is already in place when
  // listeners are told.
  list.Changed.Add([&](int index) { told.emplace_back(index, list[index]); });
  list.push_back(4);
  list.erase(list.begin());
  EXPECT_TRUE(told.empty());
  // After the push and the erase the list is 2, 3, 4, so index 2 is the last one and index 3 is
  // out of range.
  list.Set(2, 5);
  EXPECT_THAT(told, ElementsAre(std::pair(2, 5)));
  EXPECT_THROW(list.Set(3, 6), std::out_of_range);
}

TEST(OneToOneDictionaryTest, KeepsBothDirectionsInStep) {
  CapturedLog log;
  OneToOneDictionary<std::string, int> pairs;
  EXPECT_TRUE(pairs.TryAddKeyValue("a", 1));
  // A pair is refused if either side is taken, and the existing pair stays as it was.
  EXPECT_FALSE(pairs.TryAddKeyValue("b", 1));
  EXPECT_FALSE(pairs.TryAddKeyValue("a", 2));
  // Taken before "c" is added and read after it, so Values() has to be a live view and not a copy.
  auto values = pairs.Values();
  EXPECT_TRUE(pairs.TryAddKeyValue("c", 3));
  EXPECT_THAT(std::vector(values.begin(), values.end()), ElementsAre(1, 3));

  std::string key = "untouched";
  EXPECT_TRUE(pairs.TryRemoveKey("a"));
  EXPECT_FALSE(pairs.TryGetKey(1, key));
  EXPECT_EQ(key, "untouched");
  // Works only if removing "a" also freed the value 1 in the other direction.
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

}  // namespace
}  // namespace game
