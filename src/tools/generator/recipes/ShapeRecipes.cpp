// Panels that please by their shape: patterns that fill the board, figures around a centre, and emblems.

#include <algorithm>
#include <array>
#include <cstdlib>

#include "tools/generator/Sketch.h"
#include "tools/generator/recipes/Patches.h"
#include "tools/generator/recipes/Strokes.h"

namespace game::generator {
namespace {

using engine::Random;

// Both also hold below zero, where patterns go on unbroken.
int Mod(int value, int period) {
  // The remainder of a negative number is negative in C++, so the period is added: Mod(-1, 3) is
  // 2.
  return (value % period + period) % period;
}
int Div(int value, int size) {
  // Rounds down where plain division rounds towards zero: Div(-1, 3) is -1, not 0. Otherwise the
  // piece around the middle would be nearly twice as wide.
  return (value - Mod(value, size)) / size;
}
// Up from 0 to `peak` and down again, over and over.
int Bounce(int value, int peak) {
  // With a peak of 4, the values 0 to 8 give 0, 1, 2, 3, 4, 3, 2, 1, 0. The result is odd exactly
  // when the value is, which Zigzags depends on.
  return peak - std::abs(Mod(value, 2 * peak) - peak);
}

// In half bubbles from the middle: -10 to 10, and 0 to 10.
int Across(Place p) {
  // The inverse of At. Across and row are both even or both odd for every cell, so even rows have
  // a cell in the middle and odd rows have two beside it.
  return 2 * p.Q() + p.R() - 10;
}
int Out(Place p) {
  return std::abs(Across(p));
}
// `across` and `row` are both even or both odd.
Place At(int across, int row) {
  // With mixed parity the division would drop a half and pick the cell beside: across 2 in row 1
  // ends up at across 1.
  return Place::FromAxialCoordinates((across + 10 - row) / 2, row);
}

int EvenBetween(Random& random, int least, int most) {
  // Expects even limits: 6 and 10 give 6, 8 or 10. Patterns that measure in half bubbles need even
  // sizes to hit real cells.
  return 2 * Between(random, least / 2, most / 2);
}
Role RoleIf(bool condition, Role role) {
  return condition ? role : Role::plain;
}

// Bands that take turns, each in two tones.
int Checker(int band, int piece) {
  // Gives 0 or 1 in even bands and 2 or 3 in odd ones, so bands on top of each other never share a
  // zone. Zone 4 stays free for ribbons and jewels.
  return 2 * Mod(band, 2) + Mod(piece, 2);
}

Sketch EitherWay(Sketch sketch, Random& random) {
  // For drawings that lean to one side; the flip makes both directions possible.
  if (Toss(random)) Flip(sketch);
  return sketch;
}

// Gives a full panel a lower edge: straight, pointed, arched or scalloped.
void Hem(Sketch& sketch, Random& random) {
  // Each entry of `cut` is the number of rows taken off the bottom at that distance from the
  // middle. The pointed edge, for example, loses (10 - 2) / 3 = 2 rows at the sides and none in
  // the middle. A value of zero or below cuts nothing. The panel has to be painted before, as this
  // only erases.
  const int style = Between(random, 0, 3);
  Fill(sketch, kEraser, [&](Place p) {
    const std::array cut{0, (Out(p) - 2) / 3, (7 - Out(p)) / 3, Bounce(Out(p) + 5, 5) / 2};
    return p.Row() >= sketch.Rows() - cut[static_cast<std::size_t>(style)];
  });
}

// Patterns

Sketch Bands(Random& random) {
  Sketch sketch(EvenBetween(random, 6, 10));
  const int width = EvenBetween(random, 6, 8);
  const int stagger = Toss(random) ? width / 2 : 0;
  const int ribbon = Between(random, 0, 2);
  Paint(sketch, [&](Place p) -> Ink {
    // The band number goes up by one below each ribbon. With the ribbon in row 1, row 0 is band 0
    // and rows 2 and 3 are band 1, which holds the heart.
    const int band = (p.Row() + 2 - ribbon) / 3;
    if (p.Row() % 3 == ribbon) return {4, Role::shell};
    // Half a width is added so that a piece is centred on the middle; odd bands move on by the
    // stagger.
    const int piece = (Out(p) + width / 2 + band % 2 * stagger) / width;
    return {Checker(band, piece), RoleIf(band == 1 && Out(p) <= 1, Role::heart)};
  });
  Hem(sketch, random);
  return sketch;
}

Sketch Chevrons(Random& random) {
  Sketch sketch(EvenBetween(random, 8, 12));
  const bool pointsDown = Toss(random);
  const int tones = Between(random, 3, 4);
  const int peak = Toss(random) ? 10 : 5;
  Paint(sketch, [&](Place p) -> Ink {
    // Scaled to 0 to 10 for either peak, so that one wide chevron and two narrow ones are equally
    // steep in height.
    const int rise = (pointsDown ? Bounce(Out(p), peak) : peak - Bounce(Out(p), peak)) * 10 / peak;
    // Height above the slanted lower edge, in thirds of a row, so a band of 6 is two rows thick.
    // In the last row a rise of 0 gives 2 and stays, while a rise of 3 gives -1 and is erased.
    // That test must come before the division, which would round -1 to band 0.
    const int height = 3 * (sketch.Rows() - 1 - p.Row()) - rise + 2;
    if (height < 0) return kEraser;
    const int band = height / 6;
    return {band % tones, band == 1 ? Role::shell : RoleIf(band == 2 && rise <= 1, Role::heart)};
  });
  return sketch;
}

Sketch Diamonds(Random& random) {
  Sketch sketch(EvenBetween(random, 8, 12));
  const int side = Between(random, 3, 4);
  const int lowestTier = side == 3 ? 1 : Between(random, 0, 1);
  const int tip = side == 3 ? sketch.Rows() - 1 : sketch.Rows();
  // Shifts the grid so that the lowest diamonds end in row `tip`. With 10 rows and a side of 3 it
  // is 2 - (9 - 3) / 2 = -1.
  const int lift = side - 1 - (tip - lowestTier * side) / 2;
  const bool harlequin = Toss(random);
  const bool jewelled = side == 4 || Toss(random);
  const bool tapers = Toss(random);
  Paint(sketch, [&](Place p) -> Ink {
    // Coordinates along the two diagonals: a step down to the right raises only u, one down to the
    // left only v. Cutting both into lengths of `side` yields the diamonds. With the lift of -1,
    // the cell at across 3 in row 9 has u 5 and v 2, the bottom corner of a diamond of height 0.
    const int u = (p.Row() + Across(p)) / 2 + lift, v = (p.Row() - Across(p)) / 2 + lift;
    const int right = Div(u, side), left = Div(v, side), height = lowestTier - right - left;
    if (height < 0 || (tapers && std::abs(right - left) > height + 1)) return kEraser;
    const int zone = harlequin ? Mod(right - left, 3) : Checker(right, left);
    // True off the border of a diamond. A side of 3 leaves one inner cell and a side of 4 leaves
    // four, which become the heart. Small diamonds get theirs only in every other tier.
    const auto isInner = [&](int along) { return Mod(along, side) > 0 && Mod(along, side) < side - 1; };
    if (isInner(u) && isInner(v) && (side == 4 || height % 2 == 1)) return {jewelled ? 4 : zone, Role::heart};
    return {zone, RoleIf(height == 0, Role::shell)};
  });
  return sketch;
}

Sketch Honeycomb(Random& random) {
  Sketch sketch(EvenBetween(random, 8, 12));
  const int honey = Between(random, 0, 2);
  const bool dotted = Toss(random);
  const bool tapers = Toss(random);
  const bool banded = Toss(random);
  for (int tier = 0, row = sketch.Rows() - 2; row >= 0; ++tier, row -= 3)
    for (int across = -(tier % 2) * 3 - 6; across <= 9; across += 6) {
      // Narrows the lower tiers. At 12 rows the lowest tier keeps just its middle hexagon,
      // otherwise three.
      if (tapers && std::abs(across) > 3 * tier + (sketch.Rows() == 12 ? 0 : 6)) continue;
      // The second formula gives touching hexagons three different zones: 1, 0, 2 in even tiers
      // and 0, 2, 1, 0 in odd ones.
      const int zone = banded ? Checker(tier, Div(across, 6)) : Mod(across / 3, 3);
      Hexagon(sketch, At(across, row), 1, {zone, RoleIf(zone == honey, Role::shell)});
      if (zone == honey) Dot(sketch, At(across, row), {dotted ? 4 : zone, Role::heart});
    }
  // Hexagons take three rows each from the bottom up. With 10 rows they cover rows 1 to 9, so row
  // 0 is filled here to give them something to hang from.
  Fill(sketch, {4}, [&](Place p) { return p.Row() == 0 && sketch.Rows() % 3 == 1; });
  return sketch;
}

Sketch Waves(Random& random) {
  Sketch sketch(EvenBetween(random, 8, 10));
  constexpr std::array kSwell{0, 0, 1, 1, 2, 2};
  const int half = EvenBetween(random, 6, 10);
  const int phase = Between(random, 0, 3) * half / 2;
  const int tones = Between(random, 3, 4);
  Paint(sketch, [&](Place p) -> Ink {
    // Bounce stays within 0 to `half`, so the index stays within 0 to 5 whatever the width of the
    // wave. The swell lifts the lower edge by up to two rows, and the layers above follow it.
    const int swell = kSwell[static_cast<std::size_t>(Bounce(Across(p) + phase, half) * 5 / half)];
    const int height = sketch.Rows() - 1 - p.Row() - swell;
    if (height < 0) return kEraser;
    return {height / 2 % tones, height < 2 ? Role::shell : RoleIf(height == 4 && swell == 2, Role::heart)};
  });
  return sketch;
}

Sketch Bricks(Random& random) {
  Sketch sketch(EvenBetween(random, 8, 10));
  const int width = EvenBetween(random, 6, 8);
  const int start = Between(random, 0, 1);
  const bool window = Toss(random);
  const bool stepped = Toss(random);
  Paint(sketch, [&](Place p) -> Ink {
    const int course = (sketch.Rows() - 1 - p.Row()) / 2;
    const int offset = (course + start) % 2 * width / 2;
    const int brick = Div(Across(p) + offset, width);
    // Distance of the brick's centre from the middle. With a width of 6 and an offset of 3, brick
    // 0 is centred at 0 + 3 - 3 = 0. Without an offset the nearest centres are at 3 on both sides,
    // so only one of courses 1 and 2 can have a keystone.
    const int out = std::abs(brick * width + width / 2 - offset);
    // The lowest course keeps what is centred within half a width, and each course above it half a
    // width more.
    if (stepped && 2 * out > (course + 1) * width) return kEraser;
    const bool keystone = out == 0 && (course == 1 || course == 2);
    if (keystone) return window ? kEraser : Ink{4, Role::heart};
    return {Checker(course, brick), RoleIf(course == 0, Role::shell)};
  });
  return EitherWay(sketch, random);
}

Sketch Shingles(Random& random) {
  Sketch sketch(EvenBetween(random, 8, 12));
  const int tones = Between(random, 3, 4);
  const int start = Between(random, 0, 1);
  const bool tapers = Toss(random);
  const bool pearls = Toss(random);
  // From the lowest tier up, since each lies over the one below it.
  for (int tier = 0, row = sketch.Rows() - 2; row >= 0; ++tier, row -= 2)
    for (int across = (tier + start) % 2 * 4 - 12; across <= 12; across += 8) {
      // The lowest tier reaches 4 half bubbles out and each one above it 4 more.
      if (tapers && std::abs(across) > 4 + 4 * tier) continue;
      const Place centre = At(across, row);
      const Ink ink{tier % tones, RoleIf(tier == 0, Role::shell)};
      Hexagon(sketch, centre, 1, ink);
      // The cell two rows above the centre lies between two shingles of the next tier, and neither
      // covers it. Without this dot there would be a hole. A tapering panel leaves it out in its
      // lowest tier.
      if (row < sketch.Rows() - 2 || !tapers) Dot(sketch, centre + Place::UpLeft + Place::UpRight, ink);
      // Tiers use zones below `tones`, so a pearl in zone `tones` stands apart from each of them.
      if (tier % 2 == 1) Dot(sketch, centre, {pearls ? tones : ink.zone, Role::heart});
    }
  return sketch;
}

Sketch Zigzags(Random& random) {
  Sketch sketch(EvenBetween(random, 8, 10));
  const int swing = Between(random, 2, 4);
  const int phase = Between(random, 0, 1) * swing;
  const int offset = EvenBetween(random, 0, 4);
  const bool fringed = Toss(random);
  Paint(sketch, [&](Place p) -> Ink {
    // Always even, because Bounce keeps the parity of the row and each cell has across and row of
    // equal parity. So one cell in three of a row hits a multiple of 6, and the cord moves by half
    // a bubble per row without a break.
    const int along = Across(p) + offset + Bounce(p.Row() + phase, swing) - phase;
    const bool last = p.Row() == sketch.Rows() - 1;
    if (Mod(along, 6) == 0) return {0, last ? Role::heart : Role::link};
    // Only the cords reach into the last two rows, as a fringe.
    if (fringed && p.Row() >= sketch.Rows() - 2) return kEraser;
    return {1 + Mod(Div(along, 6) + p.Row() / 4, 3)};
  });
  return EitherWay(sketch, random);
}

Sketch Herringbone(Random& random) {
  Sketch sketch(EvenBetween(random, 6, 10));
  const int height = Between(random, 3, 4);
  const int lean = Toss(random) ? 1 : -1;
  const int lift = Between(random, 0, 1);
  Paint(sketch, [&](Place p) -> Ink {
    // The spine is one cell in even rows and two in odd ones, with a heart in every fourth row.
    if (Out(p) <= 1) return {4, p.Row() % 4 == 2 ? Role::heart : Role::link};
    const int course = (p.Row() + lift) / height;
    // Slats lean the other way in each course. The row may be subtracted, so the value can fall
    // below zero: Div(2 - 9, 4) is -2. Measuring with Out keeps both sides alike.
    const int slat = Div(Out(p) + (course % 2 == 0 ? lean : -lean) * p.Row(), 4);
    return {Checker(course, slat)};
  });
  Hem(sketch, random);
  return sketch;
}

Sketch Mosaic(Random& random) {
  constexpr int kHeight = 4;
  Sketch sketch(kHeight * Between(random, 2, 3));
  const int half = Between(random, 4, 5);
  const int start = Between(random, 0, 1);
  const int alternate = Between(random, 0, 1);
  const bool toothed = Toss(random);
  const bool inlaid = Toss(random);
  Paint(sketch, [&](Place p) -> Ink {
    const int course = p.Row() / kHeight, depth = p.Row() % kHeight;
    const int along = Across(p) + (half == 4 ? start * half : 0);
    // Distance from the nearest axis of a triangle. Cells no farther out than their depth in the
    // course form triangles that widen downwards; the rest form the ones that point down between
    // them.
    const int fromAxis = Bounce(along, half);
    if (fromAxis > depth) return {2 + alternate * course % 2, RoleIf(course == 1, Role::shell)};
    // Takes the widening triangles out of the last course, which leaves a row of teeth.
    if (toothed && half == 5 && p.Row() >= sketch.Rows() - kHeight) return kEraser;
    const int zone = Mod(Div(along + half, 2 * half) + course, 2);
    return depth == 2 && fromAxis == 0 ? Ink{inlaid ? 4 : zone, Role::heart} : Ink{zone};
  });
  return sketch;
}

Sketch Bunting(Random& random) {
  Sketch sketch(4 * Between(random, 2, 3));
  const int tones = Between(random, 2, 4);
  const int start = Between(random, 0, 1);
  const int stagger = Between(random, 0, 1);
  const bool knotted = Toss(random);
  for (int string = 0; string < sketch.Rows() / 4; ++string) {
    const int row = 4 * string;
    Fill(sketch, {0, Role::link}, [&](Place p) { return p.Row() == row; });
    int flag = string;
    // Flags get their zones from a count that starts at the number of the string, so the colours
    // shift from string to string.
    for (const int across :
         (start + stagger * string) % 2 == 0 ? std::vector{-9, -3, 3, 9} : std::vector{-5, 5}) {
      const int zone = 1 + flag++ % tones;
      // Rows of 3, 2 and 1 cells, centred on `across`. The last one is the heart, and its tip
      // touches the next string four rows below this one.
      for (int depth = 1; depth <= 3; ++depth)
        Line(sketch, At(across + depth - 3, row + depth), Place::Right, 4 - depth,
             {zone, RoleIf(depth == 3, Role::heart)});
      // Fills the gap between the two flags of a string. The test for 5 makes it happen once, and
      // not on strings with four flags.
      if (knotted && across == 5) Line(sketch, At(-1, row + 1), Place::Right, 2, {0});
    }
  }
  return sketch;
}

// Figures around a centre

Sketch Rings(Random& random) {
  const int middle = EvenBetween(random, 2, 4);
  // The sketch ends in the lowest row of the outermost ring. A toss is drawn only if the centre is
  // in row 4.
  const int radius = middle == 4 && Toss(random) ? 3 : 5;
  Sketch sketch(middle + radius + 1);
  const Place centre = At(0, middle);
  const int tones = Between(random, 3, 4);
  const bool cornered = Toss(random);
  const bool moat = Toss(random);
  const int core = Between(random, 0, 1);
  Paint(sketch, [&](Place p) -> Ink {
    const int ring = p.Distance(centre);
    if (ring <= 1) return {ring <= core ? tones : 1, RoleIf(ring <= core, Role::heart)};
    // Above this row the corners stay filled, whatever their distance, so that the rings hang from
    // the ceiling.
    if (ring > radius && p.Row() > middle + (cornered ? 2 : -1)) return kEraser;
    if (moat && ring == 3 && radius == 5 && p.Row() > 0) {
      const Place spoke = p - centre;
      // The product is zero on the six straight lines out of the centre. These cells stay as
      // links, since the inner rings would otherwise hang only from where the moat meets row 0.
      return spoke.X() * spoke.Y() * spoke.Z() == 0 ? Ink{2, Role::link} : kEraser;
    }
    return {ring % tones, RoleIf(ring == 2, Role::shell)};
  });
  return sketch;
}

Sketch Spiral(Random& random) {
  const int middle = EvenBetween(random, 4, 6);
  Sketch sketch(middle + 6);
  const int shift = EvenBetween(random, -2, 0);
  const bool open = Toss(random);
  const bool twoToned = Toss(random);
  // Half rings around two centres side by side join to two arms that wind around each other.
  Paint(sketch, [&](Place p) -> Ink {
    const bool lower = p.Row() > middle;
    // The lower centre is one bubble to the right, and below the middle the odd rings are the arm
    // instead of the even ones. Ring 3 of the lower half would cross the middle row at shift - 4
    // and shift + 8, just where rings 2 and 4 of the upper half arrive.
    const int ring = p.Distance(At(shift + (lower ? 2 : 0), middle));
    // The top row and the upper corners are filled to carry the spiral.
    if (p.Row() == 0 || (p.Row() < middle - 2 && ring > 4)) return {3};
    if (ring > 5) return kEraser;
    if (ring == 0) return {4, Role::heart};
    if ((ring + lower) % 2 == 0) return {twoToned && lower ? 1 : 0, ring > 2 ? Role::link : Role::shell};
    return open && ring > 1 ? kEraser : Ink{2};
  });
  return EitherWay(sketch, random);
}

Sketch Rays(Random& random) {
  Sketch sketch(EvenBetween(random, 8, 10));
  const bool rising = Toss(random);
  const Place sun = At(0, rising ? sketch.Rows() - 2 : EvenBetween(random, 0, 2));
  const int size = Between(random, 1, 2);
  const int tones = Between(random, 2, 3);
  Paint(sketch, [&](Place p) -> Ink {
    const int ring = p.Distance(sun), height = std::abs(p.Row() - sun.Row());
    if (ring <= size) return ring < size ? Ink{4, Role::heart} : Ink{3, Role::shell};
    // The edges of the rays, as half bubbles outward in ten rows.
    constexpr std::array kEdges{4, 11, 22, 50};
    // Counts the edges that lie nearer to the middle than the cell, which gives a ray from 0 to 4.
    // At height 5 and 6 half bubbles out, 60 is more than 20 and 55 but not 110, so it is ray 2.
    // Multiplying instead of dividing also works in the sun's own row, where the height is 0.
    const auto ray =
        std::count_if(kEdges.begin(), kEdges.end(), [&](int edge) { return 10 * Out(p) > edge * height; });
    if (ray % 2 == 1 && p.Row() >= sketch.Rows() - 2 && !rising) return kEraser;
    return {static_cast<int>(ray) % tones};
  });
  return sketch;
}

Sketch Rainbow(Random& random) {
  Sketch sketch(EvenBetween(random, 8, 10));
  const int opening = Between(random, 2, 3);
  const int tones = Between(random, 3, 5);
  const int foot = sketch.Rows() - Between(random, 2, 3);
  const bool clouds = Toss(random);
  Paint(sketch, [&](Place p) -> Ink {
    // Stays 0 below the foot, so the bows go straight down there as legs.
    const int height = std::max(0, foot - p.Row());
    // Counts steps from the middle of the foot row, less the opening. Beside the foot with an
    // opening of 2, a cell 8 half bubbles out gets 8 / 2 - 2 = 2, the third bow.
    const int bow = std::max(height, (Out(p) + height) / 2) - opening;
    if (bow < 0) return kEraser;
    if (bow >= 4) return {tones, RoleIf(bow == 4 && Out(p) <= 1, Role::heart)};
    return {bow % tones, RoleIf(bow == 0, Role::shell)};
  });
  for (const int across : {-8, 8}) {
    const Place cloud = At(across, sketch.Rows() - 2);
    if (clouds) Hexagon(sketch, cloud, 1, {tones});
    // Without clouds this cell is still part of a bow, 1 or 2 depending on the opening, so the
    // heart always has a cell.
    sketch[cloud].role = Role::heart;
  }
  return sketch;
}

Sketch Hourglass(Random& random) {
  Sketch sketch(EvenBetween(random, 10, 12));
  const int waist = EvenBetween(random, 4, 6);
  const int neck = EvenBetween(random, 2, 4);
  const int sides = Between(random, 0, 2);
  Paint(sketch, [&](Place p) -> Ink {
    const int height = std::abs(p.Row() - waist);
    // Positive within the glass, 0 on its wall and negative outside. Waist and neck are even, so
    // the value is even for every cell, and the wall comes out one cell thick without gaps.
    const int inside = neck + height - Out(p);
    if (p.Row() == 0 || p.Row() == sketch.Rows() - 1) return inside >= -2 || sides > 0 ? Ink{0} : kEraser;
    if (inside > 0) return {2 + (height + 1) / 2 % 2, RoleIf(height == 3 && Out(p) <= 1, Role::heart)};
    if (inside == 0) return {1, height <= 1 ? Role::link : Role::shell};
    // Leaves the cells next to the wall, at -2, empty, so that the curtain does not touch the
    // glass.
    if (sides == 1 && inside < -2) return {4};
    return sides == 2 ? Ink{inside < -4 ? 2 : 4} : kEraser;
  });
  return sketch;
}

Sketch Flowers(Random& random) {
  Sketch sketch(EvenBetween(random, 8, 12));
  const int start = Between(random, 0, 1);
  const int beam = Between(random, 1, 2);
  const int petalTones = Between(random, 2, 3);
  const int spread = EvenBetween(random, 6, 8);
  Paint(sketch, [&](Place p) { return p.Row() < beam ? Ink{Out(p) > 4 ? 1 : 0} : kEraser; });
  for (int tier = 0, row = sketch.Rows() - 2; row >= 2; ++tier, row -= 4)
    for (const int across : (tier + start) % 2 == 0 ? std::vector{-spread, 0} : std::vector{-4}) {
      const Place centre = At(across, row);
      // The stem is one cell, then two, then one, from above the petals up to the row of the
      // flowers in the next tier or the beam. With a side of 0 both dots fall on the same cell.
      for (int up = 2; up <= 4; ++up)
        for (const int side : {-(up % 2), up % 2}) Dot(sketch, At(across + side, row - up), {0, Role::link});
      Ring(sketch, centre, 1, {2 + (tier + (across == 0)) % petalTones, Role::shell});
      Dot(sketch, centre, {5, Role::heart});
    }
  Mirror(sketch);
  return sketch;
}

// Emblems

// Completes the left half of a picture, and hangs it from a beam, with curtains of some length or none.
Sketch Emblem(Random& random, std::initializer_list<std::string_view> leftHalf) {
  constexpr int kCurtainZones = 2;
  // An even number, so that the indented lines of a picture fall on the rows that are offset by
  // half a bubble.
  const int beam = EvenBetween(random, 0, 2);
  Sketch picture(beam + static_cast<int>(leftHalf.size()));
  // An even line lists six cells, from the edge to the middle one, and an odd line five, as odd
  // rows have no middle cell. Keep to this when adding a picture.
  Stencil(picture, Sketch::At(0, beam), leftHalf, kCurtainZones);
  Mirror(picture);

  // None, half the picture's height or all of it.
  const int curtains = Between(random, 0, 2) * picture.Rows() / 2;
  const int slant = Between(random, -1, 1);
  // Curtains go into a copy, so that `touches` below sees only the picture and not the curtain
  // cells laid before.
  Sketch sketch = picture;
  // Rows above the picture, or at least row 0, are filled wherever they are free. Curtain cells
  // next to the picture are left out, which keeps a gap around it. A slant tilts the stripes,
  // which are otherwise three rows high.
  for (const Place p : picture.Places()) {
    if (picture.IsFilled(p)) continue;
    const auto around = p.GetNeighbors();
    const bool touches =
        std::any_of(around.begin(), around.end(), [&](Place n) { return picture.IsFilled(n); });
    if (p.Row() < std::max(beam, 1) || (p.Row() < curtains && !touches))
      Dot(sketch, p, {Mod(Div(3 * p.Row() + slant * Out(p), 9), kCurtainZones)});
  }
  return sketch;
}

// clang-format off
Sketch Heart(Random& random) {
  if (Toss(random))
    return Emblem(random, {". . . . . e|",
                           " . A A . e|",
                           ". A b b A e|",
                           " A b b b A ",
                           ". A b c c c",
                           " A b c d*d*",
                           ". . A b c d*",
                           " . . A b c ",
                           ". . . . A b",
                           " . . . . A "});
  return Emblem(random, {". a a a . .",
                         " a a b a . ",
                         "a b b b a a",
                         " a b C C b ",
                         ". a b C d*C",
                         " . a b C d*",
                         ". . . a b C",
                         " . . . . a "});
}

Sketch Butterfly(Random& random) {
  // One time in three the first picture; an even toss between the others gives each of them a
  // third as well.
  if (Between(random, 0, 2) == 0)
    return Emblem(random, {". . . d|. .",
                           " a a . d|. ",
                           "a B B a . d|",
                           " B c*B a d|",
                           "a B B a a d|",
                           " a a . . d|",
                           ". . . e e d|",
                           " . e e b d ",
                           ". e c*b . d",
                           " . e b . . "});
  if (Toss(random))
    return Emblem(random, {"a a . . d|.",
                           " a a a . d|",
                           "a B B a . d|",
                           " B c*B a d|",
                           ". B B a a d|",
                           " . . e e d|",
                           ". . e c*e d",
                           " . . e e . "});
  return Emblem(random, {". a a . d|.",
                         " a b a . d|",
                         "a b c*b a d|",
                         " a b b a d|",
                         ". a a a . d|",
                         " . . E E d|",
                         ". . E c E d",
                         " . E c*c E ",
                         ". . E E . .",
                         " . e . . . "});
}

Sketch Shield(Random& random) {
  switch (Between(random, 0, 2)) {
    case 0:
      return Emblem(random, {". A A A A A",
                             " A b b b c ",
                             ". A b b b c",
                             " A c c c d*",
                             ". A e e e c",
                             " . A e e c ",
                             ". . . A A c",
                             " . . . . A "});
    case 1:
      return Emblem(random, {". A A . A A",
                             " A b A A c ",
                             ". A b c c d*",
                             " A b b c c ",
                             ". A e b b c",
                             " A e e b b ",
                             ". A e e e b",
                             " . A A e e ",
                             ". . . A A e",
                             " . . . . A "});
    default:
      return Emblem(random, {". . A A A A",
                             " . A b b b ",
                             ". A b b C C",
                             " A b b C d*",
                             ". A e e C C",
                             " . A e e e ",
                             ". . A A A e",
                             " . . . . A "});
  }
}

Sketch Star(Random& random) {
  if (Toss(random))
    return Emblem(random, {". . . . . a|",
                           " . . . . a|",
                           ". . . . a a",
                           " b b b C C ",
                           ". b b C d d",
                           " . b C d e*",
                           ". b b C d d",
                           " b b b C C ",
                           ". . . . a a",
                           " . . . . a "});
  return Emblem(random, {". . . . . a|",
                         " . . . . a|",
                         ". . . . a a",
                         " . . . a a ",
                         "b b b b C C",
                         " b b b C d*",
                         ". . b C d*d*",
                         " . . e C C ",
                         ". . e e e .",
                         " . e e . . "});
}

Sketch Tree(Random& random) {
  if (Toss(random))
    return Emblem(random, {". . . . a a",
                           " . . . a a ",
                           ". . d*a a a",
                           " . . . b b ",
                           ". . b b b d*",
                           " d*b b b b ",
                           ". . a a c c",
                           " a a a c c ",
                           "d*. . . . E",
                           " . . . E E "});
  return Emblem(random, {". . . a a a",
                         " . a a b b ",
                         ". a d*b b d*",
                         " a a b c c ",
                         "b b c d*c c",
                         " b b c . e|",
                         ". . . . . e|",
                         " . . . . e|",
                         ". . A A e e",
                         " . A A b b "});
}
// clang-format on

template <Sketch (*Draw)(Random&)>
Sketch Playable(Random& random) {
  // Every recipe in the table passes through here, so the drawings above may leave loose cells,
  // crumbs and large patches behind. The drawing function is a template argument, which makes each
  // instance a plain function that fits the table.
  return WithEvenPatches(Draw(random));
}

// A new shape needs a row here to be offered by ShapeRecipes.
constexpr Recipe kShapes[] = {
    {"bands", Playable<Bands>},
    {"chevrons", Playable<Chevrons>},
    {"diamonds", Playable<Diamonds>},
    {"honeycomb", Playable<Honeycomb>},
    {"waves", Playable<Waves>},
    {"bricks", Playable<Bricks>},
    {"shingles", Playable<Shingles>},
    {"zigzags", Playable<Zigzags>},
    {"herringbone", Playable<Herringbone>},
    {"mosaic", Playable<Mosaic>},
    {"bunting", Playable<Bunting>},
    {"rings", Playable<Rings>},
    {"spiral", Playable<Spiral>},
    {"rays", Playable<Rays>},
    {"rainbow", Playable<Rainbow>},
    {"hourglass", Playable<Hourglass>},
    {"flowers", Playable<Flowers>},
    {"heart", Playable<Heart>},
    {"butterfly", Playable<Butterfly>},
    {"shield", Playable<Shield>},
    {"star", Playable<Star>},
    {"tree", Playable<Tree>},
};

}  // namespace

std::span<const Recipe> ShapeRecipes() {
  // The span refers to a constant table that lives as long as the program, so callers may keep it.
  return kShapes;
}

}  // namespace game::generator
