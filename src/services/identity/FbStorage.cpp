/*
 * Opens the identity service's storage at the configured address and reports through a call-back
 * whether that worked.
 */
#include "services/identity/FbStorage.h"

#include "engine/device/Settings.h"
#include "online/identity/client/Identity.h"

namespace game {
namespace {

engine::Task<> Open(OnStorageData onUpdate) {
  const auto* reference = FbScriptable::Get<CloudStorageReference>();
  online::Identity* identity = online::Identity::Instance();
  // Stays a failure without the asset or the identity service, and the call-back is told so all
  // the same.
  FbGetDataResult result;
  if (reference && identity) result.IsSuccess = co_await identity->OpenStorage(reference->Address());
  if (onUpdate) onUpdate(result);
}

}  // namespace

ENGINE_DATA_ASSET(CloudStorageReference);

std::string CloudStorageReference::Address() const {
  return urlRef.empty() ? engine::Settings::Get("IDENTITY_STORAGE_URL") : urlRef;
}

void FireStorage::GetDataFromStorage(OnStorageData onUpdate) {
  Open(std::move(onUpdate));
}

}  // namespace game
