#pragma once

#include "engine/json/Enum.h"

// The kinds that tables, records and rules share. Member names are part of the stored documents.

// What is paid, gained and raised.
ENUM(CurrencyType, int, NONE, COIN, JEWEL, CASH, STONE, MIMIC_KEY, SOUL_STONE, SCROLL, SWEEP_KEY,
     SPIRIT, FROZEN_SPIRIT, HEROES_KEY, MAZE_KEY, EggGreen, EggBlue, EggRed, EggGold, ElixirGray,
     ElixirBlue, ElixirPurple, ElixirYellow, SPRING_SPIRIT, RaidToken, SkillBook, Tear,
     EquipmentToken, DungeonToken, RebirthToken, RunePiece, Pick)

ENUM(RewardType, int, NONE, COIN = 1000, JEWEL, EQUIP = 1100, EQUIP_1, EQUIP_2, EQUIP_3, EQUIP_4,
     EQUIP_5, SKILLBOOK = 1200, RUNE = 1300, CHEST = 1500, STONE = 1600, SCROLL = 1700, TEAR = 1800,
     EQUIPBOX = 1900, RANDOMBOX = 2000, PENDANTBOX = 2100, MANY, BOOST, VPOINT, EXTRACT,
     EXTRACT_ALL, EXTRACT_SMALL, EXTRACT_SMALL_ALL, LEGEND_RANDOM = 2500, MYTH_RANDOM,
     LEGEND_RANDOM_BACKSTREET, LEGEND_RANDOM_RAIDSHOP, HERO_LEGEND_RANDOM = 2600,
     HERO_LEGEND_RANDOM_COMPLETE, TOKEN_EQUIP = 3001, TOKEN_DUNGEON, TOKEN_REBIRTH, TOKEN_ALL,
     EGG_RED = 3101, EGG_GREEN, EGG_BLUE, EGG_GOLD, EGG_THREE, EGG_RANDOM, EGG_PACK,
     MIMIC_KEY = 4001, SOUL_STONE, HEROES_KEY, UPPER_HEROES_KEY, SWEEP_KEY = 4101, MAZE_KEY,
     PASS_VIP = 5001, PASS_VVIP, RUNE_PIECE = 6001, RC_DIA = 7001, RC_PLATINUM, RC_GOLD,
     RC_STANDARD, HEROES = 8001, HEROES_1, HEROES_2, HEROES_3, HEROES_4, HEROES_5, SHOP = 100010,
     PICK = 100101, SPIRIT = 100201, FROZEN_SPIRIT, SPRING_SPIRIT, RAID_TOKEN, SKIN_PIECE = 100301,
     ELIXIR = 100401, ELIXIR_GRAY, ELIXIR_BLUE, ELIXIR_PURPLE, ELIXIR_YELLOW, EXP = 100501)

ENUM(PriceType, int, TIME, CROWN, JEWEL, CASH, COIN, FREE, STONE)

ENUM(StatKey, int, none, atk, atk_speed, cri_rate, cri_power, hp, hp_gen, mana, mana_heal, move,
     defense, damage_red, super_crit, gold, rebirth, exp, equip_drop, skill_damage, fever_time,
     hero_atk_speed, hero_atk, ultra_crit_rate, hyper_crit_rate, grind, hero_skill_damage, essence,
     maze_key, gold_capacity, hero_star_rate)

ENUM(ValueType, int, NUMBER, TIME, PERCENT)

