#pragma once

#include "dialogs/shop/BuyProduct.h"
#include "rules/RewardManager.h"

struct MembershipMetaData;

// What a grade's special chest holds, as it is shown.
RewardList MembershipGoods(const MembershipMetaData& row);
bool HasPreview(const MembershipMetaData& row);
// Shows what might be drawn from it.
void PreviewMembership(const MembershipMetaData& row);
// Its goods come by mail.
void OnMembershipBought(const MembershipMetaData& row);
