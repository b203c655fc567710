/*
 * Gives the character controllers something to act on. The two skeleton classes offer their
 * serialized skeleton through View(), which is null while none is set, and use it to change skins.
 * The stub has no animations: its requests to play one end in Decline, which logs a warning and
 * reports the end at once.
 */
#include "content/characters/NpcAnimationControllers.h"

#include "engine/animation/SkeletonRenderer.h"
#include "engine/base/Log.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/GameObject.h"

namespace game {

ENGINE_COMPONENT(NpcSkeletonAnimationController);
ENGINE_COMPONENT(NpcSkeletonGraphicController);
ENGINE_COMPONENT(StubImageNpcAnimationController);

void NpcSkeletonAnimationController::Fields(engine::Fields& f) {
  BaseNpcSpineAnimationController::Fields(f);
  f("m_skeletonAnimation", m_skeletonAnimation);
}

engine::SkeletonView* NpcSkeletonAnimationController::View() const {
  return m_skeletonAnimation.Get();
}

void NpcSkeletonAnimationController::SetSkin(const std::string& skinName) {
  // A false result from the first call is what brings in the default skin.
  if (View() && !View()->SetSkin(skinName)) View()->SetSkin(engine::kDefaultSkin);
}

void NpcSkeletonGraphicController::Fields(engine::Fields& f) {
  BaseNpcSpineAnimationController::Fields(f);
  f("m_skeletonGraphic", m_skeletonGraphic);
}

engine::SkeletonView* NpcSkeletonGraphicController::View() const {
  return m_skeletonGraphic.Get();
}

void NpcSkeletonGraphicController::SetSkin(const std::string& skinName) {
  // The result is ignored here, so there is no second try with the default skin.
  if (View()) View()->SetSkin(skinName);
}

void StubImageNpcAnimationController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_stubImage", m_stubImage);
}

void StubImageNpcAnimationController::SetSkin(const std::string&) {
  engine::Log::Error("StubImageNpcANimationController.SetSkin does nothing.");
}

// The call-back runs before this returns, so whoever calls Lose or PlaySuperWumpleAnim must be
// ready for it during the call.
void StubImageNpcAnimationController::Decline(const Callback& finishedCallback) const {
  engine::Log::Warning("Need actual animations for " + Object().Name());
  if (finishedCallback) finishedCallback();
}

}  // namespace game
