#include "engine/app/Preview.h"

#include "engine/app/Driver.h"
#include "engine/canvas/Canvas.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"
#include "engine/render/Atlas.h"
#include "engine/render/Camera.h"
#include "engine/resources/Template.h"

namespace engine {
namespace {

// Something to see a lone template with: a canvas for what is laid out on one, else a camera.
GameObject* MakeStage(const GameObject& content) {
  if (content.Get<Canvas>() || content.GetInChildren<Camera>()) return nullptr;
  if (content.Get<RectTransform>()) return &NewObject<Canvas>("Preview").Object();
  Camera& camera = NewObject<Camera>("Preview");
  camera.Object().SetTag("MainCamera");
  camera.clears = true;
  camera.background = {0.62f, 0.75f, 0.6f, 1};
  camera.orthographicSize = 2;
  return nullptr;
}

}  // namespace

Image DrawPreview(const std::string& name, Vec2 size, double seconds) {
  Driver driver(size);
  SpriteLibrary::Instance().ReadAhead();
  std::shared_ptr<Template> content = Load<Template>(name);
  if (!content) throw DriverError("There is no scene or template \"" + name + "\"");
  if (content->Root().Name().empty()) {
    World::Instance().OpenScene(*content, name.substr(name.rfind('/') + 1));
  } else {
    GameObject& shown = Instantiate(content, MakeStage(content->Root()));
    shown.SetActive(true);
    // What hides until it is opened, as popups do, has a method to be seen by.
    CallMethod(shown, "Preview");
  }
  driver.Wait(seconds);
  return driver.Picture();
}

}  // namespace engine
