/*
 * Holds one table row for each kind of reward and answers from it how the reward is named, counted
 * and paid. Name, Amount and the payment of a list reach the row through Find, while Icon first
 * looks for a picture of the very item. A payment function changes the player's data through the
 * global store and marks the categories it touched in `changed`; several throw when the tables or
 * records lack what they need. They leave saving to the caller, who collects the marks over a
 * whole list.
 */
#include "rules/RewardKinds.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "data/ImageManager.h"
#include "data/records/EquipmentExtractData.h"
#include "data/records/HeroesData.h"
#include "data/records/NpcData.h"
#include "data/records/progress/PassEventData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "data/text/StatText.h"
#include "foundation/text/StringUtil.h"
#include "integrations/AppEventManager.h"
#include "rules/GameManager.h"
#include "rules/Items.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

using Location = CurrencyLocation;
constexpr LanguageID kNoName{};

// The plain balances: one operation of the store each.
template <auto Add>
void Gain(const RewardData& reward, Location location, DataType&) {
  (Data().*Add)(reward.reward_amount, location);
}
template <auto Add>
void GainQuest(const RewardData& reward, Location location, DataType& changed) {
  changed |= DataType::Quest;
  (Data().*Add)(reward.reward_amount, location);
}

// The levels that are bought by themselves with a season's spirits stand in the hero's record.
template <auto Add, auto Upgrade>
void GainSpirit(const RewardData& reward, Location location, DataType& changed) {
  changed |= DataType::Hero;
  (Data().*Add)(reward.reward_amount, location);
  // Has to follow the payment, since it can spend only spirits that are already in the balance.
  Upgrade();
}

// Two sorts of entries arrive here: one carries a drawn item, whose row and level are used even if
// the key is 0; the other has only a key and is paid at level 1. The row is settled before the
// first mark, so an unknown key throws with nothing changed.
void GainEquipment(const RewardData& reward, Location location, DataType& changed) {
  const auto* row = reward.equipment ? reward.equipment->metaData : nullptr;
  if (!row) row = SpecDataManager::Instance()->GetEquipmentMetaData(reward.reward_key);
  if (!row) throw std::runtime_error("there is no equipment " + std::to_string(reward.reward_key));
  changed |= DataType::Equipment | DataType::Quest;
  for (int64_t copy = 0; copy < reward.reward_amount; ++copy) {
    // Runs once for each copy with the row and level alone. The entry's own item serves as a
    // pattern and isn't handed to the store, so an amount of 3 makes three items.
    auto item = Items::Make(*row, reward.equipment ? reward.equipment->lv : 1);
    if (Data().AddEquipment(item, !reward.fromIAP, false, location))
      changed |= DataType::Collection;
  }
}

void GainRune(const RewardData& reward, Location location, DataType& changed) {
  changed |= DataType::Rune;
  // The callback receives the pieces that surplus copies turn into and credits them under the same
  // location. It captures by reference, so it may run only while AddRune does.
  Data().AddRune(reward.reward_key, ToInt32(double(reward.reward_amount)),
                 [&](int pieces) { Data().AddRunePiece(pieces, location); });
}

// The key holds an EquipmentType here, as RewardManager::ForEachPlace writes it. No category is
// marked, so this relies on the player's own being saved.
template <bool Small>
void GainExtraction(const RewardData& reward, Location, DataType&) {
  const auto type = static_cast<EquipmentType>(reward.reward_key);
  const int count = ToInt32(double(reward.reward_amount));
  if (Small)
    Data().AddExtractionSmall(type, count);
  else
    Data().AddExtraction(type, count);
}

// The key is a shop product whose total_amount gives the hours; the reward's own amount isn't
// read. A product that the shop lacks pays nothing and raises no error.
void GainBoost(const RewardData& reward, Location, DataType& changed) {
  const auto* row = SpecDataManager::Instance()->GetShopData(reward.reward_key);
  if (!row) return;
  changed |= DataType::Time;
  RewardManager::AddBoostHours(row->total_amount);
}

// The tiers share one end time, which moves by 30 days whatever the amount, and `rc` keeps the
// product paid last. With no time running, 93001 followed by 93004 gives 60 days in all and leaves
// `rc` at 93004.
template <int Product>
void GainRoyalClub(const RewardData&, Location, DataType& changed) {
  if (!SpecDataManager::Instance()->GetShopData(Product)) return;
  changed |= DataType::Time;
  RewardManager::AddRoyalClubHours(30);
  Data().user->rc = Product;
}

