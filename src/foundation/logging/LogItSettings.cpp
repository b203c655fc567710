/*
 * Ties each setting to a text name, so that the engine can fill the asset that LogIt loads.
 */
#include "foundation/logging/LogItSettings.h"

namespace game {

ENGINE_DATA_ASSET(LogItSettings);

void LogItSettings::Fields(engine::Fields& f) {
  // The text, not the member, is the name the engine sees, so renaming a member must leave its
  // text alone.
  f("MuteInEditor", MuteInEditor);
  f("MuteForDebugBuilds", MuteForDebugBuilds);
  f("MuteForReleaseBuilds", MuteForReleaseBuilds);
  f("MuteLogs", MuteLogs);
  f("MuteWarnings", MuteWarnings);
  f("MuteBrask", MuteBrask);
  f("MuteVardo", MuteVardo);
  f("MuteSilvo", MuteSilvo);
  f("MuteDromik", MuteDromik);
  f("MutePellam", MutePellam);
  f("MuteYulvar", MuteYulvar);
  f("BraskColor", BraskColor);
  f("PellamColor", PellamColor);
  f("DromikColor", DromikColor);
  f("VardoColor", VardoColor);
  f("SilvoColor", SilvoColor);
  f("YulvarColor", YulvarColor);
}

}  // namespace game
