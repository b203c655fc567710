#include "BubbleShooterFramework/loading/LoadingScreen.h"

#include "BubbleShooterFramework/loading/LoadingScreenLoader.h"
#include "engine/base/Log.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"

namespace shooter {

LoadingScreenLoader* LoadingScreen::Loader() {
  static engine::Ref<LoadingScreenLoader> loader;
  if (loader) return loader.Get();
  loader = engine::FindFirst<LoadingScreenLoader>();
  if (loader) return loader.Get();
  auto prefab = engine::Load<engine::Template>(path);
  if (!prefab) {
    game::LogIt::Error("LoadingScreen",
                       std::string("null prefab when attempting to load from resources path ") + path);
    return nullptr;
  }
  loader = engine::Instantiate(prefab).Get<LoadingScreenLoader>();
  if (!loader) {
    engine::Log::Error(
        "Cannot find Loader object from the scene. Cannot find Loader from Resources folder: " +
        std::string(path));
    return nullptr;
  }
  loader->PreLoadLevelEvent.Add([] { PreLoadLevelEvent(); });
  return loader.Get();
}

void LoadingScreen::LoadLevel(const std::string& levelName) {
  if (LoadingScreenLoader* loader = Loader()) return loader->LoadLevel(levelName);
  // Better a bare change than none.
  engine::World::Instance().LoadScene(levelName);
}

bool LoadingScreen::IsLoading() {
  const LoadingScreenLoader* loader = Loader();
  return loader && loader->IsLoading();
}

}  // namespace shooter
