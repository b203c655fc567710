#include "startup/ServiceInitializer.h"

#include "content/bundles/AssetBundleManager.h"
#include "content/downloads/DownloadManager.h"
#include "content/downloads/PredownloadAssets.h"
#include "engine/objects/World.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/constants/RemoteConfigController.h"
#include "foundation/logging/CorvaneLog.h"
#include "foundation/services/MemoryManager.h"
#include "foundation/services/ResourceService.h"
#include "foundation/services/ServerTime.h"
#include "foundation/services/ServiceLocator.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/identity/FirebaseManager.h"
#include "services/identity/GPGSManager.h"
#include "ui/popups/NewPopupService.h"
#include "ui/tooltips/ToolTipService.h"
#include "ui/views/UIStateManager.h"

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
  services.RegisterService<ResourceService>(std::make_shared<ResourceServiceImpl>(prefabs));
  services.RegisterService<UIStateManager>(std::make_shared<UIStateManagerImpl>());
}

void FetchConstants() {
  auto& controller = engine::NewObject<RemoteConfigController>("RemoteConfigController");
  controller.StartRoutine(controller.Init());
}

}  // namespace

// Each finds here what it needs of those before it.
void ServiceInitializer::Initialize() {
  AssetBundleManager::ChooseVariants();
  CreatePublisherLog();
  VuvavedSaveService::CreateInstance();
  engine::NewObject<MemoryManager>("MemoryManager");
  DownloadManager::CreateInstance();
  NewPopupService::CreateInstance();
  ToolTipService::CreateInstance();
  Localization::CreateInstance(DownloadManager::Instance());
  PredownloadAssets::Initialize(*DownloadManager::Instance());
  RegisterServices();
  ServerTime::CreateInternetChecker();
  engine::NewObject<FirebaseManager>("FirebaseManager");
  engine::NewObject<GPGSManager>("GPGSManager");
  FetchConstants();
}

}  // namespace game
