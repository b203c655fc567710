#pragma once

namespace game {

// The highest is served first.
enum class DownloadPriority { Low, Normal, High, Blocker };

}  // namespace game
