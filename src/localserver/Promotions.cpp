/*
 * Answers the requests for adverts from one list of games, read once when the addresses are added,
 * and serves a small page about each game. AddPromotions puts the list into a catalogue that its
 * handlers share, so it lives as long as they do. The advert request and the promo info take their
 * game from the same counter, so each moves the rotation on for the other. With an empty list the
 * handlers still answer: the data is empty, `show_on` is 0 and a page is a 404.
 */
#include "localserver/Promotions.h"

#include <httplib.h>

#include <atomic>
#include <memory>

#include "engine/json/JsonValue.h"
#include "engine/storage/Files.h"

namespace localserver {
namespace {

using engine::JsonValue;

// The server runs its handlers on several threads. The list isn't changed once they are
// registered, so the counter alone has to be atomic.
struct Catalogue {
  JsonValue games;
  std::atomic<unsigned> turn = 0;  // each request gets the next game

  // Picture rounds and film rounds alternate, a round being one pass through the list. It is asked
  // after Next() has moved the counter: with 3 games, the counts 1 and 2 give pictures, 3 to 5
  // films and 6 to 8 pictures again.
  bool IsFilmsTurn() const { return games.Size() && turn / games.Size() % 2; }

  // Null for an empty list, which also keeps the remainder from dividing by zero.
  const JsonValue* Next() { return games.Size() ? &games[size_t(turn++) % games.Size()] : nullptr; }
};

// Without a host: behind a proxy the server doesn't know its own.
constexpr const char* kFolder = "/promotions/";

JsonValue Advertisement(const JsonValue& game, const std::string& type, bool film) {
  constexpr int kSkippableAfter = 5;
  const std::string& name = game["name"].Text();
  // The banner is tested first, so `film` has no say in a banner's file.
  const std::string file = type == "banner" ? "_banner.png" : film ? ".ogv" : "_full.png";
  // Each game has ten ids to itself. Game 7 gets 70 for its banner, 71 for the full picture, 72
  // for the film and 73 for a reward.
  return JsonValue::Object()
      .Set("ad_id", game["id"].Int() * 10 + (type == "banner"   ? 0
                                             : type == "reward" ? 3
                                                                : 1 + film))
      .Set("destination_app_name", game["title"].Text())
      .Set("landing_type", "web")
      .Set("landing_destination", kFolder + name)
      .Set("placement_type", type)
      .Set("skippable_after", kSkippableAfter)
      .Set("start_as_muted", 0)
      .Set("resource_type", film ? "video" : "image")
      .Set("resource_url", kFolder + name + file);
}

// The film and its poster are named relative to the page: from /promotions/name they resolve to
// files in the same folder.
std::string Page(const JsonValue& game) {
  const std::string& name = game["name"].Text();
  return "<!doctype html>\n<meta charset=\"utf-8\">\n"
         "<meta name=\"viewport\" content=\"width=device-width\">\n<title>" +
         game["title"].Text() +
         "</title>\n<style>body{max-width:30em;margin:2em auto;padding:0 1em;font:18px/1.5 "
         "sans-serif;background:#fff6e3;color:#2b2140}video{width:100%;border-radius:16px}</"
         "style>\n"
         "<h1>" +
         game["title"].Text() + "</h1>\n<p>" + game["text"].Text() +
         "</p>\n<video controls src=\"" + name + ".ogv\" poster=\"" + name +
         "_full.png\"></video>\n<p>Nobody has made this game yet. Maybe you will?</p>\n";
}

}  // namespace

void AddPromotions(httplib::Server& http, const std::string& bakedFolder) {
  const auto catalogue = std::make_shared<Catalogue>();
  // Without a folder the list stays empty, and a file that can't be read counts as an empty list.
  if (!bakedFolder.empty())
    catalogue->games = JsonValue::Parse(
        engine::Files::Read(bakedFolder + "/promotions/games.json").value_or("[]"));

  const auto answer = [](httplib::Response& response, const JsonValue& json) {
    response.set_content(json.Write(), "application/json");
  };
  // Half of what the test address is asked for is declined, so that the other way is seen as well.
  http.Get("(/test)?/v1/session", [answer](const httplib::Request& request,
                                           httplib::Response& response) {
    const int ratio = request.matches[1].matched ? 50 : 100;
    answer(response, JsonValue::Object().Set("data", JsonValue::Object()
                                                         .Set("banner_placement_ratio", ratio)
                                                         .Set("interstitial_placement_ratio", ratio)
                                                         .Set("reward_placement_ratio", ratio)));
  });
  http.Get("(/test)?/v1/request", [answer, catalogue](const httplib::Request& request,
                                                      httplib::Response& response) {
    // A missing parameter reads as an empty text, which is none of the three types: the data stays
    // empty and no game's turn is used up.
    const std::string type = request.get_param_value("ad_type");
    JsonValue data = JsonValue::Object();
    if (type == "banner" || type == "interstitial" || type == "reward")
      if (const JsonValue* game = catalogue->Next()) {
        // A reward is always a film and a banner never; an interstitial goes by the round.
        const bool film = type == "reward" || (type != "banner" && catalogue->IsFilmsTurn());
        data.Set(type, Advertisement(*game, type, film));
      }
    answer(response, JsonValue::Object().Set("data", data));
  });
  // These reports are acknowledged with an empty object, and nothing is kept of them.
  http.Put("(/test)?/v1/(loaded|impression|skip|finish|click)",
           [answer](const httplib::Request&, httplib::Response& response) {
             answer(response, JsonValue::Object());
           });
  http.Post("/promo/get_promo_info",
            [answer, catalogue](const httplib::Request&, httplib::Response& response) {
              const JsonValue* game = catalogue->Next();
              JsonValue info = JsonValue::Object().Set("show_on", game ? 1 : 0);
              if (game) {
                const std::string& name = (*game)["name"].Text();
                // The query isn't part of the path that the routes are matched with, so this
                // address leads to the game's page.
                info.Set("promo_url", kFolder + name + "?from=game")
                    .Set("promo_image_info", JsonValue::Object()
                                                 .Set("url", kFolder)
                                                 .Set("icon_name", name + "_icon.png")
                                                 .Set("front_popup_name", name + "_full.png")
                                                 .Set("banner_name", name + "_banner.png"));
              }
              answer(response, info);
            });
  // Nobody is followed here, so nobody is asked.
  http.Post("/common/ios_idfa_status", [answer](const auto&, httplib::Response& response) {
    answer(response,
           JsonValue::Object().Set("id", 1).Set("app_name", "gravenmire").Set("status", 0));
  });
  http.Post("/integration-backend/Api/CommonConfig.php",
            [answer](const auto&, httplib::Response& response) {
              answer(response, JsonValue::Object()
                                   .Set("return_code", "200")
                                   .Set("return_data", JsonValue::Object().Set("ATT_ENABLE", 0)));
            });
  // Their pictures and films are content like any other.
  http.Get("/promotions/([a-z-]+)",
           [catalogue](const httplib::Request& request, httplib::Response& response) {
             // The pattern allows lower-case letters and hyphens only, so a file such as
             // name_full.png isn't taken for a page. The game is found by its exact name in the
             // list.
             for (const JsonValue& game : catalogue->games.Items())
               if (game["name"].Text() == request.matches[1].str())
                 return response.set_content(Page(game), "text/html; charset=utf-8");
             response.status = 404;
           });
}

}  // namespace localserver
