#include "content/pictures/TextureCache.h"

#include <future>
#include <unordered_map>

#include "engine/data/DataError.h"
#include "engine/files/Files.h"
#include "engine/objects/Time.h"
#include "engine/render/Texture.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

// After so many frames a poll waits for the picture, so that it comes in time however fast frames run.
constexpr int kPatientFrames = 30;

std::shared_ptr<engine::Texture> ReadTexture(std::string path) {
  constexpr std::string_view kScheme = "file://";
  if (path.starts_with(kScheme)) path.erase(0, kScheme.size());
  std::optional<engine::Bytes> bytes = engine::Files::ReadBytes(path);
  if (!bytes) throw engine::DataError("The file can't be read");
  return engine::Texture::FromBytes(std::move(*bytes));
}

}  // namespace

struct TextureResourceRequest::Loading {
  std::future<std::shared_ptr<engine::Texture>> texture;
  long long firstFrame = engine::Time::Frame();

  bool HasEnded() const {
    return engine::Time::Frame() - firstFrame >= kPatientFrames ||
           texture.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
  }
};

TextureResourceRequest::TextureResourceRequest(std::string textureLocalPath, Callback finishedCallback)
    : LocalPath(std::move(textureLocalPath)), finishedCallback_(std::move(finishedCallback)) {
  if (LocalPath.empty()) {
    Error = "Missing textureLocalPath.";
    DispatchFinished();
    return;
  }
  loading_ = std::make_unique<Loading>(std::async(std::launch::async, ReadTexture, LocalPath));
}

TextureResourceRequest::TextureResourceRequest(std::shared_ptr<engine::Texture> alreadyExistingTexture)
    : Asset(std::move(alreadyExistingTexture)) {
  if (!Asset) Error = "Constructor received a null texture.";
}

TextureResourceRequest::~TextureResourceRequest() = default;

bool TextureResourceRequest::keepWaiting() {
  if (!loading_) return false;
  if (!loading_->HasEnded()) return true;
  try {
    Asset = std::exchange(loading_, nullptr)->texture.get();
  } catch (const std::exception& problem) {
    Error = problem.what();
  }
  DispatchFinished();
  return false;
}

void TextureResourceRequest::DispatchFinished() {
  if (Callback callback = std::exchange(finishedCallback_, nullptr)) callback(*this);
}

struct TextureCache::Tables {
  std::unordered_map<std::string, std::shared_ptr<TextureResourceRequest>> m_loadingTextures;
  std::unordered_map<std::string, std::shared_ptr<engine::Texture>> m_textureCache;

  void OnFinished(const TextureResourceRequest& request) {
    if (request.Asset) m_textureCache[request.LocalPath] = request.Asset;
    m_loadingTextures.erase(request.LocalPath);
  }
};

TextureCache::TextureCache() : tables_(std::make_shared<Tables>()) {}

std::shared_ptr<TextureResourceRequest> TextureCache::LoadTextureAsync(const std::string& textureLocalPath) {
  if (textureLocalPath.empty()) return std::make_shared<TextureResourceRequest>(textureLocalPath);
  if (auto cached = tables_->m_textureCache.find(textureLocalPath); cached != tables_->m_textureCache.end())
    return std::make_shared<TextureResourceRequest>(cached->second);
  std::shared_ptr<TextureResourceRequest>& loading = tables_->m_loadingTextures[textureLocalPath];
  if (loading) return loading;
  auto request = loading = std::make_shared<TextureResourceRequest>(
      textureLocalPath, [held = std::weak_ptr(tables_)](TextureResourceRequest& finished) {
        if (auto tables = held.lock()) tables->OnFinished(finished);
      });
  if (!request->keepWaiting() && !request->Asset)
    LogIt::Error(this, "Null asset even though keepWaiting is false. Error: " + request->Error);
  return request;
}

}  // namespace game
