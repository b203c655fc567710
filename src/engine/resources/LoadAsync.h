#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/resources/Asset.h"
#include "engine/routines/Task.h"

namespace engine {

namespace detail {

template <class T>
Task<std::shared_ptr<T>> LoadLater(std::string path) {
  co_await NextFrame();
  std::shared_ptr<T> asset = Load<T>(path);
  co_await Until([&] { return !asset || asset->IsReady(); });
  co_return asset;
}

}  // namespace detail

// As Load, but not in this frame, and the answer comes when the asset can be used without waiting.
template <class T>
Task<std::shared_ptr<T>> LoadAsync(std::string_view path) {
  return detail::LoadLater<T>(std::string(path));
}

}  // namespace engine
