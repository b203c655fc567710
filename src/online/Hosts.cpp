#include "online/Hosts.h"

#include "engine/base/Log.h"
#include "engine/machine/Files.h"
#include "engine/machine/HttpServer.h"
#include "engine/machine/Settings.h"
#include "engine/machine/Web.h"
#include "online/ContentFolder.h"

namespace online {
namespace {

const std::string& OwnServer() {
  using engine::Files;
  static const ContentFolder content(std::vector{Files::PathOf(Files::Folder::Data, "Content"),
                                                 Files::PathOf(Files::Folder::Built, "Content")});
  static const engine::HttpServer server(
      [](const engine::HttpRequest& request) { return content.Answer(request); });
  return server.Address();
}

}  // namespace

std::string HostOf(const std::string& setting) {
  std::string address = engine::Settings::Get(setting);
  try {
    if (address.empty()) address = OwnServer();
  } catch (const std::exception& error) {
    // Nothing answers there, and the game plays with what it has.
    engine::Log::Error(error.what());
  }
  return address.ends_with('/') ? address : address + "/";
}

std::string FailureOf(const engine::WebAnswer& answer) {
  return answer.status == 0 ? "The server does not answer" : answer.ErrorText();
}

}  // namespace online
