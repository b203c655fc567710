/*
 * Brings up the game's long-lived parts in one fixed sequence and ends by starting the routine
 * that fetches remote constants. Some steps hand their result to later ones: the download manager
 * goes to both the localization and the predownloading, so it must be created before them. Shared
 * services go into the ServiceLocator, where the prefab list is registered and also passed to the
 * resource service.
 */
#include "foundation/ServiceInitializer.h"

#include "content/AssetBundleManager.h"
#include "content/DownloadManager.h"
#include "content/PredownloadAssets.h"
#include "engine/objects/World.h"
#include "foundation/CorvaneLog.h"
#include "foundation/GameConstants.h"
#include "foundation/Localization.h"
#include "foundation/MemoryManager.h"
#include "foundation/RemoteConfigController.h"
#include "foundation/ResourceService.h"
#include "foundation/ServerTime.h"
#include "foundation/ServiceLocator.h"
#include "ui/NewPopupService.h"
#include "ui/ToolTipService.h"
#include "ui/UIStateManager.h"

namespace game {
namespace {

// The publisher's log, and the constants, which speak through it.
void CreatePublisherLog() {
  engine::GameObject& object = engine::NewObject("Corvane");
  engine::KeepAcrossScenes(object);
  object.Add<CorvaneLog>().Init();
  object.Add<GameConstants>().Init();
}

void RegisterServices() {
  ServiceLocator& services = ServiceLocator::Instance();
  auto prefabs = QzScriptableObject::Get<ResourcePrefabsList>();
  services.RegisterService(prefabs);
  // Registered under the interface, not the implementing class, which is named only here.
  services.RegisterService<ResourceService>(std::make_shared<ResourceServiceImpl>(prefabs));
  services.RegisterService<UIStateManager>(std::make_shared<UIStateManagerImpl>());
}

void FetchConstants() {
  auto& controller = engine::NewObject<RemoteConfigController>("RemoteConfigController");
  // The routine is started, not awaited, so Initialize can return before the constants have
  // arrived.
  controller.StartRoutine(controller.Init());
}

}  // namespace

// Each finds here what it needs of those before it.
void ServiceInitializer::Initialize() {
  AssetBundleManager::ChooseVariants();
  CreatePublisherLog();
  engine::NewObject<MemoryManager>("MemoryManager");
  DownloadManager::CreateInstance();
  NewPopupService::CreateInstance();
  ToolTipService::CreateInstance();
  Localization::CreateInstance(DownloadManager::Instance.Get());
  PredownloadAssets::Initialize(*DownloadManager::Instance);
  RegisterServices();
  ServerTime::CreateInternetChecker();
  FetchConstants();
}

}  // namespace game