// `tickets` go to the helper and `reported` to analytics, since one token can be worth several
// tickets. Only the first helper of the type is paid, and a camp without one throws, so that the
// caller can log the lost payment.
void GainTickets(NpcType type, CurrencyType currency, int64_t tickets, int64_t reported,
                 Location location, DataType& changed) {
  for (const auto& npc : Data().npc) {
    if (!npc->metaData || npc->metaData->type != type) continue;
    changed |= DataType::Npc;
    // Added as doubles, so the sum can't overflow an int before it is narrowed.
    npc->ticket = ToInt32(double(npc->ticket) + double(tickets));
    if (auto* events = AppEventManager::Instance())
      events->LogCurrencyGetEvent(currency, location, reported);
    return;
  }
  throw std::runtime_error("the camp lacks its " + std::string(EnumName(type)));
}

template <NpcType Type, CurrencyType Currency>
void GainToken(const RewardData& reward, Location location, DataType& changed) {
  GainTickets(Type, Currency, reward.reward_amount, reward.reward_amount, location, changed);
}

// One token pays each of the three helpers its own value_all. With an amount of 2 and a value_all
// of 3, that helper gets 6 tickets while 2 is logged.
void GainAllTokens(const RewardData& reward, Location location, DataType& changed) {
  const std::pair<NpcType, CurrencyType> kinds[] = {
      {NpcType::EQUIPMENT, CurrencyType::EquipmentToken},
      {NpcType::DUNGEON, CurrencyType::DungeonToken},
      {NpcType::REBIRTH, CurrencyType::RebirthToken}};
  for (const auto& [type, currency] : kinds)
    GainTickets(type, currency, RewardManager::TicketsOf(type) * reward.reward_amount,
                reward.reward_amount, location, changed);
}

void GainThreeEggs(const RewardData& reward, Location location, DataType&) {
  Data().AddRedEgg(reward.reward_amount, location);
  Data().AddGreenEgg(reward.reward_amount, location);
  Data().AddBlueEgg(reward.reward_amount, location);
}

// Track picks the flag to set, `vip` or `vvip`. Setting it again changes nothing, the amount isn't
// read, and only the first EVENT_7 pass is touched; without one the function ends quietly.
template <bool PassEventData::*Track>
void GainPass(const RewardData&, Location, DataType& changed) {
  changed |= DataType::PassEvent;
  for (const auto& pass : Data().passEvents)
    if (pass->metaData && pass->metaData->type == PassEventType::EVENT_7) {
      (*pass).*Track = true;
      return;
    }
}

void GainHeroes(const RewardData& reward, Location, DataType& changed) {
  const auto* row = SpecDataManager::Instance()->GetHeroesMetaData(reward.reward_key);
  if (!row) throw std::runtime_error("there is no companion " + std::to_string(reward.reward_key));
  changed |= DataType::Heroes;
  auto& all = Data().heroes;
  const bool known = std::any_of(all.begin(), all.end(),
                                 [&](const auto& companion) { return companion->id == row->id; });
  // The companion's record is put in place before the amount is added as experience on the next
  // line. One already held isn't added twice, so a repeated reward just raises its experience.
  if (!known) all.push_back(std::make_shared<HeroesData>(row));
  Data().AddHeroesExp(row->id, ToInt32(double(reward.reward_amount)));
}

void GainSkin(const RewardData& reward, Location, DataType& changed) {
  if (!SpecDataManager::Instance()->GetSkinMetaData(reward.reward_key))
    throw std::runtime_error("there is no skin " + std::to_string(reward.reward_key));
  changed |= DataType::Skins;
  Data().AddSkin(reward.reward_key, ToInt32(double(reward.reward_amount)));
}

