#include "online/backend/service/SharedRecord.h"

#include "online/codec/JsonSize.h"
#include "online/codec/PayloadCodec.h"

namespace online {

std::optional<std::string> SharedRecord(std::string_view save, const std::vector<std::string>& secrets) {
  std::string body;
  try {
    body = engine::ToText(CompressionTool::LoadData<engine::Bytes>(save));
  } catch (const engine::DataError&) {
    return std::nullopt;
  }
  if (CountValues(body) > PayloadCodec::kMostValues) return std::nullopt;
  for (const std::string& secret : secrets) {
    const std::string value = engine::Json(secret).WriteAscii();
    for (std::size_t at = 0; (at = body.find(value, at)) != body.npos; at += 2)
      body.replace(at, value.size(), "\"\"");
  }
  return CompressionTool::SaveData(engine::Bytes(body.begin(), body.end()));
}

}  // namespace online
