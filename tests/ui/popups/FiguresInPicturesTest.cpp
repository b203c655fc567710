/*
 * Draws the pictures of popup templates with and without their figures and checks that a figure
 * stays clear of the frame at the top and the bottom. FindStages collects such pictures from the
 * JSON, each is put on a canvas by itself, and RowsOf finds the rows of pixels that a figure
 * changes at several moments. The templates come from walking the folder, so a new one there is
 * looked at without a change here.
 */
#include <algorithm>
#include <filesystem>
#include <limits>
#include <set>

#include "engine/animation/SkeletonRenderer.h"
#include "engine/app/Driver.h"
#include "engine/canvas/RectTransform.h"
#include "engine/files/Files.h"
#include "engine/resources/Asset.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using FiguresInPicturesTest = WorldTest;

// The framed pictures of a template in which somebody stands.
void FindStages(const engine::Json& object, std::vector<engine::Json>& found) {
  const engine::Json::Array& children = object["children"].Elements();
  const auto isFigure = [](const engine::Json& child) { return child.Has("SkeletonRenderer"); };
  // The name is enough for a stage whose own object gives no sprite.
  const bool isPicture = object["Image"].Has("sprite") || object["name"].AsText() == "Frame/Body/Stage";
  if (isPicture && std::ranges::any_of(children, isFigure)) found.push_back(object);
  // Goes on below a match too, so a picture inside a picture is found.
  for (const engine::Json& child : children) FindStages(child, found);
}

// Starts as an empty range, so that min and max take on the first rows found.
struct Rows {
  int first = std::numeric_limits<int>::max();
  int last = -1;
};

// Of the pixels that change when the figure goes, while it moves; also at the top of its highest hop.
Rows RowsOf(engine::Driver& play, engine::GameObject& figure) {
  Rows rows;
  for (int frames : {1, 12, 24, 16, 20}) {
    figure.SetActive(true);
    play.Frames(frames);
    const engine::Image with = play.Picture();
    figure.SetActive(false);
    // No frame runs between the two pictures, so what differs comes from the figure and not from
    // other things that move.
    const engine::Image without = play.Picture();
    const auto first = std::ranges::mismatch(with.pixels, without.pixels).in1;
    if (first == with.pixels.end()) continue;
    // Searches from the end. A reverse iterator to pixel i is i + 1 steps before rend, hence the -
    // 1. With a width of 1080, pixel 5400 lies in row 5.
    const auto last = std::ranges::mismatch(with.pixels.rbegin(), with.pixels.rend(), without.pixels.rbegin(),
                                            without.pixels.rend());
    rows.first = std::min(rows.first, static_cast<int>(first - with.pixels.begin()) / with.width);
    rows.last = std::max(rows.last, static_cast<int>(with.pixels.rend() - last.in1 - 1) / with.width);
  }
  return rows;
}

TEST_F(FiguresInPicturesTest, NobodyInAPopupTouchesThePicturesFrame) {
  constexpr float kFrame = 6;
  std::set<std::string> checked;
  for (const auto& file : std::filesystem::directory_iterator(engine::ResourceFolder() + "/Popups")) {
    if (!file.is_regular_file() || file.path().extension() != ".json") continue;
    std::vector<engine::Json> stages;
    FindStages(engine::Json::Parse(engine::Files::ReadText(file.path().string()).value(), true), stages);
    for (engine::Json& stage : stages) {
      engine::Driver play({1080, 1440});
      // Some have their size from another template.
      if (!stage.Has("Rect")) stage.Set("Rect", engine::Json::Parse(R"({"size": [776, 400]})"));
      engine::Json screen = engine::Json::Parse(R"({"name": "Screen", "Canvas": {}})");
      screen.Set("children", engine::Json::MakeArray({stage}));
      engine::GameObject& picture =
          *engine::Instantiate(engine::BuildTemplate(screen, "test")).Children().front();
      TakeErrors();  // Its buttons call the popup, which isn't there.
      play.Frames();
      const engine::Rect room = engine::RectTransform::Of(picture).OnScreen();
      for (auto* figure : picture.GetAllInChildren<engine::SkeletonRenderer>(engine::Inactive::Include)) {
        // Two stems take off both endings of a name such as View.template.json.
        const std::string who = file.path().stem().stem().string() + "/" + figure->Object().Name();
        const Rows rows = RowsOf(play, figure->Object());
        // For a picture from 100 to 500, rows 106 to 493 may change.
        EXPECT_GE(rows.first, room.y + kFrame) << who;
        EXPECT_LT(rows.last, room.y + room.height - kFrame) << who;
        checked.insert(who);
      }
    }
  }
  // Without this the test would pass even if the search found no figure.
  EXPECT_THAT(checked, testing::IsSupersetOf(
                           {"MissionTallyPopup/Tuvo", "SecondChancePopup/Zinnet", "LevelInfoPopup/Brunko"}));
}

}  // namespace
}  // namespace game
