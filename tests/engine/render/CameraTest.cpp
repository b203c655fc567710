#include "engine/canvas/Canvas.h"
#include "engine/canvas/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Painter.h"
#include "engine/render/QuadRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TextMesh.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

const Rgba kRed(255, 0, 0), kGreen(0, 255, 0), kBlue(0, 0, 255), kBlack(0, 0, 0);

std::shared_ptr<Sprite> Halves(Rgba left, Rgba right) {
  Image image(20, 10, right);
  for (int i = 0; i < 100; ++i) image.At(i / 10, i % 10) = left;
  return Sprite::Of(std::make_shared<Texture>(image));
}

// A camera that sees 10 x 10 units on 100 x 100 pixels.
class CameraTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    Screen::Resize({100, 100});
    camera = &NewObject<Camera>("Camera");
    camera->Object().SetTag("MainCamera");
  }

  QuadRenderer& Quad(Color color, Vec3 place = {}) {
    auto& quad = NewObject<QuadRenderer>("Quad");
    quad.color = color;
    quad.GetTransform().SetPosition(place);
    return quad;
  }
  Image Draw() {
    painter->BeginFrame();
    Camera::DrawAll(*painter);
    painter->EndFrame();
    return painter->Read();
  }
  // What is seen at a place in the world.
  Rgba At(Vec2 world) {
    Vec2 pixel = camera->WorldToScreen(world);
    return Draw().At(static_cast<int>(pixel.x), 99 - static_cast<int>(pixel.y));
  }

  Camera* camera;
  std::unique_ptr<Painter> painter = Painter::OffScreen(100, 100);
};

TEST_F(CameraTest, DrawsByLayerThenOrderThenDepthThenScene) {
  QuadRenderer& red = Quad(Color{1, 0, 0, 1});
  QuadRenderer& green = Quad(Color{0, 1, 0, 1});
  EXPECT_EQ(At({}), kGreen);
  red.SetEnabled(false);
  red.SetEnabled(true);
  EXPECT_EQ(At({}), kGreen) << "Coming back changes no order";
  red.Object().SetSiblingIndex(5);
  EXPECT_EQ(At({}), kRed);
  red.GetTransform().SetPosition({0, 0, 1});
  EXPECT_EQ(At({}), kGreen) << "Further away";
  red.SetSortingOrder(1);
  EXPECT_EQ(At({}), kRed);
  green.SetSortingLayer("Board");
  EXPECT_EQ(At({}), kGreen);
  red.SetSortingLayer("OnTop");
  EXPECT_EQ(At({}), kRed);
  red.SetSortingLayer("Nowhere");
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_EQ(red.GetSortingLayer().Name(), "OnTop");
}

TEST_F(CameraTest, SeesItsLayersOnItsPartOfTheScreen) {
  Quad(Color{1, 0, 0, 1}).size = {100, 100};
  QuadRenderer& hidden = Quad(Color{0, 1, 0, 1});
  hidden.Object().SetLayer(8);
  camera->cullingMask = ~Layers(8);
  EXPECT_EQ(At({}), kRed);
  camera->cullingMask = Layers(8);
  EXPECT_EQ(At({}), kGreen);
  EXPECT_EQ(At({3, 0}), kBlack);

  camera->viewport = {0.25f, 0, 0.5f, 1};
  camera->cullingMask = kAllLayers;
  Image image = Draw();
  EXPECT_EQ(image.At(24, 50), kBlack);
  EXPECT_EQ(image.At(25, 50), kRed);
  EXPECT_EQ(image.At(75, 50), kBlack);
  auto& over = NewObject<Camera>("Over");
  over.depth = 1;
  over.clears = true;
  over.background = {0, 0, 1, 1};
  over.cullingMask = 0;
  over.viewport = {0, 0, 1, 0.5f};
  EXPECT_EQ(Draw().At(30, 49), kRed);
  EXPECT_EQ(Draw().At(30, 50), kBlue);
}

TEST_F(CameraTest, LeavesToCanvasesWhatStandsOnThem) {
  auto& canvas = NewObject<Canvas>("Canvas");
  QuadRenderer& quad = Quad(Color{1, 0, 0, 1});
  EXPECT_EQ(At({}), kRed);
  quad.Object().SetParent(&canvas.Object());
  EXPECT_EQ(At({}), kBlack);
  Canvas::UpdateLayouts();
  painter->BeginFrame();
  Canvas::DrawAll(*painter);
  // It stands where the camera would show it.
  EXPECT_EQ(painter->Read().At(50, 50), kRed);
  quad.Object().SetParent(nullptr);
  EXPECT_EQ(At({}), kRed);
}

TEST_F(CameraTest, TurnsPlacesIntoPixelsAndBack) {
  Screen::Resize({200, 100});
  EXPECT_EQ(Camera::Main(), camera);
  EXPECT_EQ(camera->Aspect(), 2);
  EXPECT_EQ(camera->WorldToScreen({1, 2}), Vec2(110, 70));
  camera->viewport = {0.5f, 0, 0.5f, 1};
  EXPECT_EQ(camera->Aspect(), 1);
  EXPECT_EQ(camera->WorldToScreen({}), Vec2(150, 50));
  EXPECT_LT(Distance(camera->ViewportToWorld({1, 0}), {5, -5}), 1e-4f);
  EXPECT_TRUE(camera->Sees({4.9f, 0, 1, 1}));
  EXPECT_FALSE(camera->Sees({5.1f, 0, 1, 1}));

  camera->GetTransform().SetPosition({3, 4});
  camera->GetTransform().SetRotation(90);
  camera->fieldOfView = 90;
  Vec2 screen = camera->WorldToScreen({3, 5});
  EXPECT_NEAR(screen.x, 150 + 10 / std::sqrt(3.0f), 0.01f);  // Up is to the right, and smaller.
  EXPECT_NEAR(screen.y, 50, 0.01f);
  EXPECT_LT(Distance(camera->ScreenToWorld(screen), {3, 5}), 1e-4f);
  EXPECT_LT(Distance(camera->ViewportToWorld({0.5f, 0.5f}), {3, 4}), 1e-4f);
  camera->SetEnabled(false);
  EXPECT_EQ(Camera::Main(), nullptr);
}

