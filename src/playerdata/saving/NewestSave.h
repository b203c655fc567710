#pragma once

#include <string>

#include "engine/machine/FileWriter.h"

namespace game {

struct DeviceCopy;

// Notes beside the saves what others are told last of a copy of the record. A save that is loaded and doesn't
// fit is an older one that has come back, for a full disk can't keep the note old, or it was copied from
// another device, which may be played on. A backup may have the note, too, but it fits only as long as the
// files are the same ones. It is no cache: phones empty those by themselves, and without its note the save is
// taken for an older one, which costs new names in its books.
class NewestSave {
 public:
  static bool Is(const DeviceCopy& copy);

  // Begins to note what the copy is now. Nobody may be told of it before.
  explicit NewestSave(const DeviceCopy& copy);
  ~NewestSave();
  bool IsNoted() { return !file_.IsWriting(); }

 private:
  std::string path_;
  engine::FileWriter file_{path_};
};

}  // namespace game
