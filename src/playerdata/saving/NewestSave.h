#pragma once

#include <string>

#include "engine/machine/FileWriter.h"

namespace game {

struct DeviceCopy;

// Notes beside the saves what others are told last of a copy of the record. A save that is loaded and doesn't
// fit is an older one that has come back: no backup has the note, and a full disk can't keep it old. Where
// the note is lost, the save is taken for an older one, too, which costs no more than new names in its books.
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
