/*
 * Drives a level in the running game from outside, by starting its scene, waiting for popups and
 * turns, and tapping. Begin goes through Open, Load, the info popup's Play button and AwaitTurn,
 * so its caller can shoot at once, while Open leaves that popup unanswered. No state is kept here:
 * the saved record and the live shooter are looked up anew at every call. Each tap relies on the
 * wait before it, so the order of the two matters.
 */
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/app/Driver.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "level/play/LocationBackgroundSetter.h"
#include "level/play/VuvavedActualGame.h"
#include "level/play/WumpleGameInitializer.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "support/EventMaps.h"
#include "support/GameTest.h"
#include "tools/levels/LevelText.h"
#include "ui/popups/NewPopupService.h"

namespace game {

// Plays levels that a test draws, through their popups, as a player does.
class LevelFlowTest : public GameTest {
 protected:
  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }
  // Null while no shooter exists, which AwaitTurn tests for; Shots and WasteShots need a level
  // that is already in play.
  static VuvavedBubbleShooter* Shooter() { return engine::FindFirst<VuvavedBubbleShooter>(); }
  static int Lives() { return Record().hearts + Record().extraHearts; }
  static int Owned(BoosterType booster) { return Record().boosterInventory.GetQuantity(booster); }
  static int Shots() { return Shooter()->GetBubbleQueue()->BubbleCount(); }

  static std::string StartRecord() {
    return engine::Json::MakeObject(engine::FindFirst<VuvavedActualGame>()->StartRecord()).Write();
  }
  static std::string Place() { return engine::FindFirst<LocationBackgroundSetter>()->ShownId(); }

  // The next level is one of its map.
  void ChooseEvent(const MinimapEventData& event) {
    JoinEventMap(Play(), event);
    WumpleGameInitializer::SetLevelConfiguration(WumpleGameInitializer::isMiniMapLevel, true);
  }
  static std::shared_ptr<ILevelData> Read(std::string_view text) {
    std::vector<std::string> problems;
    auto level = std::make_shared<ILevelData>(*ReadLevelText(text, problems));
    level->targetWinRate = 60;
    return level;
  }
  void Open(std::string_view text, int levelNumber = 7) {
    StartToPlay();
    Load(text, levelNumber);
  }
  void Load(std::string_view text, int levelNumber) {
    // Both values count from zero: for level 7 the highest completed index is 5 and the one to
    // play is 6, so the level loaded is the first not yet completed.
    Record().highestLevelCompletedIndex = levelNumber - 2;
    Record().boosterInventory.Clear();
    WumpleGameInitializer::SetLevelConfiguration(WumpleGameInitializer::levelIndexKey, levelNumber - 1);
    WumpleGameInitializer::SetLevelConfiguration(WumpleGameInitializer::isGymLevel, true);
    WumpleGameInitializer::SetLevelConfiguration(WumpleGameInitializer::gymDataKey, Read(text));
    WumpleGameInitializer::PlayLevel("VuvavedGameplay", true);
    AwaitScene("VuvavedGameplay");
    Play().WaitUntil("the level", [] { return !shooter::LoadingScreen::IsLoading(); });
  }
  void Begin(std::string_view text) {
    Open(text);
    Answer("LevelInfoPopup", "Play");
    AwaitTurn();
  }
  void Await(const std::string& popup) {
    // Being shown is not enough: a popup that is still moving, or covered by the loading screen,
    // would be tapped too early.
    Play().WaitUntil(
        popup,
        [&] {
          const IPopupService& popups = *NewPopupService::Instance();
          return Play().IsShown(popup + "(Clone)") && !popups.IsTransitioning() &&
                 !shooter::LoadingScreen::IsLoading();
        },
        40);
    // An ad may come up during this pause, so it is closed afterwards and before the picture is
    // taken.
    Play().Wait(popup == "MissionTallyPopup" ? 4 : 0.6);
    CloseAd();
    Picture(popup);
  }
  void Answer(const std::string& popup, const std::string& button) {
    Await(popup);
    Play().Tap(button);
  }
  void AwaitTurn() {
    Play().WaitUntil(
        "the player's turn",
        [] { return Shooter() && Shooter()->InputEnabled() && !shooter::LoadingScreen::IsLoading(); }, 40);
    Play().Wait(1);
    CloseAd();
  }
  // The one between levels, which can be closed after some seconds.
  void CloseAd() {
    if (!Play().IsShown("AdInterstitial")) return;
    Play().Wait(5);
    Play().Back();
    Play().Wait(1);
  }
  void AwaitScene(const std::string& scene) {
    Play().WaitUntil(scene, [&] { return engine::World::Instance().ActiveSceneName() == scene; });
  }
  void Shoot() { Play().TapAt(engine::Camera::Main()->WorldToScreen({0, 5})); }
  void AllowVideos() {
    Record().lastLevelCompleted = 20;
    Record().timeOfInstall = Now() - engine::TimeSpan::FromDays(9);
  }
  void WasteShots() {
    AwaitTurn();
    // Stands in for firing every bubble: the queue is emptied first, so the loss finds no shots
    // left.
    Shooter()->GetBubbleQueue()->SetBubbleCount(0);
    Shooter()->Lose();
  }
};

}  // namespace game
