#include "online/store/PendingPurchases.h"

#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/machine/Files.h"

namespace online {

using engine::Files;

bool PendingPurchases::Open() {
  const std::string path = Files::PathOf(Files::Folder::Persistent, "pending-purchases.json");
  file_ = std::make_unique<engine::FileWriter>(path);
  ids_.clear();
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
    ids_ = engine::FromJson<decltype(ids_)>(file);
    return file.IsObject();
  } catch (const engine::JsonError&) {
    return false;
  }
}

bool PendingPurchases::Save() {
  file_->Write(engine::ToJson(ids_).Write(2));
  return file_->Finish();
}

PendingPurchase PendingPurchases::Of(const std::string& productId) const {
  const auto idFor = [this](const std::string& name) {
    const auto found = ids_.find(name);
    return found == ids_.end() ? "" : found->second;
  };
  const std::string transactionId = idFor(productId);
  return {transactionId, idFor(transactionId)};
}

bool PendingPurchases::Add(const std::string& productId, const PendingPurchase& purchase) {
  ids_[productId] = purchase.transactionId;
  ids_[purchase.transactionId] = purchase.orderId;
  if (Save()) return true;
  // Else it would be there as soon as there is room.
  Remove(productId);
  return false;
}

void PendingPurchases::Remove(const std::string& productId) {
  ids_.erase(Of(productId).transactionId);
  if (ids_.erase(productId)) Save();
}

}  // namespace online
