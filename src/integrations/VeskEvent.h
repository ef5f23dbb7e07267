#pragma once

// How far a player came, for the maker's own event service.
class VeskEvent {
 public:
  static void ReportProgress(int step);
};
