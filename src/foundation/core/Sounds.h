#pragma once

#include "engine/json/Enum.h"

// Sounds are addressed by the names of these members.
ENUM(SoundBGM, int, NONE = -1, bgm_01, bgm_blackmarket, bgm_boss, bgm_challenge, bgm_collection,
     bgm_dungeon, bgm_forest_boss, bgm_forest_normal, bgm_frozen_forest, bgm_labyrinth_boss,
     bgm_labyrinth_normal, bgm_pvp, bgm_pvp_end, bgm_raid, bgm_raid_event, bgm_raid_old,
     bgm_rebirth, bgm_spring, bgm_title, bgm_vip)

ENUM(SoundFX, int, NONE = -1, UnknownSound = 0, sfx_click = 1, sfx_cancel = 2, sfx_popup = 3,
     sfx_equip = 4, sfx_upgrade = 5, sfx_skill_equip = 6, sfx_tap = 7, sfx_reward = 8,
     sfx_item_upgrade_normal = 9, sfx_item_upgrade_advanced = 10, sfx_get_jewel = 11,
     sfx_skill_levelup = 12, sfx_box_open = 13, sfx_box_open_legend = 14,
     sfx_get_pieceofhero_legend = 15, sfx_get_pieceofhero = 16, sfx_rebirth_01 = 17,
     sfx_rebirth_02 = 18, sfx_get_hero = 19, sfx_pick_stone = 20, sfx_collection_registered = 21,
     sfx_jackpot = 22, sfx_jackpot_bag = 23, sfx_attack = 101, sfx_swing = 102, sfx_get_gold = 103,
     sfx_skill_use = 104, sfx_died = 105, sfx_levelup = 106, sfx_hero_appear = 107,
     sfx_item_fly = 108, sfx_item_get = 109, sfx_dungeon_enter = 110, sfx_attack_critical = 111,
     sfx_stun = 112, sfx_attack_ultra_critical = 113, sfx_item_fusion = 114,
     sfx_monster_boss_appear = 201, sfx_monster_boss_atack = 202, sfx_monster_boss_dead = 203,
     sfx_monster_boss_dragon_breath = 204, sfx_monster_boss_dragon_bomb = 205,
     sfx_monster_boss_skull_slash = 206, sfx_monster_boss_skill = 207,
     sfx_hero_skill_dragonlord = 301, sfx_hero_skill_fenrir = 302, sfx_hero_skill_kirke = 303,
     sfx_hero_skill_lilith = 304, sfx_hero_skill_mercy = 305, sfx_hero_skill_ifrit = 306,
     sfx_hero_skill_wukong = 307, sfx_hero_skill_wukong_skill = 308, sfx_hero_skill_reyna = 309,
     sfx_hero_skill_karina = 310, sfx_hero_skill_liubei = 311, sfx_hero_skill_guanyu = 312,
     sfx_hero_skill_zhangfei = 313, vox_raid_shop = 314, sfx_Skill_10001 = 10001,
     sfx_Skill_10002 = 10002, sfx_Skill_10003 = 10003, sfx_Skill_10004 = 10004,
     sfx_Skill_10012 = 10012, sfx_Skill_10013 = 10013, sfx_hero_skill_asura = 10014,
     sfx_Skill_10101 = 10101, sfx_Skill_10102 = 10102, sfx_Skill_10103 = 10103,
     sfx_Skill_10104 = 10104, sfx_Skill_10112 = 10112, sfx_Skill_10113 = 10113,
     sfx_Skill_10201 = 10201, sfx_Skill_10202 = 10202, sfx_Skill_10203 = 10203,
     sfx_Skill_10204 = 10204, sfx_Skill_10211 = 10211, sfx_Skill_10213 = 10213,
     sfx_Skill_10301 = 10301, sfx_Skill_10302 = 10302, sfx_Skill_10303 = 10303,
     sfx_Skill_10304 = 10304, sfx_Skill_10312 = 10312, sfx_Skill_10313 = 10313)
