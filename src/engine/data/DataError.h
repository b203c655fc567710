#pragma once

#include <stdexcept>

namespace engine {

// Data that cannot be read: damaged, cut off, or of another form.
class DataError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

}  // namespace engine
