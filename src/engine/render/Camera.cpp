/*
 * Keeps the list of enabled cameras, converts between world and screen, and draws what each camera
 * sees. All of it rests on View, which maps the world to a rectangle of pixels: the conversions
 * and Sees pass the camera's part of the screen, Render a whole picture. DrawAll puts the list in
 * order of depth before it goes through it.
 */
#include "engine/render/Camera.h"

#include <algorithm>

#include "engine/canvas/Screen.h"
#include "engine/objects/GameObject.h"
#include "engine/render/Painter.h"
#include "engine/render/RenderQueue.h"

namespace engine {
namespace {

constexpr float kUsualView = 60;

// Those switched on, lower depths first, else as they came.
std::vector<Camera*> cameras;

}  // namespace

ENGINE_COMPONENT(Camera);

void Camera::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("orthographicSize", orthographicSize);
  f("fieldOfView", fieldOfView);
  f("viewport", viewport);
  f("cullingMask", cullingMask);
  f("depth", depth);
  f("clears", clears);
  f("background", background);
}

void Camera::OnEnable() {
  // Added at the end whatever its depth; DrawAll sorts later.
  cameras.push_back(this);
}
void Camera::OnDisable() {
  std::erase(cameras, this);
}

Camera* Camera::Main() {
  auto main =
      std::ranges::find_if(cameras, [](Camera* camera) { return camera->Object().Tag() == "MainCamera"; });
  return main == cameras.end() ? nullptr : *main;
}

// --- places ---

Rect Camera::Part(Vec2 screen) const {
  // A viewport with x 0.5 and width 0.5 on a screen 800 wide gives x 400, width 400.
  return {viewport.x * screen.x, viewport.y * screen.y, viewport.width * screen.x,
          viewport.height * screen.y};
}

float Camera::Aspect() const {
  if (aspect_ > 0) return aspect_;
  Rect part = Part(Screen::Size());
  return part.height > 0 ? part.width / part.height : 1;
}

Affine Camera::View(const Rect& pixels) const {
  // 1 at the usual 60 degrees; at 90 it is tan 45 / tan 30, about 1.73, so the camera sees that
  // much more.
  float zoom = std::tan(fieldOfView * kDegrees / 2) / std::tan(kUsualView * kDegrees / 2);
  float height = 2 * orthographicSize * zoom;
  float width = height * (aspect_ > 0 ? aspect_ : pixels.width / pixels.height);
  // Puts the camera's place at the centre of the pixels. With size 5 and no zoom, 800 by 600
  // pixels show 13.3 by 10 units, 60 pixels for each. A set aspect that differs from the pixels'
  // own stretches the picture.
  Affine toPixels{pixels.width / width, 0, 0, pixels.height / height, pixels.Center().x, pixels.Center().y};
  return toPixels * Affine::Of(GetTransform().Position(), GetTransform().Rotation(), {1, 1}).Inverse();
}

Vec2 Camera::WorldToScreen(Vec2 world) const {
  return View(Part(Screen::Size())).Apply(world);
}
Vec2 Camera::ScreenToWorld(Vec2 pixels) const {
  return View(Part(Screen::Size())).Inverse().Apply(pixels);
}

Vec2 Camera::ViewportToWorld(Vec2 place) const {
  Rect part = Part(Screen::Size());
  return ScreenToWorld(part.Min() + place * part.Size());
}

bool Camera::Sees(const Rect& world) const {
  Rect part = Part(Screen::Size()), place = View(part).Around(world);
  // Strict on every side, so a rectangle that only touches the edge isn't seen.
  return place.x < part.x + part.width && place.x + place.width > part.x && place.y < part.y + part.height &&
         place.y + place.height > part.y;
}

// --- drawing ---

void Camera::DrawAll(Painter& painter) {
  // The depth is a public field that may change between frames, so the order is checked each time;
  // the stable sort keeps equal depths as they were.
  if (!std::ranges::is_sorted(cameras, {}, &Camera::depth))
    std::ranges::stable_sort(cameras, {}, &Camera::depth);
  for (const Camera* camera : cameras) camera->Draw(painter, camera->Part(painter.Size()));
}

void Camera::Draw(Painter& painter, const Rect& pixels) const {
  // View would divide by these.
  if (pixels.width <= 0 || pixels.height <= 0) return;
  painter.PushClip(pixels);
  if (clears) Fill(painter, pixels);
  RenderQueue::Instance().Draw(painter, View(pixels), cullingMask);
  painter.PopClip();
}

void Camera::Fill(Painter& painter, const Rect& pixels) const {
  // Nothing needs drawing that would be covered as a whole.
  bool isAll = viewport == Rect{0, 0, 1, 1} && background.a == 1;
  isAll ? painter.Clear(background) : painter.DrawQuad(nullptr, pixels, {}, background);
}

Image Camera::Render(int width, int height) {
  std::unique_ptr<Painter> own;
  Painter* painter = Painter::Latest();
  // Own keeps a painter made here alive to the end; one that exists already is only borrowed.
  if (!painter) painter = (own = Painter::OffScreen(width, height)).get();
  Texture target(width, height);
  painter->PushTarget(target);
  painter->Clear(background);
  Draw(*painter, {0, 0, static_cast<float>(width), static_cast<float>(height)});
  // Read while the target is still pushed, as the picture is in it and not in what lies below.
  Image image = painter->Read();
  painter->PopTarget();
  return image;
}

}  // namespace engine
