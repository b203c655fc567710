#include <future>
#include <thread>

#include "engine/render/LatePictures.h"
#include "engine/render/Painter.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

using WaitForLatePicturesTest = WorldTest;

TEST_F(WaitForLatePicturesTest, EndsWhenTheFrameIsWhole) {
  std::promise<void> disk;
  Texture picture(1, 1, [read = disk.get_future().share()](const PixelRows& rows) {
    read.wait();
    *rows.pixels = {};
  });
  auto painter = Painter::OffScreen(1, 1);
  painter->LeaveOutLatePictures();
  RoutineHandle wait = StartRoutine(WaitForLatePictures());
  const auto draw = [&] {
    painter->BeginFrame();
    painter->DrawQuad(&picture, {0, 0, 1, 1});
    painter->EndFrame();
    Frames(1);
  };
  for (int i = 0; i < 5; ++i) draw();
  EXPECT_TRUE(wait.IsRunning());
  disk.set_value();
  while (picture.IsBeingRead()) std::this_thread::yield();
  draw();
  EXPECT_FALSE(wait.IsRunning());
}

}  // namespace
}  // namespace engine
