/*
 * Reads, writes, copies and searches records through a single visit function per type, which names
 * each field to a Fields object. The subclass passed in decides what happens to a field, and the
 * FieldOps that come along know its type. Records within records work by recursion, as a field's
 * own operations may lead back here. Reading reports problems to the FieldReader and goes on, so
 * one pass can gather several.
 */
#include "engine/base/Fields.h"

#include <algorithm>
#include <charconv>

namespace engine {
namespace {

class RecordReader final : public Fields {
 public:
  RecordReader(const Json& from, FieldReader& reader) : from_(from), reader_(reader) {}

  // Equal counts mean that each member was claimed by a field, which spares the search through the
  // names.
  void ReportUnknown() {
    if (read_ == from_.Size()) return;
    for (const auto& [name, member] : from_.Members()) {
      if (std::ranges::find(known_, name) != known_.end()) continue;
      FieldReader::Inside inside(reader_, name);
      reader_.Problem("is no field here");
    }
  }

 private:
  void Visit(std::string_view name, void* value, const FieldOps& ops) override {
    // Noted for ReportUnknown, which runs only in strict reading. The views aren't copied, so the
    // names must last until then.
    if (reader_.IsStrict()) known_.push_back(name);
    const Json* member = from_.Find(name);
    // A field that the record doesn't mention keeps its value, so defaults set beforehand survive.
    if (!member) return;
    ++read_;
    FieldReader::Inside inside(reader_, name);
    ops.read(value, *member, reader_);
  }

  const Json& from_;
  FieldReader& reader_;
  std::size_t read_ = 0;
  std::vector<std::string_view> known_;
};

class RecordWriter final : public Fields {
 public:
  Json record = Json::MakeObject();

 private:
  void Visit(std::string_view name, void* value, const FieldOps& ops) override {
    record.Members().emplace_back(name, ops.write(value));
  }
};

class RecordAdopter final : public Fields {
 public:
  explicit RecordAdopter(const CloneMap& clones) : clones_(clones) {}

 private:
  void Visit(std::string_view, void* value, const FieldOps& ops) override {
    // Types that have nothing to adopt leave this operation null.
    if (ops.adopt) ops.adopt(value, clones_);
  }
  const CloneMap& clones_;
};

// Visits all fields without stopping early; found stays empty when none has the name.
class FieldFinder final : public Fields {
 public:
  explicit FieldFinder(std::string_view name) : name_(name) {}
  FieldPointer found;

 private:
  void Visit(std::string_view name, void* value, const FieldOps& ops) override {
    if (name == name_) found = {value, &ops};
  }
  std::string_view name_;
};

class FieldCollector final : public Fields {
 public:
  explicit FieldCollector(std::vector<void*>& places) : places_(places) {}

 private:
  void Visit(std::string_view, void* value, const FieldOps&) override { places_.push_back(value); }
  std::vector<void*>& places_;
};

// Second half of CopyRecord: pairs each field visited in the target with the address collected
// from the source.
class FieldCopier final : public Fields {
 public:
  FieldCopier(const std::vector<void*>& from, std::size_t next, const CloneMap* clones)
      : from_(from), next_(next), clones_(clones) {}

