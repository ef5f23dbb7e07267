#pragma once

#include "data/records/PurchaseData.h"
#include "data/spec/PurchaseProductID.h"

class OfferPop;

// Four packages with the pieces of a legendary companion, to be bought one after the other, each
// once a month.
struct HeroLegendPackagePop {
  static constexpr int PackageVersion = 1;  // purchases are counted by it
  static void ReservePopup();
  static OfferPop* ShowPop(bool isInShop = false);
  static int Step();  // the one on sale; 4: all are bought
  static PurchaseProductID ProductOf(int step);
  static int PiecesOf(PurchaseProductID product);  // 0: it is none of them
  static std::string ContentsOf(PurchaseProductID product);
};
