#include "online/store/PendingPurchases.h"

#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/machine/Files.h"

namespace online {

using engine::Files;

bool PendingPurchases::Open() {
  const std::string path = Files::PathOf(Files::Folder::Persistent, "pending-purchases.json");
  file_ = std::make_unique<engine::FileWriter>(path);
  transactions_.clear();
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
    transactions_ = engine::FromJson<decltype(transactions_)>(file);
    return file.IsObject();
  } catch (const engine::JsonError&) {
    return false;
  }
}

bool PendingPurchases::Save() {
  file_->Write(engine::ToJson(transactions_).Write(2));
  return file_->Finish();
}

std::string PendingPurchases::TransactionOf(const std::string& productId) const {
  const auto found = transactions_.find(productId);
  return found == transactions_.end() ? "" : found->second;
}

bool PendingPurchases::Add(const std::string& productId, const std::string& transactionId) {
  transactions_[productId] = transactionId;
  if (Save()) return true;
  transactions_.erase(productId);
  // Else it would be there as soon as there is room.
  Save();
  return false;
}

void PendingPurchases::Remove(const std::string& productId) {
  if (transactions_.erase(productId)) Save();
}

}  // namespace online
