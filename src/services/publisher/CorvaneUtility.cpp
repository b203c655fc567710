/*
 * Measures the screen and runs callbacks after a delay, with the routines started on the shared
 * Instance.
 */
#include "services/publisher/CorvaneUtility.h"

#include <cmath>

#include "engine/canvas/Screen.h"
#include "engine/device/Device.h"

namespace game {
namespace {

engine::Routine AfterFrames(int frames, std::function<void()> callback) {
  // With 0 or fewer frames the callback runs without any wait.
  if (frames > 0) co_await engine::Frames(frames);
  callback();
}

engine::Routine AfterSeconds(float seconds, std::function<void()> callback) {
  co_await engine::Seconds(seconds);
  callback();
}

}  // namespace

ENGINE_COMPONENT(CorvaneUtility);

void CorvaneUtility::Init() {
  // The first one to be initialized stays the instance.
  if (!Instance()) SetInstance(this);
}

// The diagonal in inches: 1080 by 1920 pixels at 440 dots per inch give 2203 / 440, about 5.
float CorvaneUtility::GetDeviceSize() {
  const engine::Vec2 pixels = engine::Screen::Size();
  return std::hypot(pixels.x, pixels.y) / engine::Device::Instance().dotsPerInch;
}

void CorvaneUtility::DelayByFrames(int numberOfFrames, std::function<void()> callback) {
  engine::StartRoutine(AfterFrames(numberOfFrames, std::move(callback)), Instance());
}

void CorvaneUtility::DelayBySeconds(float seconds, std::function<void()> callback) {
  engine::StartRoutine(AfterSeconds(seconds, std::move(callback)), Instance());
}

}  // namespace game
