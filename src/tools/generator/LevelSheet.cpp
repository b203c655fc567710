/*
 * Draws many levels into one image, as rows of small boards with their numbers above them.
 * DrawLevelSheet first works out how tall each line of boards must be, since the image needs its
 * full size before anything is drawn. DrawBoard then turns each bubble's row and column into
 * pixels and picks its discs. All drawing ends in Plot, which clips at the image's edges and
 * blends.
 */
#include "tools/generator/LevelSheet.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <string>

#include "BubbleShooterFramework/data/FlatLevelData.h"

namespace game::generator {
namespace {

using engine::Image;
using engine::Rgba;
using shooter::BubbleType;

constexpr int kBoardsInLine = 16;
constexpr int kCellWidth = 10;
constexpr int kRowHeight = 9;
constexpr int kMargin = 12;
constexpr int kCaptionHeight = 14;
constexpr int kBoardWidth = 11 * kCellWidth + kMargin;

const Rgba kPaper{24, 26, 38};
const Rgba kWhite{255, 255, 255};
const Rgba kGrey{135, 135, 140};

void Plot(Image& image, int x, int y, Rgba color, float cover = 1) {
  if (x < 0 || y < 0 || x >= image.width || y >= image.height) return;
  Rgba& pixel = image.At(x, y);
  // Moves each channel towards the colour by the share that is covered: 0 leaves the pixel, 1
  // replaces it.
  for (auto channel : {&Rgba::r, &Rgba::g, &Rgba::b})
    pixel.*channel = static_cast<std::uint8_t>(std::lerp(pixel.*channel, color.*channel, cover));
}

void DrawDisc(Image& image, int x, int y, float radius, Rgba color) {
  for (int down = -kCellWidth / 2; down <= kCellWidth / 2; ++down)
    for (int right = -kCellWidth / 2; right <= kCellWidth / 2; ++right)
      Plot(image, x + right, y + down, color,
           engine::Clamp01(radius + 0.5f - static_cast<float>(std::hypot(right, down))));
}

void DrawNumber(Image& image, int x, int y, int number) {
  // Five rows of three dots, an octal digit for each row.
  constexpr int kDigits[] = {075557, 026227, 071747, 071717, 055711, 074717, 074757, 071111, 075757, 075717};
  for (char digit : std::to_string(number)) {
    // Each dot becomes two by two pixels. Bit 14 is the top left dot: down 2 and right 4 read bit
    // 14 - 3 - 2 = 9.
    for (int down = 0; down < 10; ++down)
      for (int right = 0; right < 6; ++right)
        if (kDigits[digit - '0'] >> (14 - down / 2 * 3 - right / 2) & 1)
          Plot(image, x + right, y + down, kWhite);
    x += 8;
  }
}

int NumberOf(const BubbleTypeBubbleDataPair& bubble, std::string_view key) {
  const shooter::SaveValue* value = bubble.bubbleData.Find(key);
  return value ? static_cast<int>(value->AsInt()) : 0;
}

// Nothing for a mask that isn't exactly one of these six, so the caller picks the shade.
std::optional<Rgba> ColorOf(const BubbleTypeBubbleDataPair& bubble) {
  using enum shooter::BubbleColorMask;
  switch (static_cast<shooter::BubbleColorMask>(NumberOf(bubble, "colorMask"))) {
    case red:
      return Rgba{232, 66, 66};
    case yellow:
      return Rgba{250, 150, 50};
    case green:
      return Rgba{84, 196, 84};
    case blue:
      return Rgba{66, 134, 244};
    case purple:
      return Rgba{176, 96, 224};
    case teal:
      return Rgba{245, 222, 70};
    default:
      return std::nullopt;
  }
}

void DrawBoard(Image& image, int left, int top, const FlatLevelData& level) {
  constexpr float kRadius = kCellWidth / 2.0f - 0.2f;
  std::optional<std::pair<int, int>> before;
  for (const BubbleTypeBubbleDataPair& bubble : level.bubbles) {
    const int row = NumberOf(bubble, "row");
    // The centre of the bubble, with odd rows half a cell to the right: column 0 is at left + 5 in
    // row 0 and at left + 10 in row 1.
    const int x = left + (2 * NumberOf(bubble, "col") + row % 2 + 1) * kCellWidth / 2;
    const int y = top + row * kRowHeight + kCellWidth / 2;
    // Compares with the bubble just before it in the list, so those that share a cell must follow
    // one another there.
    const bool liesOnAnother = std::exchange(before, std::pair(x, y)) == std::pair(x, y);
    const BubbleType type = bubble.bubbleType;
    const bool isGoal =
        type == BubbleType::ItemBubble || type == BubbleType::NpcBubble || type == BubbleType::FreezeBall;
    const std::optional<Rgba> color = ColorOf(bubble);
    if (!liesOnAnother) DrawDisc(image, x, y, kRadius, color.value_or(isGoal ? kWhite : kGrey));
    // A spot needs something to show on. A special bubble without a colour that lies on nothing is
    // the plain disc alone.
    if (type != BubbleType::NormalColored && (liesOnAnother || color))
      DrawDisc(image, x, y, kRadius * (isGoal ? 0.7f : 0.45f), isGoal ? kWhite : kPaper);
  }
}

}  // namespace

Image DrawLevelSheet(std::span<const NumberedLevel> levels) {
  // Where each line starts, and last where the sheet ends. A line is as tall as its tallest board:
  // with ten rows that is 14 + 90 + 12 = 116, so the next starts at 128.
  std::vector<int> tops{kMargin};
  for (std::size_t i = 0; i < levels.size(); ++i) {
    const std::size_t line = i / kBoardsInLine;
    tops.resize(line + 2);
    const int height = kCaptionHeight + levels[i].level->rowCount * kRowHeight + kMargin;
    tops[line + 1] = std::max(tops[line + 1], tops[line] + height);
  }
  Image image(kMargin + kBoardsInLine * kBoardWidth, tops.back(), kPaper);
  for (std::size_t i = 0; i < levels.size(); ++i) {
    const int left = kMargin + static_cast<int>(i % kBoardsInLine) * kBoardWidth;
    const int top = tops[i / kBoardsInLine];
    DrawNumber(image, left, top, levels[i].number);
    DrawBoard(image, left, top + kCaptionHeight, *levels[i].level);
  }
  return image;
}

}  // namespace game::generator
