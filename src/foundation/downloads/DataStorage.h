#pragma once

#include <string>
#include <vector>

#include "engine/base/Fields.h"

namespace game {

// A storage's own list of what lies in it.
struct DataStorage {
  struct Prefixes {
    std::string prefix;

    void Fields(engine::Fields& f) { f("prefix", prefix); }
  };
  struct Items {
    std::string name;
    std::string bucket;

    void Fields(engine::Fields& f) {
      f("name", name);
      f("bucket", bucket);
    }
  };

  std::vector<Prefixes> prefixes;
  std::vector<Items> items;

  void Fields(engine::Fields& f) {
    f("prefixes", prefixes);
    f("items", items);
  }
};

struct FbDownloadResult {
  bool IsSuccess = false;
  bool isNetworkError = false;  // Otherwise there is no such file.
  std::string ErrorMessage;
};

}  // namespace game
