/*
 * Turns template JSON into a tree of game objects, in two stages. Resolve first makes one plain
 * JSON tree: a base is read and resolved in turn, and the changes are laid over it, so that no
 * object names a "template" any more. TemplateBuilder then makes the objects and components of
 * that tree and afterwards reads the components' fields, during which FindReferred can look up
 * objects by name. The tree has to outlive the build, because the builder keeps pointers into it.
 */
#include "engine/resources/Template.h"

#include <algorithm>
#include <cctype>

#include "engine/base/Log.h"
#include "engine/objects/GameObject.h"

namespace engine {
namespace {

constexpr const char* kEnding = ".template.json";

// "Image#2" passes by its capital and "game::score" by its colons, while "position" is left as a
// property of the object. The cast is needed because isupper is undefined for negative characters.
bool NamesComponent(std::string_view member) {
  return !member.empty() &&
         (std::isupper(static_cast<unsigned char>(member[0])) || member.find("::") != member.npos);
}

// --- one JSON tree out of a template, what it builds on, and its styles ---

const Json& Styles() {
  static KeptResource<Json> styles([] {
    Json read = ReadJsonResource("Styles.json");
    // Reading the styles also registers their named colors, an effect that BuildTemplate relies
    // on.
    for (const auto& [name, color] : read["colors"].Members()) NameColor(name, FromJson<Color>(color));
    return read;
  });
  return styles.Get();
}

// Follows the path one name at a time. Of several children with the same name, one that lacks the
// rest of the path is passed over and the next is tried. The result points into the children's
// list, so it is good only until that list changes.
Json* FindChild(Json& object, std::string_view path) {
  Json* children = object.Find("children");
  if (!children) return nullptr;
  // Without a slash this is the whole length, so the first part is the entire path.
  std::size_t slash = std::min(path.find('/'), path.size());
  for (Json& child : children->Elements()) {
    if ((child)["name"].AsText() != path.substr(0, slash)) continue;
    Json* found = slash == path.size() ? &child : FindChild(child, path.substr(slash + 1));
    if (found) return found;
  }
  return nullptr;
}

bool RemoveChild(Json& object, std::string_view path) {
  std::size_t slash = path.rfind('/');
  Json* parent = slash == path.npos ? &object : FindChild(object, path.substr(0, slash));
  Json* child = FindChild(object, path);
  if (!parent || !child) return false;
  auto& children = parent->Find("children")->Elements();
  children.erase(children.begin() + (child - children.data()));
  return true;
}

// The file that is being read, and the files that led to it.
struct Origin {
  std::string file;
  // Points to an Origin on the stack of a call further up, so it must not be kept beyond that
  // call. Null where the chain begins.
  const Origin* namedBy = nullptr;

