#include "village/costumes/WardrobeCostumeController.h"

#include "engine/animation/SkeletonRenderer.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/Methods.h"
#include "foundation/texts/Localization.h"
#include "playerdata/record/CostumesManager.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(WardrobeCostumeController);

void WardrobeCostumeController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("buyButton", buyButton);
  f("lockElement", lockElement);
  f("unlockedText", unlockedText);
  f("selectedCheck", selectedCheck);
  f("ownedNote", ownedNote);
  f("backGroundImage", backGroundImage);
  f("nameText", nameText);
  f("figure", figure);
  f("lockedColor", lockedColor);
  f("normalSprite", normalSprite);
  f("ownedSprite", ownedSprite);
  priceTag_.Fields(f);
}

void WardrobeCostumeController::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("SelectElement", &WardrobeCostumeController::SelectElement);
}

void WardrobeCostumeController::Init() {
  if (!buyButton) return;
  buyButton->SetActive(false);
  SetElement();
}

void WardrobeCostumeController::SetElement() {
  const CostumeData* costume = CostumesManager::GetCostumeData(_costumeId);
  if (!costume) return;
  const bool isEquipped = CostumesManager::IsCostumeEquipped(_costumeId);
  const bool isOwned = isEquipped || CostumesManager::IsCostumeOwned(_costumeId);
  const bool isLocked = !isOwned && CostumesManager::IsCostumeLocked(_costumeId);

  SetLabel(nameText, CostumesManager::GetCostumeName(_costumeId));
  if (figure) {
    ShowCostume(*figure, *costume);
    if (isLocked) figure->color = lockedColor;
  }
  if (const auto& sprite = isOwned ? ownedSprite : normalSprite; sprite && backGroundImage)
    backGroundImage->SetSprite(sprite);
  SetShown(selectedCheck, isEquipped);
  SetShown(ownedNote, isOwned && !isEquipped);
  SetShown(lockElement, isLocked);
  if (isLocked)
    SetLabel(unlockedText, engine::Format(Localization::GetText("unlocked_at"), costume->unlockLevel));
  SetShown(buyButton, !isOwned && !isLocked);
  priceTag_.Show(*costume);
}

}  // namespace game
