#pragma once

#include <memory>
#include <string>
#include <type_traits>

#include "engine/base/OrderedMap.h"

namespace game {

// Values that can be tuned from afar, as one named group of attributes.
class VEZResource {
 public:
  using AttributeMap = engine::OrderedMap<std::string, std::string>;

  explicit VEZResource(AttributeMap attributes) : Attributes(std::move(attributes)) {}

  // As a bool, int, float or text. The default for an attribute that is missing and, after an error in the
  // log, for one that is no such value.
  template <class T>
  T GetAttribute(const std::string& attributeName, const std::type_identity_t<T>& defaultValue) const;
  // Where no default may stand in for a value that was meant, such as a price: throws engine::DataError for
  // an attribute that is no such value.
  template <class T>
  T GetAttributeStrictly(const std::string& attributeName, const std::type_identity_t<T>& defaultValue) const;

  const AttributeMap Attributes;
};

// The remote resources by name: the local ones, and the remote configuration's in their place.
class VEZResourceManager {
 public:
  using Resources = engine::OrderedMap<std::string, VEZResource::AttributeMap>;

  void SetResourcesFromJSON(const Resources& userResourcesJson);

  // Null for one that isn't there.
  std::shared_ptr<const VEZResource> FindResource(const std::string& resourceId) const;
  // The same with a warning, for one that should be.
  std::shared_ptr<const VEZResource> GetResource(const std::string& resourceId) const;
  template <class T>
  T GetResourceAttribute(const std::string& resourceId, const std::string& attributeName,
                         const std::type_identity_t<T>& defaultValue) const {
    auto resource = GetResource(resourceId);
    return resource ? resource->GetAttribute<T>(attributeName, defaultValue) : defaultValue;
  }

 private:
  engine::OrderedMap<std::string, std::shared_ptr<const VEZResource>> UserResources;
};

}  // namespace game
