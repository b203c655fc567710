#include "engine/app/Application.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

#ifdef __linux__
#include <unistd.h>
#endif

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <thread>

#include "engine/app/WindowEvents.h"
#include "engine/base/Log.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Screen.h"
#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "engine/render/Atlas.h"
#include "engine/render/Camera.h"
#include "engine/render/Painter.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioMixer.h"

namespace engine {
namespace {

constexpr int kWideWidth = 1600, kWideHeight = 900;
constexpr Vec2 kWideAspects = {16.f / 9, 2.4f};

Painter* window = nullptr;

// The usual clock stands still on some systems while the machine sleeps.
double SecondsSinceBoot() {
#ifdef CLOCK_BOOTTIME
  timespec now;
  if (clock_gettime(CLOCK_BOOTTIME, &now) == 0) return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
#endif
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

bool IsWide(const Application::Options& options, const std::string& scene) {
  return std::ranges::count(options.wideScenes, scene) > 0;
}

std::unique_ptr<Painter> OpenWindow(const Application::Options& options) {
  if (IsWide(options, options.scene))
    return Painter::OpenWindow(options.title, kWideWidth, kWideHeight, kWideAspects);
  return Painter::OpenWindow(options.title, options.width, options.height, options.aspects);
}

// SDL asks the desktop's bus for a few things. Where none runs, its library would try to start one, for which
// it copies the whole process: a tenth of a second in which there is no window. It doesn't once it is told
// the place where a bus would be.
void NameSessionBus() {
#ifdef __linux__
  const char* folder = std::getenv("XDG_RUNTIME_DIR");
  const std::string runtime = folder ? folder : "/run/user/" + std::to_string(getuid());
  setenv("DBUS_SESSION_BUS_ADDRESS", ("unix:path=" + runtime + "/bus").c_str(), 0);
#endif
}

// Called after each of its frames, from 1 on. It is shown whole, with what it makes at its start, which is
// drawn in its second frame. Later scenes come from behind the loading screen.
void FollowFirstScene(Painter& painter, int frame) {
  if (frame != 2) return;
  Log::Info("The first picture is shown");
  painter.LeaveOutLatePictures();
  // Some systems take longer to find their sound than all of the scene to appear.
  AudioMixer::Instance().OpenDevice();
}

const bool draws = AddFrameStep(FramePhase::Draw, 0, [] {
  if (!window) return;
  window->BeginFrame();
  Application::Draw(*window);
  window->EndFrame();
});

}  // namespace

void Application::Prepare(const std::string& scene) {
  NameSessionBus();
#ifdef __GLIBC__
  // Pictures take and leave megabytes: these go back to the system at once, and never into the common heap,
  // where anything small behind them would keep them.
  mallopt(M_MMAP_THRESHOLD, 256 << 10);
#endif
  SpriteLibrary::Instance().ReadAhead();
  Load<Template>("Scenes/" + scene);
  SpriteLibrary::Instance().ReadAhead(false);
}

void Application::Run(const Options& options) {
  Prepare(options.scene);
  SpriteLibrary::Instance().ReadAhead();
  World::Instance().LoadScene(options.scene);
  std::unique_ptr<Painter> painter = OpenWindow(options);
  window = painter.get();
  ConnectDevice();
  OpenTiltSensor();
  AudioMixer::Instance().AwaitDevice();
  double last = SecondsSinceBoot();
  int framesOfScene = 0;
  for (int left = options.frames; left != 0 && !*quits_ && PassOnWindowEvents(*painter); --left) {
    Screen::Resize(painter->Size());
    const auto begin = std::chrono::steady_clock::now();
    const double now = SecondsSinceBoot();
    World::Instance().Frame(static_cast<float>(now - std::exchange(last, now)));
    painter->SetAspects(IsWide(options, World::Instance().ActiveSceneName()) ? kWideAspects
                                                                             : options.aspects);
    if (!World::Instance().ActiveSceneName().empty()) FollowFirstScene(*painter, ++framesOfScene);
    std::this_thread::sleep_until(begin + ShortestFrame(*painter));
  }
  World::Instance().Quit();
  AudioMixer::Instance().CloseDevice();
  window = nullptr;
  // Nothing is left for the end of the program, when what it needs may have gone before it.
  World::Restart();
  ForgetRun();
  Preferences::Save();
}

// Not every machine waits for its screen, and some don't while the window is covered.
std::chrono::microseconds Application::ShortestFrame(const Painter& painter) {
  // A little short of a frame, so as never to miss a screen that does make us wait. One at rest doesn't.
  const int ofScreen = (painter.IsAtRest() ? 1'000'000 : 900'000) / painter.FrameRate();
  return std::chrono::microseconds(*frameRate_ > 0 ? std::max(ofScreen, 1'000'000 / *frameRate_) : ofScreen);
}

void Application::Draw(Painter& painter) {
  Camera::DrawAll(painter);
  Canvas::DrawAll(painter);
}

}  // namespace engine
