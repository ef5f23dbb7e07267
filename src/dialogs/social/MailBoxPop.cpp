/*
 * Shows the mails that wait on the server and pays out what they hold. ShowPop fetches them into
 * Data().MailList(), and SetData draws from a copy in shown. A claim goes to the server first;
 * after its answer the mail leaves the list, the popup is redrawn, and Open pays, saves and shows
 * the goods. A mail with a product_id is a purchase and one without holds a plain reward, which
 * decides its look, how it is checked and how it is paid.
 */
#include "dialogs/social/MailBoxPop.h"

#include <algorithm>

#include "data/ImageManager.h"
#include "data/records/RewardData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/RewardsPop.h"
#include "dialogs/shop/Packages.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/LocalTime.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "network/NetworkManager.h"
#include "network/records/MailRecords.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/PurchaseManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

const ShopMetaData* ProductOf(const PostBoxData& mail) {
  // The test for an empty id keeps a plain mail from matching a row that has no pid either.
  for (const auto& row : SpecDataManager::Instance()->Shops())
    if (!mail.product_id.empty() && row.pid == mail.product_id) return &row;
  return nullptr;
}

// The server's own mails speak the player's language.
std::string TitleOf(const PostBoxData& mail) {
  constexpr std::pair<std::string_view, int> kTexts[] = {
      {"Gift", 1317}, {"Coupon", 1184}, {"Invitation", 9612}, {"Jackpot", 9613}};
  for (const auto& [title, text] : kTexts)
    if (mail.title == title) return LanguageManager::GetText(text);
  return mail.title;
}

// Null for a kind that isn't known.
std::shared_ptr<RewardData> RewardOf(const PostBoxData& mail) {
  std::string name = mail.reward_type;
  // The names are compared in upper case, so a kind sent as "boost" is read as BOOST.
  std::transform(name.begin(), name.end(), name.begin(), ::toupper);
  const auto type = EnumParse<RewardType>(name);
  if (!type || *type == RewardType::NONE) return nullptr;
  return std::make_shared<RewardData>(*type, mail.reward_id, mail.reward_count);
}

const MembershipMetaData* MembershipOf(const PostBoxData& mail) {
  for (const auto& row : SpecDataManager::Instance()->Memberships())
    if (!mail.product_id.empty() && row.pid == mail.product_id) return &row;
  return nullptr;
}

// What this version doesn't know stays in the box for a later one.
bool CanOpen(const PostBoxData& mail) {
  // The product_id alone decides which test applies: a purchase with an unknown product is refused
  // even if its reward_type could be read.
  if (mail.product_id.empty() ? RewardOf(mail) != nullptr
                              : EnumParse<PurchaseProductID>(mail.product_id).has_value())
    return true;
  LogWarning("mail %d holds what isn't known: %s", mail.post_id,
             (mail.product_id.empty() ? mail.reward_type : mail.product_id).c_str());
  return false;
}

// Pays what these mails hold, and shows it.
void Open(const MailBoxPop::Mails& mails, bool tellsBoost) {
  // Pays without asking the server again, so pass only mails whose claim it has confirmed.
  RewardList all;
  // These are saved in any case; SaveRewards adds what else the goods have changed.
  DataType changed = DataType::User | DataType::Equipment | DataType::Rune;
  for (const auto& mail : mails) {
    RewardList goods;
    const auto product = EnumParse<PurchaseProductID>(mail->product_id);
    if (product)
      goods = PurchaseManager::GetPurchaseReward(*product);
    else if (auto reward = RewardOf(*mail))
      goods = RewardManager::GetMailReward(reward, CurrencyLocation::MAIL);
    changed |= RewardManager::SaveRewards(
        goods, product ? CurrencyLocation::SHOP : CurrencyLocation::MAIL);
    Append(all, goods);
  }
  // One save after the loop covers all the mails, however many were claimed.
  Data().SaveData(changed, {}, true);
  GameManager::RefreshUI();
  if (all.empty()) return;
  const auto boost = std::find_if(all.begin(), all.end(), [](const auto& reward) {
    return reward->reward_type == RewardType::BOOST;
  });
  // Looked up before the list is moved into the popup below, since boost points into it. Only the
  // first boost found is told about.
  const auto* row =
      boost == all.end() ? nullptr : SpecDataManager::Instance()->GetShopData((*boost)->reward_key);
  auto* shown = RewardsPop::ShowPop(std::move(all), nullptr);
  if (shown && row && tellsBoost)
    shown->SetOnCompleteHide(
        [hours = row->total_amount] { RapidPackageEffectPop::ShowPop(hours); });
}

}  // namespace

void MailBoxItem::SetData(const std::shared_ptr<PostBoxData>& mail) {
  const bool isPurchase = !mail->product_id.empty();
  // Null for a purchase, which shows its own icon instead.
  rewardUI->SetData(isPurchase ? nullptr : RewardOf(*mail));
  iapBackground->SetActive(isPurchase);
  iapIcon->object->SetActive(isPurchase);
  if (isPurchase) return SetPurchase(*mail);
  LanguageManager::SetText(titleText.get(), TitleOf(*mail));
  LanguageManager::SetText(contentText.get(), mail->desc);
  senderText->text = mail->sender_nickname;
  // Seconds until the mail expires. At 0 or less the text stays empty, so no negative time is
  // shown.
  const auto left = mail->expire_time - NetworkManager::ServerNowSeconds();
  LanguageManager::SetText(
      timeText.get(), left > 0 ? LanguageManager::GetLeftTimeString(left, true) : std::string());
}

