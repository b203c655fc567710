#include <filesystem>
#include <regex>
#include <set>

#include "engine/app/Driver.h"
#include "engine/machine/Csv.h"
#include "engine/machine/Files.h"
#include "foundation/texts/Localization.h"
#include "support/CutOffTexts.h"
#include "support/ScreenTest.h"

namespace game {
namespace {

using engine::Files;
using testing::IsEmpty;

// The texts that the game really has, and the places where it shows them.
class LocalizationTextsTest : public ScreenTest {
 protected:
  void TearDown() override {
    Localization::SetLanguage(Language::English);
    ScreenTest::TearDown();
  }
};

std::set<std::string> Matches(const std::string& text, const std::regex& pattern) {
  std::set<std::string> found;
  for (std::sregex_iterator match(text.begin(), text.end(), pattern), end; match != end; ++match)
    found.insert(match->str(match->size() - 1));
  return found;
}

// What a translation has to keep: places for values, tags, and the marks around a link.
std::string MarksOf(const std::string& text) {
  static const std::regex kMark(R"((\{[^}]*\}|</?\w+|%))");
  std::multiset<std::string> marks;
  for (std::sregex_iterator match(text.begin(), text.end(), kMark), end; match != end; ++match)
    marks.insert(match->str());
  std::string all;
  for (const std::string& mark : marks) all += mark + " ";
  return all;
}

TEST_F(LocalizationTextsTest, AreCompleteInEveryLanguageWithOneKindOfApostrophe) {
  for (const char* file : {"Localization.csv", "ApprovalLocalization.csv"}) {
    std::string csv;
    ASSERT_TRUE(engine::ReadResource(file, csv)) << file;
    EXPECT_EQ(csv.find("’"), csv.npos) << "they have ' for it";
    std::vector<engine::CsvLine> lines = engine::ReadCsv(csv);
    EXPECT_THAT(lines[0], testing::ElementsAre("Id", "English", "French", "Italian", "German", "Spanish",
                                               "Dutch", "LATAM", "Portuguese"));
    std::set<std::string> ids;
    for (const engine::CsvLine& line : lines) {
      EXPECT_TRUE(ids.insert(line[0]).second) << line[0] << " is there twice";
      EXPECT_EQ(line.size(), lines[0].size()) << line[0];
      for (std::size_t i = 1; i < line.size(); ++i) {
        EXPECT_NE(line[i], "") << line[0] << " in " << lines[0][i];
        EXPECT_EQ(MarksOf(line[i]), MarksOf(line[1])) << line[0] << " in " << lines[0][i];
      }
    }
  }
}

// Ids stand in code and data as they are: "Settings_Title" wherever texts are in play, any word where one is
// asked for.
TEST_F(LocalizationTextsTest, ExistForEveryIdInUse) {
  const std::regex id(R"re("([A-Z][A-Za-z]*[a-z][A-Za-z0-9]*_\w+)")re");
  const std::regex asked(R"re((?:Localization::GetText|HasTextId|SetId)\(\s*"([^"]+)")re");
  const std::regex authored(R"re("m_id":\s*"([^"]+)")re");
  const std::regex animation(R"re("animation":\s*"([^"]+)")re");
  const std::regex board(R"re("(\w+)":\s*\{)re");
  const std::regex challenge(R"re("challengeId":\s*"([^"]+)")re");
  // Spelt like ids: a popup, pictures, levels, a skeleton, a tap's report, the beginning of an id, and one
  // that is meant to be missing.
  const std::regex noText(
      R"re(SpecialSalePopup_v2|\w+Chest_Open|MapWin_\w+|(GroupReward|EventMap)_\d+|\w+_SkeletonData|\w+Popup_(Play|open|close)\w*|\w+_|MISSING)re");
  std::set<std::string> names = Matches(Files::ReadText("Data/Resources/CinematicDatabase.json").value_or(""),
                                        std::regex(R"re("cinematicId":\s*"([^"]+)")re"));
  names.merge(Matches(Files::ReadText("Data/Resources/Popups/EventsCalendarPopup.template.json").value_or(""),
                      std::regex(R"re("type":\s*"([^"]+)")re")));
  names.merge(Matches(Files::ReadText("Data/Server/Statistics.json").value_or(""), board));
  names.merge(
      Matches(Files::ReadText("Data/Resources/BrunkoChallengeListWrapper.json").value_or(""), challenge));
  for (const char* folder : {"src", "Data"}) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      const std::string path = entry.path().string();
      const bool isCode = path.ends_with(".cpp") || path.ends_with(".h");
      const bool isMotion = path.ends_with(".skeleton.json") || path.ends_with(".animator.json");
      if ((!isCode && !path.ends_with(".json")) || isMotion) continue;
      const std::string text = Files::ReadText(path).value_or("");
      if (isCode && text.find("Localiz") == text.npos) continue;
      std::set<std::string> used = Matches(text, id);
      if (!used.empty())
        for (const std::string& name : Matches(text, animation)) used.erase(name);
      // In a schedule "m_id" names an event.
      if (!path.ends_with(".schedule.json")) used.merge(Matches(text, isCode ? asked : authored));
      std::erase_if(used, [&](const std::string& each) {
        return names.contains(each) || std::regex_match(each, noText);
      });
      for (const std::string& each : used)
        EXPECT_TRUE(Localization::HasTextId(each)) << each << " in " << path;
    }
  }
}

// Texts that are cut off or run over their edge, on the widest and on the tallest screens.
TEST_F(LocalizationTextsTest, FitTheirPlaces) {
  const std::regex authored(R"re("\w+Localizer": \{)re");
  std::set<std::string> tooLong;
  for (const std::string& path : engine::ListResources()) {
    std::string source;
    if (!path.ends_with(".template.json") || !engine::ReadResource(path, source)) continue;
    if (!std::regex_search(source, authored)) continue;
    const std::string name = path.substr(0, path.find('.'));
    // These need the whole game: FriendVillageTest and EventMapTest try them.
    if (name.starts_with("Scenes/Collection") || name == "Scenes/VuvavedMiniMap") continue;
    auto content = engine::Load<engine::Template>(name);
    for (engine::Vec2 screen : {engine::Vec2{1080, 1440}, engine::Vec2{1080, 2520}}) {
      engine::Driver driver(screen);
      if (content->Root().Name().empty()) {
        engine::World::Instance().OpenScene(*content, name);
      } else {
        Show("{\"template\":\"" + name + "\"}");
      }
      for (const std::string& language : Localization::GetActiveLanguages()) {
        Localization::SetLanguage(language);
        driver.Frames(3);
        FindCutOffTexts(name, tooLong);
      }
    }
  }
  EXPECT_THAT(tooLong, IsEmpty());
}

}  // namespace
}  // namespace game
