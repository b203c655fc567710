#pragma once

#include "engine/base/Enum.h"

// The distinctions that only reports to analytics make.
namespace game {

// Steps on the way into the game that each player takes once. Their names are kept on the device.
enum class FunnelEvents {
  GAME_LAUNCHED,
  TITLE_PLAY_CLICKED,
  COLLECTION_SCREEN_LOADED,
  GAMEPLAY_SCREEN_LOADED,
  PRELEVELPOPUP_LOADED,
  PRELEVELPOPUP_PLAYCLICKED,
  WIN_FIRST_LEVEL,
  WUMPLE_UNLOCK_OPEN,
  UNLOCKEDWUMPLE_PLACED,
};
ENGINE_ENUM(FunnelEvents, GAME_LAUNCHED, TITLE_PLAY_CLICKED, COLLECTION_SCREEN_LOADED, GAMEPLAY_SCREEN_LOADED,
            PRELEVELPOPUP_LOADED, PRELEVELPOPUP_PLAYCLICKED, WIN_FIRST_LEVEL, WUMPLE_UNLOCK_OPEN,
            UNLOCKEDWUMPLE_PLACED)

// From which screen to which.
enum class LoadTimeTrackType {
  NONE,
  LAUNCH_TITLE,
  TITLE_COLLECTION,
  COLLECTION_GAME,
  COLLECTION_MINIMAP,
  COLLECTION_FRIEND,
  GAME_GAME,
  GAME_COLLECTION,
  GAME_MINIMAP,
  MINIMAP_GAME,
  MINIMAP_COLLECTION,
  FRIEND_COLLECTION,
};

// Why lives came or went.
enum class LifeEffector {
  REGENERATED,
  BOOSTER,
  PURCHASED,
  USED,
  LEVELLOST,
  LEVELQUIT,
  SENT,
  RECEIVED,
  VIDEO,
  EMPTIED,
  START_UNLIMITED,
  START_UNLIMITED_BOOSTER,
  START_UNLIMITED_EVENT,
  PURCHASED_UNLIMITED,
};

enum class SocialActionType { ASK_FOR_LIVES, LOGIN_FB, RECEIVE_LIVES, SEND_FRIEND_INVITATION, SEND_LIVES };
enum class AdEventType { REQUESTED, STARTED, SKIPPED, REWARDED, FAILED };
enum class StoreEffectorEnum { OPEN, CLOSE, ATTEMPT, FAIL, EXTEND, SHORTEN, PURCHASE };
enum class TuvosQuestEffector { STARTED, SKIPPED, PROGRESS, COMPLETED, REWARDED };
enum class QuestEffector { STARTED = 0, PAYWIN = 2, WIN = 3, FAIL = 4, REWARDED = 5 };
enum class MinimapEffector { STARTED, SENT_BACK, FAILED, WON, REWARDED };
enum class StreakEffector { STARTED, LEVELWON, ENDED };
enum class WumpleRequestStateEnum { REQUESTED, BOUGHTHERE, COMPLETED, REWARDED };
enum class MissionRewardVisual { NA, CHEST };
enum class MissionRewardCadence { NA, RANDOM };

// How far a purchase has come.
enum class IapStep {
  Unknown = 0,
  IapRequested = 1,
  SendingToStore = 2,
  StoreSuccess = 3,
  TellGameToFulfill = 6,
  GameHasFulfilled = 7,
  FulfillmentReportedToStore = 8,
};

}  // namespace game
