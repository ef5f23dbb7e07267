#pragma once

#include "engine/engine.h"
#include "engine/json/Fields.h"

// The profile beside a ranking entry: equipment rows worn, companions, levels of the seasons.
struct RankInfo {
  int uid = 0, server = 0, lv = 0;
  BigInteger attr;
  int w = 0, s = 0, h = 0, b = 0, g = 0, ss = 0, a1 = 0, a2 = 0, h1 = 0, h2 = 0, h3 = 0, h4 = 0,
      h5 = 0, h6 = 0;
  float wRate = 0;
  int skinId = 0, f_a = 0, f_m = 0, f_s = 0, fz_a = 0, fz_s = 0, fz_d = 0, s_a = 0, s_t = 0,
      s_s = 0;

  FIELDS(RankInfo, uid, server, lv, attr, w, s, h, b, g, ss, a1, a2, h1, h2, h3, h4, h5, h6, wRate,
         skinId, f_a, f_m, f_s, fz_a, fz_s, fz_d, s_a, s_t, s_s)
};
