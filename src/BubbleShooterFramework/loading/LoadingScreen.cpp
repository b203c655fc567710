/*
 * Keeps one LoadingScreenLoader at hand and gives scene changes to it. IsLoading only searches for
 * a loader, while LoadLevel makes one from the template when the search finds none.
 */
#include "BubbleShooterFramework/loading/LoadingScreen.h"

#include "BubbleShooterFramework/loading/LoadingScreenLoader.h"
#include "engine/base/Log.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"

namespace shooter {

namespace {

engine::Ref<LoadingScreenLoader> loader;

}  // namespace

LoadingScreenLoader* LoadingScreen::Find() {
  if (!loader) loader = engine::FindFirst<LoadingScreenLoader>();
  return loader.Get();
}

LoadingScreenLoader* LoadingScreen::FindOrMake() {
  // Find has already put its result into loader, so the callers can use the variable directly
  // afterwards.
  if (Find()) return loader.Get();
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
  // Passes the new loader's own event on to the static one, so listeners need not know the loader.
  loader->PreLoadLevelEvent.Add([] { PreLoadLevelEvent(); });
  return loader.Get();
}

void LoadingScreen::LoadLevel(const std::string& levelName) {
  if (FindOrMake()) return loader->LoadLevel(levelName);
  // Better a bare change than none.
  engine::World::Instance().LoadScene(levelName);
}

bool LoadingScreen::IsLoading() {
  return Find() && loader->IsLoading();
}

}  // namespace shooter
