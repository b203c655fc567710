#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "engine/render/device/GatheredBatches.h"
#include "engine/render/device/PainterDevice.h"
#include "support/ProcessorTime.h"

namespace engine {
namespace {

constexpr int kSide = 200;
constexpr PixelRect kAll{0, 0, kSide, kSide};

std::unique_ptr<DeviceTexture> Plain(Rgba color) {
  return NewMemoryTexture(8, 8, [color](const PixelRows& rows) {
    for (int y = 0; y < rows.height; ++y) std::fill_n(rows.Row(y), rows.width, color);
  });
}

void AddQuad(DrawList& list, DeviceTexture* texture, const PixelRect& clip, Vec2 corner, Vec2 right,
             Vec2 up) {
  const DrawList::Part part = list.Add(texture, clip, 4, 6);
  const Vec2 corners[] = {corner, corner + right, corner + right + up, corner + up};
  for (int i = 0; i < 4; ++i) part.vertices[i] = {corners[i], Rgba(128, 128, 128, 128), {0.5f, 0.5f}};
  int next = 0;
  for (int i : {0, 1, 2, 0, 2, 3}) part.indices[next++] = static_cast<std::uint16_t>(part.first + i);
}

std::vector<std::uint32_t> Draw(const DrawList& list) {
  const auto device = NewMemoryDevice(kSide, kSide);
  device->Draw(list);
  std::vector<std::uint32_t> pixels(std::size_t{kSide} * kSide);
  device->Read(kAll, pixels.data());
  return pixels;
}

// Each row of a list has a panel, an icon on it and a text beside that.
TEST(GatheredBatches, DrawTheRowsOfAListTogether) {
  const auto panels = Plain({90, 0, 0}), icons = Plain({0, 90, 0}), letters = Plain({0, 0, 90});
  DrawList list;
  list.Clear({0, 0, 0});
  const PixelRect view{0, 20, kSide, kSide - 40};
  for (float y = 30; y < 150; y += 20) {
    AddQuad(list, panels.get(), view, {10, y}, {100, 0}, {0, 18});
    AddQuad(list, icons.get(), kAll, {12, y + 2}, {10, 0}, {0, 10});
    AddQuad(list, letters.get(), view, {30, y + 2}, {50, 0}, {0, 10});
  }
  const DrawList gathered = GatherBatches(list);
  EXPECT_EQ(list.Batches().size(), 18);
  EXPECT_EQ(gathered.Batches().size(), 3);
  EXPECT_EQ(Draw(gathered), Draw(list));
}

TEST(GatheredBatches, ShowTheSamePictureWhateverOverlaps) {
  std::mt19937 random(1);
  const auto upto = [&](int most) { return static_cast<float>(random() % most); };
  const std::unique_ptr<DeviceTexture> textures[] = {Plain({90, 0, 0, 128}), Plain({0, 90, 0, 128}), nullptr};
  std::size_t before = 0, after = 0;
  for (int round = 0; round < 100; ++round) {
    DrawList list;
    if (round % 2) list.Clear({10, 20, 30});
    for (int i = 0; i < 60; ++i) {
      const int x = int(upto(100)), y = int(upto(100));
      AddQuad(list, textures[random() % 3].get(), random() % 3 ? kAll : PixelRect{x, y, 60, 60},
              {upto(220) - 10, upto(220) - 10}, {5 + upto(30), upto(9)}, {-upto(9), 5 + upto(30)});
    }
    const DrawList gathered = GatherBatches(list);
    ASSERT_EQ(Draw(gathered), Draw(list)) << "round " << round;
    before += list.Batches().size();
    after += gathered.Batches().size();
  }
  EXPECT_LT(after, before * 3 / 4);
}

// Sparks of two kinds by turns.
TEST(GatheredBatches, TakeNotMuchLongerWhereThousandsAreMixedThanWhereTheyAreApart) {
  const auto suns = Plain({90, 90, 0}), stars = Plain({0, 90, 90});
  const auto secondsFor = [&](float between) {
    constexpr int kSide = 100;
    DrawList list;
    for (int i = 0; i < kSide * kSide; ++i)
      AddQuad(list, i % 2 ? suns.get() : stars.get(), {0, 0, 4000, 4000},
              {float(i * 37 % kSide) * 8 + float(i % 2) * between, float(i / kSide) * 8}, {6, 0}, {0, 6});
    double shortest = 1;
    for (int i = 0; i < 5; ++i) {
      const double begin = game::ProcessorSeconds();
      EXPECT_LT(GatherBatches(list).Batches().size(), list.Batches().size() / 20);
      shortest = std::min(shortest, game::ProcessorSeconds() - begin);
    }
    return shortest;
  };
  EXPECT_LT(secondsFor(0), 5 * secondsFor(1000));
}

}  // namespace
}  // namespace engine
