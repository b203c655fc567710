/*
 * Shows a map of level buttons built from JSON, taps them and looks at which levels the map was
 * told of. Init() has to run first, as it is followed by the check of which buttons the map has
 * gathered. OrchardMap records the index of a clicked level, so locked and unlocked buttons can be
 * told apart by what arrives.
 */
#include "support/ScreenTest.h"
#include "ui/views/BaseMapLevelButton.h"
#include "ui/views/BaseWorldMap.h"

namespace game {

class OrchardMap : public BaseWorldMap {
 public:
  std::vector<int> clicked;

 protected:
  void OnMapLevelButtonClicked(IMapLevelButton& button) override { clicked.push_back(button.levelIndex()); }
};
ENGINE_COMPONENT(OrchardMap);

namespace {

using testing::ElementsAre;

class WorldMapTest : public ScreenTest {
 protected:
  // y serves both as offset and as level index, so Level("High", 200) stands 200 up and shows the
  // number 201. `more` is put in front of another member and must end with a comma.
  static std::string Level(const std::string& name, int y, const std::string& more = "") {
    return R"({"name": ")" + name + R"(", "Rect": {"offset": [0, )" + std::to_string(y) +
           R"(], "size": [200, 100]}, "HitArea": {}, "Button": {}, )" + more +
           R"("BaseMapLevelButton": {"m_levelIndex": )" + std::to_string(y) +
           R"(, "button": ".", "levelNumberText": "Number", "stars": ["One", "Two", "Three"]},
           "children": [{"name": "Number", "Text": {}}, {"name": "One"}, {"name": "Two"}, {"name": "Three"}]})";
  }
};

TEST_F(WorldMapTest, UnlockedLevelsAreChosenByATap) {
  Show(R"({"name": "Map", "OrchardMap": {}, "children": [)" + Level("Low", 0) + ", " + Level("High", 200) +
       ", " + Level("Later", 400, R"("active": false, )") + "]}");
  auto& map = The<OrchardMap>("Map");
  map.Init();
  EXPECT_EQ(map.MapLevelButtons().size(), 2u) << "not those that are off";
  EXPECT_EQ(The<engine::Text>("High/Number").GetText(), "201");

  // While locked, the level hides its number and a tap on it doesn't reach the map.
  The<BaseMapLevelButton>("High").SetLocked(true);
  EXPECT_FALSE(engine::FindObject("High")->Find("Number")->IsActive());
  Tap("High");
  Tap("Low");
  EXPECT_THAT(map.clicked, ElementsAre(0));
  The<BaseMapLevelButton>("High").SetLocked(false);
  Tap("High");
  EXPECT_THAT(map.clicked, ElementsAre(0, 200));
}

TEST_F(WorldMapTest, ALevelShowsThePictureForItsStars) {
  Show(Level("Low", 0));
  auto& level = The<BaseMapLevelButton>("Low");
  for (int count : {2, 0, 3}) {
    level.SetStarCount(count);
    int shown = 0;
    // Child 0 is the number, children 1 to 3 are the pictures. Active ones are strung together as
    // digits: 1 and 2 at once would give 12 and not pass for 2.
    for (int i = 1; i <= 3; ++i)
      if (At("Low").Children()[static_cast<std::size_t>(i)]->IsActive()) shown = shown * 10 + i;
    EXPECT_EQ(shown, count);
  }
}

}  // namespace
}  // namespace game
