/*
 * Writes JSON to the cache folder, plain or in the save data's form, and reads either through the
 * same LoadData.
 */
#include "foundation/services/CacheFiles.h"

#include "engine/files/Files.h"
#include "online/codec/PayloadCodec.h"

namespace game {

using engine::Files;

bool CacheFiles::Write(const std::string& fileName, const engine::Json& data, bool compress) {
  const std::string text = compress ? online::PlayFabDataModule::PrepareSaveData(data) : data.Write();
  // Empty text counts as a failure and leaves an existing file untouched.
  return !text.empty() && Files::Write(Files::PathOf(Files::Folder::Cache, fileName), text);
}

std::optional<engine::Json> CacheFiles::Read(const std::string& fileName) {
  const auto text = Files::ReadText(Files::PathOf(Files::Folder::Cache, fileName));
  if (!text) return {};
  return online::PlayFabDataModule::LoadData<engine::Json>(*text);
}

}  // namespace game
