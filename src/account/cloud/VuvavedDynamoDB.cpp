/*
 * Saving turns a record into a JSON body, packs that into text on another thread and hands it to
 * `PfProfile` with the row's key and revision. Loading goes the opposite way and also accepts the
 * forms in which older rows were written. One stopwatch accompanies each operation: steps in the
 * background are only noted, and are sent once the routine is back on its own thread. Each
 * outcome, failures included, reaches the caller through the callback.
 */
#include "account/cloud/VuvavedDynamoDB.h"

#include <chrono>

#include "account/backend/PfConstants.h"
#include "account/backend/PfProfile.h"
#include "account/backend/RemoteConfigController.h"
#include "account/cloud/CloudBody.h"
#include "account/cloud/InBackground.h"
#include "engine/base/Log.h"
#include "engine/data/Crypto.h"
#include "foundation/texts/Strings.h"
#include "online/backend/client/Backend.h"
#include "online/codec/PayloadCodec.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

using engine::Json;
using engine::Log;
using engine::Routine;

namespace {

bool IsOn(const char* flag) {
  return RemoteConfigController::GetConfigDataFromBool(flag);
}

void SendEvent(const char* name, Json::Object body) {
  online::Backend::Instance().Call(online::calls::kWriteEvent, {name, Json::MakeObject(std::move(body))});
}

// Tells the back-end how long the steps of a load or a save take, where it asks for that.
class Stopwatch {
 public:
  void Report(const char* step) {
    Note(step);
    SendNotes();
  }
  // In the background, where nothing can be sent.
  void Note(const char* step) {
    // Dividing one duration by another gives a plain whole number, cut off: 1999 microseconds
    // become 1. Times count from the stopwatch's creation, not from the previous step.
    steps_.emplace_back(step, (Clock::now() - start_) / std::chrono::milliseconds(1));
  }
  void SendNotes() {
    const bool isAsked = IsOn(PfConstants::SendTimesToPlayFab);
    // The list is emptied even when nobody asks for the times, so a later call can't send a step
    // twice.
    for (const auto& [name, milliseconds] : std::exchange(steps_, {}))
      if (isAsked) SendEvent(name, {{"time", milliseconds}});
  }

 private:
  using Clock = std::chrono::steady_clock;
  Clock::time_point start_ = Clock::now();
  std::vector<std::pair<const char*, Clock::rep>> steps_;
};

Json BodyOf(const VuvavedPlayerData& record, Stopwatch& stopwatch) {
  // Filled only when the flag is on. The cuts are made in a copy, so the caller's record keeps its
  // scores and positions, and without the flag no copy is made.
  std::optional<VuvavedPlayerData> simplified;
  if (IsOn(PfConstants::SimplifyPlayerData)) {
    stopwatch.Report("SimplifyPlayerDataStart");
    simplified = record;
    simplified->levelScores.clear();
    simplified->placematPositions = {};
    stopwatch.Report("SimplifyPlayerDataEnd");
  }
  stopwatch.Report("SavePlayerDataStart");
  return CloudBody::Make(simplified ? *simplified : record, engine::DateTime::UtcNow());
}

// Runs on the background thread, so it may use `Note` but not `Report`, which would send.
std::string Protect(const Json& body, Stopwatch& stopwatch) {
  const std::string text = body.WriteAscii();
  stopwatch.Note("EncodedBody");
  return online::CompressionTool::SaveData(engine::Bytes(text.begin(), text.end()));
}

void ReportSize(const std::string& rawData) {
  if (!IsOn(PfConstants::SendEventsToPlayFab)) return;
  // Counted with its quotes, in UTF-16.
  SendEvent("SavePlayerDataToAzure", {{"gameDataSize", 2 * rawData.size() + 4}});
  SendEvent("SavePlayerDataToAzure", {});
}

// Older versions left quotes around it, and the padding off.
std::string Base64In(std::string_view rawData) {
  rawData = Trim(rawData);
  while (rawData.starts_with('"')) rawData.remove_prefix(1);
  while (rawData.ends_with('"') || rawData.ends_with('\\')) rawData.remove_suffix(1);
  // Trimmed a second time because spaces may have stood inside the quotes just removed.
  std::string text(Trim(rawData));
  // Fills up to a multiple of four: 10 characters get (4 - 2) % 4 = 2 signs. The outer remainder
  // turns 4 into 0 for a text of 8, and keeps an empty text empty, which `BodyIn` checks for.
  text.append((4 - text.size() % 4) % 4, '=');
  return text;
}

// The oldest rows have no protection.
engine::Bytes Unprotect(const std::string& base64, Stopwatch& stopwatch) {
  try {
    auto bytes = online::CompressionTool::LoadData<engine::Bytes>(base64);
    stopwatch.Note("DecompressData");
    return bytes;
  } catch (const engine::DataError&) {
    // Reached when the text can't be unpacked as a protected one. A `DataError` thrown here is not
    // caught again in this function, but goes on to `BodyIn`.
    engine::Bytes bytes = engine::FromBase64(base64);
    stopwatch.Note("ConvertFromBase64String");
    return bytes;
  }
}

// Nothing, with the reason in the log, where the row has none; null where that is no JSON.
std::optional<Json> BodyIn(const Json& row, Stopwatch& stopwatch) {
  const std::string base64 = Base64In(row["RawData"].AsText());
  if (base64.empty()) {
    Log::Error("Error: Extracted JSON is null or empty.");
    return {};
  }
  stopwatch.Note("DecodeBase64StringStarted");
  std::string body;
  try {
    body = engine::ToText(Unprotect(base64, stopwatch));
  } catch (const engine::DataError& error) {
    // `body` is still empty after this, so the failure leaves through the check for an empty body
    // below.
    Log::Error(std::string("Error decoding Base64 string: ") + error.what());
  }
  stopwatch.Note("DecodeBase64StringCompleted");
  if (body.empty()) {
    Log::Error("Error: Decoded JSON is null or empty.");
    return {};
  }
  try {
    return Json::Parse(body);
  } catch (const engine::JsonError&) {
    // This is an optional that holds a null, not an empty optional: `Load` goes on and leaves it
    // to `CloudBody::Read` to judge.
    return Json();
  }
}

}  // namespace

