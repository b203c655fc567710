#pragma once

#include <charconv>
#include <limits>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Json.h"
#include "engine/base/Math.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Ref.h"

namespace engine {

class Fields;

// Reads JSON into fields and keeps what went wrong, each problem with its file, object and field.
class FieldReader {
 public:
  // Authored data must match its class to the letter; in stored data an unknown member is ignored.
  enum class Source { Authored, Stored };

  explicit FieldReader(Source source, std::string file = {}) : source_(source), file_(std::move(file)) {}

  bool IsStrict() const { return source_ == Source::Authored; }
  void Problem(std::string_view what);
  const std::vector<std::string>& Problems() const { return problems_; }

  // The object whose fields are being read: where references to other objects of its tree are looked up.
  Trackable* owner = nullptr;

  // Names the place for problems inside it.
  class Inside {
   public:
    Inside(FieldReader& reader, std::string_view name) : reader_(reader), size_(reader.place_.size()) {
      if (size_ > 0) reader_.place_ += '.';
      reader_.place_ += name;
    }
    ~Inside() { reader_.place_.resize(size_); }

   private:
    FieldReader& reader_;
    std::size_t size_;
  };

 private:
  Source source_;
  std::string file_;
  std::string place_;
  std::vector<std::string> problems_;
};

// Answers the copy of an object within a cloned tree, or null for one outside of it.
class CloneMap {
 public:
  virtual Trackable* Find(const Trackable* original) const = 0;

 protected:
  ~CloneMap() = default;
};

// How a kind of value is read, written and cloned. Specialise it for a further kind: Read and Write are needed;
// Adopt turns references to originals into references to their copies; Visit opens the parts of a value.
template <class T>
struct FieldType;

struct FieldOps {
  const std::type_info* type;
  void (*read)(void* value, const Json& from, FieldReader& reader);
  Json (*write)(const void* value);
  void (*copy)(void* to, const void* from);
  void (*adopt)(void* value, const CloneMap& clones);  // Null where there is nothing to adopt.
  void (*visit)(void* value, Fields& fields);          // Null for a value without parts.
};

template <class T>
const FieldOps& FieldOpsOf();

// A class names its authored or stored fields once, in `void Fields(engine::Fields& f)`; that list fills it from
// its template, clones it, reads and writes it as JSON and finds its properties by name.
class Fields {
 public:
  template <class T>
  void operator()(std::string_view name, T& value) {
    Visit(name, &value, FieldOpsOf<T>());
  }

 protected:
  ~Fields() = default;
  virtual void Visit(std::string_view name, void* value, const FieldOps& ops) = 0;
};

template <class T>
concept Record = requires(T& value, Fields& fields) { value.Fields(fields); };

// One field of a record, found by its name ("color", or "color.a" for a part of it).
struct FieldPointer {
  void* value = nullptr;
  const FieldOps* ops = nullptr;

