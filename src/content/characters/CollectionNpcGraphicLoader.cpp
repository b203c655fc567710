/*
 * Makes still pictures by id. The database gives the type, which selects the template and the
 * source of the sprite: a resource for a character, a bundle for a decoration. The call-back and
 * the awaitable form share one routine, and the second adds an Answer so that its waiter is
 * released even if the routine never calls back. The thumbnail function skips the picture and
 * returns the bare sprite at once.
 */
#include "content/characters/CollectionNpcGraphicLoader.h"

#include "content/characters/ArtBundles.h"
#include "engine/base/Log.h"
#include "engine/objects/World.h"
#include "engine/render/Sprite.h"
#include "engine/resources/Template.h"

namespace game {

ENGINE_COMPONENT(CollectionNpcGraphicLoader);

namespace {

using Graphics = CollectionNpcGraphicLoader;

AssetBundleManager::Bundle OpenThumbnails(const std::string& decorationId) {
  // An id without decoration data ends here, before any bundle is asked for.
  if (!WumpleDatabase::Instance()->HasDecorationData(decorationId)) return nullptr;
  return OpenArtBundle(decorationId, Graphics::InClientDecorationBundleName,
                       Graphics::CDNDecorationBundleName);
}

// Nothing is made for a parent that has gone meanwhile.
engine::Routine LoadInstantiatedNpcGraphic(std::string npcId, Graphics::Callback loadedCallback,
                                           engine::Ref<engine::GameObject> parent, bool hasParent) {
  // Logs, answers null and, used with co_return, ends the routine in one statement.
  const auto fail = [&](const std::string& why) {
    engine::Log::Error(why);
    loadedCallback(nullptr);
  };
  const WumpleDatabase& database = *WumpleDatabase::Instance();
  const NpcType type = database.GetNpcType(npcId);
  if (type == NpcType::OTHER) co_return fail("Npctype is OTHER for npcId:" + npcId);

  const bool isCharacter = type == NpcType::WUMPLE;
  const auto prefab = co_await engine::LoadAsync<engine::Template>(
      isCharacter ? database.DefaultMaleWumpleAnimationData.graphicResourcePath
                  : database.SharedDecorationData.graphicResourcePath);
  std::shared_ptr<engine::Sprite> sprite;
  if (isCharacter) {
    sprite = co_await engine::LoadAsync<engine::Sprite>(Graphics::NPC_UI_RESOURCE_PATH + npcId);
  } else if (const auto bundle = OpenThumbnails(npcId)) {
    sprite = bundle->LoadAsset<engine::Sprite>(npcId);
  }
  // Checked after the last wait, so the parent can't go between this line and the instantiation.
  // The call-back is dropped uncalled, which in the awaitable form sets off the destructor of
  // Answer.
  if (hasParent && !parent) co_return;
  if (!prefab || !prefab->Root().Get<CollectNpcGraphicController>())
    co_return fail("null loadedPrefab : " + npcId);

  auto* graphic = engine::Instantiate(prefab, parent.Get()).Get<CollectNpcGraphicController>();
  // A missing sprite isn't a failure: the picture is handed over all the same, with its image
  // hidden.
  graphic->SetSprite(sprite);
  loadedCallback(graphic);
}

// However the load ends, who waits for it goes on.
struct Answer {
  // Runs when the last copy of the call-back is gone. A request that still waits then has had no
  // answer and gets null; one that was answered is left alone.
  ~Answer() {
    if (request.keepWaiting()) request.HandleAnimLoaded(nullptr);
  }

  GraphicResourceRequest request;
};

}  // namespace

void CollectionNpcGraphicLoader::CreateInstance() {
  engine::NewObject<CollectionNpcGraphicLoader>("CollectionNpcGraphicLoader").BecomeInstance();
}

void CollectionNpcGraphicLoader::GetGraphicInstance(const std::string& npcId, Callback loadedCallback,
                                                    engine::GameObject* parent) {
  if (!loadedCallback) loadedCallback = [](CollectNpcGraphicController*) {};
  // Previews have no services; there the routine runs by itself.
  engine::StartRoutine(
      LoadInstantiatedNpcGraphic(npcId, std::move(loadedCallback), parent, parent != nullptr), Instance());
}

GraphicResourceRequest CollectionNpcGraphicLoader::GetGraphicInstanceAsync(const std::string& npcId,
                                                                           engine::GameObject* parent) {
  // Shared because a std::function may be copied: with an Answer in each copy, the first copy
  // destroyed would answer null too early.
  const auto answer = std::make_shared<Answer>();
  GetGraphicInstance(
      npcId, [answer](CollectNpcGraphicController* graphic) { answer->request.HandleAnimLoaded(graphic); },
      parent);
  return answer->request;
}

std::shared_ptr<engine::Sprite> CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(
    const std::string& decorationId) {
  const auto bundle = OpenThumbnails(decorationId);
  auto sprite = bundle ? bundle->LoadAsset<engine::Sprite>(decorationId) : nullptr;
  // Without a bundle the result is null and nothing is logged here; only an open bundle that lacks
  // the sprite is an error.
  if (bundle && !sprite) engine::Log::Error("Could not find sprite for: " + decorationId);
  return sprite;
}

}  // namespace game
