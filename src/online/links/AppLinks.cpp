/*
 * Passes a link from one running copy of the game to another through a file.
 */
#include "online/links/AppLinks.h"

#include "engine/device/Device.h"
#include "engine/files/Files.h"

namespace online {
namespace {

using engine::Files;

std::string HandedOver() {
  return Files::PathOf(Files::Folder::Persistent, "link");
}

}  // namespace

bool AppLinks::HandOver(const std::string& link) {
  return Files::Write(HandedOver(), link);
}

void AppLinks::TakeHandedOver() {
  const std::optional<std::string> link = Files::ReadText(HandedOver());
  // Deleted before it is announced: a file that stayed would bring the same link again.
  if (!link || !Files::Delete(HandedOver())) return;
  engine::Device::Instance().comeForward();
  Activated(*link);
}

}  // namespace online
