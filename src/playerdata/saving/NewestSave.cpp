#include "playerdata/saving/NewestSave.h"

#include "engine/machine/Crypto.h"
#include "engine/machine/Files.h"
#include "playerdata/record/DeviceCopy.h"

namespace game {
namespace {

using engine::Files;

std::string PathOf(const DeviceCopy& copy) {
  return Files::PathOf(Files::Folder::Cache, "newest-save-" + copy.id);
}

// Of a file that is never written again.
std::string SignOfDevice() {
  const std::string path = Files::PathOf(Files::Folder::Cache, "this-device");
  if (!Files::Exists(path) && !Files::Write(path, "")) return {};
  return Files::ChangeOf(path);
}

std::string StateOf(const DeviceCopy& copy) {
  return engine::ToHex(engine::Sha256(copy.branch + "/" + copy.last + "/" + SignOfDevice()));
}

}  // namespace

bool NewestSave::Is(const DeviceCopy& copy) {
  return Files::ReadText(PathOf(copy)) == StateOf(copy);
}

NewestSave::NewestSave(const DeviceCopy& copy) : path_(PathOf(copy)) {
  file_.Write(StateOf(copy));
}

NewestSave::~NewestSave() {
  if (!file_.Finish()) Files::Delete(path_);
}

}  // namespace game
