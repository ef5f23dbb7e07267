#pragma once

#include "engine/json/Enum.h"

// What can be bought: the number is the id of the shop's row, the name is what the store and the
// purchase records know it by.
ENUM(PurchaseProductID, int, none, gm_package_starter = 90001, gm_package_all_rune,
     gm_package_all_rune_2, gm_package_all_rune_3, gm_package_starter_2, gm_package_skillbook,
     gm_package_treasure, gm_package_daily_1 = 90101, gm_package_daily_2, gm_package_daily_3,
     gm_package_daily_2_2, gm_package_daily_2_3, gm_package_daily_2_4, gm_package_daily_2_5,
     gm_package_daily_3_2, gm_package_daily_3_3, gm_package_daily_3_4, gm_package_daily_3_5,
     gm_package_daily_4, gm_package_daily_4_2, gm_package_daily_4_3, gm_package_daily_4_4,
     gm_package_daily_4_5, gm_grindstone_daily_1, gm_grindstone_daily_2, gm_grindstone_daily_3,
     gm_grindstone_daily_4, gm_grindstone_daily_5, gm_mimic_key_daily_1 = 90123,
     gm_mimic_key_daily_2, gm_mimic_key_daily_3, gm_mimic_key_daily_4, gm_mimic_key_daily_5,
     gm_egg_set_daily, gm_heroes_stone_daily_1, gm_heroes_stone_daily_2, gm_heroes_stone_daily_3,
     gm_heroes_stone_daily_4, gm_heroes_stone_daily_5, gm_heroes_key_daily_1,
     gm_heroes_key_daily_2, gm_heroes_key_daily_3, gm_heroes_key_daily_4, gm_heroes_key_daily_5,
     gm_maze_key_daily_1, gm_maze_key_daily_2, gm_maze_key_daily_3, gm_maze_key_daily_4,
     gm_maze_key_daily_5, gm_random_egg_daily_1, gm_random_egg_daily_2, gm_random_egg_daily_3,
     gm_random_egg_daily_4, gm_random_egg_daily_5, gm_egg_pack_daily_1, gm_egg_pack_daily_2,
     gm_egg_pack_daily_3, gm_egg_pack_daily_4, gm_egg_pack_daily_5, gm_boost_1 = 90201,
     gm_boost_2, gm_boost_3, gm_boost_free, gm_jewel_daily_1 = 90301, gm_jewel_daily_2,
     gm_jewel_daily_3, gm_jewel_1 = 90401, gm_jewel_2, gm_jewel_3, gm_jewel_4, gm_jewel_5,
     gm_jewel_6, SHOP_GOLD_1 = 90501, SHOP_GOLD_2, SHOP_GOLD_3, gm_gold_1, gm_gold_2,
     gm_mimic_key_1 = 90601, gm_mimic_key_2, gm_lock_scroll_1, gm_lock_scroll_2,
     gm_heroes_stone_1, gm_heroes_stone_2, gm_heroes_key_1, gm_heroes_key_2, gm_sweep_ticket_1 =
     90611, gm_sweep_ticket_2, gm_package_char_level_1 = 90901, gm_package_char_level_2,
     gm_package_token = 91001, gm_package_first_legend_hero = 91201,
     gm_package_second_legend_hero, gm_package_third_legend_hero, gm_package_fourth_legend_hero,
     gm_package_golden_triple = 91301, gm_stage_pass_vip = 92001, gm_stage_pass_vvip,
     gm_maze_pass_vip, gm_maze_pass_vvip, gm_forest_pass_vvip, gm_frozen_pass_vvip,
     gm_forest_pass_vip, gm_frozen_pass_vip, gm_spring_pass_vvip, gm_spring_pass_vip,
     gm_comeback_pass_vvip, gm_raid_pass_vvip, gm_event7_pass_vip, gm_event7_pass_vvip,
     gm_raid_pass_vip, gm_comeback_pass_vip, gm_remove_ad_01 = 93001, gm_remove_ad_02,
     gm_remove_ad_03, gm_remove_ad_04, gm_package_revenge_01 = 93101, gm_package_revenge_02,
     gm_package_revenge_03, gm_package_revenge_04, gm_package_revenge_05, gm_package_legend =
     94001, gm_package_legend_2, gm_package_epic, gm_package_epic_2, gm_package_fullset_10003 =
     94010, gm_package_fullset_10004, gm_package_fullset_10005, gm_package_fullset_10006,
     gm_package_fullset_10007, gm_package_fullset_10008, gm_package_fullset_10009, gm_s1_vip_0 =
     95001, gm_s1_vip_1, gm_s1_vip_2, gm_s1_vip_3, gm_s1_vip_4, gm_s1_vip_5, gm_s1_vip_6,
     gm_s1_vip_7, gm_s1_vip_8, gm_s1_vip_9, gm_s1_vip_10, gm_s1_vip_11, gm_s1_vip_12,
     gm_s1_vip_13, gm_s1_vip_14, gm_s1_vip_15, gm_s1_vip_16, gm_s1_vip_17, gm_vip_0 = 100001,
     gm_vip_1, gm_vip_2, gm_vip_3, gm_vip_4, gm_vip_5, gm_vip_6, gm_vip_7, gm_vip_8, gm_vip_9,
     gm_vip_10, gm_vip_11, gm_vip_12, gm_vip_13, gm_vip_14, gm_vip_15, gm_vip_16, gm_vip_17)
