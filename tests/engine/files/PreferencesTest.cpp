/*
 * Checks that Preferences keeps typed values across Save and Reload, and that its file is whole or
 * set aside whatever went wrong. Values change in memory first; Save writes them and tells whether
 * that worked, SaveSoon leaves the writing to the background, and Reload drops what is in memory
 * and reads again. Some tests put a plain file where the persistent folder belongs, so that
 * nothing can be written below it. The last one kills forked children in the middle of their
 * saves.
 */
#include <gmock/gmock.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <thread>

#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "support/NoThreads.h"
#include "support/TestFolder.h"

namespace engine {
namespace {

using testing::ElementsAre;

TEST(PreferencesTest, KeepsTypedValuesThroughANewStart) {
  TestFolder folder;
  Preferences::SetInt("level", -7);
  Preferences::SetFloat("volume", 1);
  // FF can't occur in UTF-8, so it comes back as the replacement character U+FFFD; the quotes and
  // the line break must survive the way through the file.
  Preferences::SetText("name", "Zoë \"Z\"\n\xFF");
  Preferences::SetText("gone", "x");
  Preferences::Delete("gone");
  ASSERT_TRUE(Preferences::Save());
  Preferences::SetInt("level", 8);
  Preferences::Reload();

  EXPECT_EQ(Preferences::GetInt("level"), -7) << "what was not saved is forgotten";
  EXPECT_EQ(Preferences::GetFloat("volume"), 1);
  EXPECT_EQ(Preferences::GetText("name"), "Zoë \"Z\"\n\uFFFD");
  EXPECT_THAT(Preferences::Keys(), ElementsAre("level", "volume", "name"));
  // A value asked for as another type yields the default: the float 1 isn't read as an int,
  // although it is a whole number.
  EXPECT_EQ(Preferences::GetInt("volume", 5), 5);
  EXPECT_EQ(Preferences::GetFloat("level", 0.5f), 0.5f);
  EXPECT_EQ(Preferences::GetText("level", "none"), "none");
  EXPECT_FALSE(Preferences::Has("gone"));

  Preferences::DeleteAll();
  ASSERT_TRUE(Preferences::Save());
  Preferences::Reload();
  EXPECT_FALSE(Preferences::Has("level"));
}

TEST(PreferencesTest, SavesTheLastOfManyInTheBackground) {
  TestFolder folder;
  for (int i = 1; i <= 200; ++i) {
    Preferences::SetInt("coins", i);
    Preferences::SaveSoon();
  }
  // Reload follows SaveSoon at once, so it has to take in saves that are still under way, or it
  // would read an older number.
  Preferences::Reload();
  EXPECT_EQ(Preferences::GetInt("coins"), 200);

  // What couldn't be written is tried again.
  std::string home = Files::PathOf(Files::Folder::Persistent);
  std::filesystem::remove_all(home);
  ASSERT_TRUE(Files::Write(home, "in the way"));
  Preferences::SetInt("coins", 201);
  Preferences::SaveSoon();
  EXPECT_FALSE(Preferences::Save());
  Preferences::SaveSoon();
  EXPECT_TRUE(Preferences::HasFailed()) << "until the disk takes something";
  std::this_thread::sleep_for(std::chrono::milliseconds(20));  // Time for it to fail.
  Files::Delete(home);
  EXPECT_TRUE(Preferences::Save());
  EXPECT_FALSE(Preferences::HasFailed());
  Preferences::Reload();
  EXPECT_EQ(Preferences::GetInt("coins"), 201);
}

TEST(PreferencesTest, SavesSoonAgainWhatTheDiskRefusedInTheBackground) {
  TestFolder folder;
  const std::string home = Files::PathOf(Files::Folder::Persistent);
  Preferences::SetInt("coins", 5);
  std::filesystem::remove_all(home);
  ASSERT_TRUE(Files::Write(home, "in the way"));
  std::atomic<bool> isRefused = false;
  // The sink may run on the thread that saves, hence the atomic. It refers to a local and has to
  // be taken out again before the test ends.
  const Log::Sink before = Log::SetSink([&](LogLevel, std::string_view) { isRefused = true; });
  Preferences::SaveSoon();
  while (!isRefused) std::this_thread::yield();
  Files::Delete(home);

  const auto patience = std::chrono::steady_clock::now() + std::chrono::seconds(20);
  while (!Files::Exists(home + "/preferences.json") && std::chrono::steady_clock::now() < patience)
    Preferences::SaveSoon();
  Preferences::Reload();
  Log::SetSink(before);
  EXPECT_EQ(Preferences::GetInt("coins"), 5);
}

TEST(PreferencesTest, AreSavedThoughTheSystemGivesNoThread) {
  TestFolder folder;
  {
    const game::NoThreads memoryIsUsedUp;
    Preferences::SetInt("coins", 1);
    Preferences::SaveSoon();
  }
  Preferences::SetInt("coins", 2);
  EXPECT_TRUE(Preferences::Save());
  Preferences::Reload();
  EXPECT_EQ(Preferences::GetInt("coins"), 2);
}

TEST(PreferencesTest, SetsABrokenFileAside) {
  TestFolder folder;
  std::string home = Files::PathOf(Files::Folder::Persistent);
  // The first text is cut off, the second is sound JSON but no object. Each is set aside under the
  // next number, so the second doesn't overwrite the first.
  for (const char* broken : {"{\"coins\": 5", "[1]"}) {
    ASSERT_TRUE(Files::Write(home + "/preferences.json", broken));
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("coins", 3), 3);
    Preferences::SetInt("coins", 4);
    ASSERT_TRUE(Preferences::Save());
  }
  EXPECT_EQ(Files::ReadText(home + "/preferences.json.broken-1"), "{\"coins\": 5");
  EXPECT_EQ(Files::ReadText(home + "/preferences.json.broken-2"), "[1]");
  Preferences::Reload();
  EXPECT_EQ(Preferences::GetInt("coins"), 4);
}

// Runs in the child and doesn't return. "first" and "last" get the same number around a long text,
// so a half-written file would show as a mismatch.
void SaveUntilKilled() {
  for (int i = Preferences::GetInt("first") + 1;; ++i) {
    Preferences::SetInt("first", i);
    Preferences::SetText("long", std::string(300'000, static_cast<char>('a' + i % 26)));
    Preferences::SetInt("last", i);
    Preferences::Save();
  }
}

TEST(PreferencesTest, AreWholeWhenTheGameDiesInTheMiddleOfASave) {
  TestFolder folder;
  int before = 0;
  // On a slow machine the first rounds end before anything was saved.
  for (int round = 0; round < 40 || (before == 0 && round < 400); ++round) {
    pid_t child = fork();
    if (child == 0) SaveUntilKilled();
    // The pause grows by 397 microseconds a round, from 5000 to 20483 in round 39, so that the
    // kill falls on different points of a save.
    usleep(static_cast<useconds_t>(5000 + round * 397));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);

    Preferences::Reload();
    int first = Preferences::GetInt("first");
    ASSERT_GE(first, before);
    ASSERT_EQ(Preferences::GetInt("last"), first);
    if (first > 0) {
      ASSERT_EQ(Preferences::GetText("long"), std::string(300'000, static_cast<char>('a' + first % 26)));
    }
    before = first;
  }
  EXPECT_GT(before, 0) << "no save was ever finished";
  EXPECT_THAT(Files::List(Files::PathOf(Files::Folder::Persistent)), ElementsAre("preferences.json"));
}

}  // namespace
}  // namespace engine
