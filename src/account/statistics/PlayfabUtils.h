#pragma once

#include <string>
#include <string_view>

#include "engine/base/Fields.h"

// Records as the server's functions take them inside another parameter.
namespace game::PlayfabUtils {

// Of a sign-in's context, or any other of the back-end's records.
template <class Record>
std::string ToJson(const Record& record) {
  return engine::ToJson(record).Write();
}

template <engine::Record T>
bool HasProperty(const T& record, std::string_view propertyName) {
  return static_cast<bool>(engine::FindField(const_cast<T&>(record), propertyName));
}

}  // namespace game::PlayfabUtils
