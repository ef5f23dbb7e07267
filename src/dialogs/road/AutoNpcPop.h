#pragma once

#include <memory>

#include "data/spec/Kinds.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Text;
}
class NpcUI;
struct NpcData;

// Counts down to what one of the camp's helpers does by itself.
class AutoNpcPop : public UEPopup {
 public:
  void OnClickEnter();   // without waiting
  void OnClickCancel();  // the helper rests from now on
  void Tick() override;

  Ref<Text> descText, timeLeftText, tokenText;
  Ref<NpcUI> npcUI;
  float leftTimeSec = 6;

 protected:
  void Open(const std::shared_ptr<NpcData>& helper, const std::string& what);
  virtual void Begin() = 0;  // the helper has a ticket

  std::shared_ptr<NpcData> data;

 private:
  void Enter();
};
