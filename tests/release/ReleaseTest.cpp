/*
 * Checks that a release build carries nothing of the tools and can still be played. The first
 * tests compare the build with the sources and data of the tools and run the game program with
 * options it has to refuse. The later ones load the assets and play one level from the title to
 * the village, looking for guarded objects at three points on the way. Paths such as src/tools are
 * relative, so the tests need the project's root as their working directory.
 */
#include <cstdlib>
#include <filesystem>
#include <regex>

#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "engine/files/Files.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/World.h"
#include "engine/resources/Asset.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "support/GameTest.h"

// Built and run only with -DRELEASE_BUILD=ON.
namespace game {
namespace {

namespace fs = std::filesystem;
using engine::Files;

class ReleaseTest : public GameTest {
 protected:
  // Goes through the components in every root object of the world and fails on a type whose name
  // contains DestroyIfNot. It sees just what exists at that moment, which is why the play-through
  // calls it again in each scene.
  static void ExpectNoGuardedObject() {
    engine::World::Instance().ForEachRoot([](engine::GameObject& root) {
      for (auto* component : root.GetAllInChildren<engine::Component>())
        EXPECT_THAT(engine::ReadableTypeName(typeid(*component)),
                    testing::Not(testing::HasSubstr("DestroyIfNot")));
    });
  }
  void TapWhenShown(const std::string& name) {
    Play().WaitUntil(
        name, [&] { return Play().IsShown(name); }, 60);
    Play().Wait(3);
    Play().Tap(name);
  }
};

TEST_F(ReleaseTest, HasNoComponentDataOrSettingOfTheTools) {
  EXPECT_EQ(engine::Device::Instance().build, engine::BuildKind::Release);
  EXPECT_FALSE(engine::Device::Instance().cheats);

  // Takes the component names from the source text, as the types themselves should not be linked
  // in. ENGINE_COMPONENT(VuvavedLevelEditor) gives "VuvavedLevelEditor".
  const std::regex registered(R"(ENGINE_COMPONENT\((\w+)\))");
  std::vector<std::string> components;
  for (const auto& entry : fs::recursive_directory_iterator("src/tools")) {
    const std::string code = entry.is_regular_file() ? Files::ReadText(entry.path()).value_or("") : "";
    for (std::sregex_iterator match(code.begin(), code.end(), registered), end; match != end; ++match)
      components.push_back(match->str(1));
  }
  // Proves that the search found something; an empty list would let the loop below pass without a
  // check.
  ASSERT_THAT(components, testing::Contains("VuvavedLevelEditor"));
  // A component of the game itself must be found, or a lookup that fails for every name would look
  // like success.
  ASSERT_TRUE(engine::FindComponentType("ClosePopup"));
  for (const std::string& name : components) EXPECT_FALSE(engine::FindComponentType(name)) << name;

  const std::string sprites =
      Files::ReadText(Files::PathOf(Files::Folder::Built, "art/hd/sprites.json")).value();
  for (const auto& entry : fs::recursive_directory_iterator("Data/Tools")) {
    fs::path path = entry.path().lexically_relative("Data/Tools");
    std::string bytes;
    EXPECT_FALSE(entry.is_regular_file() && engine::ReadResource(path.string(), bytes)) << path;
    // Sprites are listed by path without extension. A drawing pens/red.svg would be sought as
    // "pens/red" with its quotes, so a longer name that contains it does not match.
    if (path.extension() == ".svg")
      EXPECT_EQ(sprites.find('"' + path.replace_extension().string() + '"'), sprites.npos) << path;
  }

  Start("");
  AllowErrors("is missing");
  const engine::Json settings =
      engine::Json::Parse(Files::ReadText("Data/Tools/settings.json").value(), true);
  for (const auto& [name, value] : settings.Members()) EXPECT_EQ(engine::Settings::Get(name), "") << name;
}

TEST_F(ReleaseTest, TheProgramTakesNoUploadAndOpensNoSceneOrLevelOnRequest) {
  // The link leads to the running test program, and the game program is expected beside it in the
  // same folder.
  const std::string game = fs::read_symlink("/proc/self/exe").replace_filename("game");
  const auto succeeds = [&](const std::string& words) {
    // The status is zero when the program ran and exited with success, so a refused option shows
    // as any other value.
    return std::system((game + ' ' + words + " >/dev/null 2>&1").c_str()) == 0;
  };
  EXPECT_EQ(Files::ReadText(game).value().find("upload_to_origin"), std::string::npos);
  // Shows that --help succeeds beside an option the release knows. The failures below are then due
  // to the option and not to --help.
  EXPECT_TRUE(succeeds("--language German --help"));
  for (const std::string option : {"--scene Title", "--level 1", "--preview Scenes/Title", "--play-levels 1"})
    EXPECT_FALSE(succeeds(option + " --help")) << option;
}

TEST_F(ReleaseTest, LoadsEveryAuthoredFile) {
  Start("");
  engine::LoadEveryAsset();
}

TEST_F(ReleaseTest, PlaysFromTheTitleThroughALevelToTheVillage) {
  StartToPlay();
  ExpectNoGuardedObject();
  MakeVeteran(12);
  EnterGame();
  AwaitVillage();
  EnterLevel();
  TapWhenShown("Play");
  // Looked up anew at each call, since there is no shooter until the level's scene is open.
  const auto shooter = [] { return engine::FindFirst<VuvavedBubbleShooter>(); };
  Play().WaitUntil(
      "the player's turn", [&] { return shooter() && shooter()->InputEnabled(); }, 40);
  Play().Wait(1);
  ExpectNoGuardedObject();
  // With the flag set, one tap on the board is enough to bring up the reward to collect.
  shooter()->isWinCheatActivated = true;
  Play().TapAt({270, 200});
  TapWhenShown("CollectOnly/Collect");
  AwaitVillage();
  ExpectNoGuardedObject();
  EXPECT_EQ(SavedRecord()["highestLevelCompletedIndex"].AsInt(), 12);
}

}  // namespace
}  // namespace game
