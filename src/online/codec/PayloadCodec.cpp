/*
 * Packs a value from the inside out and unpacks it in the reverse order. Decode is strict and
 * throws, while ReadingsOf builds on it and collects candidates, from which TryRead takes the
 * first that fits its type.
 */
#include "online/codec/PayloadCodec.h"

#include "engine/data/Compression.h"
#include "engine/data/Crypto.h"
#include "engine/device/Settings.h"
#include "online/codec/EncryptionAlgorithm.h"

namespace online {

using namespace engine;

namespace {

std::optional<Json> TryParse(std::string_view text) {
  try {
    return Json::Parse(text);
  } catch (const JsonError&) {
    return std::nullopt;
  }
}

}  // namespace

PayloadCodec PayloadCodec::ForCloudSaves() {
  return PayloadCodec(Settings::Get("CLOUD_SAVE_PASSWORD"));
}

PayloadCodec PayloadCodec::ForTeams() {
  return PayloadCodec(Settings::Get("TEAM_DATA_PASSWORD"));
}

std::string PayloadCodec::Encode(const Json& value) const {
  // Deflating has to come before the cipher, because enciphered bytes hardly shrink.
  return ToBase64(EncryptBytes(Deflate(value.Write())));
}

Json PayloadCodec::Decode(std::string_view text) const {
  std::optional<Json> value = TryParse(ToText(Inflate(DecryptBytes(FromBase64(text)), kLargestSave)));
  // Broken JSON becomes a DataError too, so ReadingsOf needs just one catch to fall back to plain
  // JSON.
  if (!value) throw DataError("The protected text holds no JSON");
  return std::move(*value);
}

Bytes PayloadCodec::EncryptBytes(ByteView bytes) const {
  return AesEncryptionAlgorithm().Encrypt(bytes, password_);
}

Bytes PayloadCodec::DecryptBytes(ByteView bytes) const {
  return AesEncryptionAlgorithm().Decrypt(bytes, password_);
}

std::vector<Json> PayloadCodec::ReadingsOf(std::string_view text) const {
  std::vector<Json> readings;
  try {
    readings.push_back(Decode(text));
  } catch (const DataError&) {
    if (std::optional<Json> plain = TryParse(text)) readings.push_back(std::move(*plain));
  }
  // Only a text can hide a second layer: "[1]" in quotes is read as a text first and then as an
  // array. The outer reading stays in front.
  if (readings.empty() || !readings.front().IsText()) return readings;
  if (std::optional<Json> inner = TryParse(readings.front().AsText())) readings.push_back(std::move(*inner));
  return readings;
}

}  // namespace online
