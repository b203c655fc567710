/*
 * Passes a request to open the storage from the module that the game sees to the executer that
 * carries it out. FbStorage forwards to an IFbStorage, which Init sets to the shared FireStorage.
 * The answer comes by call-back and holds only success or failure, no data.
 */
#pragma once

#include <functional>

#include "account/login/FbModule.h"
#include "engine/base/Event.h"
#include "services/identity/FbScriptable.h"

namespace game {

struct FbGetDataResult {
  bool IsSuccess = false;
};
using OnStorageData = std::function<void(const FbGetDataResult&)>;

class IStorage {
 public:
  virtual ~IStorage() = default;
  virtual void GetStoreData(OnStorageData callback) = 0;
};

class IFbStorage {
 public:
  virtual ~IFbStorage() = default;
  virtual void GetDataFromStorage(OnStorageData onUpdate) = 0;
};

// Where the storage is: the asset's address, or else the one in the settings.
class CloudStorageReference : public FbScriptable {
 public:
  std::string urlRef;

  std::string Address() const;
  std::string ResourcePath() const override { return "CloudStorageReference"; }
  void Fields(engine::Fields& f) override { f("urlRef", urlRef); }
};

class FireStorage : public FireExecuter, public IFbStorage {
 public:
  void GetDataFromStorage(OnStorageData onUpdate) override;
};

// The identity service's storage.
class FbStorage : public FbModule, public IStorage {
 public:
  // Needs Init to have run, since StorageData is null until then.
  void GetStoreData(OnStorageData callback) override { StorageData->GetDataFromStorage(std::move(callback)); }

 protected:
  void Init() override { StorageData = &FireExecuter::Get<FireStorage>(); }

 private:
  // Not owned: it points to the object that FireExecuter::Get returned.
  IFbStorage* StorageData = nullptr;
};

}  // namespace game
