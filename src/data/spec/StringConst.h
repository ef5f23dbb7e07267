#pragma once

// Keys and addresses that are built in. Hosts are relative: the server that the game talks to is a
// setting.
struct StringConst {
  static constexpr const char* server_REAL = "gravenmire/";
  static constexpr const char* PACKAGE = "example.gravenmire";
  // {0}: the version of the tables.
  static constexpr const char* cdn_REAL = "gravenmire/prod/gravenmire-spec-{0}.json";
  // {0}: a member name of Language, {1}: the version of the texts.
  static constexpr const char* lan_REAL = "gravenmire/prod/gravenmire-{0}-{1}.json";
  static constexpr const char* assetBundle_REAL = "assetbundle/prod/gravenmire/";
  // The same on servers for development and tests.
  static constexpr const char* server_DEV = "gravenmire-dev/";
  static constexpr const char* server_QA = "gravenmire-qa/";
  static constexpr const char* cdn_DEV = "gravenmire/dev/gravenmire-spec-{0}.json";
  static constexpr const char* cdn_QA = "gravenmire/qa/gravenmire-spec-{0}.json";
  static constexpr const char* lan_DEV = "gravenmire/dev/gravenmire-{0}-{1}.json";
  static constexpr const char* lan_QA = "gravenmire/qa/gravenmire-{0}-{1}.json";
  static constexpr const char* assetBundle_DEV = "assetbundle/dev/gravenmire/";

  static constexpr const char* WEEKLY_WAVE_RANKING = "WWR";
  static constexpr const char* WEEKLY_STAGE_RANKING = "WSR";
  static constexpr const char* PVP_RANKING = "PVP";
  static constexpr const char* MINE_JACKPOT_KEY = "MINE";

  static constexpr const char* UI_POPUP_PATH = "Prefabs/UI/Popups/";

  // Worn where the hero wears nothing else.
  static constexpr const char* DEFAULT_HEAD_ID = "EQ_H_19301";
  static constexpr const char* DEFAULT_BODY_ID = "EQ_B_19201";
  static constexpr const char* DEFAULT_GLOVES_ID = "EQ_G_19401";
  static constexpr const char* DEFAULT_SHOES_ID = "EQ_S_19501";

  // Pages of the local server.
  static constexpr const char* MARKET_URL = "gravenmire/pages/store";
  static constexpr const char* OFFICIAL_FB_URL = "gravenmire/pages/community";
  static constexpr const char* OFFICIAL_CAFE_URL = "gravenmire/pages/forum";
  static constexpr const char* OFFICIAL_DISCORD_URL = "gravenmire/pages/chat";
  static constexpr const char* FB_COMMUNITY_URL = OFFICIAL_FB_URL;
  static constexpr const char* DISCORD_COMMUNITY_URL = OFFICIAL_DISCORD_URL;
  static constexpr const char* NCAFE_COMMUNITY_URL = OFFICIAL_CAFE_URL;
  static constexpr const char* TERMS_OF_SERVICE_URL = "gravenmire/pages/terms";
  static constexpr const char* PRIVACY_POLICY = "gravenmire/pages/privacy";
  static constexpr const char* DELETE_ACCOUNT_URL = "gravenmire/pages/delete-account";
  static constexpr const char* SUPPORT_URL = "gravenmire/pages/support";
  static constexpr const char* VIP_GIFT_URL = "gravenmire/pages/present";
  static constexpr const char* VIP_GIFT_URL_KR = VIP_GIFT_URL;
  static constexpr const char* CS_MAIL_ADDRESS = "support@gravenmire.example";

  // Codes with this prefix come from the partner game that the key names.
  static constexpr const char* CrossPromotionrefix = "GVM1";
  static constexpr const char* CrossPromotionreKey = "partner";
  static constexpr const char* PARTNER_GAME_URL = "gravenmire/pages/partner";
};