ENGINE_COMPONENT(VuvavedDynamoDB);

void VuvavedDynamoDB::OnCreate() {
  // The first one created stays the instance; a later one doesn't replace it.
  if (!Instance()) SetInstance(this);
}

void VuvavedDynamoDB::SavePlayer(OnDone callback, const VuvavedPlayerData* record,
                                 std::optional<std::string> rowKey, std::optional<std::string> revision) {
  // Replaced by one that does nothing, so that `Save` can call it on each of its ways out without
  // a check.
  if (!callback) callback = [](bool) {};
  if (!record) {
    Log::Error("null playerData");
    return callback({});
  }
  // Only logged, and the save goes on: the row is found by `rowKey`, not by the record's own id.
  if (record->playerId.empty()) Log::Error("null or empty playerId");
  // Only a key that was not given is replaced. One given as empty stays empty, and without a save
  // service it ends up empty as well; `Save` then refuses to write.
  if (!rowKey && VuvavedSaveService::Instance()) rowKey = VuvavedSaveService::Instance()->playFabId;
  StartRoutine(Save(std::move(callback), *record, rowKey.value_or(""), std::move(revision)));
}

// The record is the caller's: it is not looked at after the first wait.
Routine VuvavedDynamoDB::Save(OnDone callback, const VuvavedPlayerData& record, std::string rowKey,
                              std::optional<std::string> revision) {
  Stopwatch stopwatch;
  stopwatch.Report("StartSavePlayerData");
  Json body = BodyOf(record, stopwatch);
  // Asked before the key is checked, so while writing is off even a save without a key answers
  // with success.
  if (!IsOn(PfConstants::EnableSavePlayerDataToAzure)) {
    stopwatch.Report("SavePlayerDataToAzureEnd");
    co_return callback({.IsSuccess = true});
  }
  if (rowKey.empty()) {
    Log::Warning("The record has no row in the cloud to be saved to");
    co_return callback({});
  }

  // The work uses `stopwatch` by reference, so this routine must not touch it until the wait is
  // over.
  std::string rawData =
      co_await InBackground([&, body = std::move(body)] { return Protect(body, stopwatch); });
  // Saving may have been stopped during the wait. This is the last check before the row is
  // written.
  if (*BaseSaveService::isStopped) co_return callback({});
  stopwatch.Report("SavePlayerDataToAzureStart");
  ReportSize(rawData);
  // Turns the callback of `PfProfile` into something the routine can wait for. The lambda holds
  // its own copy of the source.
  engine::TaskSource<PfSaveRowResult> written;
  PfModule::Get<PfProfile>().SaveProfileToAzure(
      rowKey, std::move(rawData), [written](const PfSaveRowResult& result) { written.Set(result); },
      std::move(revision));
  callback(co_await written.GetTask());
  stopwatch.Report("SavePlayerDataToAzureEnd");
}

void VuvavedDynamoDB::LoadPlayerById(OnLoaded callback, const std::string& id, bool, bool) {
  if (!callback) return;
  // No row is asked for. Two flags are set at once here, and the revision stays unset, unlike in
  // the answer for a row that the cloud doesn't have.
  if (id.empty()) return callback({.notFound = true, .isCorrupted = true});
  StartRoutine(Load(std::move(callback), id));
}

Routine VuvavedDynamoDB::Load(OnLoaded callback, std::string id) {
  Stopwatch stopwatch;
  stopwatch.Report("StartLoadPlayerData");
  if (!IsOn(PfConstants::ReadPlayerDataFromAzure)) co_return callback({});

  stopwatch.Report("ReadPlayerDataFromAzureStart");
  engine::TaskSource<PfGetRowResult> read;
  PfModule::Get<PfProfile>().GetProfileFromAzure(id,
                                                 [read](const PfGetRowResult& result) { read.Set(result); });
  const PfGetRowResult answer = co_await read.GetTask();
  if (!answer.IsSuccess) co_return callback({});
  if (answer.Row.IsNull() || answer.Row == Json("")) co_return callback({.notFound = true, .revision = ""});

  stopwatch.Report("ReadPlayerDataFromAzureEnd");
  stopwatch.Report("OnGetPlayerDataFromAzureSuccess");
  // Starts out as corrupted, so that both early exits below can return it as it is. The revision
  // is already in it, which lets a caller replace an unreadable row.
  LoadFromAzureResult result{.isCorrupted = true, .revision = answer.Revision()};
  // `answer` and `stopwatch` live in this routine, which is suspended until the work has finished
  // with them.
  std::optional<Json> body = co_await InBackground([&] { return BodyIn(answer.Row, stopwatch); });
  stopwatch.SendNotes();
  if (!body) co_return callback(result);

  std::optional<VuvavedPlayerData> record = CloudBody::Read(*body);
  stopwatch.Report("GetPlayerDataContainer");
  if (!record) {
    Log::Error("The cloud copy holds no player record");
    co_return callback(result);
  }
  // Only a record that was really read clears the flag. From here on success and `playerData` go
  // together.
  result.isCorrupted = false;
  result.isSuccessful = true;
  result.playerData = std::make_shared<VuvavedPlayerData>(std::move(*record));
  callback(result);
  stopwatch.Report("ReadPlayerDataFromAzureSuccess");
}

}  // namespace game
