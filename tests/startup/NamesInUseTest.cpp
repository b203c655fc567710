/*
 * Reads the game's own sources and JSON as plain text, picks out the names written there, and
 * checks each against what the game really holds. Find does the searching for every test, and
 * KeysOf uses it to turn named string constants into a map from name to value. The tests then
 * compare the finds with popup keys, resource paths, the tables of constants or the served
 * configurations. The folders are given as relative paths, so the tests need a working directory
 * that holds both src and Data.
 */
#include <filesystem>
#include <map>
#include <regex>
#include <set>

#include "content/constants/GameConstants.h"
#include "engine/files/Files.h"
#include "support/GameTest.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

// What code and data ask for by name is there, also in branches that no other test plays. The ids of texts
// are in LocalizationTextsTest.
class NamesInUseTest : public GameTest {};

// One match of a pattern. A pattern with a single group leaves `second` empty, and so does an
// optional group that took no part.
struct Use {
  std::string file;
  std::string first, second;  // The groups of the pattern.
};

// In the code or the JSON below a folder. Only lines that hold `word` are tried, since patterns are slow.
std::vector<Use> Find(const std::string& folder, const std::string& word, const std::string& pattern) {
  const std::regex wanted(pattern);
  std::vector<Use> uses;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    const std::string file = entry.path().string();
    if (!file.ends_with(".cpp") && !file.ends_with(".h") && !file.ends_with(".json")) continue;
    // The paths begin with the folder just as it was passed in, so these prefixes work only for
    // searches that start at "src".
    if (file.starts_with("src/engine/") || file.starts_with("src/tools/")) continue;
    const std::string text = engine::Files::ReadText(file).value_or("");
    // `end` is the end of the line last tried, so a line that holds the word twice is still tried
    // once. On a last line without a newline `end` is npos, the next find gives npos too, and the
    // loop ends.
    for (std::size_t at = text.find(word), end = 0; at != text.npos; at = text.find(word, end)) {
      // On the first line rfind gives npos, and adding 1 wraps it to 0, the start of the text.
      const std::size_t begin = text.rfind('\n', at) + 1;
      end = text.find('\n', at);
      const std::string line = text.substr(begin, end - begin);
      // Skips lines that are comments as a whole; a comment behind code is still searched. The
      // line holds `word`, so there is a first character that isn't a space.
      if (line.substr(line.find_first_not_of(' ')).starts_with("//")) continue;
      // The iterator points into `line`, which therefore has to be a named string that outlives
      // the loop. A line may yield several uses.
      for (std::sregex_iterator match(line.begin(), line.end(), wanted), last; match != last; ++match)
        uses.push_back({file, match->str(1), match->str(2)});
    }
  }
  // Without this a change of spelling in the code would leave a check with nothing to look at, and
  // it would pass.
  EXPECT_FALSE(uses.empty()) << "nothing in " << folder << " is spelt like " << pattern;
  return uses;
}

