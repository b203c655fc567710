/*
 * Answers questions about the device through callbacks, taking language and country from the parts
 * of the locale. Only the advertising id is fetched by way of the main thread; the others are
 * answered before the call returns.
 */
#include "services/personaldata/NativeUtils.h"

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/device/Device.h"
#include "foundation/texts/Strings.h"

namespace game {
namespace {

using engine::Device;

std::optional<std::string> PartOfLocale(std::size_t index, const std::string& name) {
  const std::vector<std::string> parts = SplitList(Device::Instance().locale, '-');
  // "de-DE" gives "de" for 0 and "DE" for 1. A locale of just "de" answers 1 with an empty text,
  // not with nothing.
  if (!parts.empty()) return index < parts.size() ? parts[index] : "";
  engine::Log::Warning("Couldn't get the device " + name +
                       ", make sure you are running on an Android device: there is no locale");
  return std::nullopt;
}

}  // namespace

void NativeUtils::GetLocaleCountry(Callback callback) {
  callback(PartOfLocale(1, "country"));
}

void NativeUtils::GetLocaleLanguage(Callback callback) {
  callback(PartOfLocale(0, "language"));
}

void NativeUtils::GetAdvertisingID(Callback callback) {
  engine::RunOnMainThread([callback = std::move(callback)] { callback(Device::Instance().advertisingId()); });
}

void NativeUtils::GetDeviceID(Callback callback) {
  callback(Device::Instance().id());
}

}  // namespace game
