/*
 * Shows a sprite on one image and keeps that image's object active only while there is a sprite.
 * The setters find the image through Image(), so they work before OnStart and do nothing without
 * an image.
 */
#include "content/characters/CollectNpcGraphicController.h"

#include "engine/canvas/ImageView.h"
#include "engine/objects/GameObject.h"

namespace game {

ENGINE_COMPONENT(CollectNpcGraphicController);

void CollectNpcGraphicController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_graphicImage", m_graphicImage);
  f("m_hasSprite", m_hasSprite);
}

// Inactive objects are searched too, as the image's object is switched off while it has no sprite.
engine::ImageView* CollectNpcGraphicController::Image() {
  if (!m_graphicImage) m_graphicImage = Object().GetInChildren<engine::ImageView>(engine::Inactive::Include);
  return m_graphicImage.Get();
}

void CollectNpcGraphicController::OnStart() {
  if (auto* image = Image()) image->Object().SetActive(m_hasSprite);
}

void CollectNpcGraphicController::SetSprite(std::shared_ptr<engine::Sprite> npcSprite) {
  // Stored before the image is looked for, so that OnStart applies the same state.
  m_hasSprite = npcSprite != nullptr;
  auto* image = Image();
  if (!image) return;
  image->Object().SetActive(m_hasSprite);
  if (npcSprite) image->SetSprite(std::move(npcSprite));
}

void CollectNpcGraphicController::SetColor(engine::Color color) {
  if (auto* image = Image()) image->SetColor(color);
}

void CollectNpcGraphicController::SetMaterial(std::shared_ptr<engine::Material> material) {
  if (auto* image = Image()) image->SetMaterial(std::move(material));
}

}  // namespace game
