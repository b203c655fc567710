/*
 * Builds one coloured line from a kind, a subject and a message, and sends it to the engine's log
 * at info level whatever the kind.
 */
#include "foundation/logging/LogEvent.h"

#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/objects/ComponentType.h"

namespace game {

LogEvent::Subject::Subject(const std::type_info& type) : text(engine::ReadableTypeName(type)) {}

void LogEvent::Write(std::string_view kind, std::string_view kindColor, const Subject& subject,
                     std::string_view message, std::string_view subjectColor) {
  // The subject's text is already built here, so a call costs that much even without cheats.
  if (!engine::Device::Instance().cheats) return;
  engine::Log::Info(engine::Format("<color={0}> {1}: </color> <color={2}> {3} </color> - {4}", kindColor,
                                   kind, subjectColor, subject.text, message));
}

}  // namespace game
