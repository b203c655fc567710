#include "VeteranSession.h"

#include <algorithm>

#include "../../tests/support/Veteran.h"
#include "../FullLocation.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/app/Application.h"
#include "engine/graphs/StateGraph.h"
#include "engine/render/Camera.h"
#include "engine/resources/Asset.h"
#include "level/data/LevelFileWriter.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/messages/IAM.h"
#include "tools/levels/LevelText.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/ConfirmCancelPopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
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

bool IsVillageAtRest() {
  const engine::StateGraph* graph = engine::StateGraph::FindByName("FSM");
  return IsOpen("Collection") && ArePopupsAtRest() && graph && graph->CurrentState() == "Rest" &&
         IAM::InAppMessageStatus() == IAMState::IDLE &&
         !engine::FindFirst<LocationGoalHud>()->IsCelebrating();
}

}  // namespace

void MakeVeteran(VuvavedPlayerData& record) {
  MakeVeteranOf(record, kVeteransLevels);
  for (int level = 0; level < kVeteransLevels; ++level) record.AddLevelScore(level, 10'000 + level);
  FillLocation(record, kDefaultLocation);
}

VeteranSession::VeteranSession() : GameSession(Levels::Real), painter_(engine::Painter::OffScreen(540, 960)) {
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  MakeVeteran(record);
  record.interstitialGracePeriodEndDate = engine::DateTime::UtcNow() + engine::TimeSpan::FromDays(1);
  ReturnTo(record);
}

void VeteranSession::ReturnTo(const VuvavedPlayerData& record) {
  *VuvavedSaveService::Record() = record;
  LoadingScreen::LoadLevel("Collection");
  AwaitVillage();
}

Cost VeteranSession::Draw() {
  return Cost::Of([this] {
    painter_->BeginFrame();
    engine::Application::Draw(*painter_);
    painter_->EndFrame();
  });
}

Stretch VeteranSession::Frames(int count, const std::function<void()>& action) {
  Stretch stretch;
  while (stretch.frames < count)
    stretch.Add(Cost::Of([&] {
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
  engine::AddResources("LevelData", [file](std::string_view, std::string& bytes) {
    bytes.assign(file.begin(), file.end());
    return true;
  });
}

Stretch VeteranSession::EnterLevel() {
  Await("the village is left", [this] {
    if (IsVillageAtRest() && engine::Time::Real() >= nextAnswer_) {
      nextAnswer_ = engine::Time::Real() + 1;
      driver_->Tap("PlayButton");
    }
    AnswerPopup();
    return LoadingScreen::IsLoading();
  });
  return Await("the level is open", [] { return IsOpen("VuvavedGameplay"); });
}

void VeteranSession::BeginLevel() {
  isEntering_ = true;
  Await("the player may shoot", [this] {
    AnswerPopup();
    return ArePopupsAtRest() && Level() && Level()->InputEnabled();
  });
  isEntering_ = false;
  driver_->Wait(1);
}

Stretch VeteranSession::WinAndReturn() {
  Level()->isWinCheatActivated = true;
  driver_->TapAt(engine::Camera::Main()->WorldToScreen({0, 5}));
  Await("the level is left", [this] {
    AnswerPopup();
    return LoadingScreen::IsLoading();
  });
  return Await("the village is open", [] { return IsOpen("Collection"); });
}

void VeteranSession::AwaitVillage() {
  int framesAtRest = 0;
  Await("the village is at rest", [&] {
    AnswerPopup();
    framesAtRest = IsVillageAtRest() ? framesAtRest + 1 : 0;
    return framesAtRest > kFramesASecond;
  });
}

Stretch VeteranSession::Await(std::string_view what, const std::function<bool()>& isOver) {
  constexpr int kHurriedFrames = 30 * kFramesASecond;
  Stretch stretch;
  while (!isOver()) {
    stretch.Add(Cost::Of([this] { driver_->Frames(); }));
    if (stretch.frames < kHurriedFrames) continue;
    // It may be the servers, which answer in real time.
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    if (stretch.frames < 4 * kHurriedFrames) continue;
    const IPopup* popup = NewPopupService::Instance()->ActivePopup();
    driver_->WaitUntil(std::string(what) + (popup ? ", behind " + popup->GetGameObject().Name() : ""), isOver,
                       1);
  }
  longest_.KeepLongest(stretch.longest);
  return stretch;
}

void VeteranSession::AnswerPopup() {
  const IPopupService& popups = *NewPopupService::Instance();
  IPopup* popup = popups.ActivePopup();
  if (!popup || popups.IsTransitioning() || LoadingScreen::IsLoading() || engine::Time::Real() < nextAnswer_)
    return;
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
