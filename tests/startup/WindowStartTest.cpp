#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/canvas/ImageView.h"
#include "engine/device/Device.h"
#include "engine/objects/World.h"
#include "engine/render/Atlas.h"
#include "startup/CommandLine.h"
#include "support/TestFolder.h"

namespace game {
namespace {

// Of those in the title, how many were read apart from what the game reads later: at another density, or
// twice.
int CountForeignPictures() {
  int foreign = 0;
  for (const engine::ImageView* view : engine::FindAll<engine::ImageView>())
    if (const auto& sprite = view->GetSprite())
      foreign += engine::SpriteLibrary::Instance().Find(sprite->Path()) != sprite;
  return foreign;
}

// Until its second picture is shown, in a window that nobody sees.
void ShowTitle(int megabytes) {
  const engine::TestFolder folder;
  for (const char* name : {"XDG_DATA_HOME", "XDG_CACHE_HOME"}) setenv(name, folder.Path("home").c_str(), 1);
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  engine::Device::Instance().memory = megabytes;
  int foreign = -1;
  engine::World::Instance().SceneLoaded.Add([&](const std::string&) { foreign = CountForeignPictures(); });
  char program[] = "game", option[] = "--frames", frames[] = "3";
  char* words[] = {program, option, frames};
  CommandLine(3, words).Play({.title = "", .scene = "Title"});
  std::fprintf(stderr, "%d foreign pictures\n", foreign);
}

[[noreturn]] void ShowTitleAndExit(int megabytes) {
  ShowTitle(megabytes);
  engine::TestFolder::RemoveLeftOnes();
  std::_Exit(0);
}

TEST(WindowStartTest, ReadsThePicturesOfTheTitleOnceAndAsTheDeviceCanHoldThem) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  for (int megabytes : {512, 4096})
    EXPECT_EXIT(ShowTitleAndExit(megabytes), testing::ExitedWithCode(0), "^0 foreign pictures") << megabytes;
}

}  // namespace
}  // namespace game
