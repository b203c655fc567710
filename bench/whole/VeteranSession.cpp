/*
 * Plays the game by itself for measurements: it loads a made-up record, then steps frames until a
 * condition holds and answers popups on the way. Each wait goes through Await, whose condition is
 * asked once before each frame and may itself tap, which is how AnswerPopup gets its turns. Once
 * ShowFrames is called, the driver's frames run through ShowFrame, which books their cost to the
 * current trip. A level is played in the order EnterLevel, BeginLevel, WinAndReturn, AwaitVillage.
 */
#include "VeteranSession.h"

#include <algorithm>

#include "../../tests/support/Veteran.h"
#include "../FullLocation.h"
#include "BubbleShooterFramework/data/LevelFileWriter.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "account/cloud/PlayerDeletion.h"
#include "engine/app/Application.h"
#include "engine/graphs/StateGraph.h"
#include "engine/render/Atlas.h"
#include "engine/render/Camera.h"
#include "engine/resources/Asset.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/gate/EssentialCDNFilesManager.h"
#include "services/messages/IAM.h"
#include "tools/levels/LevelText.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/ConfirmCancelPopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionHudManager.h"
#include "village/locations/LocationGoalHud.h"

namespace game {
namespace {

using shooter::LoadingScreen;

constexpr int kFramesASecond = 60;

VuvavedBubbleShooter* Level() {
  return engine::FindFirst<VuvavedBubbleShooter>();
}

bool IsOpen(std::string_view scene) {
  return engine::World::Instance().ActiveSceneName() == scene && !LoadingScreen::IsLoading();
}

// The scene is tested first, so that the HUD is looked up and used only once the village is open.
bool IsVillageAtRest() {
  const engine::StateGraph* graph = engine::StateGraph::FindByName("FSM");
  return IsOpen("Collection") && ArePopupsAtRest() && graph && graph->CurrentState() == "Rest" &&
         IAM::InAppMessageStatus() == IAMState::IDLE &&
         !engine::FindFirst<LocationGoalHud>()->IsCelebrating();
}

// The order matters: an open popup takes taps whatever lies behind it, and a level is asked before
// the village.
bool IsPlayersTurn() {
  if (LoadingScreen::IsLoading() || NewPopupService::Instance()->IsTransitioning()) return false;
  if (NewPopupService::Instance()->ActivePopup()) return true;
  if (const VuvavedBubbleShooter* level = Level()) return level->InputEnabled();
  const auto* village = engine::FindFirst<CollectionHudManager>();
  return village && village->IsScrollEnabled();
}

// The session that the draw step draws, or null for none.
VeteranSession* shown = nullptr;

}  // namespace

void MakeVeteran(VuvavedPlayerData& record) {
  MakeVeteranOf(record, kVeteransLevels);
  for (int level = 0; level < kVeteransLevels; ++level) record.AddLevelScore(level, 10'000 + level);
  FillLocation(record, kDefaultLocation);
}

VeteranSession::VeteranSession(const std::function<void(VuvavedPlayerData&)>& makeRecord, engine::Vec2 screen)
    : GameSession(Levels::Real, screen),
      painter_(engine::Painter::OffScreen(static_cast<int>(screen.x), static_cast<int>(screen.y))) {
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  makeRecord(record);
  record.interstitialGracePeriodEndDate = engine::DateTime::UtcNow() + engine::TimeSpan::FromDays(1);
  EssentialCDNFilesManager::RequestDownloadOutdatedFilesIfAny();
  Await("the downloads are there", EssentialCDNFilesManager::AreAllFilesDownloaded);
  ReturnTo(record);
}

// The draw step outlives the session, so it must lose its pointer before the painter goes. A
// session that has taken over since keeps its place.
VeteranSession::~VeteranSession() {
  if (shown == this) shown = nullptr;
  engine::SpriteLibrary::Instance().ReadAhead(false);
}

void VeteranSession::ReturnTo(const VuvavedPlayerData& record) {
  *VuvavedSaveService::Record() = record;
  LoadingScreen::LoadLevel("Collection");
  AwaitVillage();
}

void VeteranSession::StartOver(const VuvavedPlayerData& record) {
  // A sync still under way could bring the server's copy back after its deletion.
  AwaitSync();
  VuvavedSaveService& saves = *VuvavedSaveService::Instance();
  // The copy may lie under either id. A failed deletion leaves the flag false, so the wait goes on
  // instead of passing over it.
  for (const std::string& row : {saves.playFabId, saves.playerData.playerId}) {
    bool isDeleted = false;
    DeletePlayerDataFromAzure(row, [&](bool success) { isDeleted = success; });
    Await("the server's copy is gone", [&] { return isDeleted; });
  }
  ReturnTo(record);
}

void VeteranSession::AwaitSync() {
  Await("the sync is over", [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; });
}

Cost VeteranSession::Draw() {
  return Cost::Of([this] {
    painter_->BeginFrame();
    engine::Application::Draw(*painter_);
    painter_->EndFrame();
  });
}

void VeteranSession::ShowFrames(Pace pace) {
  // Being static, the step is added once for all sessions, and so it reaches the session through
  // the pointer and captures nothing.
  [[maybe_unused]] static const bool draws = engine::AddFrameStep(engine::FramePhase::Draw, 0, [] {
    if (!shown) return;
    // At the machine's pace frames 0, 30, 60 and so on are drawn. The others get an empty cost,
    // lest ShowFrame subtract an old picture.
    const bool isDue = shown->pace_ == Pace::Screen || engine::Time::Frame() % (kFramesASecond / 2) == 0;
    shown->picture_ = isDue ? shown->Draw() : Cost();
  });
  shown = this;
  pace_ = pace;
  driver_->frame = [this] { ShowFrame(); };
  if (pace != Pace::Screen) return;
  Draw();
  painter_->LeaveOutLatePictures();
  engine::SpriteLibrary::Instance().ReadAhead();
}

void VeteranSession::ShowFrame() {
  const Clock::time_point start = Clock::now();
  const Cost frame = Cost::Of(engine::Driver::StepWorld);
  using Kind = Trip::Frame;
  // Judged after the step. A frame in which the player could act is free even if pictures are
  // missing.
  const Kind kind = IsPlayersTurn() ? Kind::Free : IsPictureWhole() ? Kind::Fade : Kind::Reading;
  // The step includes the drawing, so the picture is taken off: 9 ms with a picture of 4 ms leave
  // 5 ms of logic.
  trip_.AddFrame(kind, {frame.clock - picture_.clock, frame.processor - picture_.processor}, picture_);
  if (pace_ == Pace::Screen)
    std::this_thread::sleep_until(start + std::chrono::duration<double>(engine::Driver::kFrame));
}

Stretch VeteranSession::Frames(int count, const std::function<void()>& action) {
  Stretch stretch;
  while (stretch.frames < count)
    stretch.Add(Cost::Of([&] {
      // Inside the measured part, so the action counts towards the first frame. With a count of
      // zero it doesn't run.
      if (action && stretch.frames == 0) action();
      driver_->Frames();
    }));
  return stretch;
}

void VeteranSession::PlayOnly(const std::string& levelText) {
  std::vector<std::string> problems;
  const auto level = ReadLevelText(levelText, problems);
  if (!level) throw std::runtime_error(problems.front());
  const engine::Bytes file = LevelFileOf(*level);
  // The name asked for is ignored, so every level gets these bytes, which the function holds as
  // its own copy.
  engine::AddResources("LevelData", [file](std::string_view, std::string& bytes) {
    bytes.assign(file.begin(), file.end());
    return true;
  });
}

Trip VeteranSession::EnterLevel() {
  Await("the village is left", [this] {
    // A tap may come to nothing, so it is repeated after a second at the earliest, and the trip
    // starts anew with each.
    if (IsVillageAtRest() && engine::Time::Real() >= nextAnswer_) {
      nextAnswer_ = engine::Time::Real() + 1;
      trip_ = {};
      driver_->Tap("PlayButton");
    }
    AnswerPopup();
    return LoadingScreen::IsLoading();
  });
  // From here to the end of BeginLevel the popup before a level is answered with Play; at other
  // times it is closed.
  isEntering_ = true;
  Await("the board stands", [this] {
    AnswerPopup();
    return Level() && IsPictureWhole();
  });
  return trip_;
}

void VeteranSession::BeginLevel() {
  Await("the player may shoot", [this] {
    AnswerPopup();
    return ArePopupsAtRest() && Level()->InputEnabled();
  });
  isEntering_ = false;
  driver_->Wait(1);
}

Trip VeteranSession::WinAndReturn() {
  Level()->isWinCheatActivated = true;
  driver_->TapAt(engine::Camera::Main()->WorldToScreen({0, 5}));
  Await("the level is left", [this] {
    // Must come before AnswerPopup, which moves nextAnswer_ on. Thus the trip begins at the last
    // popup answered.
    if (MayAnswer()) trip_ = {};
    AnswerPopup();
    return LoadingScreen::IsLoading();
  });
  Await("the village is open", [this] {
    AnswerPopup();
    return IsOpen("Collection") && IsPlayersTurn() && IsPictureWhole();
  });
  return trip_;
}

void VeteranSession::AwaitVillage() {
  int framesAtRest = 0;
  Await("the village is at rest", [&] {
    AnswerPopup();
    // A tap anywhere takes a mission's reward.
    if (driver_->IsShown("MissionHud/Complete")) driver_->TapAt({270, 480});
    // One restless frame starts the count again, so a popup that follows another within a second
    // is still caught.
    framesAtRest = IsVillageAtRest() ? framesAtRest + 1 : 0;
    return framesAtRest > kFramesASecond;
  });
}

void VeteranSession::Await(std::string_view what, const std::function<bool()>& isOver) {
  constexpr int kHurriedFrames = 30 * kFramesASecond;
  Stretch stretch;
  while (!isOver()) {
    stretch.Add(Cost::Of([this] { driver_->Frames(); }));
    // The servers answer in real time.
    if (stretch.frames < kHurriedFrames && !VuvavedSaveService::Instance()->isSyncingPlayerData) continue;
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    if (stretch.frames < 4 * kHurriedFrames) continue;
    const IPopup* popup = NewPopupService::Instance()->ActivePopup();
    driver_->WaitUntil(std::string(what) + (popup ? ", behind " + popup->GetGameObject().Name() : ""), isOver,
                       1);
  }
  longest_.KeepLongest(stretch.longest);
}

bool VeteranSession::MayAnswer() const {
  const IPopupService& popups = *NewPopupService::Instance();
  return popups.ActivePopup() && !popups.IsTransitioning() && !LoadingScreen::IsLoading() &&
         engine::Time::Real() >= nextAnswer_;
}

void VeteranSession::AnswerPopup() {
  if (!MayAnswer()) return;
  IPopup* popup = NewPopupService::Instance()->ActivePopup();
  // Shared with the tap on Play in EnterLevel, so that either leaves the game a second of real
  // time to react.
  nextAnswer_ = engine::Time::Real() + 1;
  const bool isBeforeALevel = popup->GetGameObject().Name().find("LevelInfoPopup") != std::string::npos;
  if (driver_->IsShown("HardHint"))
    driver_->Tap("HardHint");
  else if (isBeforeALevel && isEntering_)
    driver_->Tap("Play");
  else if (dynamic_cast<ClosePopup*>(popup) || dynamic_cast<ConfirmCancelPopup*>(popup) || Level())
    driver_->Back();
  else
    driver_->TapAt({270, 480});
}

}  // namespace game
