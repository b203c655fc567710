#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "content/records/StoreItemData.h"
#include "engine/objects/Component.h"

namespace game {

enum class Opening;
struct SpecialSaleData;

// Sells for a view of an offer, one purchase at a time. What is paid for is granted, saved and confirmed also
// when the view is gone by then; the view only hears how it went.
class OfferSeller : public engine::Trackable {
 public:
  struct Order {
    // Marks the offer and its campaign as bought, too.
    static Order For(const SpecialSaleData& offer);

    StoreItemData goods;
    // Come with the goods, and count as purchased, which others don't.
    std::vector<std::string> boughtDecorations = {};
    std::string offerId = {};
    // For the reports.
    int coins = 0;
    std::string placement = {};
    // The preference that counts such purchases, if any.
    std::string counterKey = {};
    // What else reaches the disk together with the goods.
    std::function<void()> alsoGrant = {};
  };

  // Ignored while a purchase runs.
  void Sell(Order order, std::function<void(bool wasSuccessful)> done);

  // These two close themselves.
  static void ShowSummary(const StoreItemData& summary);
  void ShowFailure(Opening opening, std::function<void()> closed = {});
};

bool IsOfferBought(const std::string& offerId);
// Bought, or the player has got its goods elsewhere.
bool IsOfferOver(const SpecialSaleData& offer);
// What buying the offer would add to what the player has now.
StoreItemData SummaryOf(const SpecialSaleData& offer);

}  // namespace game
