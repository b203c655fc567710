/*
 * Keeps the tree of objects: who owns whom, in which order, in which scene, and with which
 * components. Moves go through Leave and then Enter, which update the sibling lists, the scene and
 * the transform. Changes of activity are only detected here; the World carries them out.
 * Structural edits pass through MarkChanged, whose global counter tells SceneOrder when its
 * numbers are out of date. Cloning runs in three passes that share the copy_ pointers.
 */
#include "engine/objects/GameObject.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/objects/World.h"

namespace engine {

// Owns its components and children, but doesn't take itself out of the list of its parent or
// scene.
GameObject::~GameObject() {
  for (Component* component : components_) delete component;
  for (GameObject* child : children_) delete child;
}

void GameObject::SetLayer(int layer) {
  layer_ = layer;
  // Counts as a transform change although nothing moved, so whoever compares that counter notices
  // the new layer too.
  ++Transform::changes_;
}

// The top object gets the layer in any case; Skip leaves out children that are switched off, with
// all below them.
void GameObject::SetLayerOfTree(int layer, Inactive inactive) {
  SetLayer(layer);
  for (GameObject* child : children_)
    if (inactive == Inactive::Include || child->activeSelf_) child->SetLayerOfTree(layer, inactive);
}

void GameObject::SetActive(bool active) {
  if (activeSelf_ == active || destroyed_) return;
  activeSelf_ = active;
  MarkChanged(parent_);
  // Without a scene or below an inactive parent, the flag can't change whether the object is
  // active.
  if (!scene_ || (parent_ && !parent_->active_)) return;
  if (active) {
    World::Instance().Activate({this});
  } else {
    World::Instance().Deactivate(*this);
  }
}

void GameObject::SetParent(GameObject* parent, bool keepWorldPlace) {
  if (parent == parent_ || destroyed_) return;
  // A cycle would make the walks up and down the tree endless.
  if (parent && (parent == this || parent->IsBelow(*this))) {
    Log::Error(name_ + " can't become a child of its own child " + parent->name_);
    return;
  }
  // Read before the move, since Enter changes the parent from which these are worked out.
  Vec3 position = transform.Position();
  float rotation = transform.Rotation();
  Affine world = transform.World();

  // Without a new parent the object becomes a root of the scene it is already in.
  Scene* scene = parent ? parent->scene_ : scene_;
  Leave();
  Enter(parent, scene);

  if (keepWorldPlace) {
    transform.SetPosition(position);
    transform.SetRotation(rotation);
    Affine outer = parent ? parent->transform.World() : Affine{};
    // The lengths of the axes are the scales. An object 2 wide in the world, below a parent of
    // scale 4, gets the local scale 0.5. Lengths have no sign, so mirroring is taken from the old
    // local scale.
    Vec2 wanted{Vec2{world.a, world.b}.Length(), Vec2{world.c, world.d}.Length()};
    Vec2 given{Vec2{outer.a, outer.b}.Length(), Vec2{outer.c, outer.d}.Length()};
    Vec2 sign{transform.LocalScale().x < 0 ? -1.0f : 1.0f, transform.LocalScale().y < 0 ? -1.0f : 1.0f};
    // Below a parent scaled to zero the division is impossible, and the local scale stays as it
    // was.
    if (given.x > 0 && given.y > 0)
      transform.SetLocalScale({sign.x * wanted.x / given.x, sign.y * wanted.y / given.y});
  }
  for (Component* component : components_) component->OnParentChanged(keepWorldPlace);
  bool shouldBeActive = scene_ && activeSelf_ && (!parent || parent->active_);
  if (shouldBeActive && !active_) World::Instance().Activate({this});
  if (!shouldBeActive && active_) World::Instance().Deactivate(*this);
}

int GameObject::SiblingIndex() const {
  if (!parent_ && !scene_) return 0;
  const auto& siblings = parent_ ? parent_->children_ : scene_->roots_;
  return static_cast<int>(std::ranges::find(siblings, this) - siblings.begin());
}

void GameObject::SetSiblingIndex(int index) {
  if (!parent_ && !scene_) return;
  auto& siblings = parent_ ? parent_->children_ : scene_->roots_;
  siblings.erase(std::ranges::find(siblings, this));
  // Clamped after the removal: of three siblings two remain, so an index of 9 becomes 2, the last
  // place.
  index = std::clamp(index, 0, static_cast<int>(siblings.size()));
  siblings.insert(siblings.begin() + index, this);
  MarkChanged(parent_);
}

int GameObject::SceneOrder() const {
  static std::uint64_t numbered = 0;
  // Numbers all loaded objects anew only if some structure has changed since the last call;
  // otherwise the stored number still holds.
  if (numbered != structures_) {
    numbered = structures_;
    int next = 0;
    World::Instance().ForEachRoot([&](GameObject& root) { root.Number(next); });
  }
  return sceneOrder_;
}

// Parents come first: a root gets 0, its first child 1, that child's child 2, the root's second
// child 3.
void GameObject::Number(int& next) {
  sceneOrder_ = next++;
  for (GameObject* child : children_) child->Number(next);
}

bool GameObject::IsBelow(const GameObject& ancestor) const {
  for (const GameObject* object = parent_; object; object = object->parent_)
    if (object == &ancestor) return true;
  return false;
}

GameObject* GameObject::Find(std::string_view path) const {
  // Without a slash this is the whole length, so the last name is compared in full.
  std::size_t slash = std::min(path.find('/'), path.size());
  for (GameObject* child : children_) {
    if (child->name_ != path.substr(0, slash)) continue;
    GameObject* found = slash == path.size() ? child : child->Find(path.substr(slash + 1));
    // If the rest of the path fails here, a later child of the same name still gets its turn.
    if (found) return found;
  }
  return nullptr;
}

Component& GameObject::Add(const ComponentType& type) {
  Component& component = Attach(type);
  if (!active_) return component;
  World::Instance().Create(component);
  // OnCreate may have disabled the component or switched the object off, so all conditions are
  // read again.
  if (component.created_ && component.enabled_ && active_) World::Instance().GoLive(component);
  return component;
}

Component& GameObject::Attach(const ComponentType& type) {
  Component* component = type.create();
  // Set only after the constructor has run, which therefore can't use Object() or Type().
  component->object_ = this;
  component->type_ = &type;
  components_.push_back(component);
  MarkChanged(this);
  return *component;
}

// Only takes the component off the list; deleting it is left to the caller.
void GameObject::Detach(Component& component) {
  std::erase(components_, &component);
  MarkChanged(this);
}

// All copies must exist before fields are copied, because a field may refer to something later in
// the tree. ForgetClone then clears the pointers, so that the next clone doesn't mistake them for
// its own.
GameObject* GameObject::Clone() const {
  GameObject* copy = CloneTree();
  CopyFieldsToClone();
  ForgetClone();
  return copy;
}

GameObject* GameObject::CloneTree() const {
  auto* copy = new GameObject(name_);
  copy_ = copy;
  copy->tag_ = tag_;
  copy->layer_ = layer_;
  copy->activeSelf_ = activeSelf_;
  copy->transform.position_ = transform.position_;
  copy->transform.rotation_ = transform.rotation_;
  copy->transform.scale_ = transform.scale_;
  copy->components_.reserve(components_.size());
  for (Component* component : components_) component->copy_ = &copy->Attach(*component->type_);
  copy->children_.reserve(children_.size());
  for (GameObject* child : children_) {
    GameObject* childCopy = child->CloneTree();
    childCopy->parent_ = copy;
    copy->children_.push_back(childCopy);
  }
  return copy;
}

void GameObject::CopyFieldsToClone() const {
  struct Copies final : CloneMap {
    Trackable* Find(const Trackable* original) const override {
      // Null for an object outside the cloned tree, and Ref's Adopt then keeps pointing at the
      // original.
      if (auto* object = dynamic_cast<const GameObject*>(original)) return object->copy_;
      if (auto* component = dynamic_cast<const Component*>(original)) return component->copy_;
      return nullptr;
    }
  } const copies;
  auto visit = [](void* component, Fields& fields) { static_cast<Component*>(component)->Fields(fields); };
  for (Component* component : components_) CopyRecord(component->copy_, component, visit, &copies);
  for (GameObject* child : children_) child->CopyFieldsToClone();
}

void GameObject::ForgetClone() const {
  copy_ = nullptr;
  for (Component* component : components_) component->copy_ = nullptr;
  for (GameObject* child : children_) child->ForgetClone();
}

// Leaves parent_ and scene_ set; Enter overwrites them.
void GameObject::Leave() {
  if (parent_ || scene_) {
    auto& siblings = parent_ ? parent_->children_ : scene_->roots_;
    // Unlike std::erase, it only moves those behind.
    if (auto self = std::ranges::find(siblings, this); self != siblings.end()) siblings.erase(self);
  }
  MarkChanged(parent_);
}

// Call Leave first, or the object stands in two lists. For a child, the scene must be that of its
// parent.
void GameObject::Enter(GameObject* parent, Scene* scene) {
  parent_ = parent;
  if (parent) {
    parent->children_.push_back(this);
  } else if (scene) {
    scene->roots_.push_back(this);
  }
  MarkChanged(parent);
  SetScene(scene);
  transform.Invalidate();
}

void GameObject::SetScene(Scene* scene) {
  // Stopping here relies on a whole tree sharing one scene.
  if (scene_ == scene) return;
  scene_ = scene;
  for (GameObject* child : children_) child->SetScene(scene);
}

}  // namespace engine
