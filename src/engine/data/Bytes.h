#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class FieldReader;
class Json;
template <class T>
struct FieldType;

using Bytes = std::vector<std::uint8_t>;

// Any run of bytes for the length of a call: Bytes, or a text as its UTF-8 bytes.
class ByteView {
 public:
  ByteView(const char* text) : ByteView(std::string_view(text)) {}
  template <class Container>
  requires(sizeof(*Container().data()) == 1) ByteView(const Container& bytes)
      : data_(reinterpret_cast<const std::uint8_t*>(bytes.data())), size_(bytes.size()) {}
  ByteView(const std::uint8_t* data, std::size_t size) : data_(data), size_(size) {}

  const std::uint8_t* data() const { return data_; }
  std::size_t size() const { return size_; }
  const std::uint8_t* begin() const { return data_; }
  const std::uint8_t* end() const { return data_ + size_; }

 private:
  const std::uint8_t* data_;
  std::size_t size_;
};

inline std::string ToText(ByteView bytes) {
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// Stored as Base64.
template <>
struct FieldType<Bytes> {
  static void Read(Bytes& value, const Json& from, FieldReader& reader);
  static Json Write(const Bytes& value);
};

}  // namespace engine
