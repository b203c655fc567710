/*
 * Makes the window and the device that draws in it: CardDevice if it opens, else CopyingDevice,
 * which then gets the untouched window.
 */
#include "engine/render/window/CardDevice.h"
#include "engine/render/window/CopyingDevice.h"

namespace engine {

std::unique_ptr<PainterDevice> NewWindowDevice(const std::string& title, int width, int height,
                                               Vec2 aspects) {
  auto window = std::make_unique<Window>(title, width, height, aspects);
  if (std::unique_ptr<PainterDevice> device = CardDevice::Open(window)) return device;
  return std::make_unique<CopyingDevice>(std::move(window));
}

}  // namespace engine
