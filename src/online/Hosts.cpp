/*
 * Decides which server the game talks to, and starts the one inside the game when no setting names
 * another. HostOf leads to EmbeddedServer only when both settings are empty, so a configured host
 * never starts it.
 */
#include "online/Hosts.h"

#include "engine/base/Log.h"
#include "engine/base/PerRun.h"
#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "engine/files/Files.h"
#include "engine/web/Web.h"
#include "online/server/Server.h"

namespace online {
namespace {

using engine::Settings;

constexpr const char* kServerHost = "SERVER_HOST";

std::optional<Server>& Embedded() {
  static engine::PerRun<std::optional<Server>> server;
  return *server;
}

bool IsOnThisMachine(std::string_view address) {
  if (address.empty()) return true;
  if (std::size_t scheme = address.find("://"); scheme != address.npos) address.remove_prefix(scheme + 3);
  std::string_view host = address.substr(0, address.find_first_of(":/"));
  return host == "localhost" || host == "127.0.0.1" || address.starts_with("[::1]");
}

}  // namespace

Server& EmbeddedServer() {
  // It moves with the save, as from one test to the next.
  std::string folder = engine::Files::PathOf(engine::Files::Folder::Persistent, "Server");
  // A server for another folder is replaced, so references to the old one end here.
  if (!Embedded() || Embedded()->Folder() != folder)
    Embedded().emplace(ServerOptions{.folder = folder, .services = AllServicesWithTestAccounts()});
  return *Embedded();
}

void StopEmbeddedServer() {
  Embedded().reset();
}

std::string HostOf(const std::string& setting) {
  std::string address = Settings::Get(setting);
  if (address.empty()) address = Settings::Get(kServerHost);
  try {
    if (address.empty()) address = EmbeddedServer().Address();
  } catch (const std::exception& error) {
    // Nothing answers there, and the game plays with what it has.
    engine::Log::Error(error.what());
  }
  // If the server could not start, the address is still empty and the result is just "/".
  return address.ends_with('/') ? address : address + "/";
}

void CountOwnServerAsOnline() {
  std::function<bool()>& isOnline = engine::Device::Instance().isOnline;
  // The former check is copied into the new one, which asks it only for a server elsewhere. The
  // setting is read at each call, so a later change counts.
  isOnline = [hasNetwork = isOnline] { return IsOnThisMachine(Settings::Get(kServerHost)) || hasNetwork(); };
}

std::string FailureOf(const engine::WebAnswer& answer) {
  return answer.status == 0 ? "The server does not answer" : answer.ErrorText();
}

}  // namespace online
