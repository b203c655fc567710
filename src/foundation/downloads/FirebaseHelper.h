#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/routines/Task.h"
#include "foundation/downloads/DataStorage.h"
#include "foundation/downloads/DownloadPriority.h"
#include "foundation/downloads/TocElement.h"

namespace game {

// Reads what the content server says that it has.
class FirebaseHelper {
 public:
  // The files of a manifest that the game may take, with their addresses below the given one. Throws
  // engine::JsonError or engine::DataError for a text that is no manifest.
  static TocResponse GetTocResponse(const std::string& url, std::string_view content);

  // --- a storage without a manifest, for content that is on trial ---

  using OnDownloaded =
      std::function<void(const FbDownloadResult&, const std::string& name, DownloadPriority priority)>;

  // Empty where there is no such text.
  static engine::Task<std::string> GetJson(std::string url);
  // Throws engine::JsonError for a text that is no list.
  static engine::Task<DataStorage> GetData(std::string url);
  // What of it is in production. A time is in ticks here, and an address is the content's mark.
  static engine::Task<TocResponse> CreateDataList(DataStorage data);
  // The reference is the address of the item.
  static engine::Task<TocElement> ParseDataToTocElement(std::string reference, DataStorage::Items item);
  static engine::Task<> DownloadFiles(TocElement toc, DownloadPriority priority,
                                      std::string targetDownloadPathOnDisk, OnDownloaded callback);
};

}  // namespace game
