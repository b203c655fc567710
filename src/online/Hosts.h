#pragma once

#include <string>

namespace engine {
struct WebAnswer;
}

namespace online {

class Server;

// The address in a setting, with a slash at its end. An empty setting means SERVER_HOST, and if that is empty
// too, the server inside the game.
std::string HostOf(const std::string& setting = "SERVER_HOST");

// The server inside the game, started on first use; its data lies in "Server" beside the save. Throws
// std::runtime_error when it gets no port.
Server& EmbeddedServer();
void StopEmbeddedServer();

// From now on the device is online without a network too, as long as its server is on this machine.
void CountOwnServerAsOnline();

// What went wrong with a request, for the log: it doesn't name the host, as the answer's own text may.
std::string FailureOf(const engine::WebAnswer& answer);

}  // namespace online