  explicit operator bool() const { return value != nullptr; }
  template <class T>
  T* As() const {
    return value && *ops->type == typeid(T) ? static_cast<T*>(value) : nullptr;
  }
};

using VisitFields = void (*)(void* record, Fields& fields);

void ReadRecord(void* record, VisitFields visit, const Json& from, FieldReader& reader);
Json WriteRecord(void* record, VisitFields visit);
void AdoptRecord(void* record, VisitFields visit, const CloneMap& clones);
FieldPointer FindField(void* record, VisitFields visit, std::string_view name);
// Copies field by field between two records of the same class, and adopts references where clones are given.
void CopyRecord(void* to, const void* from, VisitFields visit, const CloneMap* clones);

template <Record T>
void VisitRecord(void* record, Fields& fields) {
  static_cast<T*>(record)->Fields(fields);
}

template <Record T>
void ReadFields(T& record, const Json& from, FieldReader& reader) {
  ReadRecord(&record, VisitRecord<T>, from, reader);
}
template <Record T>
Json WriteFields(const T& record) {
  return WriteRecord(const_cast<T*>(&record), VisitRecord<T>);
}
template <Record T>
FieldPointer FindField(T& record, std::string_view name) {
  return FindField(&record, VisitRecord<T>, name);
}
// For stored data: what can't be read keeps its value.
template <class T>
T FromJson(const Json& from, T value = {}) {
  FieldReader reader(FieldReader::Source::Stored);
  FieldType<T>::Read(value, from, reader);
  return value;
}
template <class T>
Json ToJson(const T& value) {
  return FieldType<T>::Write(value);
}

// Colours can be authored by name once a style sheet has named them.
void NameColor(std::string name, Color color);

// --- the kinds of values ---

template <>
struct FieldType<bool> {
  static void Read(bool& value, const Json& from, FieldReader& reader);
  static Json Write(bool value) { return value; }
};

namespace detail {
// Nothing, and a problem, for what isn't a whole number within these bounds.
std::optional<std::int64_t> ReadWhole(const Json& from, std::int64_t least, std::uint64_t most,
                                      FieldReader& reader);
}  // namespace detail

template <class T>
  requires std::is_arithmetic_v<T>
struct FieldType<T> {
  static void Read(T& value, const Json& from, FieldReader& reader) {
    if constexpr (std::is_floating_point_v<T>) {
      if (!from.IsNumber()) return reader.Problem("is no number");
      value = static_cast<T>(from.AsDouble());
    } else {
      using Limits = std::numeric_limits<T>;
      if (auto read = detail::ReadWhole(from, Limits::min(), Limits::max(), reader))
        value = static_cast<T>(*read);
    }
  }
  static Json Write(T value) {
    if constexpr (std::is_floating_point_v<T>) {
      return value;
    } else {
      return static_cast<long long>(value);
    }
  }
};

template <>
struct FieldType<std::string> {
  static void Read(std::string& value, const Json& from, FieldReader& reader);
  static Json Write(const std::string& value) { return value; }
};

template <class T>
  requires std::is_enum_v<T>
struct FieldType<T> {
  static void Read(T& value, const Json& from, FieldReader& reader) {
    if (from.IsInt()) {
      value = static_cast<T>(from.AsInt());
    } else if constexpr (NamedEnum<T>) {
      if (!ParseEnum(from.AsText(), value))
        reader.Problem("\"" + from.AsText() + "\" is no " + std::string(EnumTableOf(value).Type()));
    } else {
      reader.Problem("is no number");
    }
  }
  // Stored as numbers, as the game's data holds them.
  static Json Write(T value) { return static_cast<long long>(value); }
};

template <>
struct FieldType<Json> {
  static void Read(Json& value, const Json& from, FieldReader&) { value = from; }
  static Json Write(const Json& value) { return value; }
};

template <>
struct FieldType<Vec2> {
  static void Read(Vec2& value, const Json& from, FieldReader& reader);
  static Json Write(Vec2 value) { return Json::MakeArray({value.x, value.y}); }
  static void Visit(Vec2& value, Fields& fields);
};

template <>
struct FieldType<Vec3> {
  static void Read(Vec3& value, const Json& from, FieldReader& reader);
  static Json Write(Vec3 value) { return Json::MakeArray({value.x, value.y, value.z}); }
  static void Visit(Vec3& value, Fields& fields);
};

// [x, y, width, height]
template <>
struct FieldType<Rect> {
  static void Read(Rect& value, const Json& from, FieldReader& reader);
  static Json Write(const Rect& value) {
    return Json::MakeArray({value.x, value.y, value.width, value.height});
  }
};

// "#RRGGBB", "#RRGGBBAA", the name of a colour, or a list of channels.
template <>
struct FieldType<Color> {
  static void Read(Color& value, const Json& from, FieldReader& reader);
  static Json Write(Color value);
  static void Visit(Color& value, Fields& fields);
};

template <Record T>
struct FieldType<T> {
  static void Read(T& value, const Json& from, FieldReader& reader) { ReadFields(value, from, reader); }
  static Json Write(const T& value) { return WriteFields(value); }
  static void Adopt(T& value, const CloneMap& clones) { AdoptRecord(&value, VisitRecord<T>, clones); }
  static void Visit(T& value, Fields& fields) { value.Fields(fields); }
};

template <class T>
concept Adopting = requires(T& value, const CloneMap& clones) { FieldType<T>::Adopt(value, clones); };

template <class T>
struct FieldType<std::optional<T>> {
  static void Read(std::optional<T>& value, const Json& from, FieldReader& reader) {
    if (from.IsNull()) return value.reset();
    FieldType<T>::Read(value ? *value : value.emplace(), from, reader);
  }
  static Json Write(const std::optional<T>& value) { return value ? FieldType<T>::Write(*value) : Json(); }
  static void Adopt(std::optional<T>& value, const CloneMap& clones)
    requires Adopting<T>
  {
    if (value) FieldType<T>::Adopt(*value, clones);
  }
};

template <class T>
struct FieldType<std::vector<T>> {
  static void Read(std::vector<T>& value, const Json& from, FieldReader& reader) {
    if (!from.IsArray() && !from.IsNull()) return reader.Problem("is no list");
    value.clear();
    value.reserve(from.Size());
    for (const Json& element : from.Elements()) {
      FieldReader::Inside inside(reader, std::to_string(value.size()));
      T read{};
      FieldType<T>::Read(read, element, reader);
      value.push_back(std::move(read));
    }
  }
  static Json Write(const std::vector<T>& value) {
    Json list = Json::MakeArray();
    for (const T& element : value) list.Add(FieldType<T>::Write(element));
    return list;
  }
  static void Adopt(std::vector<T>& value, const CloneMap& clones)
    requires Adopting<T>
  {
    for (T& element : value) FieldType<T>::Adopt(element, clones);
  }
};

// The text that a map's key is stored as.
template <class K>
struct FieldKey {
  static bool Read(K& key, const std::string& text) {
    if constexpr (std::is_same_v<K, std::string>) {
      key = text;
      return true;
    } else {
      if constexpr (NamedEnum<K>) {
        if (ParseEnum(text, key)) return true;
      }
      long long number = 0;
      auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
      key = static_cast<K>(number);
      return error == std::errc() && end == text.data() + text.size();
    }
  }
  static std::string Write(const K& key) {
    if constexpr (std::is_same_v<K, std::string>) {
      return key;
    } else if constexpr (NamedEnum<K>) {
      return EnumName(key);
    } else {
      return std::to_string(static_cast<long long>(key));
    }
  }
};

template <class Map, class K, class V>
struct MapFieldType {
  static void Read(Map& value, const Json& from, FieldReader& reader) {
    if (!from.IsObject() && !from.IsNull()) return reader.Problem("is no map");
    value.clear();
    for (const auto& [name, member] : from.Members()) {
      FieldReader::Inside inside(reader, name);
      K key{};
      if (!FieldKey<K>::Read(key, name)) {
        reader.Problem("is no key here");
        continue;
      }
      FieldType<V>::Read(value[key], member, reader);
    }
  }
  static Json Write(const Map& value) {
    Json map = Json::MakeObject();
    // Not by Set, which would look for each name among all before it.
    for (const auto& [key, member] : value)
      map.Members().emplace_back(FieldKey<K>::Write(key), FieldType<V>::Write(member));
    return map;
  }
  static void Adopt(Map& value, const CloneMap& clones)
    requires Adopting<V>
  {
    for (auto& entry : value) FieldType<V>::Adopt(entry.second, clones);
  }
};

template <class K, class V>
struct FieldType<std::map<K, V>> : MapFieldType<std::map<K, V>, K, V> {};
template <class K, class V>
struct FieldType<std::unordered_map<K, V>> : MapFieldType<std::unordered_map<K, V>, K, V> {};
template <class K, class V>
struct FieldType<OrderedMap<K, V>> : MapFieldType<OrderedMap<K, V>, K, V> {};

template <class T>
const FieldOps& FieldOpsOf() {
  static const FieldOps ops = [] {
    FieldOps made{};
    made.type = &typeid(T);
    made.read = [](void* value, const Json& from, FieldReader& reader) {
      FieldType<T>::Read(*static_cast<T*>(value), from, reader);
    };
    made.write = [](const void* value) -> Json { return FieldType<T>::Write(*static_cast<const T*>(value)); };
    made.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    if constexpr (Adopting<T>) {
      made.adopt = [](void* value, const CloneMap& clones) {
        FieldType<T>::Adopt(*static_cast<T*>(value), clones);
      };
    }
    if constexpr (requires(T& value, Fields& fields) { FieldType<T>::Visit(value, fields); }) {
      made.visit = [](void* value, Fields& fields) { FieldType<T>::Visit(*static_cast<T*>(value), fields); };
    }
    return made;
  }();
  return ops;
}

}  // namespace engine
