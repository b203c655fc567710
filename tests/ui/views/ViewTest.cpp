/*
 * Checks how a view follows its model and how camera components pick values by the shape of the
 * screen. A setter on the model compares, stores and then raises PropertyChanged with the
 * property's name; the view bound to it redraws that property, while a change of model redraws the
 * whole view. GardenView writes down what it was asked to draw, so both the number and the order
 * of redraws can be compared.
 */
#include <cmath>
#include <optional>

#include "engine/canvas/Screen.h"
#include "engine/render/Camera.h"
#include "support/WorldTest.h"
#include "ui/views/BaseView.h"

using engine::Vec2;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct GardenModel : game::BaseViewModel {
  // Returns true only if the value differed, and only then are the handlers called.
  bool SetBerries(int value) { return SetProperty(berries, value, "Berries"); }
  int berries = 0;

  float ripeness = 0;
  Vec2 gate;
  std::optional<Vec2> well;
  using IViewModel::SetProperty;
};

class GardenView : public game::BaseView<GardenModel> {
 public:
  std::vector<std::string> drawn;

 protected:
  void RefreshView() override { drawn.push_back(ViewModel() ? "all" : "nothing"); }
  void RefreshProperty(const std::string& key) override {
    drawn.push_back(key + " " + std::to_string(ViewModel()->berries));
  }
};

class ViewTest : public WorldTest {};

}  // namespace

TEST_F(ViewTest, TellsOfEachChangeOnce) {
  GardenModel model;
  std::vector<std::string> told;
  model.PropertyChanged.Add([&](game::IViewModel&, const std::string& name) { told.push_back(name); });
  EXPECT_TRUE(model.SetBerries(3));
  EXPECT_FALSE(model.SetBerries(3));
  EXPECT_THAT(std::exchange(told, {}), ElementsAre("Berries"));

  // A number that is none is the same again; a place with such a part never is.
  EXPECT_TRUE(model.SetProperty(model.ripeness, NAN, "Ripeness"));
  EXPECT_FALSE(model.SetProperty(model.ripeness, NAN, "Ripeness"));
  EXPECT_TRUE(model.SetProperty(model.gate, Vec2{NAN, 0}, "Gate"));
  EXPECT_TRUE(model.SetProperty(model.gate, Vec2{NAN, 0}, "Gate"));
  // Two empty values are equal, while a place at zero differs from no place at all.
  EXPECT_FALSE(model.SetProperty(model.well, std::nullopt, "Well"));
  EXPECT_TRUE(model.SetProperty(model.well, Vec2{}, "Well"));
  EXPECT_THAT(std::exchange(told, {}), ElementsAre("Ripeness", "Gate", "Gate", "Well"));

  // A missing name is refused before anything is written: berries stays at 3 and no handler runs.
  EXPECT_FALSE(model.SetProperty(model.berries, 7, ""));
  EXPECT_EQ(model.berries, 3);
  EXPECT_THAT(told, IsEmpty());
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("missing propertyName")));
}

TEST_F(ViewTest, FollowsOneModelAtATime) {
  GardenModel one, other;
  auto& view = engine::NewObject<GardenView>("View");
  // Four calls draw three times, since setting the present model again does nothing. Coming back
  // to the first model must leave a single handler on it, or "Berries 2" would be drawn twice.
  for (GardenModel* model : {&one, &one, &other, &one}) view.SetViewModel(model);
  other.SetBerries(1);
  one.SetBerries(2);
  view.SetViewModel(nullptr);
  one.SetBerries(3);
  EXPECT_THAT(view.drawn, ElementsAre("all", "all", "all", "Berries 2", "nothing"));

  view.SetViewModel(&one);
  // The model outlives the view, so the view has to take its handler off when it is destroyed;
  // otherwise the next change would call into a dead object.
  engine::DestroyNow(&view.Object());
  one.SetBerries(4);
  EXPECT_FALSE(one.PropertyChanged.HasHandlers());
}

TEST_F(ViewTest, AdjustsToTallScreens) {
  auto made = TemplateOf(R"({"name":"Eye","Camera":{"viewport":[0,0,1,0.5]},
    "CameraSizeByModel":{"m_originalSize":5,"m_newSize":6},
    "CameraViewportByModel":{"m_newViewPort":[0,0.1,1,0.8]},
    "PositionByModel":{"m_originalLocalPosition":[1,2],"m_newLocalPosition":[3,4]}})");
  // 1920 / 1080 is 1.78 and keeps the original values; 1944 / 1080 is 1.8 and already counts as
  // tall. The height of 0.5 comes from the camera itself, as its viewport component lists only a
  // new one.
  struct {
    Vec2 screen;
    float size, height, x;
  } const cases[] = {{{1080, 1920}, 5, 0.5f, 1}, {{1080, 1944}, 6, 0.8f, 3}};
  for (const auto& expected : cases) {
    engine::Screen::Resize(expected.screen);
    auto& camera = *engine::Instantiate(made).Get<engine::Camera>();
    Frames(1);
    EXPECT_EQ(camera.orthographicSize, expected.size);
    EXPECT_EQ(camera.viewport.height, expected.height);
    EXPECT_EQ(camera.GetTransform().LocalPosition().x, expected.x);
    // Taking over 7 and then spoiling the size shows that RefreshUi brings back the value that was
    // taken, in either kind of screen.
    camera.orthographicSize = 7;
    EXPECT_TRUE(engine::CallMethod(camera.Object(), "TakeCurrentEditorValues"));
    camera.orthographicSize = 1;
    EXPECT_TRUE(engine::CallMethod(camera.Object(), "RefreshUi"));
    EXPECT_EQ(camera.orthographicSize, 7);
  }
}
