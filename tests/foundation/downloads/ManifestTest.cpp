/*
 * Checks how file lists are read and filtered, how files are fetched from storage, which names are
 * excluded, and how checksums are made. The first test parses a manifest from text alone. The
 * storage test needs a running scene, because its tasks are awaited while the game plays: it lists
 * the storage, then downloads with the same helper. Refused input is seen through exceptions or
 * captured log lines.
 */
#include <gmock/gmock.h>

#include "engine/data/DataError.h"
#include "engine/data/DateTime.h"
#include "engine/files/Files.h"
#include "foundation/downloads/ExcludeFilesConstants.h"
#include "foundation/downloads/FirebaseHelper.h"
#include "foundation/downloads/MD5CheckSumGenerator.h"
#include "online/Hosts.h"
#include "support/CapturedLog.h"
#include "support/GameTest.h"
#include "support/TestFolder.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(FirebaseHelperTest, ListsWhatMayBeDownloadedWithItsAddress) {
  CapturedLog log;
  // Of ten entries two remain. Seven are refused with a log line each: those that would leave the
  // folder, name a folder or have no name. Localization.csv is dropped without one.
  // "..Quests.json" stays, since its dots are only part of the name.
  TocResponse manifest = FirebaseHelper::GetTocResponse("http://store/", R"({"version": 2, "TOC": [
      {"fileName": "level 1/a+b.bytes", "lastModifiedOn": 4102444800, "VersionedCDNURL": "http://elsewhere"},
      {"fileName": "Localization.csv", "lastModifiedOn": 1},
      {"fileName": "../preferences.json"}, {"fileName": "a/../../b"}, {"fileName": "/etc/passwd"},
      {"fileName": ".."}, {"fileName": "a/"}, {"fileName": ""}, {"lastModifiedOn": 3},
      {"fileName": "..Quests.json"}]})");
  ASSERT_EQ(manifest.TOC.size(), 2u);
  EXPECT_EQ(manifest.TOC[0].fileName, "level 1/a+b.bytes");
  // Larger than a signed 32-bit number can hold, so the field has to be wider.
  EXPECT_EQ(manifest.TOC[0].lastModifiedOn, 4102444800);
  // Built from the given host and the file name; the address in the entry is ignored. The slash
  // becomes %2f, the space + and the plus %2b.
  EXPECT_EQ(manifest.TOC[0].VersionedCDNURL, "http://store/Production%2flevel+1%2fa%2bb.bytes?alt=media");
  EXPECT_EQ(manifest.TOC[1].fileName, "..Quests.json");
  EXPECT_EQ(manifest.TOC[1].lastModifiedOn, 0);
  EXPECT_EQ(log.lines.size(), 7u);
  EXPECT_THAT(log.lines[0], HasSubstr("../preferences.json"));

  // Text that isn't JSON and JSON without the exact key "TOC" raise different errors. Case matters
  // for the key.
  EXPECT_THROW(FirebaseHelper::GetTocResponse("", "<html>Please log in</html>"), engine::JsonError);
  EXPECT_THROW(FirebaseHelper::GetTocResponse("", R"({"toc": []})"), engine::DataError);
}

class StorageListingTest : public GameTest {};

