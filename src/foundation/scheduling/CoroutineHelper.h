#pragma once

#include <memory>
#include <vector>

#include "engine/engine.h"

class Run;

// The host on which every deferred action runs: they all end with it. One under the managers' root
// goes away at a restart and takes what was pending along.
class CoroutineHelper : public Component {
 public:
  static CoroutineHelper* Instance();  // made when there is none

  std::shared_ptr<Run> Add(std::shared_ptr<Run> run);
  int RunCount() const { return static_cast<int>(runs.size()); }

  void Awake() override { instance = this; }
  void Tick() override;

 private:
  std::vector<std::shared_ptr<Run>> runs;
  static inline Ref<CoroutineHelper> instance;
};
