#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/objects/Component.h"

namespace game {

struct MinimapEventData;

struct MinimapThemeData {
  std::string name;
  // Picture and text of the content's atlas, of the interface's and of the background's, and then the
  // postcard. An empty name stands for a file that the game has built in.
  std::vector<std::string> filesToDownload;
  std::string facebookWinImageId;
  std::vector<std::string> loadFilesBeforeSceneLoad;

  void Fields(engine::Fields& f);
};

// The sets of art that an event map can be given, so that nobody types file names. Of two themes with one
// name, or with the same files, the later counts.
class MinimapEventThemes : public engine::Component {
 public:
  std::vector<std::string> GetAllThemeNames() const;
  void ModifyEventDataBasedOnTheme(const std::string& themeName, MinimapEventData& event) const;
  // Empty if its files are those of no theme.
  std::string GetThemeNameBasedOnEventData(const MinimapEventData& event) const;

  // Whether they hold the same, in whatever order.
  template <class T>
  static bool CompareLists(const std::vector<T>& listA, const std::vector<T>& listB) {
    return std::is_permutation(listA.begin(), listA.end(), listB.begin(), listB.end());
  }

  void Fields(engine::Fields& f) override;

  std::vector<MinimapThemeData> m_minimapThemes;
};

}  // namespace game