// The value of each named key of a folder.
std::map<std::string, std::string> KeysOf(const std::string& folder) {
  std::map<std::string, std::string> keys;
  // A line such as constexpr char kLimit[] = "HEART_LIMIT"; gives kLimit -> HEART_LIMIT. An empty
  // value doesn't fit the pattern. Names should be unique within the folder, since a later one
  // replaces an earlier.
  for (const Use& use : Find(folder, "constexpr", R"re((\w+)(?:\[\])? = "([^"]+)";)re"))
    keys[use.first] = use.second;
  return keys;
}

TEST_F(NamesInUseTest, EveryPopupKeyHasItsPopup) {
  StartToPlay();
  const std::vector<std::string> keys = NewPopupService::Instance()->GetKeys();
  // This is the way from key to file; the loop below goes from the names in use back to the keys.
  for (const std::string& key : keys) EXPECT_TRUE(engine::Load<engine::Template>("Popups/" + key)) << key;

  // Spelt like keys: what buttons call, preferences, names in logs and reports, the social panes' own
  // windows, and keys that get a theme's name added.
  const std::regex noKey(
      "(Show|Open|Close)\\w*|(Advertisement|WumpleLevelInfo|SpecialSale)Popup|"
      "(WeeklyInfo|TeamInfo|Loading|Selected(Group|Clan|Player))Popup|ChooseOneEvent(Rule)?Popup");
  // Three spellings are needed because none covers the others: NeedInternetPopUp with its capital
  // U fits the GetPopup pattern but not the first one. `noKey` has to match the whole name, so
  // LoadingPopup is excused while LoadingScreenPopup would not be.
  for (const std::vector<Use>& uses :
       {Find("src", "Popup\"", R"re("([A-Z]\w*Popup)")re"),
        Find("src", "GetPopup<", R"re(GetPopup<[\w:]+>\("(\w+)")re"),
        Find("Data/Resources", "Popup",
             R"re((?:"PopupOpener": \{ "popup|"\w*[pP]opupKey|"prefabName)": "(\w+)")re")})
    for (const Use& use : uses)
      if (!std::regex_match(use.first, noKey)) EXPECT_THAT(keys, testing::Contains(use.first)) << use.file;
}

TEST_F(NamesInUseTest, EverySoundPictureAndTemplateHasItsFile) {
  std::set<std::string> names, folders;
  for (const std::string& path : engine::ListResources()) {
    // Code asks for resources without their extension, so Sounds/pop.wav is kept as Sounds/pop,
    // and its folder as Sounds. A file at the top level adds no folder.
    names.insert(path.substr(0, path.find('.')));
    if (path.find('/') != path.npos) folders.insert(path.substr(0, path.find('/')));
  }
  // The second group is the first folder of the path, which is why the JSON patterns put even the
  // fixed word Sounds or Music in a group. In code a string with a slash may be something else, so
  // only those that start with a real resource folder count. A prefix that ends in a slash, like
  // "Popups/", doesn't fit, as the rest of it is added at run time.
  for (const std::vector<Use>& uses :
       {Find("src", "/", R"re("((\w+)/[\w/]*\w)")re"),
        Find("Data/Resources", "\"Sounds/", R"re("((Sounds)/\w+)")re"),
        Find("Data/Resources", "\"Music/", R"re("((Music)/(?!Toggle)\w+)")re")})
    for (const Use& use : uses)
      if (folders.contains(use.second))
        EXPECT_TRUE(names.contains(use.first)) << use.first << " in " << use.file;
}

TEST_F(NamesInUseTest, EveryConstantHasAValueOfTheKindAskedFor) {
  StartToPlay();
  std::map<std::string, std::string> keys = KeysOf("src/content/constants");
  // `kind` is what stood between Get and the bracket: for GetInt(Keys::kLimit) it is Int and the
  // key must be among the ints. Where a key is named outside such a call, `kind` is empty and any
  // of the three tables will do.
  const auto has = [](const std::string& kind, const std::string& key) {
    const bool isInt = GameConstants::ints.Has(key), isFloat = GameConstants::floats.Has(key),
               isString = GameConstants::strings.Has(key);
    if (kind.empty()) return isInt || isFloat || isString;
    return kind == "Int" ? isInt : kind == "Float" ? isFloat : isString;
  };
  for (const Use& use :
       Find("src", "Keys::", R"re((?:Get(Int|Float|String)\()?\b(?:GameConstants(?:::)?Keys|Keys)::(\w+))re"))
    if (keys.contains(use.second) && !use.file.starts_with("src/content/constants/"))
      EXPECT_TRUE(has(use.first, keys[use.second])) << use.second << " in " << use.file;
}

TEST_F(NamesInUseTest, EveryRemoteSettingIsServedInEachEnvironment) {
  // Needed to resolve settings that are asked for by constant; those asked for by literal are
  // taken as they are.
  std::map<std::string, std::string> keys = KeysOf("src/account/backend");
  // Just one of the two groups is filled: the first with the name of a constant, the second with
  // the setting itself.
  const std::string pattern =
      R"re((?:GetConfigDataFrom\w+|IsOn|RemoteLevel)\((?:PfConstants::(\w+)|"(\w+)")\))re";
  std::vector<Use> uses;
  // The last two hand a name on to the first.
  for (const char* asks : {"GetConfigDataFrom", "IsOn(", "RemoteLevel("})
    std::ranges::move(Find("src", asks, pattern), std::back_inserter(uses));
  // Each file here is one environment, and a setting missing from one of them fails for that one.
  // A file that can't be read counts as empty, so every setting fails there.
  for (const auto& environment : std::filesystem::directory_iterator("Data/Content/RemoteConfig")) {
    const std::string served = engine::Files::ReadText(environment.path().string()).value_or("");
    for (const Use& use : uses) {
      const std::string key = use.first.empty() ? use.second : keys[use.first];
      // The quotes belong to the search, or a key would also be found as part of a longer one.
      EXPECT_NE(served.find('"' + key + '"'), served.npos)
          << key << " of " << use.file << " in " << environment.path();
    }
  }
}

}  // namespace
}  // namespace game
