/*
 * Asks the server for a promotion and shows its picture in the RawImage on the same object. Awake
 * hides the image, Start sends the request, and the reply sets the link and starts LoadImage. Only
 * a picture that has arrived turns the image on, so a failure on the way leaves it hidden.
 */
#include "integrations/VeskPromo.h"

#include "engine/json/JsonValue.h"
#include "engine/net/Http.h"
#include "engine/render/Gpu.h"
#include "engine/ui/ui.h"
#include "network/NetworkManager.h"
#include "rules/GameManager.h"
#include "sdk/Host.h"

namespace {

constexpr const char* kAppKey = "gm";

}  // namespace

void VeskPromo::Awake() {
  if (auto* image = Get<RawImage>()) image->SetEnabled(false);
}

void VeskPromo::Start() {
  // The reply may come after this component is gone, so it holds a Ref and tests it before use.
  const auto read = [self = Ref<VeskPromo>(this)](const HttpReply& reply) {
    const JsonValue promo = reply.Ok() ? JsonValue::Parse(reply.body) : JsonValue();
    if (!self || promo["show_on"].Int() <= 0) return;
    const bool icon = self->adType == ImageType::ICON, banner = self->adType == ImageType::BANNER;
    // The parts are joined with "&", so promo_url has to bring its own query. A banner's link ends
    // in "&adgroup=gm&creative=banner".
    self->clickUrl_ = Orvelle::Host::Url(promo["promo_url"].Text()) + "&adgroup=" + kAppKey +
                      "&creative=" +
                      (icon     ? "icon"
                       : banner ? "banner"
                                : "popup");
    const JsonValue& images = promo["promo_image_info"];
    const char* name = icon ? "icon_name" : banner ? "banner_name" : "front_popup_name";
    self->LoadImage(Orvelle::Host::Url(images["url"].Text()) + images[name].Text());
  };
  const JsonValue request = JsonValue::Object().Set("app_key", kAppKey).Set("device", "aos");
  Http::Post(NetworkManager::host + "/promo/get_promo_info", request.Write(), read,
             {{"Content-Type", "application/json"}});
}

void VeskPromo::LoadImage(const std::string& url) {
  const auto show = [self = Ref<VeskPromo>(this)](auto picture, const std::string&) {
    auto* image = self ? self->Get<RawImage>() : nullptr;
    if (!image || !picture) return;
    image->texture = picture;
    image->SetEnabled(true);
    if (self->useSetNativeSize)
      image->Rect()->SetSize({float(picture->Width()), float(picture->Height())});
  };
  ImageCache::LoadSprite(adType, url, show);
}

void VeskPromo::OnClick() {
  // Until a reply has set the link it is empty, and a click does nothing.
  if (clickUrl_.starts_with("http://") || clickUrl_.starts_with("https://"))
    GameManager::OpenPage(clickUrl_);
}

UI_CLASS(VeskPromo, Component) {
  BIND_FIELDS(adType, useSetNativeSize)
  BIND_HANDLERS(OnClick)
}
