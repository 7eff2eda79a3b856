#pragma once

#include <string>

#include "game/data/ProfileEconomy.h"

// The league market and the one-time offers of the bank.
namespace Game::LeagueMarket {

void Reset(MarketData& marketData);  // a new offer: six items of the day and the blueprint of a car not yet owned

DateTime GetLastMarketRefreshTime();  // when today's offer was due, or yesterday's while it isn't yet

inline constexpr const char* NewCarOffer = "new_car";  // MarketType of the market's blueprint of a new car
bool IsNewCarSold();

// More of it would bring nothing: with so many of them he can take every step that his card or car has left.
bool IsEnough(const std::string& resource, int held);

// Buys an item and hands it out. False, with nothing changed, for what is sold, runs already, brings nothing, can't be
// paid or has nothing to hand out.
bool TryBuy(MarketItem& item);

Ptr<BankSpecialOfferData> CreateSpecialOfferData(const std::string& id);

}  // namespace Game::LeagueMarket