// The four elixirs are kinds of their own, and keys of the general one.
void GainElixir(const RewardData& reward, Location location, DataType&) {
  // ELIXIR_GRAY as the type, and ELIXIR with ELIXIR_GRAY as the key, both give index 0 and so
  // ElixirGray. The others follow by offset, so the four must stand side by side and in the same
  // order in RewardType and CurrencyType. The range check keeps a foreign key from turning into
  // some other currency.
  const int kind =
      reward.reward_type == RewardType::ELIXIR ? reward.reward_key : ToInt(reward.reward_type);
  const int index = kind - ToInt(RewardType::ELIXIR_GRAY);
  if (index < 0 || index > 3)
    throw std::runtime_error("there is no elixir " + std::to_string(kind));
  Data().AddElixir(static_cast<CurrencyType>(ToInt(CurrencyType::ElixirGray) + index),
                   reward.reward_amount, location);
}

// The big amount counts only above 0; otherwise the plain one does. The payment of coins and the
// Short display both call this, so the number shown is the number paid.
BigInteger AmountOf(const RewardData& reward) {
  return reward.reward_amount_biginteger > 0 ? reward.reward_amount_biginteger
                                             : BigInteger(reward.reward_amount);
}

using R = RewardType;
using L = LanguageID;
using C = RewardCount;
using D = DataManager;

