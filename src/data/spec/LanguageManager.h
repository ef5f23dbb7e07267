#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/spec/Kinds.h"
#include "data/spec/LanguageID.h"
#include "foundation/core/GameObjectSingleton.h"

namespace engine {
class Text;
}

// The current language, the texts in it, and the few texts needed before any document is there.
class LanguageManager : public GameObjectSingleton<LanguageManager> {
 public:
  // Word lists: a header line, then one word a line up to the first empty line.
  // Read from the resources unless they are set.
  std::string nameEnAsset, badEnAsset, badKrAsset;

  void Awake() override;

  Language GetLanguage() const { return lan_; }
  void SetLanguage(Language language);  // for this run; the store keeps the player's choice
  // EN while there is no manager.
  static Language CurrentLanguage();
  void UpdateLan(const std::string& name);  // to what the save game says
  static Language GetRecommand();

  // Empty for an unknown id.
  static const std::string& GetText(int id);
  static const std::string& GetText(LanguageID id) { return GetText(static_cast<int>(id)); }
  static void SetText(Text* uiText, LanguageID id) { SetText(uiText, GetText(id)); }
  static void SetText(Text* uiText, const std::string& text);

  static std::string GetLanguageNameText(Language lan);
  static std::string GetSecText();
  static std::string GetConfirmText();
  static std::string GetContactUSText();
  static std::string GetDuplicatedDeviceText();
  static std::string GetNeedUpdateText();
  static std::string GetNeedNewVersionText();
  static std::string GetNeedLoginText();
  static std::string GetAccountLockedText();
  static std::string GetNeedDownloadFromStoreText();
  static std::string GetServerCheckText();
  static std::string GetCheckingDataText();
  static std::string GetLoadingDataText();
  static std::string GetLoginToServerText();
  static std::string GetTryAgainText();
  static std::string GetAlreadyRunningText();
  static std::string GetCantOpenText();
  static std::string GetOtherVersionText();
  static std::string GetGoogleLoginText();
  static std::string GetAppleLoginText();
  static std::string GetGuestLoginText();

  static std::string GetGradeString(int grade);
  static std::string GetDifficultyString(int diff);
  static std::string GetLevelText(int64_t level);  // Lv.5
  static std::string GetRankingText(int ranking);  // 1st, 2nd, 11th
  // The two largest units of what is left: "01d 05h".
  static std::string GetLeftTimeString(int64_t sec, bool usingPostFix = false);
  static int GetLeftTimeHourInt(int64_t sec, bool usingPostFix = false);
  static std::string GetTime(int64_t sec);  // 01:02:03, without days

  std::string GetAIName() const;
  // False when it holds a forbidden word, in any letter case.
  bool CanUseWord(const std::string& word) const;

 private:
  void LoadNames();
  void LoadBadNames();
  static void ReadWords(std::string_view asset, std::vector<std::string>& into);

  Language lan_ = Language::EN;
  std::vector<std::string> names_, badNames_;
};
