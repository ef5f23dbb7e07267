/*
 * Shows one companion's detail panel and carries out its two upgrades: a star, which costs pieces
 * and currency and can fail, and a skill level, which is certain but capped by the stars. Show
 * stores the companion and the current combat power, and Refresh redraws both halves. The click
 * handlers check the conditions again before spending, then save and refresh the game's screens.
 * The record is shared, so a raised level is visible to whoever else holds it.
 */
#include "tabs/party/PartyDetailHeroes.h"

#include <algorithm>

#include "battle/hero/Hero.h"
#include "data/ImageManager.h"
#include "data/records/HeroesData.h"
#include "data/records/RewardData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/draw/GetHeroPop.h"
#include "dialogs/growth/RewardsPop.h"
#include "dialogs/shop/NeedMorePop.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "hud/company/HeroesUI.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/RewardManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kMaxLevel = 50;

// The -1 marks a currency that can't pay here. It fails the comparison with a price in UpdateStar,
// and OnClickStarUp tests for it before offering to buy more.
int64_t BalanceOf(CurrencyType currency) {
  switch (currency) {
    case CurrencyType::JEWEL:
      return Data().Jewel();
    case CurrencyType::ElixirGray:
      return Data().ElixirGray();
    case CurrencyType::ElixirBlue:
      return Data().ElixirBlue();
    case CurrencyType::ElixirPurple:
      return Data().ElixirPurple();
    case CurrencyType::ElixirYellow:
      return Data().ElixirYellow();
    default:
      return -1;  // nothing is sold for the others
  }
}

// Looked up by grade and present stars. Callers must handle null, which they take as no further
// star to buy.
const HeroesUpgradeMetaData* StepOf(const HeroesData& companion) {
  return SpecDataManager::Instance()->GetHeroUpgradeMeta(companion.metaData->grade,
                                                         companion.enhance);
}

// Builds a separate record for the preview, so the real one stays untouched. The pieces aren't
// carried over, so the result is no basis for a piece count.
HeroesData Next(const HeroesData& companion, int stars, int levels) {
  return {companion.metaData, companion.enhance + stars, companion.leaderLevel + levels,
          companion.id};
}

// The level itself goes in as the last value, so the reward at level 20 is built with 20.
RewardList RewardAt(int level) {
  return {std::make_shared<RewardData>(RewardType::SOUL_STONE, 0, level)};
}

}  // namespace

void HeroesSkillItem::SetData(const HeroesData& companion) {
  // Strictly greater, because the preview is given the level plus one: at level 50 the current
  // item still shows its skill and the next one, at 51, shows the maximum.
  const bool isMax = companion.leaderLevel > kMaxLevel;
  if (const auto* images = ImageManager::Instance())
    iconImage->sprite = images->GetHeroesSkillIcon(companion.id);
  LanguageManager::SetText(titleText.get(), companion.GetLeaderName());
  LanguageManager::SetText(descText.get(), isMax
                                               ? LanguageManager::GetText(LanguageID::MSG_MAX_LEVEL)
                                               : companion.GetSkillDesc());
  lvText->text = isMax ? LanguageManager::GetText(LanguageID::COMMON_MAX)
                       : LanguageManager::GetLevelText(companion.leaderLevel);
}

// Takes the level before the raise. From 9 to 10 costs 200 jewels, from 19 to 20 costs 500; from
// 12 to 13 costs 12,000,000 coins.
PartyDetailHeroes::LevelPrice PartyDetailHeroes::PriceOf(int leaderLevel) {
  static constexpr int kJewels[] = {200, 500, 1000, 2000, 4000, 6000, 10000, 15000, 20000};
  if ((leaderLevel + 1) % 10 == 0)
    return {
        // The index is the number of full tens, held at the last entry, so levels beyond the table
        // keep its highest price.
        true,
        kJewels[std::min<size_t>(static_cast<size_t>(leaderLevel / 10), std::size(kJewels) - 1)]};
  return {false, int64_t{leaderLevel} * 1000000};
}

// Each star allows ten more levels up to the overall cap: 3 stars give 30, while 5 and more give
// 50.
int PartyDetailHeroes::MostLevels(int stars) { return std::min(stars * 10, kMaxLevel); }

void PartyDetailHeroes::Show(const std::shared_ptr<HeroesData>& companion) {
  data = companion;
  // Taken before anything is upgraded, so that CheckAttr after a won star has the earlier power to
  // go by.
  attr = StatCalculator::GetAttr();
  // The panel must be shown before Refresh, which returns at once while the object is inactive.
  ShowHide(true);
  Refresh();
}

void PartyDetailHeroes::OnClickClose() {
  PlayClick();
  ShowHide(false);
}