// Where `grant` is null, SaveRewards passes the entry over without paying or logging. The order of
// the rows is free, but a type should appear once, as Find keeps the last row it meets. Count None
// hides the number even when the amount is above 1.
const RewardKind kKinds[] = {
    {R::COIN, L::COMMON_COIN, C::Short,
     [](const RewardData& reward, Location location, DataType&) {
       Data().AddCoin(AmountOf(reward), location, true);  // the purse's size doesn't matter
     }},
    {R::JEWEL, L::COMMON_JEWEL, C::Grouped, Gain<&D::AddJewel>},
    {R::EQUIP, L::TAB_INVEN, C::Grouped, GainEquipment},
    {R::EQUIP_1, kNoName, C::Grouped, GainEquipment},
    {R::EQUIP_2, kNoName, C::Grouped, GainEquipment},
    {R::EQUIP_3, kNoName, C::Grouped, GainEquipment},
    {R::EQUIP_4, kNoName, C::Grouped, GainEquipment},
    {R::EQUIP_5, kNoName, C::Grouped, GainEquipment},
    {R::SKILLBOOK, L::COMMON_SKILLBOOK, C::Grouped, GainQuest<&D::AddSkillBook>},
    {R::RUNE, L::TAB_RUNE, C::Grouped, GainRune},
    {R::CHEST, L::COMMON_CHEST, C::Grouped, nullptr},
    {R::STONE, L::COMMON_STONE, C::Grouped,
     [](const RewardData& reward, Location location, DataType& changed) {
       changed |= DataType::Quest;
       Data().AddStone(reward.reward_amount, location, true);
     }},
    {R::SCROLL, L::COMMON_OPTION_LOCK_SCROLL, C::Grouped,
     [](const RewardData& reward, Location, DataType& changed) {
       changed |= DataType::Quest;
       Data().AddScroll(reward.reward_amount);
     }},
    {R::TEAR, L::COMMON_GRIND_STONE, C::Grouped, GainQuest<&D::AddTear>},
    {R::BOOST, kNoName, C::None, GainBoost},
    {R::VPOINT, kNoName, C::Grouped,
     [](const RewardData& reward, Location, DataType&) { Data().AddVPoint(reward.reward_amount); }},
    {R::EXTRACT, kNoName, C::Grouped, GainExtraction<false>},
    {R::EXTRACT_ALL, kNoName, C::Grouped, nullptr},
    {R::EXTRACT_SMALL, kNoName, C::Grouped, GainExtraction<true>},
    {R::EXTRACT_SMALL_ALL, kNoName, C::Grouped, nullptr},
    {R::LEGEND_RANDOM, kNoName, C::Grouped, nullptr},
    {R::LEGEND_RANDOM_BACKSTREET, kNoName, C::Grouped, nullptr},
    {R::LEGEND_RANDOM_RAIDSHOP, kNoName, C::Grouped, nullptr},
    {R::HERO_LEGEND_RANDOM, kNoName, C::Grouped, nullptr},
    {R::HERO_LEGEND_RANDOM_COMPLETE, kNoName, C::Grouped, nullptr},
    {R::TOKEN_EQUIP, L::COMMON_NPC_TOKEN_BLACKSMITH, C::Grouped,
     GainToken<NpcType::EQUIPMENT, CurrencyType::EquipmentToken>},
    {R::TOKEN_DUNGEON, L::COMMON_NPC_TOKEN_DUNGEON, C::Grouped,
     GainToken<NpcType::DUNGEON, CurrencyType::DungeonToken>},
    {R::TOKEN_REBIRTH, L::COMMON_NPC_TOKEN_REBIRTH, C::Grouped,
     GainToken<NpcType::REBIRTH, CurrencyType::RebirthToken>},
    {R::TOKEN_ALL, kNoName, C::Grouped, GainAllTokens},
    {R::EGG_RED, L::COMMON_EGG_RED, C::Grouped, Gain<&D::AddRedEgg>},
    {R::EGG_GREEN, L::COMMON_EGG_GREEN, C::Grouped, Gain<&D::AddGreenEgg>},
    {R::EGG_BLUE, L::COMMON_EGG_BLUE, C::Grouped, Gain<&D::AddBlueEgg>},
    {R::EGG_GOLD, L::COMMON_EGG_GOLD, C::Grouped, Gain<&D::AddGoldEgg>},
    {R::EGG_THREE, kNoName, C::Grouped, GainThreeEggs},
    {R::EGG_RANDOM, kNoName, C::Grouped, nullptr},
    {R::EGG_PACK, kNoName, C::Grouped, nullptr},
    {R::MIMIC_KEY, L::COMMON_MIMIC_KEY, C::Grouped, Gain<&D::AddMimicKey>},
    {R::SOUL_STONE, L::COMMON_SOULSTONE, C::Grouped, Gain<&D::AddSoulStone>},
    {R::HEROES_KEY, L::SHOP_NAME_HEROS_KEY, C::Grouped, Gain<&D::AddHeroesKey>},
    {R::SWEEP_KEY, L::COMMON_SWEEP_TICKET, C::Grouped, Gain<&D::AddSweep>},
    {R::MAZE_KEY, L::COMMON_TORCH, C::Grouped, Gain<&D::AddMazeKey>},
    {R::PASS_VIP, kNoName, C::None, GainPass<&PassEventData::vip>},
    {R::PASS_VVIP, kNoName, C::None, GainPass<&PassEventData::vvip>},
    {R::RUNE_PIECE, L::COMMON_RUNE_PIECE, C::Grouped, Gain<&D::AddRunePiece>},
    {R::RC_DIA, kNoName, C::None, GainRoyalClub<93004>},
    {R::RC_PLATINUM, kNoName, C::None, GainRoyalClub<93003>},
    {R::RC_GOLD, kNoName, C::None, GainRoyalClub<93002>},
    {R::RC_STANDARD, kNoName, C::None, GainRoyalClub<93001>},
    {R::HEROES, kNoName, C::None, GainHeroes},
    {R::HEROES_1, kNoName, C::None, GainHeroes},
    {R::HEROES_2, kNoName, C::None, GainHeroes},
    {R::HEROES_3, kNoName, C::None, GainHeroes},
    {R::HEROES_4, kNoName, C::None, GainHeroes},
    {R::SHOP, kNoName, C::None, nullptr},
    {R::PICK, kNoName, C::Grouped, Gain<&D::AddPick>},
    {R::SPIRIT, L::COMMON_FOREST_SOUL, C::Grouped,
     GainSpirit<&D::AddSpirit, &GameManager::CheckAutoForestUpgrade>},
    {R::FROZEN_SPIRIT, L::COMMON_FROZEN_SOUL, C::Grouped,
     GainSpirit<&D::AddFrozenSpirit, &GameManager::CheckAutoFrozenUpgrade>},
    {R::SPRING_SPIRIT, L::COMMON_SPRING_FLORAL, C::Grouped,
     GainSpirit<&D::AddSpringSpirit, &GameManager::CheckAutoSpringUpgrade>},
    {R::RAID_TOKEN, kNoName, C::Grouped, Gain<&D::AddRaidToken>},
    {R::SKIN_PIECE, L::COMMON_SKIN, C::None, GainSkin},
    {R::ELIXIR, kNoName, C::Grouped, GainElixir},
    {R::ELIXIR_GRAY, kNoName, C::Grouped, GainElixir},
    {R::ELIXIR_BLUE, kNoName, C::Grouped, GainElixir},
    {R::ELIXIR_PURPLE, kNoName, C::Grouped, GainElixir},
    {R::ELIXIR_YELLOW, kNoName, C::Grouped, GainElixir},
    {R::EXP, kNoName, C::Short, nullptr},
};

