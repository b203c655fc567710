#include "playerdata/saving/SaveSeal.h"

#include <fcntl.h>
#include <sys/stat.h>

#include <fstream>

#include "engine/files/Files.h"

namespace game::SaveSeal {
namespace {

using engine::Files;

std::string PathOf(const std::string& deviceId) {
  return Files::PathOf(Files::Folder::Persistent, "seal-" + deviceId);
}

}  // namespace

// An empty file can be touched on a full disk, too.
std::string Renew(const std::string& deviceId) {
  const std::string path = PathOf(deviceId);
  if (!Files::Exists(path)) std::ofstream file(path);
  utimensat(AT_FDCWD, path.c_str(), nullptr, 0);
  return Files::ChangeOf(path);
}

bool Fits(const std::string& deviceId, const std::string& seal) {
  return !seal.empty() && seal == Files::ChangeOf(PathOf(deviceId));
}

}  // namespace game::SaveSeal
