// art_draw <drawings> <pictures> <zoom>
//
// Draws all SVG files below a folder as PNG files, but for those that another build has drawn already. A
// program for each drawing would take many times as long to start as to draw.
#include <librsvg/rsvg.h>

#include <cmath>
#include <filesystem>
#include <iostream>
#include <memory>
#include <stdexcept>
#include <string>

#include "Files.h"

namespace art {
namespace {

namespace fs = std::filesystem;

template <auto free>
struct Free {
  void operator()(auto* what) const { free(what); }
};

cairo_status_t Append(void* png, const unsigned char* bytes, unsigned int length) {
  static_cast<std::string*>(png)->append(reinterpret_cast<const char*>(bytes), length);
  return CAIRO_STATUS_SUCCESS;
}

// Each picture ends in what it was drawn from and how: so a drawing in another's place is found out, however
// old it is, and so is a picture of another density or renderer.
void Draw(const fs::path& drawing, const fs::path& picture, double zoom) {
  const std::string text = ReadText(drawing);
  const std::string origin =
      text + std::to_string(zoom) + ' ' + LIBRSVG_VERSION + ' ' + cairo_version_string();
  if (ReadKept(picture).ends_with(origin)) return;
  GError* error = nullptr;
  const std::unique_ptr<RsvgHandle, Free<g_object_unref>> svg(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error));
  if (!svg) throw std::runtime_error(drawing.string() + ": " + error->message);
  gboolean has = false;
  RsvgLength length;
  RsvgRectangle box{};
  rsvg_handle_get_intrinsic_dimensions(svg.get(), &has, &length, &has, &length, &has, &box);
  if (!has) throw std::runtime_error(drawing.string() + ": has no viewBox");
  const std::unique_ptr<cairo_surface_t, Free<cairo_surface_destroy>> surface(cairo_image_surface_create(
      CAIRO_FORMAT_ARGB32, int(std::ceil(box.width * zoom)), int(std::ceil(box.height * zoom))));
  const std::unique_ptr<cairo_t, Free<cairo_destroy>> cairo(cairo_create(surface.get()));
  cairo_scale(cairo.get(), zoom, zoom);
  const RsvgRectangle all{0, 0, box.width, box.height};
  if (!rsvg_handle_render_document(svg.get(), cairo.get(), &all, &error))
    throw std::runtime_error(drawing.string() + ": " + error->message);

  std::string png;
  if (cairo_surface_write_to_png_stream(surface.get(), Append, &png) != CAIRO_STATUS_SUCCESS ||
      !Keep(picture, png + origin))
    throw std::runtime_error(picture.string() + ": cannot be written");
}

void DrawAll(const fs::path& drawings, const fs::path& pictures, double zoom) {
  for (const auto& entry : fs::recursive_directory_iterator(drawings)) {
    const fs::path& drawing = entry.path();
    if (drawing.extension() != ".svg") continue;
    Draw(drawing, (pictures / fs::relative(drawing, drawings)).replace_extension(".png"), zoom);
  }
}

}  // namespace
}  // namespace art

int main(int count, char** words) try {
  if (count != 4) throw std::invalid_argument("usage: art_draw <drawings> <pictures> <zoom>");
  art::DrawAll(words[1], words[2], std::stod(words[3]));
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