  bool Includes(const std::string& other) const {
    return file == other || (namedBy && namedBy->Includes(other));
  }
};

Json Resolve(Json object, const Origin& origin);

// The base's component of that name or, where the change has one of a derived class instead, the one that it
// replaces.
Json* FindComponent(Json& base, const std::string& name, const Json& change, const std::string& file) {
  const Json* replaced = change.Find("replaces");
  if (!replaced) return base.Find(name);
  // The whole key has to match: a second image is replaced by "Image#2", not by "Image".
  auto found = std::ranges::find(base.Members(), replaced->AsText(), &Json::Member::first);
  if (found == base.Members().end()) {
    Log::Error(file + ": there is no " + replaced->AsText() + " that " + name + " could replace");
    return nullptr;
  }
  // Renaming in place keeps the authored fields, and also the member's position, which decides
  // when Make attaches the component.
  found->first = name;
  return &found->second;
}

// Lays a change over a base that is already resolved. Components merge field by field:
// {"style":"primary","sprite":"A"} changed by {"sprite":"B"} keeps its style. Other members, such
// as "position", are replaced whole.
void Change(Json& base, const Json& change, const Origin& origin) {
  const std::string& file = origin.file;
  for (const auto& [name, value] : change.Members()) {
    // The base is already what this names. Copied along, it would be reported by Make as nothing
    // that an object has.
    if (name == "template") continue;
    Json* present = NamesComponent(name) ? FindComponent(base, name, value, file) : nullptr;
    if (present) {
      for (const auto& [field, fieldValue] : value.Members())
        if (field != "replaces") present->Set(field, fieldValue);
    } else if (name != "children") {
      base.Set(name, value);
    }
  }
  for (const Json& child : change["children"].Elements()) {
    std::string path = child["name"].AsText();
    if (child["remove"].AsBool()) {
      if (!RemoveChild(base, path)) Log::Error(file + ": there is no \"" + path + "\" to remove");
    } else if (Json* present = FindChild(base, path)) {
      Json changed = child;
      // The change may be named by a path such as "Frame/Title". Without this the child would be
      // renamed to that path.
      changed.Set("name", (*present)["name"]);
      Change(*present, changed, origin);
    } else if (path.find('/') != path.npos && !child.Has("template")) {
      Log::Error(file + ": there is no \"" + path + "\" to change");
    } else {
      if (!base.Has("children")) base.Set("children", Json::MakeArray());
      // A new child may build on a template of its own. It is resolved with the origin of the file
      // that adds it, so errors and the circle check go by that file.
      base.Find("children")->Add(Resolve(child, origin));
    }
  }
}

Json ReadBase(const std::string& path, const Origin& namedBy) {
  const Origin origin{path + kEnding, &namedBy};
  // Only the files that led here count, so two children side by side may use the same template. If
  // A builds on B and B on A, the second A is stopped before it is read, and an empty object
  // stands in for it.
  if (namedBy.Includes(origin.file)) {
    Log::Error(namedBy.file + ": templates build on one another in a circle");
    return Json::MakeObject();
  }
  Json tree = ReadJsonResource(origin.file);
  if (tree.IsNull()) Log::Error(namedBy.file + ": there is no template \"" + path + "\"");
  return Resolve(std::move(tree), origin);
}

Json Resolve(Json object, const Origin& origin) {
  if (const Json* base = object.Find("template")) {
    Json resolved = ReadBase(base->AsText(), origin);
    Change(resolved, object, origin);
    return resolved;
  }
  // Without a template of its own an object stays as it is, but its children may still have one.
  if (Json* children = object.Find("children"))
    for (Json& child : children->Elements()) child = Resolve(std::move(child), origin);
  return object;
}

}  // namespace

// --- objects out of the JSON tree ---

// Makes all objects and components first, so that fields can refer to any of them.
class TemplateBuilder {
 public:
  explicit TemplateBuilder(const std::string& file) : reader_(FieldReader::Source::Authored, file) {}

  // The second pass starts when the whole tree stands, parents included, so a reference can be
  // searched for upwards as well as downwards.
  std::unique_ptr<GameObject> Build(const Json& tree) {
    std::unique_ptr<GameObject> root(Make(tree));
    for (const auto& [component, json] : components_) ReadComponent(*component, *json);
    LogProblems(reader_);
    return root;
  }

 private:
  GameObject* Make(const Json& json) {
    auto* object = new GameObject(json["name"].AsText());
    FieldReader::Inside inside(reader_, object->Name());
    if (!json.IsObject()) reader_.Problem("is no object");
    struct Place {
      std::string tag;
      int layer = 0;
      bool active = true;
      Vec3 position;
      float rotation = 0;
      Vec2 scale{1, 1};
    } place;
    for (const auto& [name, value] : json.Members()) {
      if (NamesComponent(name)) {
        MakeComponent(*object, name, value);
        continue;
      }
      FieldReader::Inside member(reader_, name);
      if (name == "tag") {
        FieldType<std::string>::Read(object->tag_, value, reader_);
      } else if (name == "layer") {
        FieldType<int>::Read(object->layer_, value, reader_);
        if (object->layer_ < 0 || object->layer_ > 31) reader_.Problem("is no layer from 0 to 31");
      } else if (name == "active") {
        FieldType<bool>::Read(object->activeSelf_, value, reader_);
      } else if (name == "position") {
        FieldType<Vec3>::Read(place.position, value, reader_);
      } else if (name == "rotation") {
        FieldType<float>::Read(place.rotation, value, reader_);
      } else if (name == "scale") {
        FieldType<Vec2>::Read(place.scale, value, reader_);
      } else if (name == "name") {
        // The name was taken when the object was made, and the children are made after this loop,
        // so for both only the kind of value is checked here.
        if (!value.IsText()) reader_.Problem("is no text");
      } else if (name == "children") {
        if (!value.IsArray()) reader_.Problem("is no list");
      } else {
        reader_.Problem("is nothing that an object has");
      }
    }
    // Set even when the JSON has none of these: the defaults are the origin, no rotation and a
    // scale of 1.
    object->transform.SetLocalPosition(place.position);
    object->transform.SetLocalRotation(place.rotation);
    object->transform.SetLocalScale(place.scale);
    for (const Json& child : json["children"].Elements()) Make(child)->Enter(object, nullptr);
    return object;
  }

