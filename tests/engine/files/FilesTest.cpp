/*
 * Tries out Files on the real disk: writing, reading, listing, moving and deleting, what a failed
 * or killed write leaves behind, and the claim on the players' folder. Each test sets up a
 * TestFolder first and then works mostly on paths inside it or on the folders that Files names
 * itself. The last test forks a second process, because a claim lasts as long as the process that
 * made it.
 */
#include <gmock/gmock.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/files/Files.h"
#include "support/TestFolder.h"

namespace engine {
namespace {

using testing::ElementsAre;

TEST(FilesTest, WritesReadsListsAndDeletes) {
  TestFolder folder;
  std::string a = folder.Path("new/deep/a.txt"), b = folder.Path("new/deep/b.txt");
  EXPECT_EQ(Files::ReadText(a), std::nullopt);
  ASSERT_TRUE(Files::Write(a, "\xEF\xBB\xBFone"));
  ASSERT_TRUE(Files::Write(b, std::string(100'000, 'x')));
  EXPECT_EQ(Files::ReadText(a), "one");
  // The three bytes EF BB BF are a UTF-8 byte order mark: ReadText drops it and ReadBytes keeps
  // it, so 3 + 3 = 6.
  EXPECT_EQ(Files::ReadBytes(a)->size(), 6u);
  EXPECT_EQ(Files::ReadText(b), std::string(100'000, 'x'));
  EXPECT_GT(Files::ReadText("/proc/self/maps")->size(), 5000u) << "a file that doesn't tell its size";

  Files::CreateFolder(folder.Path("new/deep/inner"));
  // List names the files of one folder and leaves out folders such as inner; ListAll goes down and
  // gives paths from where it began.
  EXPECT_THAT(Files::List(folder.Path("new/deep")), ElementsAre("a.txt", "b.txt"));
  EXPECT_THAT(Files::List(folder.Path("new")), ElementsAre());
  EXPECT_THAT(Files::ListAll(folder.Path("new")), ElementsAre("deep/a.txt", "deep/b.txt"));
  ASSERT_TRUE(Files::Move(a, b));
  EXPECT_EQ(Files::ReadText(b), "one");
  EXPECT_TRUE(Files::Delete(b));
  EXPECT_TRUE(Files::Delete(b)) << "already gone";
  EXPECT_THAT(Files::List(folder.Path("new/deep")), ElementsAre());
  EXPECT_THAT(Files::List(folder.Path("nowhere")), ElementsAre());
}

TEST(FilesTest, LeavesEverythingInPlaceWhenAWriteFails) {
  TestFolder folder;
  std::string taken = folder.Path("taken");
  ASSERT_TRUE(Files::Write(taken + "/inner", "kept"));
  ASSERT_TRUE(Files::Write(folder.Path("loose"), "kept"));
  EXPECT_FALSE(Files::Write(taken, "a file cannot replace a folder"));
  EXPECT_FALSE(Files::Move(folder.Path("loose"), taken));
  EXPECT_FALSE(Files::Write(folder.Path("loose/below"), "a file has nothing in it"));
  EXPECT_FALSE(Files::Delete(taken));
  EXPECT_EQ(Files::ReadText(taken + "/inner"), "kept");
  EXPECT_THAT(Files::List(folder.Path("")), ElementsAre("loose")) << "no unfinished file is left";
}

TEST(FilesTest, WhatAKilledWriteLeftGoesButNotADownloadThatCanGoOn) {
  TestFolder folder;
  const std::string place = Files::PathOf(Files::Folder::Cache);
  for (const char* name :
       {"SendHearts.4711-12.tmp", "deep/a.json.7-1.tmp", "music.mp3.part", "music.mp3.part.mark"})
    ASSERT_TRUE(Files::Write(place + "/" + name, "half"));
  Files::DeleteUnfinished(Files::Folder::Cache);
  EXPECT_THAT(Files::ListAll(place), ElementsAre("music.mp3.part", "music.mp3.part.mark"));
}

TEST(FilesTest, ASecondProgramIsKeptOutUntilTheFirstIsKilled) {
  TestFolder folder;
  int ready[2];
  ASSERT_EQ(pipe(ready), 0);
  const pid_t other = fork();
  if (other == 0) {
    const char answer = Files::ClaimPlayersFolder() ? 'y' : 'n';
    if (write(ready[1], &answer, 1) == 1) pause();
    _exit(0);
  }
  char answer = 0;
  // The read blocks until the child has made its claim, so the parent can't come first.
  ASSERT_EQ(read(ready[0], &answer, 1), 1);
  EXPECT_EQ(answer, 'y');
  EXPECT_FALSE(Files::ClaimPlayersFolder());
  kill(other, SIGKILL);
  // Waits until the killed process is really gone, since its claim ends with it.
  waitpid(other, nullptr, 0);
  EXPECT_TRUE(Files::ClaimPlayersFolder());
}

}  // namespace
}  // namespace engine
