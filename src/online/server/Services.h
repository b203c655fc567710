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

// Every service that strangers may reach.
ServiceMakers AllServices();

// Those, and the make-believe accounts of the games platform, the social network and Apple. These have no
// passwords, and whoever names one gets its game: only for a server whose players all trust one another.
// Outside a release it also takes the uploads of the events editor, whose account every developer knows.
ServiceMakers AllServicesWithTestAccounts();

}  // namespace online
