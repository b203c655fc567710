/*
 * Holds plain switches and colours that LogIt reads anew for each line, so a change takes hold
 * from the next one.
 */
#pragma once

#include "engine/resources/Asset.h"

namespace game {

// Which log lines a build prints, and the colours of the developers' channels.
class LogItSettings : public engine::DataAsset {
 public:
  // Just one of these three counts, chosen by the kind of build. Where it is set, the single
  // switches below can't bring their lines back.
  bool MuteInEditor = false;
  bool MuteForDebugBuilds = false;
  bool MuteForReleaseBuilds = true;
  bool MuteLogs = false;
  bool MuteWarnings = false;
  bool MuteBrask = false;
  bool MuteVardo = false;
  bool MuteSilvo = false;
  bool MuteDromik = false;
  bool MutePellam = false;
  bool MuteYulvar = false;
  engine::Color BraskColor{0.5f, 0.5f, 0, 1};
  engine::Color PellamColor{0.65f, 0.17f, 0.17f, 1};
  engine::Color DromikColor{0, 0.5f, 0.5f, 1};
  engine::Color VardoColor{0, 1, 0, 1};
  engine::Color SilvoColor{0, 1, 1, 1};
  engine::Color YulvarColor{0, 0, 1, 1};

  void Fields(engine::Fields& f) override;
};

}  // namespace game
