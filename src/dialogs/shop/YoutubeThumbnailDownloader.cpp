/*
 * Finds the title and picture of a video and puts them onto the texts and images its owner has
 * assigned. Load draws the id out of the address and starts two independent requests, one for the
 * page that holds the title and one for the picture. A page that asks for a login sends the title
 * down a second path, through a form with the player's data inside. The static parsers work on
 * plain strings and touch no component.
 */
#include "dialogs/shop/YoutubeThumbnailDownloader.h"

#include <charconv>
#include <regex>

#include "data/spec/LanguageManager.h"
#include "engine/json/Json.h"
#include "engine/net/Http.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/ui.h"
#include "foundation/services/ImageCache.h"

namespace {

constexpr const char* kWatch = "https://www.youtube.com/watch?v=";
constexpr const char* kInfo = "https://www.youtube.com/get_video_info?video_id=";
constexpr const char* kPlayer = "https://www.youtube.com/embed/";
constexpr const char* kPictures = "https://i.ytimg.com/vi/";
// Browsers get the page with the player's data in it.
constexpr const char* kBrowser =
    "Mozilla/5.0 (X11; Linux x86_64; rv:10.0) Gecko/20100101 Firefox/10.0 (Chrome)";

struct VideoDetails {
  std::string title;
  FIELDS(VideoDetails, title)
};
struct PlayerResponse {
  VideoDetails videoDetails;
  FIELDS(PlayerResponse, videoDetails)
};

std::string Between(const std::string& page, const std::string& head, const std::string& tail) {
  const size_t start = page.find(head);
  // A missing head passes npos on to end, so the one check below covers a missing head and a
  // missing tail, and both give an empty string.
  const size_t end = start == page.npos ? start : page.find(tail, start + head.size());
  return end == page.npos ? std::string()
                          : page.substr(start + head.size(), end - start - head.size());
}

// A value of a form, without its escapes.
std::string FormValue(const std::string& form, const std::string& key) {
  // The added ampersands let the first and last keys match like the rest, and keep a key such as
  // id from matching inside vid.
  const std::string text = Between("&" + form + "&", "&" + key + "=", "&");
  std::string value;
  for (size_t i = 0; i < text.size(); ++i) {
    unsigned code = 0;
    const char* digits = text.data() + i + 1;
    // An escape needs two hex digits after the percent sign; anything else is copied as it stands.
    // So %41+b becomes "A b", while a lone %4 at the end stays %4.
    if (text[i] == '%' && i + 2 < text.size() &&
        std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2) {
      value += static_cast<char>(code);
      i += 2;
    } else {
      value += text[i] == '+' ? ' ' : text[i];
    }
  }
  return value;
}

bool AsksForLogin(const std::string& page) {
  static const std::regex kStatus(R"(["']status["']\s*:\s*["']LOGIN_REQUIRED)");
  return std::regex_search(page, kStatus);
}

}  // namespace

std::string YoutubeThumbnailDownloader::VideoId(const std::string& address) {
  // The v parameter may follow others: watch?t=5&v=ab-c gives ab-c. The id ends at the first
  // character that is not a letter, digit, underscore or hyphen.
  static const std::regex kForms(
      R"((?:youtu\.be/|youtube\.com/(?:embed/|v/|watch[?#](?:.*&)?v=))([\w-]+))");
  std::smatch found;
  return std::regex_search(address, found, kForms) ? found[1].str() : std::string();
}

bool YoutubeThumbnailDownloader::IsVideoUnavailable(const std::string& page) {
  // The space demanded before id keeps attributes that merely end in those letters, such as
  // data-id, from matching.
  static const std::regex kNoPlayer(R"(<div[^>]*\sid=["']watch-player-unavailable["'])");
  return std::regex_search(page, kNoPlayer);
}

std::string YoutubeThumbnailDownloader::TitleOf(const std::string& page) {
  // The lookahead leaves the opening brace out of the match, so the suffix starts with it. The
  // tail is the first closing brace followed by a semicolon, and the + 1 below keeps that brace in
  // the JSON.
  static const std::regex kHead(R"(ytInitialPlayerResponse\s*=\s*(?=\{))"), kTail(R"(\}\s*;)");
  std::smatch head, tail;
  if (std::regex_search(page, head, kHead) &&
      std::regex_search(head.suffix().first, page.end(), tail, kTail)) {
    PlayerResponse player;
    // FromJson yields true on failure. An object cut short, say by a brace and semicolon inside a
    // text, therefore falls through to the title tag.
    if (!FromJson(std::string(head.suffix().first, tail[0].first + 1), player))
      return player.videoDetails.title;
  }
  return Between(page, "<title>", "</title>");
}

std::string YoutubeThumbnailDownloader::TitleOfInfo(const std::string& form) {
  PlayerResponse player;
  // A missing player_response gives an empty text to parse; a failed parse ends in an empty title,
  // which LoadInfo ignores.
  return FromJson(FormValue(form, "player_response"), player) ? "" : player.videoDetails.title;
}

void YoutubeThumbnailDownloader::Load(const std::string& address) {
  const std::string id = VideoId(address);
  // Without an id the address itself serves for both requests, as page and as picture.
  LoadTitle(id.empty() ? address : kWatch + id + "&gl=US&hl=en&has_verified=1&bpctr=9999999999",
            id);
  LoadThumbnail(id.empty() ? address : kPictures + id + "/mqdefault.jpg");
}

void YoutubeThumbnailDownloader::LoadTitle(const std::string& address, const std::string& id) {
  Http::Get(address,
            Guard(this,
                  [this, id](const HttpReply& reply) {
                    if (!reply.Ok()) return;
                    // Only a video with an id can take the second path, since LoadInfo asks by id.
                    if (!id.empty() && AsksForLogin(reply.body)) return LoadInfo(id);
                    // The game's own films name the text that is their title.
                    const std::string own = Between(reply.body, "<title id=\"text", "\"");
                    // A title tag with the id text57 leaves 57 in own, which picks the text in the
                    // player's language; without such an id the page's own title is used.
                    LanguageManager::SetText(
                        titleText.get(), own.empty()
                                             ? TitleOf(reply.body)
                                             : LanguageManager::GetText(std::atoi(own.c_str())));
                  }),
            {{"User-Agent", kBrowser}});
}

void YoutubeThumbnailDownloader::LoadInfo(const std::string& id) {
  Http::Get(kInfo + id + "&eurl=" + kPlayer + id,
            Guard(this,
                  [this](const HttpReply& reply) {
                    const std::string title = reply.Ok() ? TitleOfInfo(reply.body) : "";
                    if (!title.empty()) LanguageManager::SetText(titleText.get(), title);
                  }),
            {{"User-Agent", kBrowser}});
}

void YoutubeThumbnailDownloader::LoadThumbnail(const std::string& address) {
  ImageCache::LoadSprite(ImageType::COMMON, address, Guard(this, [this](auto picture, const auto&) {
                           // On failure the loading sign stays and _loaded remains false, which
                           // lets VideoPopItem::OnEnable try again. The title has no part in
                           // _loaded.
                           if (!picture) return;
                           thumbnailImage->texture = picture;
                           loadingObj->SetActive(false);
                           _loaded = true;
                         }));
}
