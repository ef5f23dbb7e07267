#pragma once

#include <string>

namespace httplib {
class Server;
}

namespace localserver {

// The service that tells the maker's games of each other: what each placement shows, the pictures
// and films, and the banner of the exit dialog. The games are those that the bake drew; without
// them it has nothing to offer. Adds its addresses to the server; the first to match counts.
void AddPromotions(httplib::Server& http, const std::string& bakedFolder);

}  // namespace localserver
