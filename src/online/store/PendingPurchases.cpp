/*
 * Holds unconfirmed purchases in a map by product id and writes the whole map as JSON to one file
 * when it changes. Open must run first, for it creates the writer that Save uses and fills the map
 * through Read. Add and Remove change the map and then call Save before they return.
 */
#include "online/store/PendingPurchases.h"

#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace online {

using engine::Files;

void PendingPurchase::Fields(engine::Fields& f) {
  f("transactionId", transactionId);
  f("orderId", orderId);
}

bool PendingPurchases::Open() {
  const std::string path = Files::PathOf(Files::Folder::Persistent, "pending-purchases.json");
  file_ = std::make_unique<engine::FileWriter>(path);
  purchases_.clear();
  // No file means that nothing is pending, which is as good as one that was read.
  if (!Files::Exists(path)) return true;
  const std::optional<std::string> text = Files::ReadText(path);
  if (!text) return false;
  if (Read(*text)) return true;
  const std::optional<std::string> other = Files::SetAside(path);
  if (other) engine::Log::Error("The pending purchases cannot be read; the file is kept as " + *other);
  return other.has_value();
}

bool PendingPurchases::Read(const std::string& text) {
  try {
    const engine::Json file = engine::Json::Parse(text);
    purchases_ = engine::FromJson<decltype(purchases_)>(file);
    // Valid JSON that is no object, such as a list, counts as damaged too, and Open sets the file
    // aside.
    return file.IsObject();
  } catch (const engine::JsonError&) {
    return false;
  }
}

bool PendingPurchases::Save() {
  file_->Write(engine::ToJson(purchases_).Write(2));
  return file_->Finish();
}

PendingPurchase PendingPurchases::Of(const std::string& productId) const {
  const auto found = purchases_.find(productId);
  return found == purchases_.end() ? PendingPurchase() : found->second;
}

bool PendingPurchases::Add(const std::string& productId, const PendingPurchase& purchase) {
  purchases_[productId] = purchase;
  if (Save()) return true;
  // Else it would be there as soon as there is room.
  Remove(productId);
  return false;
}

void PendingPurchases::Remove(const std::string& productId) {
  // A product that isn't pending costs no write, so a second call does nothing.
  if (purchases_.erase(productId)) Save();
}

}  // namespace online
