#pragma once

#include "engine/engine.h"

// Shown while something raises what the fights yield, with an icon for each: press it to be told
// more.
class EventBadge : public Component {
 public:
  virtual void Refresh() = 0;

  void Awake() override;

  Ref<GameObject> expIcon, stoneIcon, goldIcon;
};

// The boosts that run on a server.
class ServerEventUI : public EventBadge {
 public:
  void SetData(int serverId);
  void Refresh() override;
  void OnClick();

 private:
  int serverId = 0;
};

// The boost of a player who has come back.
class ComebackEventUI : public EventBadge {
 public:
  void Refresh() override;
  void OnClick();
};
