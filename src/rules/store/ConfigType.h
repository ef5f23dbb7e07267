#pragma once

#include "engine/json/Enum.h"

// Keys of the tunable numbers, by their names: of the server's config list and of the tables.
ENUM(ConfigType, int, boss_rage_time = 0, bonus_coin_term = 2, super_cri_damage, use_recharge_stone,
     challenge_stone_value, challenge_stone_amount, challenge_get_rune_count,
     heroes_inherit_multiple, pvp_multiple, forest_boss_multiple, forest_stat_atk,
     forest_stat_spirit, forest_stat_move, rm_cnt_firend_daily, mastery_reset_max, maze_free_cnt,
     frozen_ranker_cnt, frozen_friend_select_cnt, frozen_mercenary_cnt, frozen_expose_cnt,
     frozen_ad_time_sec, mine_jackpot_saving, rebirth_shop_ref_tkn, rebirth_shop_ref_time,
     vip_gift_on, rst_mon_per_min, always_open_shop, rst_skill_per_min, cross_promotion,
     default_ad_coin, inc_ad_coin_stage, content_release_maze, content_release_mine,
     content_release_backstreet, facebook_login, spring_stat_atk, spring_stat_spawnTime,
     spring_stat_spirit, spring_spawnCount_maxLv, forest_speed_maxLv, raid_shop_ref_time,
     guest_login_on, dailyCanFriendsRaid)
