#pragma once

#include <memory>

#include "engine/resources/Asset.h"

namespace engine {

class GameObject;

// An authored object tree, ready to be copied into a scene: "<path>.template.json". Its components exist with
// their fields, but never come to life. A scene is a template in Scenes/ whose root has no name.
//
//   { "name": "PlayButton", "template": "UI/Button",         // builds on another one, changes what differs
//     "position": [0, 20], "rotation": 0, "scale": 1, "layer": 5, "tag": "", "active": true,
//     "Image": { "style": "primary", "sprite": "UI/Leaf" },  // a component, by its class; next "Image#2"
//     "children": [ { "name": "Label", "Text": { "text": "Play" } } ] }
//
// A child that the base has too, named by its path ("Frame/Title"), is changed; "remove": true takes it out;
// any other name is added, but a path that isn't there is an error. A component that "replaces" one of the
// base, by its class, takes its place with all that was authored for it: "ExitPopup": { "replaces":
// "ClosePopup" }. Styles stand in Styles.json. A field that refers to an object or component names the
// object: its own tree is searched first, level by level, then that of each parent; "." is the object itself,
// "A/B" a path.
class Template : public Asset {
 public:
  explicit Template(std::unique_ptr<GameObject> root);
  ~Template() override;
  const GameObject& Root() const { return *root_; }

 private:
  std::unique_ptr<GameObject> root_;
};

// Builds a template from JSON; what is wrong with it goes to the log under the file's name.
std::shared_ptr<Template> BuildTemplate(const Json& content, const std::string& file);

}  // namespace engine
