#pragma once

#include <string>

#include "content/bundles/AssetBundleManager.h"
#include "content/placeables/WumpleDatabase.h"

namespace game {

// The art of characters, and of the decorations of the first two locations, comes with the game; the rest is
// downloaded. Null for an unknown id, and while the download hasn't come.
inline AssetBundleManager::Bundle OpenArtBundle(const std::string& npcId, const char* shipped,
                                                const char* downloaded) {
  const WumpleDatabase& database = *WumpleDatabase::Instance();
  if (database.HasWumpleData(npcId)) return AssetBundleManager::LoadBuiltIn(shipped);
  const DecorationData* decoration = database.TryGetDecorationData(npcId);
  if (!decoration) return nullptr;
  const std::string& home = decoration->npcUnlockLocation;
  return home == "villageLocation" || home == "gymLocation" ? AssetBundleManager::LoadBuiltIn(shipped)
                                                            : AssetBundleManager::LoadDownloaded(downloaded);
}

}  // namespace game
