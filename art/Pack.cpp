// Packs rendered drawings into atlas pages, and resources into bundles.
//
//   art_pack folder <name> <density> <drawings> <rendered> <pages> <page size> <written>
//       one folder's pages, and <rendered>/<name>.json; all clones share the pages in <written>
//   art_pack index <density> <rendered> <pages> <name>...
//       <pages>/sprites.json over all folders
//   art_pack pair <name> <density> <drawings> <rendered> <output>
//       one folder on a single page <output>.png, and what sprites.json would say as <output>.txt
//   art_pack bundle <name> <file> <folder>...
//       all that lies below the folders, but for drawings, in one file (engine/resources/AssetBundle.h)
//
// <drawings> holds the SVG files, <rendered> a PNG for each and, in <name>.txt, the list of those to pack.

#include <algorithm>
#include <charconv>
#include <cmath>
#include <future>
#include <iostream>
#include <iterator>
#include <map>
#include <optional>
#include <regex>
#include <set>
#include <sstream>
#include <string>
#include <vector>

#include "Files.h"
#include "Picture.h"
#include "Shelf.h"
#include "engine/base/Json.h"

namespace art {
namespace {

namespace fs = std::filesystem;
using engine::Json;

// Of a page, and of what is larger than the others and so has one to itself.
constexpr int kLongestSide = 2048;
constexpr int kPadding = 2;

[[noreturn]] void Fail(const std::string& what) {
  throw std::runtime_error(what);
}

// What a drawing says about itself in its outermost element.
class Drawing {
 public:
  explicit Drawing(const fs::path& file) : file_(file.string()) {
    std::string text = ReadText(file);
    std::size_t start = text.find("<svg");
    if (start == text.npos) Fail(file_ + ": has no svg element");
    root_ = text.substr(start, text.find('>', start) - start);
    CheckReferences(text);

    std::vector<double> box = Numbers("viewBox", {0, 0, 0, 0});
    width = box[2];
    height = box[3];
    if (width < 1 || height < 1 || width != std::floor(width) || height != std::floor(height)) {
      Fail(file_ + ": needs a viewBox of whole units");
    }
    pivot = Numbers("data-pivot", {0.5, 0.5});
    border = Numbers("data-border", {0, 0, 0, 0});
    pixelsPerUnit = Numbers("data-pixels-per-unit", {100})[0];
    if (border[0] + border[2] > width || border[1] + border[3] > height) {
      Fail(file_ + ": data-border is larger than the picture");
    }
  }

  bool IsSliced() const {
    return std::any_of(border.begin(), border.end(), [](double side) { return side > 0; });
  }

  double width = 0;
  double height = 0;
  double pixelsPerUnit = 0;
  std::vector<double> pivot;
  std::vector<double> border;

 private:
  std::vector<double> Numbers(const std::string& name, std::vector<double> otherwise) const {
    std::smatch found;
    if (!std::regex_search(root_, found, std::regex("\\s" + name + "\\s*=\\s*[\"']([^\"']*)")))
      return otherwise;
    std::istringstream in(found[1].str());
    std::vector<double> numbers(std::istream_iterator<double>(in), {});
    if (!in.eof() || numbers.size() != otherwise.size()) {
      Fail(file_ + ": " + name + " needs " + std::to_string(otherwise.size()) + " numbers");
    }
    return numbers;
  }

  // The renderer silently leaves out what is painted with a gradient that isn't there.
  void CheckReferences(const std::string& text) const {
    for (std::size_t at = text.find('#'); at != text.npos; at = text.find('#', at + 1)) {
      std::string_view before(text.data(), at);
      char end = before.ends_with("url(") ? ')' : before.ends_with("href=\"") ? '"' : '\0';
      if (end == '\0') continue;
      std::string id = text.substr(at + 1, text.find(end, at) - at - 1);
      if (text.find(" id=\"" + id + '"') == text.npos)
        Fail(file_ + ": refers to #" + id + ", which is not there");
    }
  }