TEST_F(StorageListingTest, TellsWhatIsInProductionAndFetchesIt) {
  Serve("Production/a b.txt", "hello");
  Serve("Staging/new.txt", "trial");
  Serve("list.json",
        R"({"prefixes": [{"prefix": "Production/"}],
            "items": [{"name": "Production/a b.txt", "bucket": "b"}, {"name": "Staging/new.txt"}]})");
  Start("EmptyScene");
  // Lets the game play on until the task is done, so the result is read only once it is there.
  const auto answerOf = [&](auto task) {
    Play().WaitUntil("the storage answers", [&] { return task.IsDone(); });
    return task.Result();
  };
  const std::string host = online::HostOf("CONTENT_STORAGE_HOST");
  // A file that doesn't exist gives an empty text, not an exception.
  EXPECT_EQ(answerOf(FirebaseHelper::GetJson(host + "none.json")), "");
  const TocResponse list =
      answerOf(FirebaseHelper::CreateDataList(answerOf(FirebaseHelper::GetData(host + "list.json"))));
  // The item under Staging is left out. The other keeps its full path with a slash in front as
  // fileName, and its bare name as CDNURL.
  ASSERT_EQ(list.TOC.size(), 1u);
  EXPECT_EQ(list.TOC[0].fileName, "/Production/a b.txt");
  EXPECT_EQ(list.TOC[0].CDNURL, "a b.txt");
  // The time is in ticks here, so it is compared with the ticks of the Unix epoch, not with
  // seconds.
  EXPECT_GT(list.TOC[0].lastModifiedOn, engine::DateTime::FromUnixSeconds(0).Ticks());

  std::vector<std::string> results;
  const auto note = [&](const FbDownloadResult& result, const std::string& name, DownloadPriority) {
    results.push_back(name + ": " + (result.IsSuccess ? "there" : result.ErrorMessage));
  };
  const std::string path = Device().Path("cache/trial.txt");
  // Both downloads go to the same path. The second one fails and must leave the "hello" of the
  // first in place.
  for (const char* file : {"/Production/a b.txt", "/Production/gone"}) {
    const auto task =
        FirebaseHelper::DownloadFiles({.fileName = file, .CDNURL = file}, DownloadPriority::Low, path, note);
    Play().WaitUntil("it has ended", [&] { return task.IsDone(); });
  }
  EXPECT_THAT(results, ElementsAre("/Production/a b.txt: there",
                                   "/Production/gone: Object does not exist at location."));
  EXPECT_EQ(engine::Files::ReadText(path), "hello");
}

TEST(ExcludeFilesConstantsTest, NamesWhatTheGameNeverTakes) {
  const auto& excluded = ExcludeFilesConstants::excludedFiles();
  EXPECT_EQ(excluded.size(), 3006u);
  // Names are matched exactly, with case and dots: "level_1CONTROL_2.3bytes" is excluded, but the
  // same name with a dot before "bytes" is not. The numbered levels end at 2340.
  for (const char* name :
       {"level_2331.bytes", "level_2340.bytes", "level_4CONTROL_3.0.bytes", "level_100CONTROL_2.3.bytes",
        "level_1CONTROL_2.3bytes", "level_SH10.bytes", "MinimapR20_Level5.bytes", "Minimap64B_Level5.bytes",
        "NewMinimap8_Level1.bytes", "SH12_Level10.bytes", "places-14.Android", "bundleplaces_9.iOS",
        "cdn-minimaps.iOS", "cdn-collection-object-prefab-models-2.3.Android", "musicbundle.iOS.sd",
        "Zinnet.mp3", "SeasonalEvent_1.6_Halloween_UICDN.txt", "RewardDatabaseV2.json"})
    EXPECT_TRUE(excluded.contains(name)) << name;
  for (const char* name : {"level_2341.bytes", "level_1CONTROL_2.3.bytes", "level_12C_3.10.bytes",
                           "Minimap6_Level1.bytes", "MinimapR6_Level1.bytes", "Minimap64C_Level5.bytes",
                           "cdn-minimaps.Android", "localization.csv", "RewardDatabaseV3.json"})
    EXPECT_FALSE(excluded.contains(name)) << name;
}

TEST(MD5CheckSumGeneratorTest, ChecksTextsAndFiles) {
  engine::TestFolder folder;
  ASSERT_TRUE(engine::Files::Write(folder.Path("a.txt"), "abc"));
  EXPECT_EQ(MD5CheckSumGenerator::Create("abc"), "900150983CD24FB0D6963F7D28E17F72");
  EXPECT_EQ(MD5CheckSumGenerator::CreateFromFile(folder.Path("a.txt")), MD5CheckSumGenerator::Create("abc"));
  CapturedLog log;
  // A missing file gives the checksum of a fixed error text and one log line, not an exception.
  EXPECT_EQ(MD5CheckSumGenerator::CreateFromFile("none.txt"),
            MD5CheckSumGenerator::Create("Error has occured."));
  EXPECT_THAT(log.lines,
              ElementsAre(HasSubstr("MD5 - CreateFromFile(none.txt) - has failed.  File was not found.")));
}

}  // namespace
}  // namespace game
