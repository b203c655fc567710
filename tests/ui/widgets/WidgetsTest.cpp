#include "engine/canvas/Text.h"
#include "engine/render/SpriteRenderer.h"
#include "support/ScreenTest.h"
#include "ui/motion/Rotate.h"
#include "ui/texts/DynamicTextScaleExtentions.h"
#include "ui/widgets/SetSortingLayer.h"

namespace game {
namespace {

using engine::Text;
using testing::ElementsAre;

class WidgetsTest : public ScreenTest {};

TEST_F(WidgetsTest, ATextKeepsTheSizeThatFitsUntilItIsFittedAgain) {
  Show(
      R"({"name": "Label", "Rect": {"size": [200, 60]}, "Text": {"size": 50, "text": "Hi", "wrap": false}})");
  auto& text = The<Text>("Label");
  DynamicTextScaleExtentions::UpdateText(&text, "A much longer text");
  Frames(2);
  float small = text.FontSize();
  EXPECT_LT(small, 30);
  EXPECT_EQ(small, std::round(small));
  EXPECT_FALSE(text.IsBestFit());
  text.SetText("Hi");
  Frames(2);
  EXPECT_EQ(text.FontSize(), small);
  DynamicTextScaleExtentions::UpdateTextScale(&text);
  Frames(2);
  EXPECT_GT(text.FontSize(), 40) << "it grows again";
  DynamicTextScaleExtentions::UpdateText(nullptr, "nobody");
}

TEST_F(WidgetsTest, ThingsTurnLikeWheelsAndSpinLikeCoins) {
  Show(
      R"({"name": "Wheel", "rotation": 10, "Rotate": {}}, {"name": "Coin", "scale": 2, "Rotate": {"m_rotationAxis": "Y", "m_degreesPerSecond": 90}})");
  Frames(1, 0.25f);
  EXPECT_NEAR(At("Wheel").transform.LocalRotation(), 100, 0.01f);
  Frames(3, 0.25f);
  EXPECT_NEAR(At("Coin").transform.LocalScale().x, 0, 0.01f);
  EXPECT_EQ(At("Coin").transform.LocalScale().y, 2);
}

TEST_F(WidgetsTest, AGroupOfRenderersMovesOverOthersTogether) {
  engine::GameObject& group = engine::Instantiate(TemplateOf(
      R"({"name": "Group", "SortingOrder": {}, "SetSortingLayer": {}, "SpriteRenderer": {"sortingOrder": 3},
                     "children": [{"name": "Part", "SpriteRenderer": {"sortingOrder": -1}}]})"));
  auto orders = [&] {
    std::vector<int> found;
    for (auto* renderer : group.GetAllInChildren<engine::Renderer>())
      found.push_back(renderer->SortingOrder());
    return found;
  };
  group.Get<SortingOrder>()->SetSortingOrder(2);
  EXPECT_THAT(orders(), ElementsAre(103, 99));
  group.Get<SortingOrder>()->SetSortingOrder(0);
  EXPECT_THAT(orders(), ElementsAre(3, -1));
  group.Get<SetSortingLayer>()->SetLayer("OnTop");
  for (auto* renderer : group.GetAllInChildren<engine::Renderer>())
    EXPECT_EQ(renderer->GetSortingLayer().Name(), "OnTop");
}

}  // namespace
}  // namespace game
