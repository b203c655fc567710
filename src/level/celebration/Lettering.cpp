/*
 * Builds the text of a TextMesh out of letter sprites. OnLateUpdate compares the text with what
 * was last written and, on a change, has Write split it into lines, fit each to the width and
 * place its letters on a curve; then it scales the letters by how far shown has come. If one
 * sprite is lacking there are no lines at all, and the TextMesh is switched on instead.
 */
#include "level/celebration/Lettering.h"

#include <algorithm>

#include "engine/animation/Easing.h"
#include "engine/objects/World.h"
#include "engine/render/Sprite.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TextMesh.h"
#include "engine/render/text/RichText.h"

namespace game {

ENGINE_COMPONENT(Lettering);

namespace {

// By which the rims of neighbours overlap.
constexpr float kOverlap = 0.11f;
constexpr float kBlank = 0.3f;
constexpr float kLineHeight = 1.62f;

bool IsBlank(char32_t code) {
  constexpr char32_t kNoBreakSpace = 0xA0, kNarrowNoBreakSpace = 0x202F;
  return code == ' ' || code == kNoBreakSpace || code == kNarrowNoBreakSpace;
}

// A null one is a blank.
float AdvanceOf(const std::shared_ptr<engine::Sprite>& letter) {
  return letter ? letter->Bounds().width - kOverlap : kBlank;
}

float LengthOf(const std::vector<std::shared_ptr<engine::Sprite>>& line) {
  // Each letter advances by its width less the overlap, so one overlap is added back: two letters
  // of width 1 take 0.11 + 0.89 + 0.89 = 1.89. It also keeps an empty line from length 0, by which
  // SizeOf would divide.
  float length = kOverlap;
  for (const auto& letter : line) length += AdvanceOf(letter);
  return length;
}

}  // namespace

void Lettering::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("text", text);
  f("width", width);
  f("largest", largest);
  f("shown", shown);
}

void Lettering::OnLateUpdate() {
  if (written_ != text->text) Write();
  constexpr float kAtOnce = 4;
  // With 10 letters and shown at 0.5 this is 0.5 * (9 + 4) = 6.5: letter 3 gets a share of 3.5 /
  // 4, letter 7 none. At 1 the last letter is just full.
  const float reached = shown * (static_cast<float>(letters_.size()) - 1 + kAtOnce);
  for (std::size_t i = 0; i < letters_.size(); ++i) {
    const float share = std::clamp((reached - static_cast<float>(i)) / kAtOnce, 0.f, 1.f);
    letters_[i].object->transform.SetLocalScale(letters_[i].size *
                                                engine::Eased(engine::Ease::OutBack, share));
  }
}

void Lettering::Write() {
  // Set first, because ReadLines reads it.
  written_ = text->text;
  for (const Letter& old : std::exchange(letters_, {})) engine::Destroy(old.object.Get());
  const std::vector<Line> lines = ReadLines();
  text->SetEnabled(lines.empty());
  float height = 0;
  for (const Line& line : lines) height += kLineHeight * SizeOf(line);
  float top = height / 2;
  for (const Line& line : lines) {
    constexpr float kFoot = 0.82f, kArch = 0.3f, kBowl = -0.14f;
    const float size = SizeOf(line);
    Place(line, size, top - kFoot * kLineHeight * size, &line == &lines.front() ? kArch : kBowl);
    top -= kLineHeight * size;
  }
}

std::vector<Lettering::Line> Lettering::ReadLines() const {
  std::vector<Line> lines(1);
  const auto read = engine::ParseText(written_, false).letters;
  for (std::size_t i = 0; i < read.size(); ++i) {
    const char32_t code = read[i].code;
    if (IsBlank(code)) {
      // A mark that French sets apart stays beside its word.
      const bool isBeforeMark = code != ' ' || i + 2 >= read.size();
      // In "Bravo !" the blank is at index 5 of 7, and 5 + 2 reaches the end, so it stays in the
      // line; in "Well done" it starts a new one.
      isBeforeMark ? lines.back().push_back(nullptr) : void(lines.emplace_back());
      continue;
    }
    char name[8];
    std::snprintf(name, sizeof name, "%03u", static_cast<unsigned>(code));
    auto sprite = engine::Load<engine::Sprite>(std::string("Celebration/Letters/") + name);
    if (!sprite) return {};
    lines.back().push_back(std::move(sprite));
  }
  return lines;
}

float Lettering::SizeOf(const Line& line) const {
  return std::min(largest, width / LengthOf(line));
}

void Lettering::Place(const Line& line, float size, float foot, float bend) {
  constexpr float kTurn = 20;
  const float half = LengthOf(line) / 2;
  float x = kOverlap / 2 - half;
  for (const auto& sprite : line) {
    // The letter's middle, from -1 at the left end of the line to 1 at the right. Its square
    // lowers both ends for a positive bend and raises them for a negative one.
    const float advance = AdvanceOf(sprite), side = (x + advance / 2) / half;
    x += advance;
    if (!sprite) continue;
    auto& letter = engine::NewObject<engine::SpriteRenderer>("Letter", &Object());
    letter.sprite = sprite;
    letter.SetSortingLayer(text->GetSortingLayer());
    letter.SetSortingOrder(text->SortingOrder());
    letter.GetTransform().SetLocalPosition({side * half * size, foot - bend * side * side});
    letter.GetTransform().SetLocalRotation(-side * bend * kTurn);
    letters_.push_back({&letter.Object(), size});
  }
}

}  // namespace game
