#pragma once

#include <string>

#include "engine/machine/FileWriter.h"

namespace game {

struct DeviceCopy;

// Notes beside the saves what others are told last of a copy of the record. A save that is loaded and doesn't
// fit is an older one that has come back, for a full disk can't keep the note old, or it was copied from
// another device, which may be played on. No backup has the note, or it doesn't fit there. Where it is lost,
// the save is taken for such a one, too, which costs no more than new names in its books.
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
