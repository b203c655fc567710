#include <filesystem>
#include <map>
#include <ranges>
#include <regex>
#include <set>

#include "engine/app/Driver.h"
#include "engine/data/Csv.h"
#include "engine/files/Files.h"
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
  std::set<std::string> ids;
  for (const char* file : {"Localization.csv", "ApprovalLocalization.csv"}) {
    std::string csv;
    ASSERT_TRUE(engine::ReadResource(file, csv)) << file;
    EXPECT_EQ(csv.find("’"), csv.npos) << "they have ' for it";
    std::vector<engine::CsvLine> lines = engine::ReadCsv(csv);
    EXPECT_THAT(lines[0], testing::ElementsAre("Id", "English", "French", "Italian", "German", "Spanish",
                                               "Dutch", "LATAM", "Portuguese"));
    for (const engine::CsvLine& line : lines | std::views::drop(1)) {
      EXPECT_TRUE(ids.insert(line[0]).second) << line[0] << " is there twice";
      EXPECT_EQ(line.size(), lines[0].size()) << line[0];
      for (std::size_t i = 1; i < line.size(); ++i) {
        EXPECT_NE(line[i], "") << line[0] << " in " << lines[0][i];
        EXPECT_EQ(MarksOf(line[i]), MarksOf(line[1])) << line[0] << " in " << lines[0][i];
      }
    }
  }
}

// The table's lines, of which the first names the languages.
std::vector<engine::CsvLine> LinesOf(const char* file) {
  std::string csv;
  EXPECT_TRUE(engine::ReadResource(file, csv)) << file;
  return engine::ReadCsv(csv);
}

bool IsName(const std::string& id) {
  return id.ends_with("_Name") || (id.starts_with("Bundle_") && !id.ends_with("_Text")) ||
         (id.starts_with("Offer_") && !id.ends_with("_Note") && !id.ends_with("_Text"));
}

// A thing has one name in a language, and no other thing has it.
TEST_F(LocalizationTextsTest, CallEachThingByOneName) {
  // Whose translations differ by what they speak of, or what follows them.
  const std::set<std::string> byPlace = {"Ends in",    "Keep playing", "Leave",   "New",        "Play again",
                                         "Select all", "Show me",      "Village", "You did it!"};
  const std::vector<engine::CsvLine> lines = LinesOf("Localization.csv");
  for (std::size_t language = 1; language < lines[0].size(); ++language) {
    std::map<std::string, std::string> translations, names;
    for (const engine::CsvLine& line : lines) {
      const std::string &id = line[0], &english = line[1], &text = line[language];
      if (!byPlace.contains(english)) {
        EXPECT_EQ(translations.emplace(english, text).first->second, text)
            << id << ": " << english << " in " << lines[0][language];
      }
      // Who gives hints is also a villager.
      if (IsName(id) && id != "Hint_Name") {
        EXPECT_EQ(names.emplace(text, id).first->second, id) << text << " in " << lines[0][language];
      }
    }
  }
}

// Words that our translators have settled against, and sentences that a name in the plural would break.
TEST_F(LocalizationTextsTest, KeepToTheWordsOfTheirLanguage) {
  const std::pair<const char*, const char*> kUnwanted[] = {
      {"English", R"(\b([Hh]eart|[Ee]ndless|[Aa]dmin)\b)"},
      {"French", "booster|fronde"},
      {"Italian", "booster"},
      {"German", "der Super\\b|Eiskugel|Preise"},
      {"Spanish", R"(Lote|adorno|\bvideo\b)"},
      {"Dutch", R"(\b[Bb]el(len)?\b|\b[Dd]al\b|om de beurt)"},
      {"LATAM", R"(\bcesta|tirachinas|\b(ha|has|han) \w+[ai]do\b)"},
      {"Portuguese", R"(\b[Nn](ível|íveis)\b|enfeite|\bbagas)"},
  };
  const std::vector<engine::CsvLine> lines = LinesOf("Localization.csv");
  const std::regex nameAsSubject(R"(^\{0\} [a-z].*)");
  for (const auto& [language, pattern] : kUnwanted) {
    const std::regex unwanted(pattern);
    const auto column = static_cast<std::size_t>(std::ranges::find(lines[0], language) - lines[0].begin());
    ASSERT_LT(column, lines[0].size()) << language;
    for (const engine::CsvLine& line : lines) {
      EXPECT_FALSE(std::regex_search(line[column], unwanted)) << line[0] << ": " << line[column];
      if (column > 1) EXPECT_FALSE(std::regex_match(line[column], nameAsSubject)) << line[column];
    }
  }
}

