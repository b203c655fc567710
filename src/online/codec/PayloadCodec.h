#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/data/Bytes.h"
#include "engine/data/DataError.h"

namespace online {

// Turns a value into a protected text and back: JSON, deflated, enciphered with a password, in Base64. It
// keeps nothing but the password, so any thread may use it. The game goes through CompressionTool
// and PlayFabDataModule, which know their passwords; the server holds a codec of its own.
class PayloadCodec {
 public:
  // In bytes of JSON. A player's record has some ten thousands, and every installation can pack many
  // megabytes of zeros into a short text for others to read.
  static constexpr std::size_t kLargestSave = 4'000'000;

  explicit PayloadCodec(std::string password) : password_(std::move(password)) {}

  // With the passwords in the settings.
  static PayloadCodec ForCloudSaves();
  static PayloadCodec ForTeams();

  std::string Encode(const engine::Json& value) const;
  // Throws engine::DataError for anything that this codec did not write, and for what unpacks to more than
  // the limit.
  engine::Json Decode(std::string_view text) const;

  // Also reads a value that was written as JSON twice, and plain JSON without protection.
  template <class T>
  std::optional<T> TryRead(std::string_view text) const {
    for (const engine::Json& reading : ReadingsOf(text))
      if (std::optional<T> value = Fitting<T>(reading)) return value;
    return std::nullopt;
  }

  // Nothing where a part of the JSON is of another kind than T has there.
  template <class T>
  static std::optional<T> Fitting(const engine::Json& json) {
    engine::FieldReader reader(engine::FieldReader::Source::Stored);
    T value{};
    engine::FieldType<T>::Read(value, json, reader);
    if (!reader.Problems().empty()) return std::nullopt;
    return value;
  }

  engine::Bytes EncryptBytes(engine::ByteView bytes) const;
  engine::Bytes DecryptBytes(engine::ByteView bytes) const;

 private:
  // What the text could mean, the likeliest first.
  std::vector<engine::Json> ReadingsOf(std::string_view text) const;

  std::string password_;
};

// The codec of the cloud save.
class CompressionTool {
 public:
  template <class T>
  static std::string SaveData(const T& data) {
    return PayloadCodec::ForCloudSaves().Encode(engine::ToJson(data));
  }

  // Throws engine::DataError for whatever goes wrong.
  template <class T>
  static T LoadData(std::string_view rawData) {
    std::optional<T> value = PayloadCodec::Fitting<T>(PayloadCodec::ForCloudSaves().Decode(rawData));
    if (!value) throw engine::DataError("The data is of another form");
    return std::move(*value);
  }
};

// The codec of team records and cache files. It never throws.
class PlayFabDataModule {
 public:
  // Empty for a value that cannot be written.
  template <class T>
  static std::string PrepareSaveData(const T& data) {
    try {
      return PayloadCodec::ForTeams().Encode(engine::ToJson(data));
    } catch (const std::exception&) {
      return {};
    }
  }

  // A new T for a text that cannot be read.
  template <class T>
  static T LoadData(std::string_view data) {
    return PayloadCodec::ForTeams().TryRead<T>(data).value_or(T{});
  }
};

}  // namespace online