void MailBoxItem::SetPurchase(const PostBoxData& mail) {
  if (const auto* product = ProductOf(mail)) {
    iapIcon->sprite = ImageManager::Instance()->PurchaseIcon(product->icon_name);
    LanguageManager::SetText(titleText.get(), product->GetName());
  } else if (const auto* membership = MembershipOf(mail)) {
    iapIcon->sprite = "reward_VPOINT";
    LanguageManager::SetText(
        titleText.get(),
        StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_VIP_SPECIAL_NAME),
                           membership->lv));
  }
  LanguageManager::SetText(contentText.get(), LanguageID::MSG_PURCHASED_ITEM);
  senderText->text = Data().user->nickName;
  timeText->text = DateText(ServerTime::ConvertServerTime(mail.start_time));
}

MailBoxPop* MailBoxPop::ShowPop() {
  // A box that is already open is returned as it is, without a second fetch.
  if (instance && instance->showing) return instance.get();
  auto* pop = GetInstantiateComponent<MailBoxPop>();
  if (!pop) return nullptr;
  instance = pop;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  // Both stay hidden until the answer, so the box isn't called empty while it loads.
  pop->emptyObj->SetActive(false);
  pop->allBtn->SetActive(false);
  LoadingPop::ShowPop();
  const Ref<MailBoxPop> open = pop;
  NetworkManager::Instance()->GetPostBox(
      [open](NetworkState state, const std::shared_ptr<PostBoxInfo>& box) {
        LoadingPop::HidePop();
        if (state != NetworkState::NORMAL || !box) {
          ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
          if (open) open->Hide();
          return;
        }
        // Stored even if the popup was closed in the meantime; only the drawing needs it.
        Data().MailList() = box->list;
        if (open) open->SetData();
      });
  return pop;
}

void MailBoxPop::SetData() {
  // A copy, so the indexes of the cells stay right while an answer changes MailList, until this
  // method runs again.
  const auto& mails = shown = Data().MailList();
  emptyObj->SetActive(mails.empty());
  allBtn->SetActive(!mails.empty());
  if (auto* game = GameManager::Instance()) game->ExistsPost = !mails.empty();
  Preference::SavePreference(Pref::EXIST_POST, static_cast<int>(mails.size()));
  GameManager::RefreshUI();
  // Each mail adds 128 to a base of 230, within 460 and 900. One mail gives 358 and is raised to
  // 460, three give 614, and six give 998 and are cut to 900.
  popBody->sizeDelta.y = std::clamp(230 + 128 * static_cast<float>(mails.size()), 460.0f, 900.0f);
  listContainer->InitListData(itemPrefab, static_cast<int>(mails.size()), 1, 12,
                              listScrollRect.get(), [this](int index, UEListComponent* cell) {
                                auto* item = static_cast<MailBoxItem*>(cell);
                                const auto mail = shown[static_cast<size_t>(index)];
                                item->SetData(mail);
                                // Holds the mail and not its index, so the row claims what it
                                // shows even after the list has changed.
                                item->onGet = [this, mail] { GetReward(mail); };
                              });
}

void MailBoxPop::GetReward(const std::shared_ptr<PostBoxData>& mail) {
  PlayClick();
  // Tested before the claim, because a mail that the server has handed out could no longer be left
  // for later.
  if (!CanOpen(*mail)) return ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
  LoadingPop::ShowPop();
  const Ref<MailBoxPop> open = this;
  NetworkManager::Instance()->GetPostBoxReward(
      mail->post_id, [open, mail](NetworkState state, const std::shared_ptr<PostBoxReward>& got) {
        LoadingPop::HidePop();
        if (state != NetworkState::NORMAL || !got) {
          if (open) open->Hide();
          return ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
        }
        std::erase_if(Data().MailList(),
                      [&](const auto& held) { return held->post_id == got->post_id; });
        // Only the redraw needs the popup. The goods are paid below even if it was closed before
        // the answer, as the mail is already claimed.
        if (open) open->SetData();
        Open({mail}, mail->product_id.empty());  // who bought it knows
      });
}

void MailBoxPop::OnClickAll() {
  PlayClick();
  Mails asked;
  std::vector<int> ids;
  for (const auto& mail : shown) {
    // An unknown mail is left out of the claim and stays in the box, without holding up the
    // others.
    if (!CanOpen(*mail)) continue;
    asked.push_back(mail);
    ids.push_back(mail->post_id);
  }
  if (ids.empty()) return;
  LoadingPop::ShowPop();
  const Ref<MailBoxPop> open = this;
  NetworkManager::Instance()->GetPostBoxRewardAll(
      ids, [open, asked](NetworkState state, const std::shared_ptr<PostBoxInfo>& rest) {
        LoadingPop::HidePop();
        // They may be claimed all the same, so what is shown can't be asked for again.
        if (state != NetworkState::NORMAL || !rest) {
          if (open) open->Hide();
          return ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
        }
        Mails opened;
        // A mail counts as claimed if it was asked for and is missing from what the server still
        // holds. If 1, 2 and 3 were asked for and 2 is left, only 1 and 3 are paid.
        for (const auto& mail : asked)
          if (std::none_of(rest->list.begin(), rest->list.end(),
                           [&](const auto& left) { return left->post_id == mail->post_id; }))
            opened.push_back(mail);
        Data().MailList() = rest->list;
        if (open) open->SetData();
        Open(opened, true);
      });
}

UI_CLASS(MailBoxItem, UEListComponent) {
  BIND_FIELDS(rewardUI, titleText, contentText, senderText, timeText, iapBackground, iapIcon)
  BIND_HANDLERS(OnClickGet)
}
UI_CLASS(MailBoxPop, UEPopup) {
  BIND_FIELDS(listScrollRect, listContainer, itemPrefab, emptyObj, allBtn)
  BIND_HANDLERS(OnClickAll)
}