// The sheet on which the platform asks for the money is in the player's language, too.
TEST_F(LocalizationTextsTest, NameWhatIsSoldAsThePlatformDoes) {
  const std::vector<engine::CsvLine> ours = LinesOf("Localization.csv"),
                                     theirs = LinesOf("Platform/Texts.csv");
  EXPECT_EQ(theirs[0], ours[0]);
  std::set<std::string> ids;
  for (const engine::CsvLine& line : theirs) {
    EXPECT_TRUE(ids.insert(line[0]).second) << line[0] << " is there twice";
    EXPECT_EQ(line.size(), ours[0].size()) << line[0];
    // The welcome offer has a round button in the village, with room for a short name only.
    if (!line[0].starts_with("product.") || line[0] == "product.welcomeoffer") continue;
    const auto same = std::ranges::find_if(
        ours, [&](const engine::CsvLine& our) { return IsName(our[0]) && our[1] == line[1]; });
    if (same == ours.end()) continue;
    for (std::size_t i = 1; i < line.size(); ++i) EXPECT_EQ(line[i], (*same)[i]) << line[0];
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
  // Spelt like ids: a tutorial, a popup, pictures, levels, a skeleton, a tap's report, the beginning of an
  // id, and one that is meant to be missing.
  const std::regex noText(
      R"re(LocationCarousel_FTUE|SpecialSalePopup_v2|\w+Chest_Open|MapWin_\w+|(GroupReward|EventMap)_\d+|\w+_SkeletonData|\w+Popup_(Play|open|close)\w*|\w+_|MISSING)re");
  std::set<std::string> names = Matches(Files::ReadText("Data/Resources/CinematicDatabase.json").value_or(""),
                                        std::regex(R"re("cinematicId":\s*"([^"]+)")re"));
  // The events' list calls a row by its kind, but a map, whose kinds have an underscore, by its own name.
  const std::string eventsList =
      Files::ReadText("Data/Resources/Popups/EventsCalendarPopup.template.json").value_or("");
  names.merge(Matches(eventsList, std::regex(R"re("type":\s*"(\w+_\w+)")re")));
  for (const std::string& kind : Matches(eventsList, std::regex(R"re("type":\s*"([^"_]+)")re")))
    EXPECT_TRUE(Localization::HasTextId(kind)) << kind << " in the events' list";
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

// Dialogues and lessons get their words at run time.
TEST_F(LocalizationTextsTest, FitWhereTheyAreSpoken) {
  const std::pair<const char*, const char*> kPlaces[] = {{"Popups/CinematicPopup", "Dialogue_"},
                                                         {"Popups/FtueCardPopup", "Ftue_"},
                                                         {"Popups/FtueOnePanelPopup", "Ftue_"}};
  const std::vector<engine::CsvLine> lines = LinesOf("Localization.csv");
  std::set<std::string> tooLong;
  for (const auto& [popup, prefix] : kPlaces) {
    engine::GameObject& canvas = Show(std::string("{\"template\":\"") + popup + "\"}");
    Frames(1);
    auto& words = The<engine::Text>("Words");
    for (const engine::CsvLine& line : lines) {
      if (!line[0].starts_with(prefix)) continue;
      for (std::size_t i = 1; i < line.size(); ++i) {
        words.SetText(line[i]);
        Frames(1);
        FindCutOffTexts(words.Object(), line[0], tooLong);
      }
    }
    engine::Destroy(&canvas);
    Frames(1);
  }
  EXPECT_THAT(tooLong, IsEmpty());
}

}  // namespace
}  // namespace game
