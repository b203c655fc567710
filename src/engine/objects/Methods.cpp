/*
 * Turns authored text into calls of component methods. MethodCall::Read splits the text, finds the
 * target and checks the method once; running the call later goes through Call. Both end in Apply,
 * which lets the target's own Methods list its names and pick out the one that matches. The
 * purpose decides whether the method runs or its argument is merely read.
 */
#include "engine/objects/Methods.h"

#include "engine/base/Log.h"
#include "engine/resources/Asset.h"

namespace engine {
namespace {

bool Apply(Component& target, std::string_view name, const Json& argument, FieldReader& reader,
           Methods::Purpose purpose) {
  Methods methods(target, name, argument, reader, purpose);
  target.Methods(methods);
  return methods.Found();
}

bool Call(Component& target, Component& caller, std::string_view name, const Json& argument) {
  FieldReader reader(FieldReader::Source::Authored, target.ToText() + "." + std::string(name));
  // An argument that is itself a MethodCall takes its caller from here.
  reader.owner = &caller;
  bool found = Apply(target, name, argument, reader, Methods::Purpose::Call);
  LogProblems(reader);
  return found;
}

Component* FindOn(const GameObject& object, std::string_view type) {
  for (Component* component : object.Components())
    if (component->Type().name == type || component->Type().qualifiedName == type) return component;
  return nullptr;
}

Component* FindBelow(const GameObject& top, std::string_view type) {
  if (Component* found = FindOn(top, type)) return found;
  for (const GameObject* child : top.Children())
    if (Component* found = FindBelow(*child, type)) return found;
  return nullptr;
}

// Goes up first, so the closest parent wins; top ends as the root, from which the whole tree is
// then searched depth first.
Component* FindNearest(const GameObject& object, std::string_view type) {
  const GameObject* top = &object;
  for (const GameObject* at = &object; at; at = at->Parent()) {
    if (Component* found = FindOn(*at, type)) return found;
    top = at;
  }
  return FindBelow(*top, type);
}

}  // namespace

// True means that the name was found. With an argument that can't be read, the method doesn't run,
// but the search still ends.
bool CallMethod(const GameObject& object, std::string_view name, const Json& argument) {
  for (Component* component : std::vector<Component*>(object.Components()))
    if (Call(*component, *component, name, argument)) return true;
  return false;
}

void MethodCall::operator()() const {
  // After a Read that found no target, this does nothing.
  if (target_ && caller_) Call(*target_, *caller_, method_, argument_);
}

void MethodCall::Read(const Json& from, FieldReader& reader) {
  caller_ = dynamic_cast<Component*>(reader.owner);
  const std::string& text = from.IsText() ? from.AsText() : from["call"].AsText();
  // Splits at the last dot: "ExitPopup.Quit" gives the type "ExitPopup" and the method "Quit".
  std::size_t dot = text.rfind('.');
  if (!caller_ || dot == text.npos) return reader.Problem("is no call: \"Component.Method\" is");
  for (const auto& [name, value] : from.Members())
    if (name != "call" && name != "on" && name != "with") reader.Problem("a call has no \"" + name + "\"");

  std::string_view type = std::string_view(text).substr(0, dot);
  method_ = text.substr(dot + 1);
  argument_ = from["with"];
  if (const Json* on = from.Find("on")) {
    const GameObject* object = FindReferred(reader, *on);
    // FindReferred has already reported the problem.
    if (!object) return;
    target_ = FindOn(*object, type);
  } else {
    target_ = FindNearest(caller_->Object(), type);
  }
  if (!target_) return reader.Problem("there is no component " + std::string(type) + " to call");
  // Reads the argument without calling, so a wrong name or value shows up when the data is read,
  // not at the click.
  if (!Apply(*target_, method_, argument_, reader, Methods::Purpose::Check))
    reader.Problem(std::string(type) + " has no method \"" + method_ + "\"");
}

}  // namespace engine