// The picture of the very thing, for kinds whose key names one; empty when there is none.
std::string OwnIcon(const RewardData& reward) {
  const auto* images = ImageManager::Instance();
  const auto* spec = SpecDataManager::Instance();
  const int key = reward.reward_key;
  // Key 0 names no particular item, as with a random draw, and a missing manager can't be asked;
  // both lead to the general picture.
  if (!images || !spec || key == 0) return {};
  switch (reward.reward_type) {
    case R::EQUIP:
    case R::EQUIP_1:
    case R::EQUIP_2:
    case R::EQUIP_3:
    case R::EQUIP_4:
    case R::EQUIP_5: {
      const auto* row = spec->GetEquipmentMetaData(key);
      return row ? images->GetEquipmentIcon(row->asset_id) : "";
    }
    case R::RUNE:
      return images->GetRuneIcon(key);
    case R::CHEST: {
      // Raid chests are pictured by colour instead of by key: 80500 would take the ordinary sprite
      // of its colour, 80501 the special one. Chests without a colour, or unknown to the table,
      // use the sprite of their own key.
      constexpr int kFirstSpecial = 80501;
      const auto* row = spec->GetChestMetaData(key);
      if (!row || row->raid_type == RaidType::NONE) return images->GetChestSprite(key);
      return key < kFirstSpecial ? images->GetChestSprite(ToInt(row->raid_type))
                                 : images->GetSpecialChestSprite(ToInt(row->raid_type));
    }
    case R::EXTRACT:
    case R::EXTRACT_SMALL: {
      const EquipmentExtractData essence(
          1, reward.reward_type == R::EXTRACT ? ExtractGrade::Medium : ExtractGrade::Small,
          static_cast<EquipmentType>(key));
      return images->GetEquipmentIcon(essence.metaData->asset_id);
    }
    case R::HEROES:
    case R::HEROES_1:
    case R::HEROES_2:
    case R::HEROES_3:
    case R::HEROES_4:
      return images->GetHeroesIcon(key);
    case R::SKIN_PIECE:
      return images->GetSkinIcon(key);
    case R::ELIXIR:
      // The sprite number is the distance from gray, which is 0. The four elixirs that are types
      // of their own don't come here; they end in the default branch and take the picture named
      // after their type.
      return images->GetElixirSprite(key - ToInt(R::ELIXIR_GRAY));
    default:
      return {};
  }
}

}  // namespace

const RewardKind* RewardKind::Find(RewardType type) {
  // Built on the first call and then kept. Its pointers lead into the constant table, so callers
  // can hold them for as long as the program runs.
  static const auto byType = [] {
    std::map<RewardType, const RewardKind*> kinds;
    for (const RewardKind& kind : kKinds) kinds[kind.type] = &kind;
    return kinds;
  }();
  const auto found = byType.find(type);
  return found == byType.end() ? nullptr : found->second;
}

std::string RewardKind::Name(RewardType type) {
  const RewardKind* kind = Find(type);
  return kind && kind->name != kNoName ? LanguageManager::GetText(kind->name) : "";
}

// Without a picture of its own, the reward takes one named after its enumerator: JEWEL gives
// reward_JEWEL. Renaming an enumerator therefore changes the picture that is asked for.
std::string RewardKind::Icon(const RewardData& reward) {
  std::string own = OwnIcon(reward);
  return own.empty() ? "reward_" + std::string(EnumName(reward.reward_type)) : own;
}

// Grouped reads the plain amount alone, so a big amount shows only for the Short kinds. A type
// without a row is treated as None and gets no text.
std::string RewardKind::Amount(const RewardData& reward) {
  const RewardKind* kind = Find(reward.reward_type);
  const RewardCount count = kind ? kind->count : RewardCount::None;
  switch (count) {
    case RewardCount::None:
      return {};
    case RewardCount::Grouped:
      return "x" + StringUtil::Grouped(reward.reward_amount);
    case RewardCount::Short:
      return "x" + StringUtil::BigIntToShortString(AmountOf(reward));
  }
  return {};
}

std::string StringUtil::GetRewardName(RewardType rwType) { return RewardKind::Name(rwType); }
