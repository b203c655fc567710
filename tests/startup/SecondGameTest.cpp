/*
 * Forks a process that claims the players' folder as a first game would, then runs the command
 * line in the test's own process as the second. Without a link the second ends with an error in
 * the chosen language; with one it returns quietly, and the link can be taken over exactly once.
 */
#include <gmock/gmock.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>

#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "online/links/AppLinks.h"
#include "startup/CommandLine.h"
#include "support/TestFolder.h"

namespace game {
namespace {

using engine::Files;

TEST(SecondGameTest, SaysThatTheFirstIsOpenOrHandsItALinkAndEnds) {
  engine::TestFolder folder;
  // Set before the fork, so both processes use the same folder.
  for (const char* name : {"XDG_DATA_HOME", "XDG_CACHE_HOME"}) setenv(name, folder.Path("home").c_str(), 1);
  for (const char* name : {"DISPLAY", "WAYLAND_DISPLAY"}) unsetenv(name);
  // The pipe makes the parent wait until the claim is made; otherwise the second game might come
  // first.
  int ready[2];
  ASSERT_EQ(pipe(ready), 0);
  const pid_t first = fork();
  if (first == 0) {
    Files::UsePlayersFolders();
    const char answer = Files::ClaimPlayersFolder() ? 'y' : 'n';
    // The child sleeps on to keep its claim until it is killed at the end.
    if (write(ready[1], &answer, 1) == 1) pause();
    // Skips the clean-up at exit, which belongs to the parent.
    _exit(0);
  }
  char answer = 0;
  ASSERT_EQ(read(ready[0], &answer, 1), 1);
  EXPECT_EQ(answer, 'y');

  const engine::Log::Sink sink = engine::Log::SetSink([](auto...) {});
  char program[] = "game", option[] = "--language", language[] = "German";
  char* words[] = {program, option, language};
  try {
    CommandLine(3, words).Play({.title = "", .scene = "Title"});
    ADD_FAILURE() << "it plays";
  } catch (const std::runtime_error& problem) {
    EXPECT_THAT(problem.what(), testing::HasSubstr("schon offen"));
  }

  char linkOption[] = "--link", link[] = "valley://open?minimap";
  char* wordsWithLink[] = {program, linkOption, link};
  CommandLine(3, wordsWithLink).Play({.title = "", .scene = "Title"});
  std::string taken;
  const engine::EventToken hearing =
      online::AppLinks::Activated.Add([&](const std::string& url) { taken += url; });
  // The second look must bring nothing, or `taken` would hold the link twice.
  for (int look = 0; look < 2; ++look) online::AppLinks::TakeHandedOver();
  online::AppLinks::Activated.Remove(hearing);
  EXPECT_EQ(taken, link) << "once";
  engine::Log::SetSink(sink);
  engine::Device::Instance() = {};
  kill(first, SIGKILL);
  waitpid(first, nullptr, 0);
}

}  // namespace
}  // namespace game
