#pragma once

#include <functional>
#include <string>

#include "data/spec/PurchaseProductID.h"

struct PurchaseData;

// What every button that sells a product does, from its click to the store's answer. `onBought`
// gets the new record on the player's list, and isn't called when nothing was bought. It changes
// the player's state, so it runs whether or not the dialog is still open.
using OnBought = std::function<void(PurchaseData& record)>;
void BuyProduct(const std::string& productId, OnBought onBought);
void BuyProduct(PurchaseProductID id, OnBought onBought);

// For goods that come by mail.
void TellSentToMail();