TEST_F(CameraTest, RendersAPictureOfItsOwn) {
  Quad(Color{1, 0, 0, 1}, {1, 0});
  auto render = [&] {
    Image image = camera->Render(20, 10);
    ASSERT_EQ(image.pixels.size(), 200u);
    EXPECT_EQ(image.At(10, 4), kRed);
    EXPECT_EQ(image.At(12, 4), kBlack);
    EXPECT_EQ(std::ranges::count(image.pixels, kRed), 1);
  };
  render();
  EXPECT_EQ(painter->Size(), Vec2(100, 100));
  painter.reset();
  render();
}

TEST_F(CameraTest, MaterialsAreSharedUntilOneIsOwn) {
  auto material = std::make_shared<Material>();
  material->mainTexture = Halves(kGreen, kBlue);
  QuadRenderer &left = Quad({}, {-2, 0}), &right = Quad({}, {2, 0});
  left.SetSharedMaterial(material);
  right.SetSharedMaterial(material);
  material->mainTextureOffset = {0.5f, 0};
  EXPECT_EQ(At({-2.4f, 0}), kBlue);
  EXPECT_EQ(At({1.6f, 0}), kBlue);
  right.OwnMaterial().mainTextureOffset = {};
  EXPECT_EQ(At({-2.4f, 0}), kBlue);
  EXPECT_EQ(At({1.6f, 0}), kGreen);
  material->mainTexture = nullptr;
  material->color = {1, 0, 0, 1};
  EXPECT_EQ(At({-2, 0}), kRed);
  material->SetFloat("_Disable", 1);
  Rgba disabled = At({-2, 0});
  EXPECT_TRUE(disabled.r == disabled.g && disabled.g == disabled.b && disabled.r > 0);
}

TEST_F(CameraTest, SpritesKeepTheirPivotWhenMirroredOrStretched) {
  auto& renderer = NewObject<SpriteRenderer>("Sprite");
  renderer.sprite = Halves(kGreen, kRed);
  renderer.sprite->pivot = {0, 0.5f};
  renderer.sprite->pixelsPerUnit = 10;
  EXPECT_EQ(At({0.5f, 0}), kGreen);
  EXPECT_EQ(At({1.5f, 0}), kRed);
  renderer.flipX = true;
  EXPECT_EQ(At({-0.5f, 0}), kGreen);
  EXPECT_EQ(At({-1.5f, 0}), kRed);
  EXPECT_EQ(At({0.5f, 0}), kBlack);
  renderer.drawMode = SpriteDrawMode::Tiled;
  renderer.size = {4, 1};
  EXPECT_EQ(At({-3.5f, 0}), kRed);
  EXPECT_EQ(renderer.WorldBounds(), (Rect{-4, -0.5f, 4, 1}));
}

TEST_F(CameraTest, LinesRunThroughTheirPointsInTheirColours) {
  auto& line = NewObject<LineRenderer>("Line");
  line.GetTransform().SetPosition({2, 2});
  line.points = {{-4, 0}, {4, 0}, {4, 4}};
  line.startWidth = line.endWidth = 1;
  line.gradient = Gradient({{0, {1, 0, 0, 1}}, {0.5f, {1, 0, 0, 1}}, {0.51f, {0, 0, 1, 1}}}, {{0, 1}});
  EXPECT_EQ(At({-3, 0}), kRed);
  EXPECT_EQ(At({1, 0.3f}), kRed);
  EXPECT_EQ(At({3, 0}), kBlue);
  EXPECT_EQ(At({4.4f, -0.4f}), kBlue) << "The corner is filled";
  EXPECT_EQ(At({4, 3}), kBlue);
  EXPECT_EQ(At({0, 1}), kBlack);
  line.useWorldSpace = false;
  EXPECT_EQ(At({1, 2}), kRed);
  line.points = {{0, 0}};
  EXPECT_EQ(At({2, 2}), kBlack);
}

TEST_F(CameraTest, AuthoredRenderersFindTheirAssets) {
  auto object = TemplateOf(R"({"name": "Sign",
      "SpriteRenderer": {"sprite": "Bubbles/Red", "sortingLayer": "Foreground", "drawMode": "Simple"},
      "children": [{"name": "Label", "TextMesh": {"text": "5", "size": 300, "color": "#0000FF", "sortingLayer": "OnTop"}}]})");
  GameObject& sign = Instantiate(object);
  auto* sprite = sign.Get<SpriteRenderer>();
  ASSERT_TRUE(sprite->sprite);
  EXPECT_EQ(sprite->GetSortingLayer().Name(), "Foreground");
  Image image = Draw();
  EXPECT_GT(std::ranges::count(image.pixels, kBlue), 20);
  EXPECT_GT(std::ranges::count_if(image.pixels, [](Rgba glass) { return glass.r > glass.b + 60; }), 20);
  TemplateOf(R"({"name": "X", "SpriteRenderer": {"sprite": "Bubbles/None", "sortingLayer": "Nowhere"}})");
  EXPECT_EQ(TakeErrors().size(), 2u);
}

}  // namespace
}  // namespace engine
