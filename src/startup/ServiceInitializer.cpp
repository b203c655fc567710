/*
 * Builds the objects and services that the game uses from start to end, in one pass and in an
 * order that matters. The save service and the download manager come early because many later
 * managers are handed one or both of them. RegisterServices then puts a second group into the
 * ServiceLocator, where others look them up by interface. The name of the first scene decides
 * whether the remote configuration and the quests are started here or left to the title.
 * InitializedEvent closes the pass.
 */
#include "startup/ServiceInitializer.h"

#include <locale>

#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "BubbleShooterFramework/sources/LevelDatabase.h"
#include "account/backend/RemoteConfigController.h"
#include "account/friends/FriendService.h"
#include "account/login/FirebaseManager.h"
#include "account/login/GPGSManager.h"
#include "account/statistics/Leaderboard.h"
#include "account/teams/GroupService.h"
#include "content/bundles/AssetBundleManagerRuntimeConfig.h"
#include "content/bundles/PredownloadAssets.h"
#include "content/characters/CollectionNpcGraphicLoader.h"
#include "engine/files/Files.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "events/boards/LeaderboardController.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "events/hearts/UnlimitedHeartsEventManager.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "events/streak/StreakEventsManager.h"
#include "events/teambattle/TeamBattleManager.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/services/MemoryManager.h"
#include "foundation/services/ResourceService.h"
#include "foundation/services/ServerTime.h"
#include "foundation/services/ServiceLocator.h"
#include "foundation/texts/Localization.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/record/CostumesManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/missions/MissionService.h"
#include "progression/quests/QuestManager.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/consent/AdConsentPopup.h"
#include "services/gate/EssentialCDNFilesManager.h"
#include "services/publisher/CorvaneInitializer.h"
#include "social/challenges/ChallengeConfigList.h"
#include "social/challenges/ChallengeService.h"
#include "social/teampane/CheckStatisticsController.h"
#include "startup/SavingWatch.h"
#include "startup/ThreadManager.h"
#include "store/campaigns/VEZCampaignManager.h"
#include "store/catalogue/StoreItemManager.h"
#include "store/offers/FlashSale.h"
#include "store/older/IAPBundleDatabase.h"
#include "store/older/PurchasingSamples.h"
#include "story/links/SceneLinks.h"
#include "ui/popups/NewPopupService.h"
#include "ui/tooltips/ToolTipService.h"
#include "ui/views/UIStateManager.h"
#include "village/panes/VuvavedCollectionMissionManager.h"
#include "village/prices/NpcItemPriceABTesting.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {
namespace {

// The order follows the constructors: the resource service needs the prefabs, friends and groups
// need the leaderboard, and the challenge service needs four of those made before it.
void RegisterServices() {
  ServiceLocator& services = ServiceLocator::Instance();
  auto prefabs = QzScriptableObject::Get<ResourcePrefabsList>();
  services.RegisterService(prefabs);
  auto resources = std::make_shared<ResourceServiceImpl>(prefabs);
  services.RegisterService<ResourceService>(resources);
  auto challenges = QzScriptableObject::Get<ChallengeConfigList>();
  services.RegisterService(challenges);
  auto leaderboard = std::make_shared<Leaderboard>();
  // Init runs before the leaderboard is registered or handed on, so the friend, group and
  // challenge services get one that is already set up.
  leaderboard->Init();
  services.RegisterService<ILeaderboard>(leaderboard);
  services.RegisterService<IFriendService>(std::make_shared<FriendService>(leaderboard));
  auto groups = std::make_shared<GroupService>(*leaderboard);
  services.RegisterService<IGroupService>(groups);
  services.RegisterService<IChallengeService>(
      std::make_shared<ChallengeService>(*leaderboard, *resources, *challenges, *groups));
  services.RegisterService<UIStateManager>(std::make_shared<UIStateManagerImpl>());
}

// Stored numbers and dates look the same on every device; what the player reads goes through Localization.
void FixCulture() {
  // This sets the locale for the C functions too, so 1.5 is written with a point even where the
  // device's language uses a comma. Streams that exist already keep the locale they have.
  std::locale::global(std::locale::classic());
}

// The title fetches the configuration when the player has answered its questions. No other scene asks any.
void CreateRemoteConfiguration(std::string_view firstScene) {
  engine::NewObject<VEZCampaignManager>("VEZCampaignManager");
  auto& controller = engine::NewObject<RemoteConfigController>("RemoteConfigController");
  engine::NewObject<LeaderboardController>("LeaderboardController");
  // For a first scene such as Collection the fetch begins here, after the campaign manager and the
  // leaderboard controller have been made. For Title the controller exists but waits to be
  // started.
  if (firstScene != "Title") controller.StartRoutine(controller.Init());
}

}  // namespace

