// art_draw <drawings> <pictures> <zoom>
//
// Draws all SVG files below a folder as PNG files, but for those that another build has drawn already. A
// program for each drawing would take many times as long to start as to draw.
#include <librsvg/rsvg.h>
#include <unistd.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <memory>
#include <stdexcept>
#include <string>

namespace {

namespace fs = std::filesystem;

template <auto free>
struct Free {
  void operator()(auto* what) const { free(what); }
};

std::string ReadText(const fs::path& file) {
  std::ifstream in(file, std::ios::binary);
  return {std::istreambuf_iterator<char>(in), {}};
}

// Each picture ends in the text that it was drawn from: so a drawing in another's place is found out, however
// old it is, and so is a picture of which only a part was written.
void Draw(const fs::path& drawing, const fs::path& picture, double zoom) {
  const std::string text = ReadText(drawing);
  if (ReadText(picture).ends_with(text)) return;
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

  // Another build may be reading or drawing the same.
  const fs::path unfinished = picture.string() + '.' + std::to_string(getpid());
  fs::create_directories(picture.parent_path());
  if (cairo_surface_write_to_png(surface.get(), unfinished.c_str()) != CAIRO_STATUS_SUCCESS ||
      !(std::ofstream(unfinished, std::ios::binary | std::ios::app) << text << std::flush)) {
    fs::remove(unfinished);  // On a full disk, half a file is in the way.
    throw std::runtime_error(unfinished.string() + ": cannot be written");
  }
  fs::rename(unfinished, picture);
}

}  // namespace

int main(int count, char** words) try {
  if (count != 4) throw std::invalid_argument("usage: art_draw <drawings> <pictures> <zoom>");
  const fs::path drawings = words[1], pictures = words[2];
  for (const auto& entry : fs::recursive_directory_iterator(drawings)) {
    const fs::path& drawing = entry.path();
    if (drawing.extension() != ".svg") continue;
    Draw(drawing, (pictures / fs::relative(drawing, drawings)).replace_extension(".png"),
         std::stod(words[3]));
  }
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
