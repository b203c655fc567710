#pragma once

#include <string>

namespace game {

// Holds the record of the device's current user.
template <class T>
class ISaveService {
 public:
  virtual const std::string& UserId() const = 0;
  // `shouldSync` where the change must reach the cloud copy too.
  virtual void Save(bool shouldSync) = 0;
  // Changes to that user's record. For a user who has none here, the progress so far becomes theirs.
  virtual void SetUser(const std::string& newUserId) = 0;
  virtual T GetNewSave() const = 0;

  // One object for the whole run. A sync or a change of user assigns to it: keep nothing that points into its
  // lists.
  T playerData;

 protected:
  ~ISaveService() = default;
};

}  // namespace game