  std::string file_;
  std::string root_;
};

struct Sprite {
  std::string name;
  Drawing drawing;
  Picture picture;
  Rect part;  // What is left of the picture once its empty edges are cut off.
  std::size_t page = 0;
  Rect place;
};

struct Page {
  int width = 0;
  int height = 0;
};

Sprite LoadSprite(const std::string& name, double density, const fs::path& drawings,
                  const fs::path& rendered) {
  fs::path file = drawings / (name + ".svg");
  Sprite sprite{name, Drawing(file), ReadPng(rendered / (name + ".png")), {}, 0, {}};
  Picture& picture = sprite.picture;
  if (picture.width != std::ceil(sprite.drawing.width * density) ||
      picture.height != std::ceil(sprite.drawing.height * density)) {
    Fail(file.string() + ": is drawn larger or smaller than its viewBox; leave out width and height");
  }
  Rect seen = picture.Visible();
  if (seen.w == 0) Fail(file.string() + ": shows nothing");
  // One empty pixel stays around what is seen: it smooths the edge of a turned sprite. Sliced ones stay
  // whole, so that their border counts from the edge of what is drawn.
  int left = std::max(seen.x - 1, 0), top = std::max(seen.y - 1, 0);
  int right = std::min(seen.x + seen.w + 1, picture.width),
      bottom = std::min(seen.y + seen.h + 1, picture.height);
  sprite.part = sprite.drawing.IsSliced() ? Rect{0, 0, picture.width, picture.height}
                                          : Rect{left, top, right - left, bottom - top};
  if (std::max(sprite.part.w, sprite.part.h) > kLongestSide) {
    Fail(file.string() + ": is larger than a page; draw it smaller with a lower data-pixels-per-unit");
  }
  return sprite;
}

// Tries to place everything on one page; whatever finds no room comes back.
std::vector<Sprite*> FillPage(const std::vector<Sprite*>& sprites, std::size_t page, int width, int height) {
  Shelf shelf(width, height);
  std::vector<Sprite*> rest;
  for (Sprite* sprite : sprites) {
    std::optional<Rect> room = shelf.Take(sprite->part.w + 2 * kPadding, sprite->part.h + 2 * kPadding);
    if (!room) {
      rest.push_back(sprite);
      continue;
    }
    sprite->page = page;
    sprite->place = {room->x + kPadding, room->y + kPadding, sprite->part.w, sprite->part.h};
  }
  return rest;
}

// By name, as what is shown together has names alike: the memory holds whole pages.
std::vector<Page> Arrange(std::vector<Sprite>& sprites, int pageSize) {
  std::vector<Page> pages;
  std::vector<Sprite*> left;
  for (Sprite& sprite : sprites) {
    if (std::max(sprite.part.w, sprite.part.h) + 2 * kPadding <= pageSize) {
      left.push_back(&sprite);
      continue;
    }
    sprite.page = pages.size();
    sprite.place = {0, 0, sprite.part.w, sprite.part.h};
    pages.emplace_back();
  }
  while (!left.empty()) {
    std::size_t page = pages.size();
    // The smallest page that takes them all, or else a full one and a further page.
    std::vector<Sprite*> rest = left;
    Page size{64, 64};
    while (!(rest = FillPage(left, page, size.width, size.height)).empty()) {
      if (size.width == pageSize && size.height == pageSize) break;
      (size.width <= size.height ? size.width : size.height) *= 2;
    }
    pages.emplace_back();
    left = std::move(rest);
  }
  // A page ends where its sprites do: memory and the time to load it go by its size.
  for (const Sprite& sprite : sprites) {
    Page& page = pages[sprite.page];
    int around = std::min(sprite.place.x, kPadding);
    page.width = std::max(page.width, sprite.place.x + sprite.place.w + around);
    page.height = std::max(page.height, sprite.place.y + sprite.place.h + around);
  }
  return pages;
}

Json Numbers(std::initializer_list<double> values) {
  Json list = Json::MakeArray();
  for (double value : values)
    list.Add(value == std::floor(value) ? Json(static_cast<int>(value)) : Json(value));
  return list;
}

Json Describe(const Sprite& sprite) {
  const Drawing& drawing = sprite.drawing;
  Json json;
  json.Set("page", sprite.page);
  json.Set("rect", Numbers({double(sprite.place.x), double(sprite.place.y), double(sprite.place.w),
                            double(sprite.place.h)}));
  json.Set("offset", Numbers({double(sprite.part.x), double(sprite.part.y)}));
  json.Set("size", Numbers({drawing.width, drawing.height}));
  json.Set("pivot", Numbers({drawing.pivot[0], drawing.pivot[1]}));
  json.Set("border", Numbers({drawing.border[0], drawing.border[1], drawing.border[2], drawing.border[3]}));
  json.Set("pixelsPerUnit", drawing.pixelsPerUnit);
  return json;
}

std::vector<Sprite> LoadSprites(const std::string& folder, double density, const fs::path& drawings,
                                const fs::path& rendered) {
  std::vector<Sprite> sprites;
  std::istringstream names(ReadText(rendered / (folder + ".txt")));
  for (std::string name; std::getline(names, name);) {
    if (!name.empty()) sprites.push_back(LoadSprite(name, density, drawings, rendered));
  }
  return sprites;
}

Picture Draw(const std::vector<Sprite>& sprites, const std::vector<Page>& pages, std::size_t number) {
  Picture page(pages[number].width, pages[number].height);
  for (const Sprite& sprite : sprites) {
    if (sprite.page == number)
      page.Place(sprite.picture, sprite.part, sprite.place.x, sprite.place.y, kPadding);
  }
  return page;
}

Json Describe(const std::vector<Sprite>& sprites) {
  Json described = Json::MakeObject();
  for (const Sprite& sprite : sprites) described.Set(sprite.name, Describe(sprite));
  return described;
}

void PackFolder(const std::string& folder, double density, const fs::path& drawings, const fs::path& rendered,
                const fs::path& output, int pageSize, const fs::path& written) {
  std::vector<Sprite> sprites = LoadSprites(folder, density, drawings, rendered);
  const std::vector<Page> pages = Arrange(sprites, pageSize);

  Json files = Json::MakeArray();
  std::vector<std::future<void>> writers;
  for (std::size_t i = 0; i < pages.size(); ++i) {
    std::string name = "atlas-" + folder + "-" + std::to_string(i) + ".webp";
    files.Add(name);
    writers.push_back(std::async(std::launch::async, [&, i, name] {
      WriteWebpOnce(output / name, Draw(sprites, pages, i), written);
    }));
  }
  for (std::future<void>& writer : writers) writer.get();
  RemoveUnused(written);
  Json json;
  json.Set("pages", std::move(files));
  json.Set("sprites", Describe(sprites));
  WriteText(rendered / (folder + ".json"), json.Write());
}

// Every version of the game can read these, whose names are known outside.
void PackPair(const std::string& folder, double density, const fs::path& drawings, const fs::path& rendered,
              const std::string& output) {
  std::vector<Sprite> sprites = LoadSprites(folder, density, drawings, rendered);
  const std::vector<Page> pages = Arrange(sprites, kLongestSide);
  if (pages.size() != 1) Fail(folder + ": its drawings must fit on one page");
  WritePng(output + ".png", Draw(sprites, pages, 0));
  Json json;
  json.Set("density", density);
  json.Set("sprites", Describe(sprites));
  WriteText(output + ".txt", json.Write());
}

void WriteIndex(double density, const fs::path& rendered, const fs::path& output,
                const std::vector<std::string>& folders) {
  Json pages = Json::MakeArray(), sprites = Json::MakeObject();
  std::set<std::string> current;
  for (const std::string& folder : folders) {
    Json part = Json::Parse(ReadText(rendered / (folder + ".json")));
    std::size_t first = pages.Size();
    for (Json& page : part.Find("pages")->Elements()) {
      current.insert(page.AsText());
      pages.Add(std::move(page));
    }
    for (auto& [name, sprite] : part.Find("sprites")->Members()) {
      sprite.Set("page", sprite["page"].AsInt() + static_cast<std::int64_t>(first));
      sprites.Members().emplace_back(name, std::move(sprite));
    }
  }
  for (const fs::directory_entry& entry : fs::directory_iterator(output)) {
    const std::string name = entry.path().filename();
    if (!name.starts_with("atlas-") || current.contains(name)) continue;
    fs::remove(entry);
    // Of a folder that is gone nothing stays, so that the build packs it anew if it comes back.
    const std::string folder = name.substr(6, name.rfind('-') - 6);
    if (std::ranges::find(folders, folder) == folders.end()) fs::remove(rendered / (folder + ".json"));
  }
  Json json;
  json.Set("pages", std::move(pages));
  json.Set("density", density);
  json.Set("sprites", std::move(sprites));
  WriteText(output / "sprites.json", json.Write());
}

void WriteBundle(const std::string& name, const fs::path& output, const std::vector<std::string>& folders) {
  std::map<std::string, std::string> contents;
  for (const std::string& folder : folders) {
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
      if (entry.is_regular_file() && entry.path().extension() != ".svg")
        contents[entry.path().lexically_relative(folder).generic_string()] = ReadText(entry);
    }
  }
  Json files = Json::MakeObject();
  for (const auto& [path, content] : contents) files.Set(path, content.size());
  std::string bundle = Json::MakeObject({{"name", name}, {"files", std::move(files)}}).Write() + '\n';
  for (const auto& [path, content] : contents) bundle += content;
  WriteText(output, bundle);
}

int Run(const std::vector<std::string>& arguments) {
  if (arguments.size() == 8 && arguments[0] == "folder") {
    PackFolder(arguments[1], std::stod(arguments[2]), arguments[3], arguments[4], arguments[5],
               std::stoi(arguments[6]), arguments[7]);
    return 0;
  }
  if (arguments.size() == 6 && arguments[0] == "pair") {
    PackPair(arguments[1], std::stod(arguments[2]), arguments[3], arguments[4], arguments[5]);
    return 0;
  }
  if (arguments.size() >= 4 && arguments[0] == "index") {
    WriteIndex(std::stod(arguments[1]), arguments[2], arguments[3], {arguments.begin() + 4, arguments.end()});
    return 0;
  }
  if (arguments.size() >= 4 && arguments[0] == "bundle") {
    WriteBundle(arguments[1], arguments[2], {arguments.begin() + 3, arguments.end()});
    return 0;
  }
  std::cerr << "usage: art_pack folder <name> <density> <drawings> <rendered> <pages> <page size> <written>\n"
               "       art_pack index <density> <rendered> <pages> <name>...\n"
               "       art_pack pair <name> <density> <drawings> <rendered> <output>\n"
               "       art_pack bundle <name> <file> <folder>...\n";
  return 2;
}

}  // namespace
}  // namespace art

int main(int count, char** arguments) {
  try {
    return art::Run({arguments + 1, arguments + count});
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
