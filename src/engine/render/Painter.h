#pragma once

#include <chrono>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/render/Texture.h"
#include "engine/render/device/DrawList.h"

namespace engine {

class PainterDevice;
class DeviceTexture;

class PainterError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

enum class Blend { Alpha, Additive };

// Draws to a window or to a picture in memory. Places are pixels of what is drawn to, from its lower left
// corner with y pointing up, or whatever the given map turns into these. Draws of one texture in a row reach
// the device together.
class Painter {
 public:
  // A size in the window system's units, which may have several pixels each. Throws PainterError without a
  // display. The picture's width by its height stays between the two aspects: a window of another shape shows
  // it between black edges.
  static std::unique_ptr<Painter> OpenWindow(const std::string& title, int width = 540, int height = 960,
                                             Vec2 aspects = {0, 1000});
  // Needs neither display nor graphics card and draws the same picture on every machine.
  static std::unique_ptr<Painter> OffScreen(int width, int height);
  ~Painter();

  // The one opened last; null when there is none.
  static Painter* Latest() { return latest_; }

  // Those of a window, from the next frame on.
  void SetAspects(Vec2 aspects);
  // From now on a frame doesn't wait for a picture to be read: that goes on in the background, and what is
  // drawn from it appears a few frames later. Nor need a frame hand over all of a large one. A
  // target still waits, as it may be drawn to only once.
  void LeaveOutLatePictures() { leavesOutLatePictures_ = true; }
  // Whether the last complete frame had to do without such a picture.
  bool HasLeftOut() const { return lastHasLeftOut_; }
  // The next frame has more time for such pictures, as the player doesn't see the scene yet.
  void HurryLatePictures() { hurries_ = true; }
  // Village and level have room in it, so that going back and forth reads nothing again.
  static constexpr std::size_t kMostForPictures = 192 << 20;
  // Lets go of what was read ahead and never drawn. While the pictures take more memory than this, those go
  // too that have not been seen for longest. They are read again when they are drawn.
  void Trim(std::size_t bytes = kMostForPictures);
  void BeginFrame(Color background = {0, 0, 0, 1});
  void EndFrame();

  // The size in pixels of what is being drawn to.
  Vec2 Size() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }
  // From a pointer's position as the window system reports it, with y pointing down.
  Vec2 FromWindow(Vec2 point) const;
  Vec2 ToWindow(Vec2 pixels) const;
  // How many frames a second the screen shows.
  int FrameRate() const;
  bool DrawsInMemory() const;

  // Triangles, three indices each. Without a texture they have their vertices' colours.
  void Draw(Texture* texture, std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
            const Affine& map = {}, Blend blend = Blend::Alpha);
  void DrawQuad(Texture* texture, const Rect& place, const UvRect& uv = {}, const Shade& shade = {},
                const Affine& map = {}, Blend blend = Blend::Alpha);

  // Nothing is drawn outside of the rectangles pushed, given in pixels.
  void PushClip(const Rect& pixels);
  void PopClip();
  // Whether something within these bounds could be seen.
  bool IsInClip(const Rect& pixels) const;

  // Draws to a texture made for it, with its own size and without the present clip, until PopTarget.
  void PushTarget(Texture& target);
  void PopTarget();
  void Clear(Color color);

  // What has been drawn so far, with all of the target or a part of it; in a window only before EndFrame.
  Image Read();
  Image Read(const Rect& pixels);

  // Whether the last complete frame was the one before once more, so that the screen needed nothing.
  bool IsAtRest() const { return isAtRest_; }
  // How many batches the last frame takes a graphics card, if it was drawn in one go.
  int BatchCount() const;

 private:
  friend class Texture;
  // A target with the clips that belong to it.
  struct Layer {
    Texture* target;
    std::size_t clips;
  };

  explicit Painter(std::unique_ptr<PainterDevice> device);
  PixelRect ToPixels(const Rect& rect) const;
  void Reset();
  void BringBackTextures();
  void Enter(Texture* target);
  void Select(Texture* target);
  // Makes room in the batch; false when nothing of it would be seen.
  bool Extend(Texture* texture, std::size_t vertices, std::size_t indices, DrawList::Part& part);
  void Flush();
  // Null while the picture is late, and where it can't be had.
  DeviceTexture* CopyOf(Texture& texture);
  bool MayLeaveOut() const { return leavesOutLatePictures_ && !waitsForPictures_ && layers_.size() < 2; }
  bool MakeCopy(Texture& texture);
  // As much as this frame has time for; true when that was the rest.
  bool HandOver(Texture& texture);
  void Rewrite(Texture& texture, int x, int y, const Image& part);
  void Release(Texture& texture);

  static inline Painter* latest_ = nullptr;

  std::unique_ptr<PainterDevice> device_;
  std::vector<Layer> layers_;
  std::vector<PixelRect> clips_;
  int width_ = 0;
  int height_ = 0;
  DrawList waiting_;
  DrawList shown_;  // The last frame, if it was drawn in one go.
  bool isAtRest_ = false;
  bool isPartlyDrawn_ = false;  // The frame, whose rest waits.
  std::vector<Texture*> textures_;
  int frame_ = 0;
  bool leavesOutLatePictures_ = false;
  bool waitsForPictures_ = false;
  bool hurries_ = false;
  bool hasLeftOut_ = false;
  bool lastHasLeftOut_ = false;
  std::chrono::steady_clock::time_point frameBegan_ = std::chrono::steady_clock::now();
  std::chrono::steady_clock::duration timeForLatePictures_{};
};

}  // namespace engine