// Where a gain or a spending happened; reports carry the member names.
ENUM(CurrencyLocation, int, NONE, MAIL, MONSTER, CELL_EQUIPMENT, NAME_CHANGE, COIN_AD_REWARD,
     UPGRADE, EQUIP_UPGRADE, ABILITY_SELECT, LV_UP, SHOP, SHOP_JEWEL_SUB, SHOP_DAILY,
     SHOP_DAILY_FREE, CHEST_1, CHEST_6, CHEST_AD, CHEST_10, CHEST_HEROES_1, CHEST_HEROES_AD,
     CHEST_HEROES_5, SHOP_BUY_STARTER, SHOP_BUY_STARTER2, SHOP_BUY_SKILLBOOK_PACKAGE, SHOP_JEWEL,
     SHOP_COIN, SHOP_EGG_PACK, ATTENDANCE, QUEST, GUIDE_MISSION, CHALLENGE, CHALLENGE_RANK,
     Achievement, RESET_MASTERY, PVP, VIP, VIP_FREE, STAGE_CLEAR, WATCH_VIDEO, REBIRTH_SHOP,
     REBIRTH, EQUIP_ANALIZE, STAGE_PASS, LEVEL_PASS, CAMP, TOKEN_PACKAGE, EVENT_7, EVENT_MINE,
     EVENT_MAZE, LEGEND_PACK, VIP_SHOP, SELL_EQUIP, MIMIC_KEY_PACKAGE_1, MIMIC_KEY_PACKAGE_2,
     SWEEP_KEY_PACKAGE_1, SWEEP_KEY_PACKAGE_2, SCROLL_1, SCROLL_2, COIN_IAP, STONE_UPGRADE_RESET,
     SOUL_STONE_PACKAGE_1, SOUL_STONE_PACKAGE_2, PARTY, MAZE_HEROES, FOREST, FOREST_RANKING,
     EVENT_PASS_FOREST, OPEN_HERO_SLOT, HERO_LEGEND_PACK_1, HERO_LEGEND_PACK_2, HERO_LEGEND_PACK_3,
     HERO_LEGEND_PACK_4, FROZEN, FROZEN_RANKING, MAZE, EVENT_PASS_FROZEN, REST_REWARD, COLLECTION,
     REVENGE_PACK, BACK_STREET, QUEST_AD, COMEBACK_PASS, SPRING, SPRING_RANKING, EVENT_PASS_SPRING,
     Raid, EVENT_PASS_Raid, RaidShop, GOLDEN_TRIPLE_PACKAGE, EQUIP_ENHANCE, EQUIP_TAMPER,
     SKILL_LV_UP, RUNE_EXCHANGE, RUNE_MAX, AUTO_ENHANCE, AUTO_DUNGEON, COIN_DUNGEON, EQUIP_DUNGEON,
     EXP_DUNGEON)

// Game modes and the fighters in them.
ENUM(GameType, int, Stage, Dungeon, Challenge, PVP, Raid, Maze, Forest, Frozen, Training, Spring)

ENUM(CharacterType, int, HERO, NORMAL, BOSS, HEROES, OTHER_HEROES, HERO_PVP, SPIRIT_SPRING,
     MONSTER_SPRING, DUMMY_HERO)

ENUM(DungeonType, int, NONE = -1, COIN, EQUIP, EXP)

ENUM(ChallengeType, int, TREASURE = 1001, TOWER, BOSS)

ENUM(ChallengeResetType, int, WEEKLY, DAILY)

ENUM(RaidType, int, NONE, RED = 10001, GREEN, BLUE, GOLD)

ENUM(RaidRewardType, int, OPEN = 1, MAXDMG, LASTHIT, NORMAL)

ENUM(ContentType, int, PVP = 1001, RAID = 2001, RAID_S2, MAZE = 3001, MAZE_S2 = 4001)

ENUM(WorldDifficulty, int, NONE, Normal, Hard, VeryHard, Hell, INFERNO, CHAOS, ABYSS, VOID,
     ANOTHERWORLD, DEVILDOM)

// Equipment.
ENUM(EquipmentType, int, WEAPON = 1001, SUB_WEAPON, HEAD, BODY, GLOVE, SHOE, ACC)

ENUM(AdditionalOptionType, int, ATK_POWER, ATK_SPEED, HP_MAX, MANA_MAX, CRI_RATE, CRI_DAMAGE,
     SUPER_CRIT, SKILL_NORMAL, SKILL_MAGIC, SKILL_DARK, SKILL_HOLY, DEFENSE, DAMAGE_RED, ULTRA_CRIT,
     HYPER_CRIT, MAX_DAMAGE_RED, REFLECT_DAMAGE, HP_TO_ATK, HEROES_ATK, HEROES_SKILL_RESET,
     BOSS_DAMAGE, SKILL_DAMAGE, AVOID_HIT, SKILL_RESET)

// The places on the hero, in the order of the record's fields.
ENUM(InvenSlotType, int, Weapon, SubWeapon, Head, Body, Gloves, Shoes, Acc1, Acc2)

ENUM(ExtractGrade, int, None, Small, Medium, Large)

// Growth of the hero and of the companions.
ENUM(UpgradeType, int, ATK, HP, HEAL, CRI, DEF)

ENUM(ForestUpgradeType, int, FOREST_ATK, FOREST_SPIRIT, FOREST_MOVE)

ENUM(FrozenUpgradeType, int, FROZEN_ATK, FROZEN_SPIRIT, FROZEN_TOWER_HP)

ENUM(SpringUpgradeType, int, SPRING_ATK, SPRING_SPAWN_TIME, SPRING_SPIRIT)

ENUM(SkillType, int, NONE = -1, NORMAL = 1, MAGIC, DARK, DIVINE)

ENUM(RuneType, int, NONE = -1, NORMAL, MAGIC, DIVINE, DARK, ALL)

ENUM(IconType, int, NONE = -1, NORMAL, SKILL)

ENUM(MasteryType, int, KNIGHT, WARRIOR, WIZARD, ROGUE, COMMANDER)

ENUM(SkinAdjustType, int, Equipment, Possession)

