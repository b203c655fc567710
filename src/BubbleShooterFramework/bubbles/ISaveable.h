#pragma once

namespace shooter {

class SaveData;

// What levels and board snapshots can store.
class ISaveable {
 public:
  virtual SaveData GetSaveData() const = 0;
  // Keys that the kind doesn't know are ignored.
  virtual void Load(const SaveData& saveData) = 0;

 protected:
  ~ISaveable() = default;
};

}  // namespace shooter
