/*
 * Loads a texture from a local file and shares the request between callers. The constructor starts
 * the load, and keepWaiting, polled by the waiter, moves the finished texture into Asset and fires
 * the callback. The cache keeps one request per path and replaces it only once it holds an error.
 */
#include "content/pictures/TextureCache.h"

#include <utility>

#include "engine/data/DataError.h"
#include "engine/render/Texture.h"
#include "foundation/logging/LogIt.h"

namespace game {

TextureResourceRequest::TextureResourceRequest(std::string textureLocalPath, Callback finishedCallback)
    : LocalPath(std::move(textureLocalPath)), finishedCallback_(std::move(finishedCallback)) {
  if (LocalPath.empty()) {
    Error = "Missing textureLocalPath.";
    DispatchFinished();
    return;
  }
  constexpr std::string_view kScheme = "file://";
  try {
    // With the scheme in front, its seven characters are cut off and the plain path is left.
    loading_ =
        engine::Texture::FromFile(LocalPath.substr(LocalPath.starts_with(kScheme) ? kScheme.size() : 0));
    loading_->Prepare();
  } catch (const engine::DataError& problem) {
    // The callback isn't run here; the first poll does that.
    Error = problem.what();
  }
}

TextureResourceRequest::TextureResourceRequest(std::shared_ptr<engine::Texture> alreadyExistingTexture)
    : Asset(std::move(alreadyExistingTexture)) {
  if (!Asset) Error = "Constructor received a null texture.";
}

bool TextureResourceRequest::keepWaiting() {
  if (loading_ && loading_->IsBeingRead()) return true;
  if (loading_) Asset = std::exchange(loading_, nullptr);
  DispatchFinished();
  return false;
}

void TextureResourceRequest::DispatchFinished() {
  // Emptied before the call, so a callback that polls again isn't run twice.
  if (const Callback callback = std::exchange(finishedCallback_, nullptr)) callback(*this);
}

std::shared_ptr<TextureResourceRequest> TextureCache::LoadTextureAsync(const std::string& textureLocalPath) {
  std::shared_ptr<TextureResourceRequest>& request = requests_[textureLocalPath];
  if (request && request->Error.empty()) return request;
  request = std::make_shared<TextureResourceRequest>(textureLocalPath);
  if (!request->keepWaiting() && !request->Asset)
    LogIt::Error(this, "Null asset even though keepWaiting is false. Error: " + request->Error);
  return request;
}

}  // namespace game
