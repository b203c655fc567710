/*
 * Wraps a payload for the journey and unwraps it again. Seal and Open share the key from the
 * settings, and the IV travels in front of the cipher text because Decrypt needs the same one.
 */
#include "online/gateway/Envelope.h"

#include "engine/data/Crypto.h"
#include "engine/device/Settings.h"

namespace online::envelope {
namespace {

using engine::AesCipher;
using engine::Json;

AesCipher Cipher() {
  return AesCipher(engine::Settings::Get("PERSONAL_DATA_KEY"));
}

std::string EncryptData(const std::string& payload) {
  // Drawn anew for each message, so that equal payloads do not give equal cipher texts.
  const engine::Bytes iv = engine::RandomBytes(AesCipher::kIvSize);
  return engine::ToBase64(iv) + ":" + engine::ToBase64(Cipher().Encrypt(payload, iv));
}

std::string DecryptData(std::string_view data) {
  // Base64 has no colon, so the first one is sure to be the separator.
  std::size_t colon = data.find(':');
  if (colon == data.npos) throw engine::DataError("The data has no IV");
  const engine::Bytes iv = engine::FromBase64(data.substr(0, colon));
  return engine::ToText(Cipher().Decrypt(engine::FromBase64(data.substr(colon + 1)), iv));
}

}  // namespace

std::string Seal(const std::string& app, const std::string& version, const std::string& payload) {
  return Json::MakeObject(
             {{"sdk", kSdkVersion}, {"app", app}, {"version", version}, {"data", EncryptData(payload)}})
      .WriteAscii();
}

Json Open(const std::string& text) {
  try {
    const Json envelope = Json::Parse(text);
    // These members only have to be filled in; the version and the SDK are not compared with
    // anything.
    for (const char* member : {"sdk", "app", "version", "data"})
      if (envelope[member].AsText().empty()) return {};
    Json payload = Json::Parse(DecryptData(envelope["data"].AsText()));
    return payload.IsObject() ? payload : Json();
  } catch (const engine::JsonError&) {
    return {};
  } catch (const engine::DataError&) {
    return {};
  }
}

}  // namespace online::envelope