// Each finds here what it needs of those before it.
void ServiceInitializer::Initialize(std::string_view firstScene) {
  FixCulture();
  // This runs before the download manager is made, so nothing that it begins in this run can be
  // taken for a leftover of the last one.
  engine::Files::DeleteUnfinished(engine::Files::Folder::Cache);
  // Whichever thread calls this counts as the engine's from now on. Before it, RunOnEngineThread
  // drops the work it is given, so this stands ahead of the services that might use it.
  ThreadManager::CreateInstance();
  // CommandLine::Play has already called this before it prepares the window, so it must bear being
  // called twice.
  AssetBundleManagerRuntimeConfig::SetAssetBundleManagerRuntimeConfig();
  CorvaneInitializer::CreateInstance();
  // The minimap, team battle, request and location managers below are handed this instance, so it
  // can't move behind them.
  VuvavedSaveService::CreateInstance();
  engine::KeepAcrossScenes(engine::Instantiate(engine::Load<engine::Template>("CloudServices")));
  engine::NewObject<MemoryManager>("MemoryManager");
  // From here on the instance is passed to many managers. PredownloadAssets and LevelDatabase get
  // it dereferenced, so it must exist by then and not merely be null.
  DownloadManager::CreateInstance();
  NewPopupService::CreateInstance();
  // The routine asks NewPopupService for its popup, so it starts only after that service is made.
  // It belongs to no scene object and waits until a write has failed.
  engine::StartRoutine(TellOfFullDisk());
  ToolTipService::CreateInstance();
  CollectionNpcGraphicLoader::CreateInstance();
  IAMSaleManager::CreateInstance();
  MissionService::CreateInstance();
  NpcItemPriceABTesting::CreateInstance(DownloadManager::Instance());
  IAPBundleManager::CreateInstance(DownloadManager::Instance());
  UnlimitedHeartsEventManager::CreateInstance(DownloadManager::Instance());
  Localization::CreateInstance(DownloadManager::Instance());
  EssentialCDNFilesManager::CreateInstance(DownloadManager::Instance());
  PredownloadAssets::Initialize(*DownloadManager::Instance());
  LevelDatabase::Initialize(*DownloadManager::Instance());
  MinimapEventManager::CreateInstance(VuvavedSaveService::Instance(), DownloadManager::Instance());
  RewardSystemService::CreateInstance(DownloadManager::Instance());
  ChallengeManager::CreateInstance(DownloadManager::Instance());
  AreaChallengeManager::CreateInstance(DownloadManager::Instance());
  TeamBattleManager::CreateInstance(VuvavedSaveService::Instance(), DownloadManager::Instance());
  SeasonalEventManager::CreateInstance(DownloadManager::Instance());
  StreakEventsManager::CreateInstance(DownloadManager::Instance());
  ChooseOneEventManager::CreateInstance(DownloadManager::Instance());
  FtueManager::CreateInstance();
  VuvavedRequestService::CreateInstance(VuvavedSaveService::Instance());
  StoreItemManager::CreateInstance(DownloadManager::Instance());
  VuvavedCollectionMissionManager::CreateInstance();
  CostumesManager::CreateInstance();
  // The save service is dereferenced here, while the other managers that need it take the pointer.
  LocationManager::CreateInstance(*VuvavedSaveService::Instance(), DownloadManager::Instance());
  // The locator is filled only now, so a constructor above this line can't find these services in
  // it.
  RegisterServices();
  ServerTime::CreateInternetChecker();
  LevelMetaDatabase::Initialize();
  engine::NewObject<DeepLinks>("DeepLinks");
  engine::NewObject<FirebaseManager>("FirebaseManager");
  engine::NewObject<GPGSManager>("GPGSManager");
  engine::NewObject<CheckStatisticsController>("CheckStatistics");
  AdConsentPopup::CreateInstance();
  CreateRemoteConfiguration(firstScene);
  // Otherwise the title does, once the record is synchronised.
  if (firstScene == "Collection") QuestManager::Initialize();
  ExamplePurchaseServiceInitializer::CreateInstance();
  // Raised last, so that a listener can use whatever was made above. The event is static, so
  // listeners can be added before Initialize is called.
  InitializedEvent();
}

}  // namespace game
