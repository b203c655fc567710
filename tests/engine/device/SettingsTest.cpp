/*
 * Gives the same names to several sources and reads back which one wins: a value set in code, then
 * the environment, the local file and the data file. The log is caught on the way, to check that
 * messages name a setting or a file but never a value.
 */
#include <gmock/gmock.h>
#include <stdlib.h>

#include "engine/base/Log.h"
#include "engine/device/Settings.h"
#include "support/TestFolder.h"

namespace engine {
namespace {

TEST(SettingsTest, TakesTheStrongestSourceAndLogsNoValue) {
  TestFolder folder;
  // Folder, log sink and environment belong to the whole process, so the old folder and sink are
  // kept and put back at the end.
  std::string data = Files::PathOf(Files::Folder::Data), log;
  Files::SetFolder(Files::Folder::Data, folder.Path("Data"));
  Log::Sink sink = Log::SetSink([&](LogLevel, std::string_view line) { log += line; });
  ASSERT_TRUE(Files::Write(
      folder.Path("Data/settings.json"),
      "// note\n{\"A\": \"file\", \"B\": \"file\", \"C\": \"file\", \"D\": \"file\", \"PORT\": 80}"));
  ASSERT_TRUE(Files::Write(folder.Path("settings.local.json"),
                           "{\"B\": \"local\", \"C\": \"local\", \"D\": \"local\"}"));
  setenv("VALLEY_C", "environment", 1);
  setenv("VALLEY_D", "environment", 1);
  Settings::Reload();
  Settings::Set("D", "set");

  std::string all;
  for (const char* name : {"A", "B", "C", "D", "PORT"}) all += Settings::Get(name) + " ";
  EXPECT_EQ(all, "file local environment set 80 ");
  EXPECT_EQ(log, "");
  EXPECT_EQ(Settings::Get("E"), "");
  EXPECT_THAT(log, testing::HasSubstr("The setting E is missing"));

  // Two strings without a comma make the file unreadable, so B falls back to the data file. The
  // message may give the place of the error but not the text there.
  ASSERT_TRUE(Files::Write(folder.Path("settings.local.json"), "{\"B\": \"secret\" \"secret\"}"));
  Settings::Reload();
  EXPECT_EQ(Settings::Get("B"), "file");
  EXPECT_THAT(log, testing::HasSubstr("settings.local.json cannot be read: line 1"));
  EXPECT_THAT(log, testing::Not(testing::HasSubstr("secret")));

  unsetenv("VALLEY_C");
  unsetenv("VALLEY_D");
  Log::SetSink(sink);
  Files::SetFolder(Files::Folder::Data, data);
  // Comes last, so that the settings are read again from the restored folder and environment.
  Settings::Reload();
}

}  // namespace
}  // namespace engine
