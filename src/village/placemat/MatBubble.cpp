#include "village/placemat/MatBubble.h"

#include <algorithm>
#include <iterator>
#include <limits>

#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Screen.h"
#include "engine/objects/Time.h"

namespace game {

ENGINE_COMPONENT(MatBubble);

namespace {

using engine::Rect;
using engine::Vec2;

constexpr float kStepAside = 10;
// Around it, in its widths. Where two just touched, rounding would make it tremble.
constexpr float kAir = 0.03f;
// How far it goes, in steps of a part of its width.
constexpr float kStep = 0.2f;
constexpr int kAcross = 11, kUp = 7, kDown = 4;

bool Overlap(const Rect& a, const Rect& b) {
  return a.x < b.Max().x && b.x < a.Max().x && a.y < b.Max().y && b.y < a.Max().y;
}

// Downwards it would hide its villager's face.
float Reluctance(Vec2 way) {
  return way.x * way.x + way.y * way.y * (way.y < 0 ? 3 : 1);
}

// Where it may go from its home, in widths of the bubble; what it likes best comes first.
std::vector<Vec2> Ways() {
  std::vector<Vec2> ways;
  for (int x = -kAcross; x <= kAcross; ++x)
    for (int y = -kDown; y <= kUp; ++y)
      ways.push_back(Vec2(static_cast<float>(x), static_cast<float>(y)) * kStep);
  std::ranges::stable_sort(ways, {}, Reluctance);
  return ways;
}

// Those of the places that a bubble could come to touch, and a step beyond.
std::vector<Rect> WithinReach(const Rect& home, float width, const std::vector<Rect>& places) {
  const float step = width * kStep, aside = step * (kAcross + 1), down = step * (kDown + 1);
  const Rect reach{home.x - aside, home.y - down, home.width + 2 * aside,
                   home.height + down + step * (kUp + 1)};
  std::vector<Rect> within;
  std::ranges::copy_if(places, std::back_inserter(within),
                       [&](const Rect& place) { return Overlap(reach, place); });
  return within;
}

}  // namespace

void MatBubble::OnCreate() {
  home_ = engine::RectTransform::Of(Object()).AnchoredPosition();
}

Rect MatBubble::MakeRoom(const std::vector<Rect>& taken) {
  engine::RectTransform& rect = engine::RectTransform::Of(Object());
  const Rect now = rect.OnScreen();
  const float width = std::max(now.width, 1.0f);
  const Vec2 moved = (rect.AnchoredPosition() - home_) * (width / rect.Width());
  const auto at = [&](Vec2 way) {
    return Rect{now.x - moved.x + way.x * width, now.y - moved.y + way.y * width, now.width, now.height};
  };
  const float right = engine::Screen::Size().x;
  const std::vector<Rect> near = WithinReach(at({}), width, taken);
  const auto isFree = [&](Vec2 way) {
    const Rect place = at(way);
    const bool isInSight = way == Vec2() || (place.x >= 0 && place.Max().x <= right);
    const float air = width * kAir;
    const Rect wide{place.x - air, place.y - air, place.width + 2 * air, place.height + 2 * air};
    return isInSight && std::ranges::none_of(near, [&](const Rect& other) { return Overlap(wide, other); });
  };

  Vec2 best;
  const float villager = at({}).Center().x;
  if (villager > 0 && villager < right) {
    static const std::vector<Vec2> kWays = Ways();
    float least = std::numeric_limits<float>::max();
    for (const Vec2 way : kWays) {
      if (Reluctance(way) >= least) break;
      // Of two that are as near, it stays with the one that it has.
      const float cost = Reluctance(way) + Reluctance(way - goal_) / 2;
      if (cost >= least || !isFree(way)) continue;
      least = cost;
      best = way;
    }
  }
  Approach(best);
  return at(best);
}

void MatBubble::Approach(Vec2 aside) {
  goal_ = aside;
  engine::RectTransform& rect = engine::RectTransform::Of(Object());
  const Vec2 place = rect.AnchoredPosition(), wanted = home_ + aside * rect.Width();
  const bool isThere = std::exchange(hasJustCome_, false) || engine::Distance(place, wanted) < 1;
  if (place == wanted) return;
  const float part = isThere ? 1 : std::min(engine::Time::Delta() * kStepAside, 1.0f);
  rect.SetAnchoredPosition(engine::Lerp(place, wanted, part));
}

}  // namespace game
