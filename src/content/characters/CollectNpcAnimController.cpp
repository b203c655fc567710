/*
 * Passes a character's state to its animator as named parameters, and its looks to a skeleton or,
 * where there is none, to plain renderers. The art is bound by the serialized fields, by the
 * search in OnStart, or later by SetModel and SetSkeletonAnimator, which also empty the renderer
 * cache. Calls that find nothing bound do nothing, so a caller needn't know which kind of art it
 * holds.
 */
#include "content/characters/CollectNpcAnimController.h"

#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Sorting.h"
#include "engine/objects/GameObject.h"
#include "engine/render/SpriteRenderer.h"
#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_COMPONENT(CollectNpcAnimController);

namespace {

// Zero counts as right and as not away: (0, 0) gives 1, (-1, 0) gives 4, (0, 1) gives 3 and (-1,
// 1) gives 2. The animator gets these numbers as they are, so they have to agree with its
// transitions.
int GetDirectionIntegerForAnimator(engine::Vec2 direction) {
  enum { kRight = 1, kAwayLeft = 2, kAwayRight = 3, kLeft = 4 };
  if (direction.y > 0) return direction.x >= 0 ? kAwayRight : kAwayLeft;
  return direction.x >= 0 ? kRight : kLeft;
}

}  // namespace

void CollectNpcAnimController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_skeleton", m_skeleton);
  f("m_animator", m_animator);
  f("m_clickTarget", clickTarget);
  f("m_artScalerRoot", m_artScalerRoot);
  f("m_artRoot", m_artRoot);
  f("normalView", normalView);
  f("toolboxView", toolboxView);
}

void CollectNpcAnimController::OnStart() {
  // Only gaps are filled, so art bound before the start is kept. The animator is looked for on the
  // skeleton's own object, not on this one.
  if (!m_skeleton) m_skeleton = Object().GetInChildren<engine::SkeletonRenderer>();
  if (m_skeleton && !m_animator) m_animator = m_skeleton->Object().Get<engine::Animator>();
}

void CollectNpcAnimController::SetModel(engine::GameObject& model) {
  model.transform.Reset();
  clickTarget = model.GetInChildren<engine::HitArea>(engine::Inactive::Include);
  m_animator = model.GetInChildren<engine::Animator>(engine::Inactive::Include);
  // Inactive objects count, because one of the two views may be switched off when the model
  // arrives. Of several renderers with the same name the last one is kept.
  for (engine::Renderer* renderer : model.GetAllInChildren<engine::Renderer>(engine::Inactive::Include)) {
    engine::GameObject& view = renderer->Object();
    if (view.Name() == "ToolboxSprite") toolboxView = &view;
    if (view.Name() == "Sprite") normalView = &view;
  }
  // RenderersFor searches only when its list is empty, so renderers of the former art that are
  // still alive would keep the new ones out.
  cachedRenderers_.clear();
}

void CollectNpcAnimController::SetSkeletonAnimator(
    engine::SkeletonRenderer& skeleton, std::shared_ptr<engine::AnimatorController> animatorController) {
  m_skeleton = &skeleton;
  m_animator = &skeleton.Object().GetOrAdd<engine::Animator>();
  m_animator->SetController(std::move(animatorController));
  cachedRenderers_.clear();
}

// --- moving ---

bool CollectNpcAnimController::GetBool(std::string_view parameter) const {
  return m_animator && m_animator->GetBool(parameter);
}

void CollectNpcAnimController::SetBool(std::string_view parameter, bool value) {
  if (m_animator) m_animator->SetBool(parameter, value);
}

void CollectNpcAnimController::SetDirection(engine::Vec2 direction) {
  // The direction is stored even without an animator, while the parameter is written only when the
  // value changes.
  if (std::exchange(direction_, direction) != direction && m_animator)
    m_animator->SetInt("Direction", GetDirectionIntegerForAnimator(direction));
}

void CollectNpcAnimController::DoAnimation(std::string_view animationName) {
  if (m_animator) m_animator->SetTrigger(animationName);
}

// --- looks ---

void CollectNpcAnimController::ShowNormalView() {
  if (normalView) normalView->SetActive(true);
  if (toolboxView) toolboxView->SetActive(false);
}

void CollectNpcAnimController::ShowToolboxView() {
  if (toolboxView) toolboxView->SetActive(true);
  // The normal view goes off only if there is a toolbox view to take its place; otherwise the art
  // would vanish.
  if (normalView) normalView->SetActive(!toolboxView);
}

void CollectNpcAnimController::SetAlpha(float alpha) {
  if (m_skeleton) m_skeleton->alpha = alpha;
}

void CollectNpcAnimController::SetColor(engine::Color color) {
  // One target gets the colour: the bound skeleton, else the first skeleton found below, else the
  // first sprite. A skeleton found here isn't bound, so the search is repeated on the next call.
  if (auto* skeleton = m_skeleton ? m_skeleton.Get() : Object().GetInChildren<engine::SkeletonRenderer>()) {
    skeleton->color = color;
  } else if (auto* picture = Object().GetInChildren<engine::SpriteRenderer>()) {
    picture->color = color;
  }
}

const std::vector<engine::Ref<engine::Renderer>>& CollectNpcAnimController::RenderersFor(
    std::string_view caller) {
  // Renderers destroyed since the last call are dropped first, so callers can use the entries
  // unchecked. If that empties the list it is filled again below, but a list with a survivor isn't
  // searched anew.
  std::erase_if(cachedRenderers_, [](const auto& renderer) { return !renderer; });
  if (m_skeleton) {
    cachedRenderers_.assign(1, m_skeleton.Get());
  } else if (cachedRenderers_.empty()) {
    for (auto* renderer : Object().GetAllInChildren<engine::Renderer>())
      cachedRenderers_.emplace_back(renderer);
  }
  if (cachedRenderers_.empty()) LogIt::Warn(std::string(caller) + " is not having any effect.");
  return cachedRenderers_;
}

void CollectNpcAnimController::SetSortingLayer(std::string_view sortingLayer) {
  for (const auto& renderer : RenderersFor("SetSortingLayer")) renderer->SetSortingLayer(sortingLayer);
  if (auto* group = Object().Get<engine::SortingGroup>()) group->SetSortingLayer(sortingLayer);
}

void CollectNpcAnimController::SetSortingOrder(int order) {
  for (const auto& renderer : RenderersFor("SetSortingOrder")) renderer->SetSortingOrder(order);
  if (auto* group = Object().Get<engine::SortingGroup>()) group->sortingOrder = order;
}

}  // namespace game
