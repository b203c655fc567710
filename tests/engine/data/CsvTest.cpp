/*
 * Reads CSV texts both as a list of lines and through a callback, including quoted cells and a
 * quote that is never closed.
 */
#include <gmock/gmock.h>

#include "engine/data/Csv.h"

namespace engine {
namespace {

using testing::ElementsAre;

TEST(CsvTest, ReadsQuotesCommasAndLineFeedsInCells) {
  // The byte order mark and the blank line leave no trace, while ",," is a line of three empty
  // cells. A quote inside a cell that did not start with one is an ordinary character.
  EXPECT_THAT(ReadCsv("\xEF\xBB\xBFid,English\r\n"
                      "A,\"one, \"\"two\"\"\nthree\"\r\n"
                      "\r\n"
                      ",,\n"
                      "B,5\" wide,\"\""),
              ElementsAre(CsvLine{"id", "English"}, CsvLine{"A", "one, \"two\"\nthree"}, CsvLine{"", "", ""},
                          CsvLine{"B", "5\" wide", ""}));
  EXPECT_THAT(ReadCsv(""), ElementsAre());
}

TEST(CsvTest, CallsOnceALineAndNeverForAFaultyText) {
  std::vector<std::string> seen;
  auto read = [&](int index, const CsvLine& cells) { seen.push_back(std::to_string(index) + cells.back()); };
  ReadCsv("a,b\nc,d\n", read);
  EXPECT_THAT(seen, ElementsAre("0b", "1d"));
  try {
    // The first line is sound, yet the callback must not see it: the whole text is checked before
    // the first call. The error names the line where the quote opens.
    ReadCsv("a,b\nc,\"d\ne,f\n", read);
    FAIL();
  } catch (const DataError& error) {
    EXPECT_STREQ(error.what(), "line 2: a quote is not closed");
  }
  EXPECT_EQ(seen.size(), 2u);
}

}  // namespace
}  // namespace engine
