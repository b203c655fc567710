// Panels that are built like something: what carries, what shields and what is worth reaching. A draw of
// chance is never one of several arguments, since compilers differ in the order of those.

#include <algorithm>
#include <cstdlib>
#include <initializer_list>
#include <string>

#include "engine/data/Random.h"
#include "tools/generator/Sketch.h"
#include "tools/generator/recipes/Frame.h"
#include "tools/generator/recipes/Strokes.h"

namespace game::generator {
namespace {

using engine::Random;
using Spot = Frame::Spot;
using enum Role;

// The upper bound of Int is left out, so the index stays inside the list, which mustn't be empty.
// Repeating a value raises its odds: {0, 0, 3} gives 0 two times out of three.
int OneOf(Random& chance, std::initializer_list<int> values) {
  return values.begin()[chance.Int(0, static_cast<int>(values.size()))];
}

// `count` mustn't be negative: the cast would make it a huge size and the string would throw. The
// callers here pass 2 or more.
std::string Times(int count, char step) {
  return std::string(static_cast<std::size_t>(count), step);
}

// Rooms in a wall, side by side or one above the other, each with something on its floor.
Sketch Chambers(Random& chance) {
  const bool third = Toss(chance);
  Frame frame(chance, third ? 10 : OneOf(chance, {6, 8}));
  std::vector<Spot> rooms{{5, 3}};
  if (third) rooms.push_back({0, 6});
  const bool lamps = Toss(chance);
  for (const Spot room : rooms) {
    frame.Walk({room.x, room.row}, lamps ? "L>" : "l>", heart);
    frame.Ring(room, 2, shell);
  }
  const int taper = chance.Int(11, 15);
  // The wall ends in a slanting edge: with a taper of 11 it goes to x = 11 in row 0 and to x = 6
  // in row 5. Spots fewer than two steps from a room's centre are kept out, which leaves the room
  // hollow inside its ring of radius 2.
  frame.Wall(plain, [&](Spot s) {
    return s.x + s.row <= taper &&
           std::none_of(rooms.begin(), rooms.end(), [s](Spot room) { return room.StepsTo(s) < 2; });
  });
  return frame.Finish();
}

// One great room with a thick door, and a treasure that hangs in it.
Sketch Vault(Random& chance) {
  Frame frame(chance, OneOf(chance, {10, 12}));
  const int wall = OneOf(chance, {6, 7, 8});
  const int floor = frame.Last() - 1;
  frame.Ceiling(2);
  frame.Pendant(0, 2, floor - 2, chance.Int(3, 6));
  // The post stops in the row above the floor, and the floor's first row reaches one x further
  // than the post's inner edge, so the two meet.
  frame.Post(wall, wall + 2, 2, floor - 1, plain);
  const int door = OneOf(chance, {0, 0, 3});
  // A door of 3 leaves x = 0 to 2 out of the floor; 0 closes it and comes up twice as often. Each
  // row further down ends one x earlier.
  frame.Wall(shell, [&](Spot s) { return s.row >= floor && s.x >= door && s.x <= wall + 1 + floor - s.row; });
  return frame.Finish();
}

// Rings that hang in one another.
Sketch Chains(Random& chance) {
  const int rings = chance.Int(2, 4);
  // Each ring takes three rows below the two of the ceiling. The remainder makes the size even:
  // two rings give 8, three give 11 + 1 = 12.
  Frame frame(chance, 2 + 3 * rings + rings % 2);
  frame.Ceiling(2);
  const int outer = OneOf(chance, {7, 7, 5});
  const bool set = Toss(chance);
  for (int ring = 0; ring < rings; ++ring) {
    // Every second centre moves by one x because three rows further down the cells lie half a step
    // aside: {7, 3} is followed by {8, 6}, and x + row stays even.
    const Spot centre{outer + ring % 2, 3 + 3 * ring};
    if (set || ring == rings - 1) frame.Jewel(centre, 0);
    frame.Ring(centre, 1, ring == rings - 1 ? shell : link);
  }
  if (rings % 2 == 1) frame.Walk({outer, frame.Last()}, "", plain);
  // Drawn even when `outer` is 5 and no pendant uses it.
  const int size = chance.Int(3, 6);
  if (outer == 7) frame.Pendant(0, 2, frame.Last() - OneOf(chance, {0, 1}), size);
  if (outer == 5) frame.Cord(0, 2, OneOf(chance, {2, 4}));
  return frame.Finish();
}

// A deck between two towers, with loads below it.
Sketch Bridge(Random& chance) {
  Frame frame(chance, OneOf(chance, {10, 12}));
  const int deck = chance.Int(4, frame.Last() - 3);
  frame.Ceiling(chance.Int(1, 3));
  // The towers go one row below the deck, which fills rows deck and deck + 1. The load starts in
  // that same row, deck + 2.
  frame.Post(8, 10, 1, deck + 2, link);
  frame.Wall(shell, [deck](Spot s) { return s.row == deck || s.row == deck + 1; });
  // Either a cord in the middle down to the row above the deck, or a slanting link. The slanting
  // one has a start and deck - 2 steps, which makes as many spots as the cord has rows.
  if (Toss(chance))
    frame.Cord(0, 1, deck - 1);
  else
    frame.Walk({7, 1}, Times(deck - 2, 'l'), link);
  const int x = OneOf(chance, {0, 3, 4});
  frame.Pendant(x, deck + 2, frame.Last(), chance.Int(2, 4));
  return frame.Finish();
}

// Bunches of grapes on stems: two side by side, or a great one between leaves.
Sketch Clusters(Random& chance) {
  const bool pair = Toss(chance);
  const int top = chance.Int(3, 6);
  // Adding the remainder keeps top + depth even: a pair with top 3 gets 3 + 5 = 8, with top 4 it
  // gets 4 + 4 = 8.
  const int depth = (pair ? 4 : 6) + top % 2;
  Frame frame(chance, top + depth);
  const int x = pair ? chance.Int(5, 7) : 0;
  const int tip = frame.Last();
  frame.Ceiling(2);
  frame.Cord(x, 2, top - 1);
  frame.Post(x - 1, x + 1, top + 1, top + 2, heart);
  // The half width is the smaller of two slopes, one growing from the top and one shrinking to 1
  // at the tip. For a pair with top 5 and tip 9 the rows get 3, 4, 3, 2, 1.
  frame.Wall(plain, [&](Spot s) {
    return s.row >= top && std::abs(s.x - x) <= std::min(tip - s.row + 1, s.row - top + (pair ? 3 : 4));
  });
  if (!pair) frame.Pendant(9, 2, top + chance.Int(0, 3), 2);
  return frame.Finish();
}

// A shield hides the heart from below: the way in is off the walls and over its rim.
Sketch BankPockets(Random& chance) {
  Frame frame(chance, OneOf(chance, {10, 12}));
  const int floor = frame.Last() - 1;
  const int reach = chance.Int(5, 7);
  const int pocket = chance.Int(2, 4);
  frame.Ceiling(2);
  frame.Cord(0, 2, floor - 1);
  frame.Post(2, chance.Int(4, 6), 2, pocket + 1, heart);
  // The shield loses one x with each row below the floor line, so `reach` is its widest point. The
  // optional post below adds a raised rim on its last two x, one row higher.
  frame.Wall(shell, [&](Spot s) { return s.row >= floor && s.x <= reach - (s.row - floor); });
  if (Toss(chance)) frame.Post(reach - 1, reach, floor - 1, floor - 1, shell);
  return frame.Finish();
}

// A hook whose hollow opens towards one wall only.
Sketch Hook(Random& chance) {
  Frame frame(chance, OneOf(chance, {10, 12}), Frame::Sides::either);
  // Gives -9 to -6: this frame is drawn with x on both sides of 0, and the back of the hook lies
  // on the negative side.
  const int back = chance.Int(-9, -5);
  const int floor = frame.Last() - 1;
  const int lip = chance.Int(3, 6);
  frame.Ceiling(2);
  frame.Post(back, back + 3, 2, floor - 1, link);
  // In row 3 the jewel needs an odd x. An odd `back` adds 0, since -9 + 6 = -3; for an even one
  // the remainder is -1, so -8 + 6 - 1 = -3 as well.
  frame.Jewel({back + 6 + (back + 1) % 2, 3}, 1);
  // Each row further down is one x shorter at both ends: with back -8 and lip 4 the first row
  // covers -7 to 4 and the next -6 to 3.
  frame.Wall(shell, [&](Spot s) {
    return s.row >= floor && s.x > back + s.row - floor && s.x <= lip - (s.row - floor);
  });
  return frame.Finish();
}

// One wide arch or two narrow ones, round or pointed, with keystones.
Sketch Arches(Random& chance) {
  Frame frame(chance, OneOf(chance, {8, 10}));
  const bool twin = Toss(chance);
  const int axis = twin ? 5 : 0;
  const int crown = twin ? OneOf(chance, {3, 5}) : OneOf(chance, {2, 4});
  const int span = twin ? 2 : chance.Int(5, 7);
  const int rise = chance.Int(0, 2);
  // Tells how far a spot lies beyond the opening; 0 or less is inside it. The opening grows by one
  // x a row until it reaches `span`. A single arch with crown 2, span 5 and rise 0 has half widths
  // 2, 3, 4 and 5 in rows 3 to 6, then stays at 5.
  const auto outside = [&](Spot s) {
    return std::abs(s.x - axis) - std::min(span, s.row - crown - 1 + rise + (twin ? 0 : 2));
  };
  frame.Walk({axis, crown}, "L>", heart);
  if (!twin && Toss(chance)) frame.Pendant(0, crown + 1, frame.Last() - 1, 3);
  frame.Wall(shell, [&](Spot s) { return s.row > crown && outside(s) > 0 && outside(s) <= 2; });
  // This test also takes in the two-wide shell band of the line before, so the order of the two
  // calls matters.
  frame.Wall(plain, [&](Spot s) { return s.row <= crown || outside(s) > 0; });
  return frame.Finish();
}

// Hangs a beam on a cord under a cone-shaped mount, with one pendant below the middle and a
// smaller one near the beam's end. The outer one stops one or two rows before the last, so the
// middle one hangs lowest.
Sketch Chandelier(Random& chance) {
  Frame frame(chance, OneOf(chance, {10, 12}));
  const int arms = OneOf(chance, {5, frame.Last() - 4});
  const int reach = OneOf(chance, {7, 9});
  frame.Ceiling(1);
  // A steep cone: x goes up to 10, 7, 4 and 1 in rows 0 to 3, and nothing is left from row 4 on.
  frame.Wall(plain, [](Spot s) { return s.x + 3 * s.row <= 10; });
  frame.Cord(0, 2, arms - 1);
  frame.Beam(arms, 0, reach, shell);
  frame.Walk({reach - 1, arms - 1}, "R>l", heart);
  frame.Pendant(0, arms + 1, frame.Last(), chance.Int(3, 6));
  frame.Pendant(reach - 1, arms + 1, frame.Last() - chance.Int(1, 3), 2);
  return frame.Finish();
}

// Sets rungs between rails, counted from the bottom up, so the lowest rung is always one row above
// the last and any uneven remainder of the height falls under the ceiling.
Sketch Ladder(Random& chance) {
  Frame frame(chance, OneOf(chance, {8, 10, 12}));
  const int rail = chance.Int(5, 9);
  const int pitch = chance.Int(3, 5);
  frame.Ceiling(chance.Int(1, 3));
  frame.Post(rail, rail + 2, 1, frame.Last(), link);
  for (int row = frame.Last() - 1; row > 2; row -= pitch) {
    frame.Beam(row, 0, rail, shell);
    // Hearts go only into the wider gaps, those of pitch 4, two rows above the rung and so halfway
    // to the next. The test on `row` keeps their start at row 2 or lower down.
    if (pitch > 3 && row > 3) frame.Walk({0, row - 2}, "l>", heart);
  }
  return frame.Finish();
}

// Slopes lead every shot to the plug in the throat.
Sketch Funnel(Random& chance) {
  Frame frame(chance, OneOf(chance, {8, 10}));
  const int throat = chance.Int(3, 5);
  const int mouth = chance.Int(1, 3);
  const int thickness = OneOf(chance, {4, 6, 10});
  // Counts from the inner face of the slope, where 1 is the first spot of the wall. Down to the
  // throat the face is upright, then it recedes by one x a row: with mouth 1 and throat 3 the wall
  // starts at x = 2 in row 3 and at x = 5 in row 6.
  const auto depth = [&](Spot s) { return s.x - mouth - std::max(0, s.row - throat); };
  frame.Jewel({0, 2}, 1);
  frame.Wall(shell, [&](Spot s) { return s.row >= throat && depth(s) > 0 && depth(s) <= 2; });
  frame.Wall(plain, [&](Spot s) { return s.row < 2 || (depth(s) > 0 && depth(s) <= thickness); });
  return frame.Finish();
}

// Teeth with slots between them that take a straight shot.
Sketch Comb(Random& chance) {
  Frame frame(chance, OneOf(chance, {8, 10}));
  const int back = chance.Int(2, 4);
  const int slant = chance.Int(-2, 3);
  const std::vector<int> teeth = Toss(chance) ? std::vector{3, 9} : std::vector{0, 7};
  frame.Ceiling(back);
  for (const int x : teeth) {
    // The sign of `slant` picks the tooth to shorten and its size says by how many rows: -2 cuts
    // the first tooth by two, 1 cuts the second by one, 0 leaves both whole.
    const bool cut = x == teeth.front() ? slant < 0 : slant > 0;
    const int tip = frame.Last() - (cut ? std::abs(slant) : 0);
    // A tooth on the axis is wider, -2 to 2, and its neighbour at 7 takes 5 to 9. The other pair
    // takes 2 to 4 and 8 to 10.
    const int half = teeth.front() == 0 ? 2 : 1;
    frame.Post(x - half, x + half, back, tip - 2, link);
    frame.Post(x - half, x + half, tip - 1, tip, heart);
  }
  return frame.Finish();
}

// Two pans on one beam, seldom level.
Sketch Scales(Random& chance) {
  Frame frame(chance, OneOf(chance, {10, 12}), Frame::Sides::either);
  // Even on purpose of the grid: a pan raised by two rows keeps the same half-step shift, so
  // hearts and pan fit at the same x on both sides.
  const int tilt = OneOf(chance, {0, 2, 2});
  frame.Ceiling(1);
  frame.Wall(plain, [](Spot s) { return s.row == 1 && std::abs(s.x) <= 5; });
  frame.Post(-2, 2, 2, 2, link);
  frame.Beam(3, -7, 7, link);
  for (const int x : {-6, 6}) {
    const int pan = frame.Last() - 1 - (x > 0 ? tilt : 0);
    frame.Walk({x, pan - 2}, "l>", heart);
    frame.Cord(x, 4, pan - 3);
    // The pans cover -10 to -2 and 2 to 10, which leaves a gap of three x between them.
    frame.Beam(pan, x - 4, x + 4, shell);
    frame.Walk({x - 3, pan + 1}, ">>>", shell);
  }
  if (Toss(chance)) frame.Walk({0, 4}, "l>l", heart);
  return frame.Finish();
}

// Swags from wall to wall, or from each wall to the middle.
Sketch Garlands(Random& chance) {
  const int swags = chance.Int(2, 4);
  const int pitch = swags == 2 ? OneOf(chance, {2, 4}) : 2;
  const bool twin = Toss(chance);
  const int lowest = 2 + pitch * (swags - 1);
  const int tassels = OneOf(chance, {0, 2, 2});
  // Comes after the draws that settle its size. The swags start no lower than `lowest`, and the 4
  // rows added leave room for the tassels, which begin at lowest + 3. Sizes run from 8 to 12 and
  // are even.
  Frame frame(chance, lowest + 4 + tassels);
  frame.Ceiling(2);
  const int beads = chance.Int(3, 6);
  for (int row = 2; row <= lowest; row += pitch)
    frame.Walk({10, row}, twin ? "ll<<<LL" : "ll<l<<", plain, beads);
  frame.Post(9, 10, 2, lowest, link);
  if (twin) frame.Cord(0, 2, lowest);
  const int x = twin ? chance.Int(4, 7) : OneOf(chance, {0, 4});
  frame.Post(x - 1, x + 1, lowest + 3, frame.Last(), heart);
  if (!twin && tassels > 0 && Toss(chance)) frame.Walk({9, lowest + 3}, "l>", heart);
  return frame.Finish();
}

// Strings of different lengths, a trinket on each.
Sketch Chimes(Random& chance) {
  Frame frame(chance, OneOf(chance, {10, 12}), Frame::Sides::either);
  frame.Ceiling(2);
  const int longest = chance.Int(0, 3);
  const int step = chance.Int(1, 3);
  // Strings hang at x = -7, 0 and 7, and each loses `step` rows for every place it is away from
  // the longest: with longest 0 and step 2 they are cut by 0, 2 and 4 rows.
  for (int string = 0; string < 3; ++string)
    frame.Pendant(7 * string - 7, 2, frame.Last() - step * std::abs(string - longest), chance.Int(3, 6));
  return frame.Finish();
}

// Bars that cross, with a knot where they do.
Sketch Trellis(Random& chance) {
  const int mesh = chance.Int(3, 5);
  const int courses = mesh == 3 ? chance.Int(2, 4) : 2;
  // Mesh 3 with three courses gives 2 + 9 = 11, mesh 4 with two gives 10. The frame rounds an odd
  // foot up, so its size is 8, 10 or 12.
  const int foot = 2 + courses * mesh + OneOf(chance, {0, 0, 1});
  Frame frame(chance, foot + foot % 2);
  const int shift = chance.Int(0, 2);
  // The product is taken before the remainder, so the top moves up to row 1 only for mesh 3 with
  // shift 1. There the first crossing is at x = 3, and the odd x needs an odd row.
  const int top = 2 - shift * mesh % 2;
  frame.Ceiling(2);
  for (int course = 0; course < courses; ++course) {
    const int row = top + course * mesh;
    // Courses are staggered by one mesh: with mesh 3 and shift 0 the first has its peaks at x = 0,
    // 6 and 12, the second at 3 and 9.
    for (int x = (course + shift) % 2 * mesh; x <= 12; x += 2 * mesh) {
      if (course > 0 && x < 9) frame.Jewel({x, row}, 0);
      // Starts mesh - 1 to the left of the peak and as many rows below it, then takes mesh - 1
      // steps of each kind. For mesh 3 and a peak at {3, 5} that is {1, 7} and "RRrr".
      frame.Walk({x - mesh + 1, row + mesh - 1}, Times(mesh - 1, 'R') + Times(mesh - 1, 'r'), link, 7);
    }
  }
  frame.Post(chance.Int(8, 10), 10, 2, frame.Last(), plain);
  return frame.Finish();
}

// Shelves from one wall and the other in turn.
Sketch Switchback(Random& chance) {
  const int shelves = chance.Int(2, 4);
  const int pitch = shelves == 3 ? 3 : chance.Int(4, 6);
  const int thickness = shelves == 3 ? 1 : 2;
  // Three shelves at pitch 3, or two at pitch 5, need the taller frame; two at pitch 4 fit into
  // 10.
  Frame frame(chance, shelves == 3 || pitch == 5 ? 12 : 10, Frame::Sides::either);
  const int reach = chance.Int(1, 6);
  frame.Ceiling(2);
  for (int shelf = 0; shelf < shelves; ++shelf) {
    // Multiplying x by `side` lets one test serve both walls: with reach 3 a shelf covers x >= -3
    // for side 1 and x <= 3 for side -1.
    const int side = shelf % 2 ? -1 : 1;
    const int row = frame.Last() - pitch * shelf;
    // Centred on the shelf's free end, -side * reach, so the hearts stick out one x beyond it.
    frame.Post(-side * reach - 1, -side * reach + 1, row - 1, row, heart);
    frame.Wall(shell,
               [&](Spot s) { return s.row <= row && s.row > row - thickness && s.x * side >= -reach; });
    frame.Post(side > 0 ? 9 : -10, side > 0 ? 10 : -9, 2, row - 1, link);
  }
  return frame.Finish();
}

// Cones of rock with a crystal at each tip.
Sketch Stalactites(Random& chance) {
  Frame frame(chance, OneOf(chance, {8, 10, 12}));
  const int lesser = frame.Last() - chance.Int(1, 5);
  const bool middle = Toss(chance);
  const Spot tips[] = {{0, middle ? frame.Last() : lesser},
                       {chance.Int(7, 9), middle ? lesser : frame.Last()}};
  frame.Ceiling(2);
  for (const Spot tip : tips) {
    // The maximum keeps the waist above the two heart rows at the tip. For a tip in row 9 it is 9
    // - 3 = 6: plain down to row 6, link in row 7, hearts in rows 8 and 9.
    const int waist = tip.row - std::max(2, (tip.row - 2) / 2);
    frame.Post(tip.x - 3, tip.x + 3, 2, 2, plain);
    frame.Post(tip.x - 2, tip.x + 2, 3, waist, plain);
    frame.Post(tip.x - 1, tip.x + 1, waist + 1, tip.row - 2, link);
    frame.Post(tip.x - 1, tip.x + 1, tip.row - 1, tip.row, heart);
  }
  return frame.Finish();
}

// A rim on spokes.
Sketch Cartwheel(Random& chance) {
  const int radius = chance.Int(3, 5);
  // The bigger wheel must hang at row 6: with radius 4 that already gives a size of 6 + 8 - 2 =
  // 12. Radius 3 gives 10 or 12.
  const Spot hub{0, radius == 4 ? 6 : OneOf(chance, {6, 8})};
  Frame frame(chance, hub.row + 2 * radius - 2);
  frame.Ceiling(chance.Int(1, 3));
  frame.Jewel(hub, radius - 3);
  frame.Ring(hub, radius, shell);
  const bool level = Toss(chance);
  // Spokes stay inside the rim. Level ones are the hub's own row and an upright strip up to x = 1;
  // the others are diagonals, where x equals the number of rows from the hub.
  frame.Wall(link, [&](Spot s) {
    const int rows = std::abs(s.row - hub.row);
    return hub.StepsTo(s) < radius && (level ? rows == 0 || s.x <= 1 : s.x == rows);
  });
  // Ends in the row above the rim: a hub in row 6 with radius 3 gives rows 1 to 2.
  frame.Post(0, radius - 1, 1, hub.row - radius - 1, link);
  frame.Beam(frame.Last(), 0, 3, plain);
  frame.Pendant(9, 1, chance.Int(2, 4) + (radius == 3 ? 1 : 0), 2);
  return frame.Finish();
}

// A basket on two ropes.
Sketch Cradle(Random& chance) {
  Frame frame(chance, OneOf(chance, {10, 12}));
  const int rim = frame.Last() - chance.Int(2, 4);
  const int rope = chance.Int(6, 9);
  frame.Ceiling(2);
  frame.Cord(rope, 2, rim - 1);
  const int heap = chance.Int(2, 4);
  // A heap that narrows by one x a row upward: with heap 3 it goes to x = 4, 3 and 2 from the rim
  // up. Its lowest row is the rim itself, which the shell's test covers too, so keep the order of
  // the two calls.
  frame.Wall(heart,
             [&](Spot s) { return s.row <= rim && s.x <= heap + 1 - (rim - s.row) && s.row > rim - heap; });
  frame.Wall(shell, [&](Spot s) { return s.row >= rim && s.x <= rope + 1 - (s.row - rim); });
  return frame.Finish();
}

// Roofs that widen downward on one mast, bells at their eaves.
Sketch Pagoda(Random& chance) {
  const int roofs = chance.Int(2, 4);
  Frame frame(chance, roofs == 2 ? 10 : 12);
  const int widest = chance.Int(8, 11);
  const int narrowing = chance.Int(1, 3);
  frame.Ceiling(1);
  for (int roof = 0; roof < roofs; ++roof) {
    const int eaves = frame.Last() - 2 - 3 * roof;
    const int reach = widest - narrowing * roof;
    // Each roof is two rows, the upper one three x shorter. With widest 9 and narrowing 2 the
    // eaves reach 9, 7 and 5 from the lowest roof up.
    frame.Wall(shell, [&](Spot s) {
      return (s.row == eaves && s.x <= reach) || (s.row == eaves - 1 && s.x <= reach - 3);
    });
  }
  frame.Post(0, 2, 1, frame.Last() - 2, link);
  frame.Pendant(OneOf(chance, {6, 8}), frame.Last() - 1, frame.Last(), 2);
  frame.Pendant(0, frame.Last() - 1, frame.Last(), 2);
  return frame.Finish();
}

// The shank ends in the row above the flukes, which are two parallel walks with the same steps,
// the second starting one x and one row further on. The hearts are placed from the spot the first
// walk returns, so a longer fluke carries them along.
Sketch Anchor(Random& chance) {
  Frame frame(chance, OneOf(chance, {10, 12}));
  const int flukes = chance.Int(2, 4);
  const int stock = chance.Int(3, 5);
  frame.Ceiling(2);
  frame.Beam(stock, 0, chance.Int(4, 7), plain);
  frame.Cord(0, 2, frame.Last() - 2);
  const Spot tip = frame.Walk({0, frame.Last() - 1}, ">>" + Times(flukes, 'R'), shell, 3);
  frame.Walk({1, frame.Last()}, ">>" + Times(flukes, 'R'), shell, 3);
  frame.Walk({tip.x + 1, tip.row - 1}, "r>L", heart);
  return frame.Finish();
}

// The recipes are local to this file, so one that isn't listed here can't be reached from outside.
// The entries are in order of their names, which puts Scales under "p".
constexpr Recipe kStructures[] = {
    {"anchor", Anchor},
    {"arches", Arches},
    {"bank pockets", BankPockets},
    {"bridge", Bridge},
    {"cartwheel", Cartwheel},
    {"chains", Chains},
    {"chambers", Chambers},
    {"chandelier", Chandelier},
    {"chimes", Chimes},
    {"clusters", Clusters},
    {"comb", Comb},
    {"cradle", Cradle},
    {"funnel", Funnel},
    {"garlands", Garlands},
    {"hook", Hook},
    {"ladder", Ladder},
    {"pagoda", Pagoda},
    {"pair of scales", Scales},
    {"stalactites", Stalactites},
    {"switchback", Switchback},
    {"trellis", Trellis},
    {"vault", Vault},
};

}  // namespace

// The span points into a constant array that lives as long as the program, so callers may keep it.
std::span<const Recipe> StructureRecipes() {
  return kStructures;
}

}  // namespace game::generator
