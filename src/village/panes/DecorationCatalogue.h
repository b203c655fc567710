#pragma once

#include <map>
#include <string>
#include <vector>

#include "village/panes/ItemData.h"

namespace game {

struct VuvavedPlayerData;
class WumpleDatabase;

// Every decoration as the shop offers it to the player at one moment, by the location that it belongs to.
class DecorationCatalogue {
 public:
  using Rows = std::vector<DecorationItemData>;

  DecorationCatalogue() = default;
  DecorationCatalogue(const WumpleDatabase& wumpleDb, const VuvavedPlayerData& record);

  // Null for what isn't listed.
  const Rows* GetDecorationsForLocation(const std::string& locationId) const;
  const DecorationItemData* Find(const std::string& decorationId) const;
  // All of them, for a location without mandatory ones.
  Rows GetDecorationsForLocationType(const std::string& locationId, bool mandatory) const;
  // Of those, the ones that the player has or can get, in the order of their cards.
  Rows GetShownRows(const std::string& locationId, bool mandatory) const;
  int GetUnseenNpcCountForTheme(const std::string& themeId) const;

  // Wherever they are now.
  static int GetPurchaseCountForDecoration(const std::string& decorationId, const VuvavedPlayerData& record);

 private:
  std::map<std::string, Rows> m_allDecorations;
  std::map<std::string, int> m_unseenNpcCount;
};

// Available before unavailable, stored before others, unlocked before locked; then as they are unlocked.
struct DecorationsSorter {
  bool operator()(const DecorationItemData& x, const DecorationItemData& y) const;
};

}  // namespace game
