#pragma once

#include <string>
#include <vector>

namespace engine {

class GameObject;

// The root objects that were loaded together and go together.
class Scene {
 public:
  explicit Scene(std::string name) : name_(std::move(name)) {}
  ~Scene();
  Scene(const Scene&) = delete;

  const std::string& Name() const { return name_; }
  const std::vector<GameObject*>& Roots() const { return roots_; }

 private:
  friend class GameObject;
  friend class World;
  std::string name_;
  std::vector<GameObject*> roots_;
};

}  // namespace engine
