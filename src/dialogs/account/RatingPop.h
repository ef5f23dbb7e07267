#pragma once

#include "foundation/ui/UEPopup.h"

// Asks for a rating after a lucky chest; the main screen's queue of offers opens it.
class RatingPop : public UEPopup {
 public:
  static void ReservePopup();
  static RatingPop* ShowPop();

  void OnClickGood();
  void OnClickBad();
};
