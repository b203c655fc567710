#pragma once

#include "engine/objects/Component.h"
#include "engine/physics/Physics.h"
#include "engine/render/Image.h"

namespace engine {

class Painter;

// Looks at the world from its object's place, without perspective, and shows it on a part of the screen.
class Camera : public Component {
 public:
  // The first one switched on whose object has the tag "MainCamera"; null if there is none.
  static Camera* Main();

  float orthographicSize = 5;  // Half the height of what it sees, in units of the world.
  // Zooms as a lens does; orthographicSize holds at 60.
  float fieldOfView = 60;
  // The part of the screen that it fills, from 0 to 1.
  Rect viewport{0, 0, 1, 1};
  LayerMask cullingMask = kAllLayers;
  // Cameras with a higher depth draw over the others.
  int depth = 0;
  bool clears = false;  // Fills its viewport with the background first.
  Color background{0, 0, 0, 1};

  // Width by height of what it sees: that of its part of the screen, unless it was set.
  float Aspect() const;
  void SetAspect(float aspect) { aspect_ = aspect; }
  void ResetAspect() { aspect_ = 0; }

  // Screen points are pixels from the lower left corner, viewport points run from 0 to 1 within its part.
  Vec2 WorldToScreen(Vec2 world) const;
  Vec2 ScreenToWorld(Vec2 pixels) const;
  Vec2 ViewportToWorld(Vec2 part) const;
  // Whether any of a rectangle of the world can be seen.
  bool Sees(const Rect& world) const;

  // What it sees now, as a picture of its own.
  Image Render(int width, int height);

  void Fields(engine::Fields& f) override;

  // What all cameras see, lower depths first.
  static void DrawAll(Painter& painter);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  // From the world to the pixels of a target that the viewport takes the given part of.
  Affine View(const Rect& pixels) const;
  Rect Part(Vec2 screen) const;
  void Draw(Painter& painter, const Rect& pixels) const;
  void Fill(Painter& painter, const Rect& pixels) const;

  float aspect_ = 0;
};

}  // namespace engine
