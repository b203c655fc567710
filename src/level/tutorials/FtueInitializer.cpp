/*
 * Fills a popup template from one tutorial step and clears it again. Initialize matches each
 * target named by the step with an entry in the lists of texts, anchors and images, then sets a
 * text id, instantiates a marker or swaps a sprite. Reset undoes this when the component is
 * created and when it is disabled, so a reused popup starts without the previous step's content.
 */
#include "level/tutorials/FtueInitializer.h"

#include "engine/canvas/ImageView.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "level/tutorials/Ftue.h"
#include "ui/texts/UITextLocalizer.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(FtueInitializer);

namespace {

constexpr const char* kReporter = "FtueInitializer";

// Returns the first entry with that name. A null result has already been logged, so callers just
// skip the entry.
template <class Element>
const Element* FindTarget(const std::vector<Element>& elements, const std::string& target) {
  for (const Element& element : elements)
    if (element.name == target) return &element;
  LogIt::Error(kReporter, "Cannot find target: " + target);
  return nullptr;
}

template <class T>
std::shared_ptr<T> LoadOrComplain(const std::string& path) {
  auto asset = engine::Load<T>(path);
  if (!asset) LogIt::Error(kReporter, "Cannot load \"" + path + "\" from resources.");
  return asset;
}

void Place(const std::string& path, engine::GameObject& anchor) {
  const auto marker = LoadOrComplain<engine::Template>(path);
  if (!marker) return;
  engine::Transform& placed = engine::Instantiate(marker, &anchor).transform;
  // The marker sits exactly on its anchor at scale 1, whatever position and scale its template was
  // saved with.
  placed.SetLocalPosition({});
  placed.SetLocalScale(1);
}

}  // namespace

void FtueInitializer::FITextElement::Fields(engine::Fields& f) {
  f("name", name);
  f("localizer", localizer);
}

void FtueInitializer::FIPlacement::Fields(engine::Fields& f) {
  f("name", name);
  f("transform", transform);
}

void FtueInitializer::FIImage::Fields(engine::Fields& f) {
  f("name", name);
  f("image", image);
  f("defaultImage", defaultImage);
}

void FtueInitializer::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_textList", m_textList);
  f("m_placementList", m_placementList);
  f("m_imageList", m_imageList);
  f("m_scrim", m_scrim);
  f("m_panel", m_panel);
}

void FtueInitializer::Initialize(const Ftue* data) {
  // Without a step the popup stays as it is, and IsFilled doesn't change.
  if (!data) return;
  isFilled_ = true;
  SetShown(m_panel, !data->textKeys.empty());
  // A matched entry must have its localizer set, as it is used here without a check. The same goes
  // for an anchor's transform and an entry's image.
  for (const auto& [target, id] : data->textKeys)
    if (const auto* text = FindTarget(m_textList, target)) text->localizer->SetId(id);
  for (const auto& [target, path] : data->placements)
    if (const auto* anchor = FindTarget(m_placementList, target)) Place(path, *anchor->transform);
  for (const auto& [target, path] : data->images) {
    const FIImage* element = FindTarget(m_imageList, target);
    if (auto sprite = element ? LoadOrComplain<engine::Sprite>(path) : nullptr)
      element->image->SetSprite(std::move(sprite));
  }
  if (data->showScrim) SetShown(m_scrim, true);
}

void FtueInitializer::Reset() {
  isFilled_ = false;
  for (const FITextElement& text : m_textList)
    if (text.localizer) text.localizer->SetId("MISSING");
  for (const FIPlacement& anchor : m_placementList) {
    if (!anchor.transform) continue;
    // Every child goes, not just those that Place has added, so an anchor must not hold permanent
    // parts of the template.
    for (engine::GameObject* marker : anchor.transform->Children()) engine::Destroy(marker);
  }
  for (const FIImage& element : m_imageList)
    if (element.image) element.image->SetSprite(element.defaultImage);
  // Initialize only ever switches the scrim on, so it has to be switched off here. The panel needs
  // no such step, as Initialize sets it either way.
  SetShown(m_scrim, false);
}

}  // namespace game
