#pragma once

namespace game {

// True for a null pointer; a plain value is always there.
template <class T>
bool IsMissing(const T& value) {
  if constexpr (requires { value == nullptr; }) return value == nullptr;
  return false;
}

}  // namespace game
