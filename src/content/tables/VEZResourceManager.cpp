/*
 * Keeps named groups of attributes as text and converts a value only when it is read, to the type
 * that the reader asks for. The strict getter does the lookup and the conversion; the lenient one
 * wraps it and turns its exception into a log entry and the default. The manager replaces its
 * whole set at once, while resources already handed out live on with their old values.
 */
#include "content/tables/VEZResourceManager.h"

#include "engine/base/Log.h"
#include "engine/data/DataError.h"
#include "engine/data/Format.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

// Nothing when the text can't be parsed as T. A std::string is passed through and so can't fail.
template <class T>
std::optional<T> Convert(const std::string& text) {
  if constexpr (std::is_same_v<T, bool>) {
    return engine::ParseBool(text);
  } else if constexpr (std::is_same_v<T, int>) {
    return engine::ParseInt(text);
  } else if constexpr (std::is_same_v<T, float>) {
    return engine::ParseFloat(text);
  } else {
    return text;
  }
}

}  // namespace

template <class T>
T VEZResource::GetAttributeStrictly(const std::string& attributeName,
                                    const std::type_identity_t<T>& defaultValue) const {
  const std::string* text = Attributes.Find(attributeName);
  // Only a missing attribute gets the default here. One that is present but unreadable, such as
  // "abc" for an int, throws below.
  if (!text) return defaultValue;
  std::optional<T> value = Convert<T>(*text);
  if (!value) throw engine::DataError("The attribute " + attributeName + " cannot be \"" + *text + "\"");
  return *value;
}

template <class T>
T VEZResource::GetAttribute(const std::string& attributeName,
                            const std::type_identity_t<T>& defaultValue) const {
  try {
    return GetAttributeStrictly<T>(attributeName, defaultValue);
  } catch (const engine::DataError& error) {
    LogIt::Error("VEZResource", error.what());
    return defaultValue;
  }
}

// The bodies of these templates are in this file alone, so other files can link only against the
// types listed here. Reading a further type needs a line of its own.
template bool VEZResource::GetAttributeStrictly<bool>(const std::string&, const bool&) const;
template int VEZResource::GetAttributeStrictly<int>(const std::string&, const int&) const;
template float VEZResource::GetAttributeStrictly<float>(const std::string&, const float&) const;
template bool VEZResource::GetAttribute<bool>(const std::string&, const bool&) const;
template int VEZResource::GetAttribute<int>(const std::string&, const int&) const;
template float VEZResource::GetAttribute<float>(const std::string&, const float&) const;
template std::string VEZResource::GetAttribute<std::string>(const std::string&, const std::string&) const;

void VEZResourceManager::SetResourcesFromJSON(const Resources& userResourcesJson) {
  // Nothing is merged: a resource that the new set lacks is gone afterwards. Callers that still
  // hold an old one share its ownership, so it stays valid for them.
  UserResources.clear();
  for (const auto& [name, attributes] : userResourcesJson)
    UserResources[name] = std::make_shared<VEZResource>(attributes);
}

std::shared_ptr<const VEZResource> VEZResourceManager::FindResource(const std::string& resourceId) const {
  const auto* resource = UserResources.Find(resourceId);
  return resource ? *resource : nullptr;
}

std::shared_ptr<const VEZResource> VEZResourceManager::GetResource(const std::string& resourceId) const {
  auto resource = FindResource(resourceId);
  if (!resource)
    engine::Log::Warning("VEZResourceManager: Resource '" + resourceId + "' not found or not initialized.");
  return resource;
}

}  // namespace game
