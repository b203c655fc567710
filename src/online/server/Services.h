#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace online {

class Server;
class Service;

// How services are made, by the first part of their paths.
using ServiceMakers = std::map<std::string, std::function<std::unique_ptr<Service>(Server&)>>;

// Every service of the game.
ServiceMakers AllServices();

}  // namespace online
