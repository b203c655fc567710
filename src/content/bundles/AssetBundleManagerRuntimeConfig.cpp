/*
 * Chooses the art variants for bundles and sprites by the device; bundles that are already cached
 * keep the variant they were opened in.
 */
#include "content/bundles/AssetBundleManagerRuntimeConfig.h"

#include "content/bundles/AssetBundleManager.h"
#include "engine/render/Atlas.h"
#include "ui/screen/QualitySettingsManager.h"

namespace game {

void AssetBundleManagerRuntimeConfig::SetAssetBundleManagerRuntimeConfig() {
  // On a low-end device both variants are "sd", so "hd" is never tried.
  AssetBundleManager::preferredVariant = QualitySettingsManager::IsLowEndDevice() ? "sd" : "hd";
  AssetBundleManager::fallbackVariant = "sd";
  engine::SpriteLibrary::Instance().SetDensity(AssetBundleManager::preferredVariant);
}

}  // namespace game
