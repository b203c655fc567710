/*
 * Keeps named templates together with the tooltip made from each. FindOrMake creates one under the
 * target canvas at the first request and hands out the same one later, until CleanToolTips
 * destroys it and the next request makes another. The service itself comes from a template and
 * outlives scene changes.
 */
#include "ui/tooltips/ToolTipService.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/objects/World.h"
#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_COMPONENT(ToolTipService);

void ToolTipTarget::Fields(engine::Fields& f) {
  f("name", name);
  f("toolTip", toolTip);
}

void ToolTipService::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("targetCanvas", targetCanvas);
  f("toolTips", toolTips);
}

void ToolTipService::CreateInstance() {
  auto made = engine::Load<engine::Template>("ToolTipService");
  if (!made) return LogIt::Error("ToolTipService", "There is no template ToolTipService");
  SetInstance(engine::Instantiate(made).Get<ToolTipService>());
}

void ToolTipService::OnCreate() {
  engine::KeepAcrossScenes(Object());
}

ToolTipBase* ToolTipService::FindOrMake(const std::string& key) {
  if (key.empty()) {
    LogIt::Error(this, "Missing Tool Tip Key");
    return nullptr;
  }
  auto target = std::ranges::find(toolTips, key, &ToolTipTarget::name);
  if (target == toolTips.end()) return nullptr;
  // An entry without a template gives null, with no error in the log.
  if (!target->actual && target->toolTip) {
    engine::GameObject& made = engine::Instantiate(target->toolTip, &targetCanvas->Object());
    made.SetName(key + "(ToolTip)");
    made.transform.SetLocalScale(1);
    target->actual = made.Get<ToolTipBase>();
  }
  return target->actual.Get();
}

void ToolTipService::OpenAt(ToolTipBase* toolTip, engine::Vec2 where) {
  // The place has only x and y, so the depth is taken from the canvas.
  if (toolTip) toolTip->OpenAt({where, targetCanvas->GetTransform().Position().z});
}

void ToolTipService::Open(ToolTipBase* toolTip) {
  if (toolTip) toolTip->Open();
}

void ToolTipService::CleanToolTips(float oldest) {
  for (ToolTipTarget& target : toolTips) {
    // LastUse is the planned end, so one still fading is kept when oldest isn't negative. At time
    // 100 with oldest 30, an end at 70 goes and one at 71 stays.
    if (!target.actual || target.actual->LastUse() > engine::Time::Now() - oldest) continue;
    engine::Destroy(&target.actual->Object());
    target.actual = nullptr;
  }
}

}  // namespace game
