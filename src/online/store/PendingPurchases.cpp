#include "online/store/PendingPurchases.h"

#include "engine/base/Log.h"
#include "engine/machine/Files.h"

namespace online {

using engine::Files;

bool PendingPurchases::Open() {
  const std::string path = Files::PathOf(Files::Folder::Persistent, "pending-purchases.json");
  file_ = std::make_unique<engine::FileWriter>(path);
  purchases_.clear();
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
    // Earlier versions kept only the transaction.
    for (const auto& [productId, purchase] : file.Members())
      purchases_[productId] = purchase.IsText() ? PendingPurchase{.transactionId = purchase.AsText()}
                                                : engine::FromJson<PendingPurchase>(purchase);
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

bool PendingPurchases::Add(const std::string& productId, PendingPurchase purchase) {
  purchases_[productId] = std::move(purchase);
  if (Save()) return true;
  purchases_.erase(productId);
  // Else it would be there as soon as there is room.
  Save();
  return false;
}

void PendingPurchases::Remove(const std::string& productId) {
  if (purchases_.erase(productId)) Save();
}

}  // namespace online
