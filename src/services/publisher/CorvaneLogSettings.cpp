/*
 * Gives the log a function that decides for each source whether to leave it out. The source's
 * class name is looked up in a table that points to a switch of CorvaneLog, which is read anew
 * each time, so a changed switch works at once.
 */
#include "services/publisher/CorvaneLogSettings.h"

#include "engine/objects/GameObject.h"
#include "foundation/logging/ClassName.h"
#include "foundation/logging/CorvaneLog.h"

namespace game {
namespace {

struct Source {
  std::string_view className;
  // None for what is always printed.
  bool CorvaneLog::* isLogged;
};

constexpr Source kSources[] = {
    {"AdService", &CorvaneLog::logAnalytics},
    {"Advertising", &CorvaneLog::logAdvertising},
    {"Analytics", &CorvaneLog::logAnalytics},
    {"CorvaneLogSettings", nullptr},
    {"Deeplinks", &CorvaneLog::logLiveOps},
    {"GameConstants", &CorvaneLog::logGameConstants},
    {"IAM", &CorvaneLog::logLiveOps},
    {"LocalNotifications", nullptr},
    {"TransactionalManager", &CorvaneLog::logTransNotifications},
    {"TransactionalNotification", &CorvaneLog::logTransNotifications},
};

}  // namespace

ENGINE_COMPONENT(CorvaneLogSettings);

void CorvaneLogSettings::OnStart() {
  logger = Object().Get<CorvaneLog>();
  logger->isEditor = false;
  // The log keeps this function, so it holds a Ref; once this component is gone, no source is
  // ignored.
  logger->isLogSourceIgnored = [self = engine::Ref(this)](const engine::Component& source) {
    return self && self->CheckIfIgnored(source);
  };
}

bool CorvaneLogSettings::CheckIfIgnored(const engine::Component& source) const {
  const std::string name = ClassName(typeid(source));
  // With logLiveOps off, "IAM" is ignored. A source without a switch, or a missing logger, gives
  // false and is printed.
  for (const auto& [className, isLogged] : kSources)
    if (className == name) return isLogged && logger && !(logger.Get()->*isLogged);
  // The table has an entry for this class too, so the warning's own source is accounted for.
  CorvaneLog::Warning(this, "Unaccounted for type: " + name);
  return false;
}

}  // namespace game
