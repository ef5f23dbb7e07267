#pragma once

#include "rules/RewardManager.h"

struct EquipmentData;

// Offers that follow from a strong item or a lost fight. They stand on the player's list until they
// run out, and the main screen opens them when it is free.
enum class ItemOffer {
  Item = 0,
  Enhanced = 1,
  Revenge = 2,
  FullSet = 3
};  // as the offers' seq has it

// False when there is nothing new to offer.
bool OfferItemPackage(const EquipmentData& item, ItemOffer kind);
// The rest of a set of which a chest gave a legendary piece.
void OfferFullSet(const RewardList& drawn);
// After a defeat at the front.
void OfferRevenge(int stage);