 private:
  void Visit(std::string_view, void* value, const FieldOps& ops) override {
    // Relies on the visit function naming the same fields in the same order for both records. An
    // index is used because a nested copy may make the buffer grow and move.
    ops.copy(value, from_[next_++]);
    // Comes after the copy, which would overwrite what was adopted.
    if (clones_ && ops.adopt) ops.adopt(value, *clones_);
  }
  const std::vector<void*>& from_;
  std::size_t next_;
  const CloneMap* clones_;
};

std::unordered_map<std::string, Color>& NamedColors() {
  static std::unordered_map<std::string, Color> colors;
  return colors;
}

// Expects six or eight hex digits after a first character that the caller has checked. "#FF8000"
// gives the bits FF8000, gets FF appended for full alpha, and ends as red 1, green 128/255, blue
// 0.
bool ReadHexColor(std::string_view text, Color& value) {
  if (text.size() != 7 && text.size() != 9) return false;
  unsigned bits = 0;
  auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
  // Parsing stops at the first character that is no hex digit, so the end must be compared too:
  // "#12345G" is refused here.
  if (error != std::errc() || end != text.data() + text.size()) return false;
  if (text.size() == 7) bits = bits << 8 | 0xFF;
  auto channel = [&](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255.0f; };
  value = {channel(24), channel(16), channel(8), channel(0)};
  return true;
}

// Checks the whole list before it writes, so a refused one changes nothing. Targets beyond the end
// of a shorter list keep their values.
bool ReadNumbers(const Json& from, std::initializer_list<float*> to, std::size_t least) {
  if (!from.IsArray() || from.Size() < least || from.Size() > to.size()) return false;
  if (!std::ranges::all_of(from.Elements(), &Json::IsNumber)) return false;
  std::size_t i = 0;
  for (float* value : to)
    if (i < from.Size()) *value = static_cast<float>(from.At(i++).AsDouble());
  return true;
}

}  // namespace

// Joins file, place and problem, leaving out an empty file or place: "a.json: size: is no record",
// or "size: is no record" without a file.
void FieldReader::Problem(std::string_view what) {
  std::string text = file_;
  if (!place_.empty()) text += (text.empty() ? "" : ": ") + place_;
  problems_.push_back(text + ": " + std::string(what));
}

void ReadRecord(void* record, VisitFields visit, const Json& from, FieldReader& reader) {
  if (!from.IsObject()) return reader.Problem("is no record");
  RecordReader fields(from, reader);
  visit(record, fields);
  if (reader.IsStrict()) fields.ReportUnknown();
}

Json WriteRecord(void* record, VisitFields visit) {
  RecordWriter fields;
  visit(record, fields);
  // Moved explicitly, since a member of a local object would otherwise be copied on return.
  return std::move(fields.record);
}

void AdoptRecord(void* record, VisitFields visit, const CloneMap& clones) {
  RecordAdopter fields(clones);
  visit(record, fields);
}

// Follows a path with dots: "color.r" finds the field "color", then looks for "r" among that
// field's own. The result points into the record and is good only as long as the record is. Empty
// when a name is missing, or when a field before a dot has no fields itself.
FieldPointer FindField(void* record, VisitFields visit, std::string_view name) {
  std::size_t dot = std::min(name.find('.'), name.size());
  FieldFinder fields(name.substr(0, dot));
  visit(record, fields);
  FieldPointer found = fields.found;
  if (!found || dot == name.size()) return found;
  if (!found.ops->visit) return {};
  return FindField(found.value, found.ops->visit, name.substr(dot + 1));
}

void CopyRecord(void* to, const void* from, VisitFields visit, const CloneMap* clones) {
  // Cloning nests when a field's own copy clones; each level uses its stretch of one buffer.
  static std::vector<void*> places;
  // Where this level's stretch begins. Nested copies append behind it and cut the buffer back when
  // done, so the outer addresses stay in place.
  std::size_t first = places.size();
  FieldCollector collect(places);
  // The visit function takes only mutable records; the collector just notes addresses and writes
  // nothing.
  visit(const_cast<void*>(from), collect);
  FieldCopier copy(places, first, clones);
  visit(to, copy);
  places.resize(first);
}

void NameColor(std::string name, Color color) { NamedColors()[std::move(name)] = color; }

// Whole numbers are taken as well: 0 is false, all others are true.
void FieldType<bool>::Read(bool& value, const Json& from, FieldReader& reader) {
  if (!from.IsBool() && !from.IsInt()) return reader.Problem("is neither true nor false");
  value = from.IsBool() ? from.AsBool() : from.AsInt() != 0;
}

std::optional<std::int64_t> detail::ReadWhole(const Json& from, std::int64_t least, std::uint64_t most,
                                              FieldReader& reader) {
  if (!from.IsNumber()) {
    reader.Problem("is no number");
    return {};
  }
  const std::int64_t whole = from.AsInt();
  // The upper limit is unsigned so that the full 64-bit range fits. A negative number must skip
  // that comparison, as the cast would turn -1 into the largest value there is.
  const bool fits = whole >= least && (whole < 0 || static_cast<std::uint64_t>(whole) <= most);
  // Accepts a number written with a fraction if it is whole all the same: 3.0 passes, 3.5 differs
  // from its whole part and is reported.
  if (fits && (from.IsInt() || static_cast<double>(whole) == from.AsDouble())) return whole;
  reader.Problem(from.Write() + " is no whole number that fits here");
  return {};
}

void FieldType<std::string>::Read(std::string& value, const Json& from, FieldReader& reader) {
  // Null empties the text, unlike a missing member, which leaves it alone.
  if (from.IsNull()) return value.clear();
  if (!from.IsText()) return reader.Problem("is no text");
  value = from.AsText();
}

void FieldType<Vec2>::Read(Vec2& value, const Json& from, FieldReader& reader) {
  // A single number stands for both parts: 2 gives {2, 2}.
  if (from.IsNumber()) {
    value.x = value.y = static_cast<float>(from.AsDouble());
  } else if (!ReadNumbers(from, {&value.x, &value.y}, 2)) {
    reader.Problem("is no pair of numbers");
  }
}
void FieldType<Vec2>::Visit(Vec2& value, Fields& fields) {
  fields("x", value.x);
  fields("y", value.y);
}

void FieldType<Vec3>::Read(Vec3& value, const Json& from, FieldReader& reader) {
  // With two numbers z keeps the value it had.
  if (!ReadNumbers(from, {&value.x, &value.y, &value.z}, 2)) reader.Problem("is no list of two or three numbers");
}
void FieldType<Vec3>::Visit(Vec3& value, Fields& fields) {
  fields("x", value.x);
  fields("y", value.y);
  fields("z", value.z);
}

void FieldType<Rect>::Read(Rect& value, const Json& from, FieldReader& reader) {
  if (!ReadNumbers(from, {&value.x, &value.y, &value.width, &value.height}, 4))
    reader.Problem("is no list of four numbers");
}

void FieldType<Color>::Read(Color& value, const Json& from, FieldReader& reader) {
  // Tries a list, then hex digits, then a name. A list of three numbers leaves alpha as it was.
  if (ReadNumbers(from, {&value.r, &value.g, &value.b, &value.a}, 3)) return;
  const std::string& text = from.AsText();
  if (text.starts_with('#') && ReadHexColor(text, value)) return;
  auto named = NamedColors().find(text);
  if (named == NamedColors().end()) return reader.Problem("\"" + text + "\" is no colour");
  value = named->second;
}
Json FieldType<Color>::Write(Color value) {
  constexpr char kHex[] = "0123456789ABCDEF";
  std::string text = "#";
  for (float channel : {value.r, value.g, value.b, value.a}) {
    // Rounds to the nearest of 256 levels after limiting the channel to 0 to 1: 0.5 becomes 127.5,
    // then 128, and is written as "80".
    int level = static_cast<int>(std::lround(Clamp01(channel) * 255));
    text += kHex[level >> 4];
    text += kHex[level & 15];
  }
  // The text has nine characters here, so the last two are alpha. Full alpha is dropped,
  // "#FF8000FF" becoming "#FF8000", and ReadHexColor puts it back.
  if (text.ends_with("FF")) text.resize(7);
  return text;
}
void FieldType<Color>::Visit(Color& value, Fields& fields) {
  fields("r", value.r);
  fields("g", value.g);
  fields("b", value.b);
  fields("a", value.a);
}

}  // namespace engine
