#pragma once

#include <optional>
#include <string>
#include <vector>

#include "account/backend/FabExecuter.h"

namespace game {

struct AzureGetDataRequest {
  std::string TableId;
  // The most rows wanted.
  std::optional<int> nTop;
  std::string PartitionKey;
  std::string RowKey;
};

struct AzureInsertDataRequest {
  std::string TableId;
  engine::Json RowKey;
  engine::Json PartitionKey;
  std::string RawData;
  bool CreateTableIfNotExist = false;
};

struct AzureUpdateDataRequest {
  std::string TableId;
  std::string RowKey;
  std::string PartitionKey;
  std::string RawData;
  // The player's id with the game services; it is not sent.
  std::string VezId;
  // Of the row as it was read, empty for none. The back-end then refuses to replace another.
  std::optional<std::string> Revision;
};

struct AzureDeleteDataRequest {
  std::string TableId;
  std::string RowKey;
  std::string PartitionKey;
};

// What every row in an answer has.
struct BaseTable {
  std::string RowKey;
  std::string RawData;

  void Fields(engine::Fields& f);
};

struct TableValue {
  std::string PartitionKey;
  std::string RowKey;
  std::string Timestamp;
  std::string RawData;

  void Fields(engine::Fields& f);
};

struct TableResult {
  std::vector<TableValue> value;

  void Fields(engine::Fields& f);
};

// The rows of the back-end's tables. A function that ran and failed is an answer, with an error in it.
class IFabAzure {
 public:
  using OnFunction = OnAnswer<online::FunctionAnswer>;

  // One row, or null.
  virtual void GetDataFromTable(bool exactCoincidence, const AzureGetDataRequest& request, OnFunction onGet,
                                OnFailed onFailed) = 0;
  virtual void InsertDataToTable(const AzureInsertDataRequest& request, OnFunction onUpdate,
                                 OnFailed onFailed) = 0;
  // Makes the row if there is none.
  virtual void UpdateTableData(const AzureUpdateDataRequest& request, OnFunction onUpdate,
                               OnFailed onFailed) = 0;
  virtual void DeleteTableData(const AzureDeleteDataRequest& request, OnFunction onDelete,
                               OnFailed onFailed) = 0;
  // A list of rows.
  virtual void GetDataFromTableExact(const AzureGetDataRequest& request, OnFunction onGet,
                                     OnFailed onFailed) = 0;

 protected:
  ~IFabAzure() = default;
};

class FabAzure : public FabExecuter, public IFabAzure {
 public:
  void GetDataFromTable(bool exactCoincidence, const AzureGetDataRequest& request, OnFunction onGet,
                        OnFailed onFailed) override;
  void InsertDataToTable(const AzureInsertDataRequest& request, OnFunction onUpdate,
                         OnFailed onFailed) override;
  void UpdateTableData(const AzureUpdateDataRequest& request, OnFunction onUpdate,
                       OnFailed onFailed) override;
  void DeleteTableData(const AzureDeleteDataRequest& request, OnFunction onDelete,
                       OnFailed onFailed) override;
  void GetDataFromTableExact(const AzureGetDataRequest& request, OnFunction onGet,
                             OnFailed onFailed) override;
};

}  // namespace game
