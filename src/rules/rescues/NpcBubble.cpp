/*
 * Ties the cells of a big bubble to their centre. The isCenter flag decides which cell gets art,
 * and Load picks that art by the mission's reward. Pop on one cell finds the centre, then pops it
 * and its neighbours of this type. In a fall each cell runs its own DropSequenceRoutine: the
 * others end after a frame, while the centre flies to the shared objectiveIcon.
 */
#include "rules/rescues/NpcBubble.h"

#include <cmath>

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LevelEditorScene.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "progression/missions/MissionService.h"
#include "rules/rescues/RescueArt.h"

namespace game {

using engine::Routine;

ENGINE_COMPONENT(NpcBubble);

namespace {

constexpr const char* kChest = "RainbowChest";

std::string MissionReward() {
  using Initializer = shooter::BaseGameInitializer;
  const MissionService* missions = MissionService::Instance();
  // In the editor, or without a MissionService, it is the chest, and LevelIndex is not read.
  if (!missions || IsInLevelEditor()) return kChest;
  return missions->GetNpcRewardForMission(Initializer::LevelIndex());
}

std::string ArtNameOf(const std::string& npcId) {
  // An empty id, the chest and an id that the database lacks all end in the chest's art, so every
  // input yields a name.
  const WumpleDatabase* database = npcId.empty() || npcId == kChest ? nullptr : WumpleDatabase::Instance();
  const WumpleData* character = database ? database->TryGetWumpleData(npcId) : nullptr;
  if (!character) return "RainbowChestBubbleArt";
  const NpcGender gender = character->modelData.gender;
  if (gender == NpcGender::FEMALE)
    return npcId == "Zinnet" ? "TrappedZinnetBubbleArt" : "TrappedOmbrelWumpleBubbleArt";
  // Counts only where the gender is neither FEMALE nor MALE: a MALE Skimlet still gets
  // TrappedWumpleBubbleArt, one of another gender the chest's art.
  const bool isCreature =
      npcId == "DragonflyWumple" || npcId == "Skimlet" || npcId == "TarropNpc" || npcId == "Kovrin";
  return gender != NpcGender::MALE && isCreature ? "RainbowChestBubbleArt" : "TrappedWumpleBubbleArt";
}

}  // namespace

bool NpcBubble::IsCenter(const shooter::IBubble* bubble) {
  const auto* cell = dynamic_cast<const NpcBubble*>(bubble);
  return cell && cell->isCenter;
}

void NpcBubble::OnSpawn() {
  MovingVuvavedBubble::OnSpawn();
  // Clears what an earlier use left. A spawn has to come before Load, for a later one would wipe
  // the loaded flag.
  isCenter = false;
}

void NpcBubble::Init(const std::string& npcId) {
  if (isCenter) SetArt(engine::Load<engine::Template>(ArtNameOf(npcId)), ArtPlacement());
}

void NpcBubble::HandleZOrderingOnBoard() {
  if (auto* art = BubbleArt() ? BubbleArt()->Get<RescueArt>() : nullptr) art->SetToBoardForeground();
}

void NpcBubble::KeyAndPropertyNameMapping(shooter::BubbleProperties& p) {
  BaseBubble::KeyAndPropertyNameMapping(p);
  p("npcCenter", isCenter);
}

shooter::SaveData NpcBubble::GetSaveData() const {
  shooter::SaveData saveData = BaseBubble::GetSaveData();
  // Written whatever the centre shows; Load goes by MissionReward, not by this entry.
  saveData.Add("npcId", std::string(kChest));
  return saveData;
}

void NpcBubble::Load(const shooter::SaveData& saveData) {
  BaseBubble::Load(saveData);
  if (!saveData.Find("npcCenter")) LogIt::Warn(this, "NpcBubble is saving wierd to level data.");
  if (isCenter) Init(MissionReward());
}

NpcBubble* NpcBubble::FindCenter() {
  if (isCenter) return this;
  for (shooter::VectorHex cell : Position().GetNeighbors())
    if (auto* other = dynamic_cast<NpcBubble*>(Board()->GetCell(cell, 0)); IsCenter(other)) return other;
  return nullptr;
}

void NpcBubble::Pop() {
  if (IsPopped() || IsDropped()) return;
  NpcBubble* center = Board() ? FindCenter() : nullptr;
  if (!center) {
    LogIt::Error(this, "Can't find the center!");
    return BaseBubble::Pop();
  }
  // Gathered before the first pop, so the search doesn't depend on what popping does to the board.
  std::vector<engine::Ref<NpcBubble>> group = {center};
  for (shooter::VectorHex cell : center->Position().GetNeighbors())
    if (auto* ring = dynamic_cast<NpcBubble*>(Board()->GetCell(cell, 0))) group.emplace_back(ring);
  // The base's Pop by name, because the override would search for the centre and gather the group
  // again for each cell.
  for (const auto& cell : group)
    if (cell) cell->BaseBubble::Pop();
}

Routine NpcBubble::DropSequenceRoutine() {
  if (!isCenter) {
    co_await engine::NextFrame();
    DispatchEnd();
    co_return;
  }
  if (auto* art = BubbleArt() ? BubbleArt()->Get<RescueArt>() : nullptr) art->SetToUIForeground();
  Object().SetLayer(shooter::kFallingLayer);
  engine::GameObject* icon = objectiveIcon.Get();
  if (!icon) {
    LogIt::Error(this, "could not find a target");
    co_await BaseBubble::DropSequenceRoutine();
    co_return;
  }
  co_await FlyTo(icon);
  co_await engine::NextFrame();
  DispatchReachedTargetEvent();
  co_await PopAnimationSequence();
  DispatchEnd();
}

// It begins to fall, and the icon pulls ever harder.
Routine NpcBubble::FlyTo(engine::Ref<engine::GameObject> icon) {
  constexpr float kSeconds = 1.25f, kGravity = -9.81f;
  const engine::Vec2 scale = GetTransform().LocalScale();
  float speed = 0;
  for (float t = 0; icon && t < 1; t += engine::Time::Delta() / kSeconds) {
    speed += kGravity * engine::Time::Delta();
    const engine::Vec3 at = GetTransform().Position(), target = icon->transform.Position();
    const float fallen = at.y + 2 * speed * engine::Time::Delta();
    // The share of the remaining way covered in one frame: about 0.001 at t = 0, 0.031 at 0.5 and
    // 0.5 at 0.9.
    const float pull = std::exp2(10 * (t - 1));
    GetTransform().SetPosition({std::lerp(at.x, target.x, pull), std::lerp(fallen, target.y, pull), at.z});
    // Goes by the scale from before the flight, or the factors would multiply from frame to frame.
    // Halfway the factor is 0.85.
    GetTransform().SetLocalScale(scale * std::lerp(1.4f, 0.3f, t));
    co_await engine::NextFrame();
  }
  // The pull stays below 1 in the loop, so the last bit is a jump. Here z becomes the icon's too.
  if (icon) GetTransform().SetPosition(icon->transform.Position());
}

}  // namespace game