  void MakeComponent(GameObject& object, const std::string& name, const Json& json) {
    // "Image#2" is looked up as "Image". The number only keeps the keys of one object apart.
    const ComponentType* type = FindComponentType(std::string_view(name).substr(0, name.find('#')));
    FieldReader::Inside inside(reader_, name);
    // The component is left out and never reaches the second pass; the object is still made.
    if (!type) return reader_.Problem("there is no such component, or one in each of several namespaces");
    components_.emplace_back(&object.Attach(*type), &json);
  }

  void ReadComponent(Component& component, const Json& json) {
    FieldReader::Inside object(reader_, component.Object().Name());
    FieldReader::Inside inside(reader_, component.Type().name);
    // FindReferred starts its search at the object of this component, so it has to be set before
    // the fields are read.
    reader_.owner = &component;
    const Json* style = json.Find("style");
    if (!style) return ReadFields(component, json, reader_);

    // Looked up by the type's name and not by the key, so "Image" and "Image#2" share their
    // styles.
    const Json& styled = Styles()[component.Type().name][style->AsText()];
    if (styled.IsNull()) reader_.Problem("there is no style \"" + style->AsText() + "\"");
    // The style comes first and the component's own fields go over it: a style with sizes 10 and
    // 20 for two fields, and 12 authored for the first, gives 12 and 20.
    Json merged = styled;
    for (const auto& [field, value] : json.Members())
      if (field != "style") merged.Set(field, value);
    // With an unknown style and no other field nothing was merged, and the fields are read from an
    // empty object instead of null.
    ReadFields(component, merged.IsNull() ? Json::MakeObject() : merged, reader_);
  }

  FieldReader reader_;
  std::vector<std::pair<Component*, const Json*>> components_;
};

Template::Template(std::unique_ptr<GameObject> root) : root_(std::move(root)) {}
// Defined here because the header only declares GameObject, and unique_ptr needs the complete type
// to delete it.
Template::~Template() = default;

std::shared_ptr<Template> BuildTemplate(const Json& content, const std::string& file) {
  // Called for its effect: the color names have to be registered before any field is read.
  Styles();
  return std::make_shared<Template>(TemplateBuilder(file).Build(Resolve(content, {file})));
}

namespace {

std::shared_ptr<Asset> LoadTemplate(const std::string& path) {
  Json tree = ReadJsonResource(path + kEnding);
  return tree.IsNull() ? nullptr : BuildTemplate(tree, path + kEnding);
}

// The variable exists so that the loader is registered during static initialization.
const bool registered = RegisterAssetLoader(typeid(Template), kEnding, LoadTemplate);

// --- references between the objects of a tree ---

// The nearest below the top, and those as near: what stands in a list doesn't hide the list's own parts.
std::vector<GameObject*> FindNamed(GameObject& top, std::string_view name) {
  std::vector<GameObject*> found, level{&top};
  // A level is always searched to its end, so that FindReferred can tell one match from several.
  while (found.empty() && !level.empty()) {
    std::vector<GameObject*> next;
    for (GameObject* object : level) {
      if (object->Name() == name) found.push_back(object);
      next.insert(next.end(), object->Children().begin(), object->Children().end());
    }
    level = std::move(next);
  }
  return found;
}

}  // namespace

// Searches from the component's object upwards. For "Frame/Title" only "Frame" is searched for by
// levels; "Title" is then looked up from the one that was found.
GameObject* FindReferred(FieldReader& reader, const Json& name) {
  auto* component = dynamic_cast<Component*>(reader.owner);
  if (!component || !name.IsText()) {
    reader.Problem("names no object");
    return nullptr;
  }
  std::string_view path = name.AsText();
  if (path == ".") return &component->Object();
  std::size_t slash = std::min(path.find('/'), path.size());
  for (GameObject* top = &component->Object(); top; top = top->Parent()) {
    std::vector<GameObject*> found = FindNamed(*top, path.substr(0, slash));
    if (found.empty()) continue;
    GameObject* object = slash == path.size() ? found[0] : found[0]->Find(path.substr(slash + 1));
    // The nearest match of the first name decides. If it is ambiguous or lacks the rest of the
    // path, the parents further up are not tried, and the reference is reported.
    if (found.size() > 1 || !object) break;
    return object;
  }
  reader.Problem("there is not exactly one object \"" + std::string(path) + "\"");
  return nullptr;
}

}  // namespace engine