void PartyDetailHeroes::Refresh() {
  // A general refresh can arrive while the panel is closed or before a companion was ever set.
  if (!object->ActiveSelf() || !data) return;
  LanguageManager::SetText(nameText.get(), data->metaData->GetName());
  LanguageManager::SetText(descNameText.get(), data->metaData->GetDesc());
  if (const auto* images = ImageManager::Instance())
    atkImage->sprite = images->GetAtkIcon(data->metaData->isMelee);
  heroesUI->SetData(data->id, false);
  UpdateStar();
  UpdateSkill();
}

void PartyDetailHeroes::UpdateStar() {
  const HeroesData next = Next(*data, 1, 0);
  const int need = data->GetNeedExp();
  gageText->text = std::to_string(data->exp) + "/" + std::to_string(need);
  expGageImage->value =
      need > 0 ? std::min(1.0f, static_cast<float>(data->exp) / static_cast<float>(need)) : 1;
  starMultiText->text = std::to_string(data->enhance);
  nextStarMultiText->text = std::to_string(next.enhance);
  const auto cap = [](int stars) {
    return StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_MAX_SKILL_LEVEL),
                              MostLevels(stars));
  };
  LanguageManager::SetText(descText.get(), cap(data->enhance));
  LanguageManager::SetText(nextDescText.get(), cap(next.enhance));
  LanguageManager::SetText(atkText.get(), data->GetAtkText());
  LanguageManager::SetText(nextAtkText.get(), next.GetAtkText());

  const auto* step = StepOf(*data);
  // The step is tested first, as the rest of the condition reads through it.
  const bool can = step && data->exp >= need && BalanceOf(step->currency_type) >= step->price;
  enhanceBtn->SetActive(can);
  enhanceDimmedBtn->SetActive(!can);
  nextDimmedObj->SetActive(!can);
  // By now the button is already dimmed, and without a step there is no price or chance to show.
  if (!step) return;
  enhancePrice->text = enhanceDimmedPrice->text = StringUtil::Grouped(step->price);
  enhanceCurrency->sprite = enhanceDimmedCurrency->sprite =
      "currency_" + std::string(EnumName(step->currency_type));
  const float bonus = StatCalculator::GetSkinBonusHeroStarUp();
  const auto& odds = LanguageManager::GetText(LanguageID::COMMON_ODDS_SUCCESS);
  const std::string chance = StringUtil::Percent(step->probability * 100, "0.####");
  // The skin bonus is listed apart from the base chance: 0.25 and 0.05 appear as 25 and 5, not as
  // 30. It is left out when it is zero or when the base chance is already certain.
  LanguageManager::SetText(
      enhanceProbabilityText.get(),
      bonus == 0 || step->probability == 1
          ? StringUtil::Format("{0} {1}", odds, chance)
          : StringUtil::Format("{0} {1} + ({2}){3}", odds, chance,
                               LanguageManager::GetText(LanguageID::COMMON_SKIN_BONUS),
                               StringUtil::Percent(bonus * 100, "0.####")));
}

void PartyDetailHeroes::UpdateSkill() {
  const int level = data->leaderLevel;
  const bool isMax = level >= kMaxLevel;
  curSkillItem->SetData(*data);
  // The preview raises star and level together, though each is bought on its own.
  nextSkillItem->SetData(Next(*data, 1, 1));
  const LevelPrice price = PriceOf(level);
  // MostLevels never exceeds the overall cap, so this also dims the button at the maximum.
  const bool can = level < MostLevels(data->enhance) &&
                   (price.isJewel ? Data().Jewel() >= price.amount : Data().Coin() >= price.amount);
  upgradeBtnObj->SetActive(can);
  upgradeDimmedBtnObj->SetActive(!can);
  upgradeBtnPrice->text = upgradeDimmedBtnPrice->text =
      isMax ? LanguageManager::GetText(LanguageID::COMMON_MAX)
            : StringUtil::BigIntToShortString(price.amount);
  upgradeCurrency->sprite = upgradeDimmedCurrency->sprite = isMax           ? ""
                                                            : price.isJewel ? "currency_JEWEL"
                                                                            : "currency_COIN";
  // The way to the next reward.
  sliderObj->SetActive(!isMax);
  // Start of the current stretch of ten. At level 23 the labels run 20, 30 and so on, the slider
  // stands at 0.3 and the reward shown is that of level 30.
  const int from = level / 10 * 10;
  for (size_t i = 0; i < progressTexts.size(); ++i)
    progressTexts[i]->text = LanguageManager::GetLevelText(from + static_cast<int>(i) * 10);
  rewardSlider->value = static_cast<float>(level % 10) * 0.1f;
  skillRewardUI->SetData(RewardAt(from + 10).front());
}

