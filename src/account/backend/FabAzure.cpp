/*
 * Turns each operation on a table row into a run of a named back-end function. A method builds a
 * JSON parameter from its request, adds what only its function needs, and passes it to Run with
 * the caller's call-backs. The Fields methods go the other way and name the keys under which rows
 * are read from an answer.
 */
#include "account/backend/FabAzure.h"

#include "account/backend/AzureFunctions.h"
#include "online/backend/client/Backend.h"

namespace game {
namespace {

using engine::Json;
using namespace AzureFunctions;

// The call-backs go on unwrapped, so whoever gets the answer must look for an error in it.
void Run(const char* function, Json parameter, IFabAzure::OnFunction onAnswer, OnFailed onFailed) {
  online::Backend::Instance().Call(online::calls::kRunFunction,
                                   {.name = function, .parameter = std::move(parameter)}, std::move(onAnswer),
                                   std::move(onFailed));
}

// The key nTop is there in either case: a limit of 5 goes as 5, and no limit as a
// default-constructed Json.
Json QueryOf(const AzureGetDataRequest& request) {
  return Json::MakeObject({{"tableID", request.TableId},
                           {"nTop", request.nTop ? Json(*request.nTop) : Json()},
                           {"partitionKey", request.PartitionKey},
                           {"rowKey", request.RowKey}});
}

// A template because the requests share member names but no base: an insert has its two keys as
// Json, an update and a delete have them as strings.
template <class Request>
Json AddressOf(const Request& request) {
  return Json::MakeObject(
      {{"tableID", request.TableId}, {"rowKey", request.RowKey}, {"partitionKey", request.PartitionKey}});
}

}  // namespace

void BaseTable::Fields(engine::Fields& f) {
  f("RowKey", RowKey);
  f("RawData", RawData);
}

// The quoted names are the keys in the data, so a member can be renamed freely but its string
// can't.
void TableValue::Fields(engine::Fields& f) {
  f("PartitionKey", PartitionKey);
  f("RowKey", RowKey);
  f("Timestamp", Timestamp);
  f("RawData", RawData);
}

void TableResult::Fields(engine::Fields& f) {
  f("value", value);
}

void FabAzure::GetDataFromTable(bool exactCoincidence, const AzureGetDataRequest& request, OnFunction onGet,
                                OnFailed onFailed) {
  Json parameter = QueryOf(request);
  parameter.Set("ExactCoincidence", exactCoincidence);
  Run(AzureGetTableMethod, std::move(parameter), std::move(onGet), std::move(onFailed));
}

void FabAzure::InsertDataToTable(const AzureInsertDataRequest& request, OnFunction onUpdate,
                                 OnFailed onFailed) {
  Json parameter = AddressOf(request);
  // Written with a small r, though Fields reads the same content back as RawData; the two
  // spellings aren't interchangeable.
  parameter.Set("rawData", request.RawData);
  parameter.Set("createTable", request.CreateTableIfNotExist);
  Run(AzureInsertDataMethod, std::move(parameter), std::move(onUpdate), std::move(onFailed));
}

void FabAzure::UpdateTableData(const AzureUpdateDataRequest& request, OnFunction onUpdate,
                               OnFailed onFailed) {
  Json parameter = AddressOf(request);
  parameter.Set("rawData", request.RawData);
  // Tests the optional and not its text: an empty string is still sent, and only a revision that
  // isn't set leaves the key out.
  if (request.Revision) parameter.Set("revision", *request.Revision);
  Run(AzureUpdateDataMethod, std::move(parameter), std::move(onUpdate), std::move(onFailed));
}

void FabAzure::DeleteTableData(const AzureDeleteDataRequest& request, OnFunction onDelete,
                               OnFailed onFailed) {
  Run(AzureDeleteDataMethod, AddressOf(request), std::move(onDelete), std::move(onFailed));
}

void FabAzure::GetDataFromTableExact(const AzureGetDataRequest& request, OnFunction onGet,
                                     OnFailed onFailed) {
  Run(AzureGetTableExactMethod, QueryOf(request), std::move(onGet), std::move(onFailed));
}

}  // namespace game
