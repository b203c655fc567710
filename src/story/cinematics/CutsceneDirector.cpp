/*
 * Decides whether the opening story is shown and leads out of it into the first level. BeginStory
 * loads the story's scene unless the record already has the mark. SwitchScenes ends it, called by
 * name through Methods or by a repeated press in OnUpdate; it writes the mark and the first
 * mission, saves, and starts the level.
 */
#include "story/cinematics/CutsceneDirector.h"

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/GameMusicAudioClips.h"
#include "BubbleShooterFramework/loading/LevelStart.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/device/Input.h"
#include "engine/objects/Methods.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/audio/AudioManager.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionController.h"

namespace game {

ENGINE_COMPONENT(CutsceneDirector);

namespace {

constexpr int kFirstLevelIndex = -1;
constexpr const char* kMark = "openingStory";  // On the record's list of tutorials.

}  // namespace

void CutsceneDirector::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("music", music);
  f("m_nextSceneBGM", m_nextSceneBGM);
  f("m_skipElement", m_skipElement);
}

void CutsceneDirector::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("SwitchScenes", &CutsceneDirector::SwitchScenes);
  m("PlayNextSceneBGM", &CutsceneDirector::PlayNextSceneBGM);
}

void CutsceneDirector::OnStart() {
  if (music) AudioManager::Instance().PlayBackgroundMusic(music);
}

void CutsceneDirector::OnUpdate() {
  // The group below is read from the constants, so a press before they are loaded is ignored and
  // not counted.
  if (!engine::Input::WasPressed() || !GameConstants::ConstantsLoaded()) return;
  // The loading screen still covers the story, and would refuse the level.
  if (shooter::LoadingScreen::IsLoading()) return;
  if (GameConstants::GetString(GameConstantsKeys::FtueAbtestGroup) != "B") return;
  // The first press that counts only shows the skip element, as taps is still 0; the second finds
  // 1 and leaves.
  if (taps++ > 0) SwitchScenes();
  SetShown(m_skipElement, true);
}

void CutsceneDirector::BeginStory() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // Without a record the story is shown too, as nothing says that it was seen.
  if (!record || !Contains(record->completedFtues, kMark)) return shooter::LoadingScreen::LoadLevel(kScene);
  shooter::BaseGameInitializer::Start({.levelIndex = kFirstLevelIndex});
}

void CutsceneDirector::SwitchScenes() {
  // A press and a call by name may both come; only the first one leaves.
  if (std::exchange(isLeaving_, true)) return;
  // A highest completed index of -1 or more means that the first level is already won. The player
  // then goes to the village, and nothing in the record is overwritten.
  if (VuvavedPlayerData* record = VuvavedSaveService::Record()) {
    // A slow cloud may have brought the player's game meanwhile.
    if (record->highestLevelCompletedIndex >= kFirstLevelIndex)
      return shooter::LoadingScreen::LoadLevel(CollectionController::kScene);
    AddOnce(record->completedFtues, kMark);
    record->currentMissionId = "FindZinnet";
    record->lastLevelCompleted = kFirstLevelIndex;
    // Saved before the level starts, so that closing the game during it doesn't bring the story
    // back.
    VuvavedSaveService::Instance()->Save(false);
  }
  shooter::BaseGameInitializer::Start({.levelIndex = kFirstLevelIndex});
}

void CutsceneDirector::PlayNextSceneBGM() {
  const auto music = GameMusicAudioClips::GetUsualMusic();
  // The scene's own clip serves only when there is no usual music.
  AudioManager::Instance().PlayBackgroundMusic(music ? music : m_nextSceneBGM);
}

}  // namespace game
