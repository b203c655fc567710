/*
 * Lays out, measures and draws a text in its rectangle. The setters only store text and style;
 * Layout joins them with the rectangle when drawing, a link lookup or the best-fit size asks for
 * it. Preferred sizes come from a second layout, so that measuring leaves the drawn one's
 * rectangle alone.
 */
#include "engine/canvas/Text.h"

#include "engine/canvas/Canvas.h"
#include "engine/resources/Asset.h"

namespace engine {
namespace {

constexpr const char* kUsualFont = "Quicksand-Bold";
constexpr float kEndless = 1e6f;

TextAnchor AnchorOf(const Anchors& align) {
  // Rounds a part to 0, 1 or 2; rows count from the top. A min of (0.5, 1) gives 1 + 3 * 0 = 1,
  // and (1, 0) gives 2 + 3 * 2 = 8.
  auto third = [](float part) { return static_cast<int>(std::lround(Clamp01(part) * 2)); };
  return static_cast<TextAnchor>(third(align.min.x) + 3 * third(1 - align.min.y));
}

}  // namespace

ENGINE_COMPONENT(Text);

void Text::Fields(engine::Fields& f) {
  Graphic::Fields(f);
  f("text", text_);
  f("font", style_.font);
  f("size", style_.size);
  f("bestFit", style_.bestFit);
  f("minSize", style_.minSize);
  f("align", align_);
  f("lineSpacing", style_.lineSpacing);
  f("wrap", style_.wraps);
  f("rich", style_.isRich);
  f("lowerColor", style_.lowerColor);
  f("outline", style_.outline);
  f("outlineColor", style_.outlineColor);
  f("shadow", style_.shadow);
  f("shadowColor", style_.shadowColor);
}

void Text::Changed() {
  // Without measure_ no preferred size was ever asked for, so no layout can depend on it.
  if (measure_) MarkLayoutChanged();
}

void Text::SetText(std::string_view text) {
  if (text == text_) return;
  text_ = text;
  Changed();
}

float Text::BestFitSize() {
  const Canvas* canvas = GetRect().GetCanvas();
  return Layout().FontSize() * (canvas ? canvas->ScaleFactor() : 1);
}

void Text::SetFontSize(float size) {
  if (size == style_.size) return;
  style_.size = size;
  Changed();
}

void Text::SetBestFit(bool on) {
  if (on == style_.bestFit) return;
  style_.bestFit = on;
  Changed();
}

TextLayout& Text::Layout() {
  if (!style_.font) style_.font = Load<Font>(kUsualFont);
  // Fading and tinting leave the layout as it is.
  style_.color = GetColor().WithAlpha(1);
  style_.anchor = AnchorOf(align_);
  style_.maxSize = MaxSize();
  layout_.Set(text_, style_, GetRect().LocalRect());
  return layout_;
}

TextLayout& Text::Measure(float width) {
  // Fills in the font, anchor and colour of style_, which the copy below needs.
  Layout();
  if (!measure_) measure_ = std::make_unique<TextLayout>();
  TextStyle style = style_;
  // Best fit picks a size to suit a rectangle; here the space that the set size needs is wanted.
  style.bestFit = false;
  measure_->Set(text_, style, {0, 0, width, kEndless});
  return *measure_;
}

float Text::PreferredWidth() {
  return std::ceil(Measure(kEndless).Size().x);
}
float Text::PreferredHeight(float width) {
  return std::ceil(Measure(width).Size().y);
}

std::string_view Text::LinkAt(Vec2 pixels) {
  Canvas* canvas = GetRect().GetCanvas();
  if (!canvas) return {};
  return Layout().LinkAt(GetTransform().ToLocal(canvas->ScreenToWorld(pixels)));
}

void Text::DrawOnCanvas(const CanvasPaint& paint) {
  float alpha = GetColor().a * paint.alpha;
  // Layout sets the colour's alpha to 1, so the real one is multiplied in here.
  if (alpha > 0 && !text_.empty()) Layout().Draw(paint.painter, paint.map, Tint() * Color{1, 1, 1, alpha});
}

}  // namespace engine
