#pragma once

#include <cstdint>

// What waits for the main screen to be free; the number is an offer's seq.
enum class QueuedOffer {
  Equipment,
  Equipment2,
  Revenge,
  FullSet,
  Membership,
  Rating,
  RoyalClub,
  HeroLegend,
  ComebackAttendance,
  ReturnJourney,
  Level,
  Event  // its id says which
};

// Queues one, unless it waits already (the club's may wait twice). Offers of goods give way to a
// whole set.
void QueueOffer(QueuedOffer kind, int id = 0);