ENUM(SkillID, int, None, Stomp = 10001, FrontSpike, Wheelwind, Berserk, Tornado = 10101, Lightening,
     Meteor, ChainLightening, DarkBuff = 10201, DarkShadow, DarkOrb, Curse, HolyArrow = 10301,
     DivineBuff, DivineSword, Gate)

ENUM(HeroesSkillID, int, NONE, skill_strike, skill_rob, skill_fear, skill_swift, skill_defenseAtk,
     skill_superCrit, skill_swing, skill_alchemy, skill_tornado, skill_summon, skill_heal,
     skill_hell, skill_ultrabomb, skill_fire, skill_crit, skill_poison, skill_berserk,
     skill_chainlightening, skill_divinesword, skill_darkorb, skill_transform, skill_transform_2,
     skill_lavaBreath, skill_swift_2, skill_katanaDance, skill_yubi, skill_guanyu, skill_zhangfei)

ENUM(MasteryID, int, None, mastery_warrior_1_atk = 10101, mastery_warrior_1_atkSpd,
     mastery_warrior_1_crit, mastery_warrior_1_critDmg, mastery_warrior_1_bossDamage,
     mastery_warrior_1_physSkillDmg, mastery_warrior_2_atk = 10201, mastery_warrior_2_atkSpd,
     mastery_warrior_2_crit, mastery_warrior_2_critDmg, mastery_warrior_2_bossDamage,
     mastery_warrior_2_physSkillDmg, mastery_warrior_3_superCrit = 10301,
     mastery_knight_1_hp = 20101, mastery_knight_1_hpRegen, mastery_knight_1_defense,
     mastery_knight_1_damageRed, mastery_knight_1_dmgCancel, mastery_knight_1_divineSkillDmg,
     mastery_knight_2_hp = 20201, mastery_knight_2_hpRegen, mastery_knight_2_defense,
     mastery_knight_2_damageRed, mastery_knight_2_dmgCancel, mastery_knight_2_divineSkillDmg,
     mastery_knight_3_celestialShield = 20301, mastery_wizard_1_mana = 30101,
     mastery_wizard_1_skillCd, mastery_wizard_1_rebirthShopCost, mastery_wizard_1_skillDmg,
     mastery_wizard_1_rebirthRwd, mastery_wizard_1_manaRegen, mastery_wizard_1_magicSkillDmg,
     mastery_wizard_2_mana = 30201, mastery_wizard_2_skillCd, mastery_wizard_2_rebirthShopCost,
     mastery_wizard_2_skillDmg, mastery_wizard_2_rebirthRwd, mastery_wizard_2_manaRegen,
     mastery_wizard_2_magicSkillDmg, mastery_wizard_3_timeWarp = 30301,
     mastery_rogue_1_coinInGame = 40101, mastery_rogue_1_coinIdle, mastery_rogue_1_itemDrop,
     mastery_rogue_1_dungeonCd, mastery_rogue_1_upgradeCost, mastery_rogue_1_equipCost,
     mastery_rogue_1_darkSkillDmg, mastery_rogue_2_coinInGame = 40201, mastery_rogue_2_coinIdle,
     mastery_rogue_2_itemDrop, mastery_rogue_2_dungeonCd, mastery_rogue_2_upgradeCost,
     mastery_rogue_2_equipCost, mastery_rogue_2_darkSkillDmg, mastery_rogue_3_steelLegend = 40301,
     mastery_commander_1_atk = 50101, mastery_commander_1_atkspd, mastery_commander_1_atkRange,
     mastery_commander_1_moveSpd, mastery_commander_1_bossDmg, mastery_commander_1_skillDmg,
     mastery_commander_1_coolReset, mastery_commander_2_atk = 50201, mastery_commander_2_atkspd,
     mastery_commander_2_atkRange, mastery_commander_2_moveSpd, mastery_commander_2_bossDmg,
     mastery_commander_2_skillDmg, mastery_commander_2_coolReset,
     mastery_commander_3_addSlot = 50301)

ENUM(RuneID, int, None, skill_normal_damage = 20001, skill_normal_whirlwind,
     skill_normal_decreasehp, skill_normal_skillberserk, skill_normal_bloodsucking,
     skill_magic_damage = 20101, skill_magic_cooldown, skill_magic_meteor, skill_magic_skillchain,
     skill_magic_spellsword, skill_dark_damage = 20201, skill_dark_darkshoadow, skill_dark_darkorb,
     skill_dark_darkCurse, skill_dark_necromance, skill_divine_damage = 20301, skill_holy_arrow,
     skill_divine_cooldown, skill_divine_gate, skill_divine_defensePower, all_manaAtk = 20401,
     all_manaDecrease, all_avoidhit, all_atkgetmana, all_wisdom)

