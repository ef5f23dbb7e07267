/*
 * Loads the terms in the current language, cuts them into blocks and makes one text object of
 * each. Whether ShowPop got a callback decides which buttons show and whether the popup can be
 * dismissed without agreeing. The callback stays in the popup until OnClickAgree takes it out and
 * calls it.
 */
#include "dialogs/account/TermsOfServicePop.h"

#include <sstream>

#include "data/spec/LanguageManager.h"
#include "data/spec/StringConst.h"
#include "engine/storage/Files.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "rules/GameManager.h"

namespace {

// Not every language has a translation of its own.
std::string Terms() {
  const std::string file = "texts/TermsOfService_";
  const std::string language(EnumName(LanguageManager::CurrentLanguage()));
  // If the English file is missing too, the text is empty and ShowPop adds no blocks.
  if (auto text = Files::ReadResource(file + language + ".txt")) return *text;
  return Files::ReadResource(file + "EN.txt").value_or("");
}

}  // namespace

TermsOfServicePop* TermsOfServicePop::ShowPop(std::function<void(bool)> callback) {
  auto* pop = GetInstantiateComponent<TermsOfServicePop>();
  if (!pop) return nullptr;
  // Asked before the move in the next line, after which `callback` can't be relied on.
  const bool ask = static_cast<bool>(callback);
  pop->closeCallback = std::move(callback);
  pop->canBackgroundClose = !ask;
  pop->denyEscapeKey = ask;
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->toggleObj->SetActive(ask);
  pop->agreeDimdBtn->SetActive(ask);
  pop->agreeBtn->SetActive(false);
  pop->closeBtn->SetActive(!ask);

  // In blocks: what is out of sight needn't be drawn.
  std::istringstream lines(Terms());
  std::string line, block;
  auto flush = [&] {
    if (block.empty()) return;
    // Each line was added with a line break; the last one would leave a gap below the block.
    block.pop_back();
    pop->textTemplate.Instantiate(pop->contentParent.get())->Get<Text>()->text =
        std::exchange(block, "");
  };
  for (int index = 0; std::getline(lines, line); ++index) {
    block += line + "\n";
    if (index % 5 == 1) flush();
  }
  // Takes the lines left after the last cut; with none left, the test in flush makes no empty
  // block.
  flush();
  return pop;
}

void TermsOfServicePop::OnValueChangeAgree(bool on) {
  agreeBtn->SetActive(on);
  agreeDimdBtn->SetActive(!on);
}

void TermsOfServicePop::OnClickAgree() {
  SoundManager::Instance()->PlayButtonClick();
  // Emptied before it is called, so a second press while the popup hides finds nothing to call.
  auto agreed = std::exchange(closeCallback, {});
  Hide(DEFAULT_TWEEN_DURATION, true);
  if (agreed) agreed(true);
}

void TermsOfServicePop::OnClickPrivacyPolicy() {
  GameManager::OpenPage(StringConst::PRIVACY_POLICY);
}

UI_CLASS(TermsOfServicePop, UEPopup) {
  BIND_FIELDS(contentParent, agreeBtn, agreeDimdBtn, closeBtn, toggleObj, textTemplate)
  BIND_HANDLERS(OnValueChangeAgree, OnClickAgree, OnClickPrivacyPolicy)
}
