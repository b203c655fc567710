#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <typeindex>

// For who names the type of an asset in data, and decides alone when its memory is freed.

namespace engine {

class Asset;

// By the name of its class, without a namespace: "Sprite", "Template".
std::optional<std::type_index> FindAssetType(std::string_view name);

// Takes the caller's hold on an asset, and lets the asset go if that was the last.
void UnloadAsset(std::shared_ptr<Asset> asset);

}  // namespace engine
