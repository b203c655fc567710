#pragma once

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>

namespace engine {
class Texture;
}

namespace game {

// A picture on its way from a local file: `co_await Until([&] { return !request.keepWaiting(); })`.
class TextureResourceRequest {
 public:
  using Callback = std::function<void(TextureResourceRequest&)>;

  // The path may begin with "file://". The callback comes once: from the poll that finds the load ended, or
  // at once for an empty path.
  explicit TextureResourceRequest(std::string textureLocalPath, Callback finishedCallback = {});
  // Complete from the start.
  explicit TextureResourceRequest(std::shared_ptr<engine::Texture> alreadyExistingTexture);

  // True until there is a texture or an error.
  bool keepWaiting();
  void DispatchFinished();

  std::shared_ptr<engine::Texture> Asset;
  std::string Error;
  std::string LocalPath;

 private:
  Callback finishedCallback_;
  std::shared_ptr<engine::Texture> loading_;
};

// Reads each picture once, however many ask for it. One that failed is tried again when it is next asked for.
class TextureCache {
 public:
  std::shared_ptr<TextureResourceRequest> LoadTextureAsync(const std::string& textureLocalPath);

 private:
  std::unordered_map<std::string, std::shared_ptr<TextureResourceRequest>> requests_;
};

}  // namespace game
