#include <algorithm>
#include <cstring>
#include <sstream>

#include "engine/files/Files.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

class AuthoredFilesTest : public WorldTest {
 protected:
  // By what stands before the first comma, so that a merge can't leave two texts for one id. A list ends with
  // a blank line, with a block that begins or ends, and where the indentation changes.
  static void ExpectSorted(const std::string& file) {
    std::istringstream lines(Files::ReadText(file).value());
    std::string line, last;
    std::size_t lastIndent = 0;
    if (file.ends_with(".csv")) std::getline(lines, line);
    while (std::getline(lines, line)) {
      const std::size_t indent = std::min(line.find_first_not_of(' '), line.size());
      const std::string entry = line.substr(indent);
      if (entry.starts_with("//") || entry.starts_with('#')) continue;
      const bool isEntry =
          !entry.empty() && !std::strchr("}]", entry.front()) && !std::strchr("{[", entry.back());
      const std::string name = isEntry ? entry.substr(0, entry.find(',')) : "";
      if (isEntry && indent == lastIndent) EXPECT_LT(last, name) << file;
      last = name;
      lastIndent = indent;
    }
  }
};

// Errors in the log, each with its file, object and field, fail it.
TEST_F(AuthoredFilesTest, AreAllSound) {
  ASSERT_FALSE(ListResources("Scenes").empty());
  LoadEveryAsset();
}

// Two branches that add to a list then merge by themselves, and nobody looks for an entry twice.
TEST_F(AuthoredFilesTest, ListsThatManyAddToAreSorted) {
  std::istringstream attributes(Files::ReadText(".gitattributes").value());
  int lists = 0;
  for (std::string file, attribute; attributes >> file && std::getline(attributes, attribute);) {
    if (attribute != " merge=union" || file.ends_with(".cpp")) continue;
    ExpectSorted(file);
    ++lists;
  }
  EXPECT_GT(lists, 0);
}

}  // namespace
}  // namespace engine
