#pragma once

#include <string>
#include <vector>

#include "account/backend/FabExecuter.h"

namespace game {

struct PfGetTimeResult {
  bool IsSuccess = false;
  // In UTC; the device's own when the back-end didn't tell.
  engine::DateTime date;
};

// What the back-end has for all players alike.
class IFabTitle {
 public:
  // No keys means all.
  virtual void GetTitleData(const std::vector<std::string>& keys, OnAnswer<online::DataAnswer> onGet,
                            OnFailed onFailed) = 0;
  void GetTitleData(const std::string& key, OnAnswer<online::DataAnswer> onGet, OnFailed onFailed) {
    GetTitleData(std::vector{key}, std::move(onGet), std::move(onFailed));
  }
  virtual void GetServerTime(OnAnswer<PfGetTimeResult> result) = 0;

 protected:
  ~IFabTitle() = default;
};

class FabTitleData : public FabExecuter, public IFabTitle {
 public:
  using IFabTitle::GetTitleData;
  void GetTitleData(const std::vector<std::string>& keys, OnAnswer<online::DataAnswer> onGet,
                    OnFailed onFailed) override;
  void GetServerTime(OnAnswer<PfGetTimeResult> result) override;
};

}  // namespace game
