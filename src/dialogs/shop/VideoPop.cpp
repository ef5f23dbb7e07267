#include "dialogs/shop/VideoPop.h"

#include <algorithm>

#include "data/records/TimeData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/PayRewards.h"
#include "engine/net/Http.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/services/ImageCache.h"
#include "foundation/ui/UESwitchButton.h"
#include "hud/RewardUI.h"
#include "integrations/AppEventManager.h"
#include "network/NetworkManager.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

namespace {

constexpr double kLeastSeconds = 10;

// A video without a host of its own comes from the game's server.
std::string AddressOf(const VideoUrlMetaData& row) {
  const std::string& url =
      LanguageManager::CurrentLanguage() == Language::KR ? row.url : row.url_en;
  return url.starts_with("/") ? NetworkManager::host + url : url;
}

std::string TitleOf(const std::string& page) {
  const size_t start = page.find("<title>"), end = page.find("</title>");
  return start < end && end != page.npos ? page.substr(start + 7, end - start - 7) : std::string();
}

bool WasRewarded(int id) {
  const auto& watched = DataManager::Instance()->time->vHistory;
  return std::find(watched.begin(), watched.end(), id) != watched.end();
}

}  // namespace

void VideoPopItem::SetData(const VideoUrlMetaData& row) {
  data = &row;
  const bool hasReward = row.reward_type != RewardType::NONE && !WasRewarded(row.id);
  rewardUI->SetData(
      hasReward ? std::make_shared<RewardData>(row.reward_type, row.reward_key, row.reward_count)
                : nullptr);
  const std::string address = AddressOf(row);
  Http::Get(address, Guard(this, [this](const HttpReply& reply) {
              if (reply.Ok()) LanguageManager::SetText(titleText.get(), TitleOf(reply.body));
            }));
  ImageCache::LoadSprite(ImageType::COMMON, address, Guard(this, [this](auto picture, const auto&) {
                           if (!picture) return;
                           thumbnailImage->texture = picture;
                           loadingObj->SetActive(false);
                         }));
}

void VideoPopItem::OnClickOpenURL() {
  PlayClick();
  showed = NetworkManager::NowSeconds();
  constexpr CommonEvent kEvents[] = {CommonEvent::YOUTUBE_OFFICIAL, CommonEvent::YOUTUBE_STREAMER,
                                     CommonEvent::YOUTUBE_PARTNERSHIP};
  if (auto* events = AppEventManager::Instance())
    events->LogCommonEvent(kEvents[ToInt(data->type)]);
  GameManager::OpenPage(AddressOf(*data));
}

void VideoPopItem::OnPause(bool paused) {
  if (paused || showed == 0 || WasRewarded(data->id)) return;
  if (NetworkManager::NowSeconds() - showed < kLeastSeconds)
    return ToastPop::ShowPop(LanguageID::MSG_VIDEO_REWARD_10SEC);
  DataManager::Instance()->time->vHistory.push_back(data->id);
  RewardList rewards;
  if (rewardUI->Data()) rewards.push_back(rewardUI->Data());
  PayRewards(rewards, CurrencyLocation::WATCH_VIDEO, DataType::User | DataType::Time);
  rewardUI->SetData(nullptr);
  if (auto* pop = object->GetInParents<VideoPop>()) pop->UpdateRedDot();
}

VideoPop* VideoPop::ShowPop() {
  auto* pop = GetInstantiateComponent<VideoPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  pop->OnClickTab(0);
  return pop;
}

void VideoPop::OnClickTab(int type) {
  for (auto& button : tabBtns) button->SetSelected(button->Index() == type);
  LanguageManager::SetText(
      guideText.get(), type == 0 ? LanguageID::MSG_VIDEO_OFFICIAL : LanguageID::MSG_VIDEO_STREAMER);
  GameObject* content = listScrollRect->content->object;
  for (auto* old : std::vector(content->Children())) Destroy(old);
  auto videos = SpecDataManager::Instance()->GetMyLangaugeVideoList();
  std::reverse(videos.begin(), videos.end());  // the newest first
  for (const auto* row : videos)
    if (ToInt(row->type) == type) itemPrefab.Instantiate<VideoPopItem>(content)->SetData(*row);
  UpdateRedDot();
}

void VideoPop::UpdateRedDot() {
  const auto videos = SpecDataManager::Instance()->GetMyLangaugeVideoList();
  for (size_t type = 0; type < redDots.size(); ++type)
    redDots[type]->SetActive(std::any_of(videos.begin(), videos.end(), [type](const auto* row) {
      return ToInt(row->type) == static_cast<int>(type) && !WasRewarded(row->id);
    }));
}

UI_CLASS(VideoPopItem, Component) {
  BIND_FIELDS(thumbnailImage, titleText, rewardUI, loadingObj)
  BIND_HANDLERS(OnClickOpenURL)
}
UI_CLASS(VideoPop, UEPopup) {
  BIND_FIELDS(tabBtns, redDots, guideText, listScrollRect, itemPrefab)
  BIND_HANDLERS(OnClickTab)
}
