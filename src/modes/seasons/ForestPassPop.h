#pragma once

#include "dialogs/shop/PassPop.h"

struct PassEventData;
struct SeasonMode;

// The season's pass of the forest, and of the frozen valley: its steps are souls gathered.
class ForestPassPop : public PassPop {
 public:
  static ForestPassPop* ShowPop(std::shared_ptr<PassEventData> pass, OnRefresh onRefresh = {});

 protected:
  void OpenFor(const SeasonMode& season, std::shared_ptr<PassEventData> pass, OnRefresh onRefresh);
  int64_t Progress() const override;
  std::string NoteOf(PassTrack track) const override;

  const SeasonMode* mode = nullptr;
};

class FrozenForestPassPop : public ForestPassPop {
 public:
  static FrozenForestPassPop* ShowPop(std::shared_ptr<PassEventData> pass,
                                      OnRefresh onRefresh = {});
};
