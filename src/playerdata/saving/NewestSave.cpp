#include "playerdata/saving/NewestSave.h"

#include <fstream>

#include "engine/machine/Crypto.h"
#include "engine/machine/Files.h"
#include "playerdata/record/DeviceCopy.h"

namespace game {
namespace {

using engine::Files;

std::string PathOf(const DeviceCopy& copy) {
  return Files::PathOf(Files::Folder::Persistent, "newest-save-" + copy.id);
}

// Of a file whose date alone counts.
std::string PathOfSign(const DeviceCopy& copy) {
  return PathOf(copy) + ".date";
}

std::string StateOf(const DeviceCopy& copy) {
  const std::string state = copy.branch + "/" + copy.last + "/" + Files::ChangeOf(PathOfSign(copy));
  return engine::ToHex(engine::Sha256(state));
}

}  // namespace

bool NewestSave::Is(const DeviceCopy& copy) {
  return Files::ReadText(PathOf(copy)) == StateOf(copy);
}

NewestSave::NewestSave(const DeviceCopy& copy) : path_(PathOf(copy)) {
  // Who restores a backup may leave alone what is still the same, and with it the date that the old note has.
  // It isn't emptied first: with that some systems begin to write to the disk before they go on.
  std::ofstream sign(PathOfSign(copy), std::ios::in | std::ios::out);
  if (!sign) sign.open(PathOfSign(copy));
  sign << DeviceCopy::NewId() << std::flush;
  file_.Write(StateOf(copy));
}

NewestSave::~NewestSave() {
  if (!file_.Finish()) Files::Delete(path_);
}

}  // namespace game
