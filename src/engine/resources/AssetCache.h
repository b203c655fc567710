#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <typeindex>

// For who names the type of an asset in data, and decides alone for how long it stays.

namespace engine {

class Asset;
using AssetLoader = std::shared_ptr<Asset> (*)(const std::string& path);

// By the name of its class, without a namespace: "Sprite", "Template".
std::optional<std::type_index> FindAssetType(std::string_view name);

// Takes the caller's hold on an asset, and lets the asset go if that was the last.
void UnloadAsset(std::shared_ptr<Asset> asset);

// What the loader answers. For assets that refer to no other and never change: one from the game's own files
// serves all runs of a process.
std::shared_ptr<Asset> LoadAcrossRuns(const std::string& path, const std::string& ending, AssetLoader load);

}  // namespace engine
