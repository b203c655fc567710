/*
 * Generates palette tools for the bubble types that no existing tool paints and whose prefab has a
 * picture. Fill collects the types already covered, walks the enum table for the rest and
 * instantiates the template under its own object. Show then stores the type and picture path in
 * the new tool and sets its icon and label.
 */
#include "tools/editor/paint/PlainTools.h"

#include <set>

#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"

namespace game {

using shooter::BubbleType;

ENGINE_COMPONENT(PlainPaintable);
ENGINE_COMPONENT(PlainTools);

void PlainPaintable::Show(BubbleType type, const engine::Sprite& picture) {
  bubbleType = type;
  picture_ = picture.Path();
  const std::string kind = engine::EnumName(type);
  // StoneBubble would give Stone. A name without Bubble stays whole, because find returns npos and
  // substr then takes everything.
  const std::string name = kind.substr(0, kind.find("Bubble"));
  Object().SetName(name + "Tool");
  Object().Find("Icon")->Get<engine::ImageView>()->SetSprite(engine::Load<engine::Sprite>(picture_));
  Object().Find("Label")->Get<engine::Text>()->SetText(name);
}

void PlainTools::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("tool", tool);
}

void PlainTools::Fill(const shooter::IBubbleDatabase& bubbles) {
  std::set<BubbleType> painted{BubbleType::Unsupported};
  // Inactive tools count too, so a hidden one still keeps its type from getting a second tool.
  for (const auto* each : engine::FindAll<BubblePaintable>(engine::Inactive::Include))
    painted.insert(each->bubbleType);
  for (const auto& [name, number] : EnumTableOf(BubbleType{}).Entries()) {
    const auto type = static_cast<BubbleType>(number);
    const auto prefab = painted.contains(type) ? nullptr : bubbles.GetBubblePrefab(type);
    const auto* bubble = prefab ? prefab->Root().Get<shooter::BaseBubble>() : nullptr;
    if (bubble && bubble->Picture())
      engine::Instantiate(tool, &Object()).Get<PlainPaintable>()->Show(type, *bubble->Picture());
  }
}

}  // namespace game
