#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/GameObject.h"
#include "progression/missions/MissionService.h"

namespace game {

// The glass before a picture of what a mission gives. It is there for a captive's face, and not for a chest.
class CaptivesGlass : public engine::ImageView {
 public:
  static constexpr const char* kAuthoredName = "CaptivesGlass";

  void DrawOnCanvas(const engine::CanvasPaint& paint) override {
    const auto& behind = Object().Parent()->Get<engine::ImageView>()->GetSprite();
    if (behind && WumpleThumbnailIconDatabase::Instance().GetSprite(std::string(behind->Name())) == behind)
      ImageView::DrawOnCanvas(paint);
  }
};
ENGINE_COMPONENT(CaptivesGlass);

// Makes a picture of a mission's chest that of the villager who is held in its place.
class CaptiveInPicture : public engine::Component {
 protected:
  void OnEnable() override {
    const MissionService* missions = MissionService::Instance();
    if (auto icon = missions ? missions->GetMissionRewardIcon() : nullptr)
      Object().Get<engine::ImageView>()->SetSprite(std::move(icon));
  }
};
ENGINE_COMPONENT(CaptiveInPicture);

// Makes the villager in a level's big bubble the one whom the level frees.
class CaptiveInBubble : public engine::Component {
 protected:
  // Before the art begins to move.
  void OnEnable() override {
    using Initializer = shooter::BaseGameInitializer;
    if (!MissionService::Instance() || !WumpleDatabase::Instance()) return;
    const WumpleData* captive = WumpleDatabase::Instance()->TryGetWumpleData(
        MissionService::GetNpcRewardForMission(Initializer::LevelIndex()));
    const std::string skeleton = captive ? captive->modelData.spineAnimationData.textureAtlasName : "";
    const auto data = skeleton.empty() ? nullptr : engine::Load<engine::SkeletonData>(skeleton);
    auto& figure = *Object().Get<engine::SkeletonRenderer>();
    if (data && data != figure.Data()) figure.SetData(data);
  }
};
ENGINE_COMPONENT(CaptiveInBubble);

}  // namespace game