// Quests, missions and the camp.
ENUM(QuestTerm, int, DAILY, WEEKLY, EVENT, ONCE)

ENUM(QuestType, int, QUEST, REWARD, TOWER, TREASURE, BOSS)

ENUM(QuestID, int, DAILY_LOGIN = 10001, CLEAR_STAGE, KILL_MINIONS, KILL_BOSS, CLEAR_COIN_DUNGEON,
     CLEAR_EQUIP_DUNGEON, COLLECT_COIN, USE_COIN, REBIRTH, DAILY_QUEST_DONE, COLLECT_EQUIPMENT,
     COLLECT_SKILL_BOOK, ENHANCE_EQUIPMENT, TEMPER_EQUIPMENT, COLLECT_TEARS, USE_SKILL, WATCH_AD,
     UPGRADE_STATS, USE_JEWEL, TRY_CHALLENGE, LEVELUP_EQUIPMENT, COLLECT_STONE, OPEN_CHEST,
     COLLECT_LEGEND, CLEAR_EXP_DUNGEON, TRY_PVP, REBIRTH_RECORD, SEND_GIFT,
     QUEST_DAILY_DONE_1 = 10101, QUEST_DAILY_DONE_2, QUEST_DAILY_DONE_3,
     QUEST_WEEKLY_DONE_1 = 10301, QUEST_WEEKLY_DONE_2, QUEST_WEEKLY_DONE_3, TOWER_TRYCOUNT = 10401,
     TOWER_KILL_MINIONS, TOWER_CLIMB_UPTO, SUDDENDEATH_TRYCOUNT, SUDDENDEATH_KILL_MINIONS,
     SUDDENDEATH_SERVIVE_TIME, BOSS_TRYCOUNT, BOSS_ATTACK_FREQUENCY, BOSS_DEAL_HEAVY,
     COMBAT_DONE = 10501, GROWTH_DONE, CHALLENGE_DONE, TRY_DUNGEON = 10601, COLLECT_RUNES, TRY_RAID,
     GET_RAID_REWARD, UPGRADE_STATS_STONE, TRY_MAZE, OPEN_HEROES = 10701, HEROES_KILL_MINIONS,
     COLLECT_SOUL_STONE, COLLECT_SPIRITS, COLLECT_FROZEN_SPIRITS, KILL_MINIONS_COMEBACK,
     REACH_STAGE = 10801)

ENUM(AchievementTerm, int, COMBAT, GROWTH, CHALLENGE)

ENUM(AchievementType, int, QUEST, REWARD)

ENUM(GuideMissionType, int, NONE, GET_ATTENDANCE = 10001, UPGRADE_STATS, AUTO_EQUIP,
     LEVELUP_EQUIPMENT, USE_SKILL, UPGRADE_SKILL, USE_AUTO_SKILL, GET_COIN_BONUS, CLEAR_STAGE,
     UPGRADE_MASTERY, CLEAR_COIN_DUNGEON, CLEAR_EQUIP_DUNGEON, CLEAR_EXP_DUNGEON, GET_QUEST_REWARD,
     GET_ACHIEVEMNET_REWARD, OPEN_CHEST, PINCH_ZOOM, CHANGE_CAMERA_OPTION, REACH_REBIRTH_STAGE,
     REBIRTH, UPGRADE_STATS_STONE, TRY_CHALLENGE_TREASURE, EQUIP_RUNE, TRY_CHALLENGE_BOSS,
     TAMPERING_EQUIP, TRY_CHALLENGE_TOWER, CHECK_COLLECTION, CHECK_SHOP_TICKET, KILL_MINIONS)

ENUM(NpcType, int, EQUIPMENT, DUNGEON, REBIRTH, CHALLENGE)

ENUM(DialogueType, int, MIMIC_EQUIP, MIMIC_HEROES, BACKSTREET, RAIDSHOP)

// Events and the store.
ENUM(PassEventType, int, NONE, EVENT_ST, EVENT_7 = 2002, EVENT_MAZE = 3001, EVENT_MAZE_S2,
     FOREST = 4001, FROZEN, SPRING, RAID)

ENUM(GameEventType, int, NONE, DWARF_MINE, BACKSTREET, MAZE, DALGONA)

ENUM(PromtionType, int, TERM, HOTTIME)

ENUM(BoostType, int, EXP, COIN, STONE, ATTACK)

ENUM(PromotionState, int, ON, OFF)

ENUM(VideoUrlType, int, OFFICIAL, STREAMER, PARTNERSHIP)

// Servers and texts.
ENUM(Traffic, int, none, LOW, MEDIUM, HIGH)

ENUM(Language, int, NONE, EN, KR, TC, SC, JP, FR, DE, RU, ES, IT, PT, VN, ID, TH, TR, HI)