// Pieces are checked before currency, so a player short of both is told about the pieces first.
void PartyDetailHeroes::OnClickStarUp() {
  PlayClick();
  const auto* step = StepOf(*data);
  if (!step) return;
  if (data->exp < data->GetNeedExp())
    return ToastPop::ShowPop(LanguageID::MSG_NOT_ENOUGH_HERO_PIECE);
  const auto currency = step->currency_type;
  if (BalanceOf(currency) < 0) return;
  if (BalanceOf(currency) < step->price) {
    if (currency == CurrencyType::JEWEL)
      NeedMoreJewelPop::ShowPop();
    else
      NeedMoreElixir::ShowPop();
    return;
  }
  // Rolled before the save block, so the block only applies a settled result. With a chance of
  // 0.25 and a bonus of 0.05, a roll of 0.28 wins.
  const bool isWon =
      Random::Value() <= step->probability + StatCalculator::GetSkinBonusHeroStarUp();
  // The star is saved with its price, or neither is.
  Data().SaveTogether([&] {
    // The price is paid whether the attempt succeeds or not; only the star depends on the roll.
    if (currency == CurrencyType::JEWEL)
      Data().UseJewel(step->price, CurrencyLocation::PARTY);
    else
      Data().UseElixir(currency, step->price, CurrencyLocation::PARTY);
    Data().SaveData(DataType::User);
    if (isWon) GetHeroPop::RaiseStar(data, {}, false);
  });
  if (isWon) {
    PlaySound(SoundFX::sfx_upgrade);
    GameManager::CheckAttr(attr);
  } else {
    enhanceFailFX->Play();
    PlaySound(SoundFX::sfx_cancel);
    ToastPop::ShowPop(LanguageID::MSG_HERO_FAIL_PROMO);
  }
  if (auto* events = AppEventManager::Instance())
    events->LogHeroesTranscendEvent(isWon, data->id, data->enhance);
  GameManager::RefreshUI();
}

void PartyDetailHeroes::OnClickLevelUp() {
  PlayClick();
  if (data->leaderLevel >= MostLevels(data->enhance))
    return ToastPop::ShowPop(LanguageID::MSG_SKILL_LEVEL_MAX);
  const LevelPrice price = PriceOf(data->leaderLevel);
  if (price.isJewel && Data().Jewel() < price.amount) {
    NeedMoreJewelPop::ShowPop();
    return;
  }
  if (!price.isJewel && Data().Coin() < price.amount) {
    // The jewels pay what is missing, whatever the purse holds by then.
    const BigInteger missing = price.amount - Data().Coin();
    // The callback may run much later, so price and missing amount are captured by value. With a
    // price of 12 million and 10 million in the purse, 2 million are missing and the callback
    // takes 10 million, or 9 if only 9 are left by then.
    NeedMoreGoldPop::ShowPop(
        missing, Guard(this, [this, price, missing](bool) {
          RaiseLevel(price, std::min<BigInteger>(price.amount - missing, Data().Coin()));
        }));
    return;
  }
  RaiseLevel(price, price.amount);
}

// Expects the cap and the balance to have been checked by the caller. The coins argument counts
// only for a coin price; jewels are taken from the price itself.
void PartyDetailHeroes::RaiseLevel(const LevelPrice& price, const BigInteger& coins) {
  // Raised before the reward is built, since the reward belongs to the level reached: going from 9
  // to 10 grants that of level 10. The price was worked out from the old level.
  ++data->leaderLevel;
  DataType changed = DataType::Heroes | DataType::User;
  if (price.isJewel) {
    Data().UseJewel(price.amount, CurrencyLocation::PARTY);
    const RewardList rewards = RewardAt(data->leaderLevel);
    // Granting the reward may touch further kinds of data, so what it returns joins the set and a
    // single save covers everything.
    changed |= RewardManager::SaveRewards(rewards, CurrencyLocation::PARTY);
    RewardsPop::ShowPop(rewards, nullptr);
  } else {
    Data().UseCoin(coins, CurrencyLocation::PARTY);
  }
  Data().SaveData(changed);
  PlaySound(SoundFX::sfx_upgrade);
  if (auto* game = InGameManager::Instance()) {
    // There may be a running game without a hero; the player's info is saved either way.
    if (game->hero) game->hero->RefreshHeroesStat();
    game->SaveMyInfo();
  }
  GameManager::RefreshUI();
}

UI_CLASS(HeroesSkillItem, Component) { BIND_FIELDS(iconImage, titleText, descText, lvText) }
UI_CLASS(PartyDetailHeroes, TabContent) {
  BIND_FIELDS(nameText, descNameText, gageText, starMultiText, nextStarMultiText, descText,
              nextDescText, atkText, nextAtkText, enhancePrice, enhanceDimmedPrice,
              enhanceProbabilityText, upgradeBtnPrice, upgradeDimmedBtnPrice, atkImage,
              enhanceCurrency, enhanceDimmedCurrency, upgradeCurrency, upgradeDimmedCurrency,
              nextDimmedObj, enhanceBtn, enhanceDimmedBtn, upgradeBtnObj, upgradeDimmedBtnObj,
              sliderObj, expGageImage, rewardSlider, progressTexts, heroesUI, curSkillItem,
              nextSkillItem, skillRewardUI, enhanceFailFX)
  BIND_HANDLERS(OnClickStarUp, OnClickLevelUp)
}
