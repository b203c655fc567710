#pragma once

#include <string>
#include <vector>

#include "engine/base/Enum.h"

namespace online {

// Something that the platform sells for money, and that can be bought again and again.
struct Product {
  std::string id;
  std::string title;
  // In the device's currency, and as its language writes it: "4,99 €", 4.99, "EUR".
  std::string priceText;
  double price = 0;
  std::string currency;
  // Names the purchase, the same each time that it is delivered; empty in the catalogue.
  std::string transactionId;
  // What the game has called its order. Empty in the catalogue.
  std::string orderId;

  // A product has one pending purchase at most, so its id is all that a map needs.
  friend bool operator==(const Product& a, const Product& b) { return a.id == b.id; }
  friend bool operator<(const Product& a, const Product& b) { return a.id < b.id; }
};

enum class StoreFailure { PurchasingUnavailable, NoProductsAvailable, AppNotKnown };
ENGINE_ENUM(StoreFailure, PurchasingUnavailable, NoProductsAvailable, AppNotKnown)

enum class PurchaseFailure {
  PurchasingUnavailable,
  ExistingPurchasePending,
  ProductUnavailable,
  SignatureInvalid,
  UserCancelled,
  PaymentDeclined,
  DuplicateTransaction,
  Unknown,
};
ENGINE_ENUM(PurchaseFailure, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable,
            SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown)

// Whom a store for tests asks before a purchase: a player, who buys or cancels, or a developer, who chooses
// how the purchase ends.
enum class StoreInterface { StandardUser, Developer };

// The platform's store. It answers on the main thread and never inside the call; it may take for ever, as a
// player may.
class PlatformStore {
 public:
  // For something trackable to implement; one that is gone is told nothing.
  class Listener {
   public:
    virtual void OnReady(PlatformStore& store) = 0;
    virtual void OnUnavailable(StoreFailure reason, const std::string& message) = 0;
    // Paid for. The purchase is pending until it is confirmed, and comes again after each Initialize till
    // then.
    virtual void OnPurchased(const Product& product) = 0;
    virtual void OnPurchaseFailed(const Product& product, PurchaseFailure reason) = 0;

   protected:
    ~Listener() = default;
  };

  // The version that runs on this machine; it lasts for the whole run.
  static PlatformStore& Instance();

  // A store in which money moves has only the one for players.
  virtual void SetInterface(StoreInterface kind) = 0;
  // Ids that the store doesn't know are left out. After a failure it can be tried again.
  virtual void Initialize(Listener& listener, std::vector<std::string> productIds) = 0;
  // Adds to the products of a store that is ready.
  virtual void FetchProducts(std::vector<std::string> productIds) = 0;

  // None until it is ready.
  virtual const std::vector<Product>& Products() const = 0;
  // Null for one that isn't among them.
  virtual const Product* FindProduct(const std::string& id) const = 0;

  // Asks the player. The order's id, a short text, comes back with whatever becomes of it: also with a
  // payment that is delivered weeks later, or to another device.
  virtual void Purchase(const std::string& productId, const std::string& orderId) = 0;
  // He hasn't answered yet.
  virtual bool IsAsking() const = 0;
  // With the product as it was delivered, once the goods are saved. Twice is harmless.
  virtual void Confirm(const Product& product) = 0;

 protected:
  ~PlatformStore() = default;
};

}  // namespace online
