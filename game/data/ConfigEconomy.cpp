#include "game/data/ConfigEconomy.h"

namespace Game {

FIELDS(ResourceConfig, id, type, rarity, chance, price, image, imageType, imageBack, imageBackground, fontColor,
       canUseLevel)
FIELDS(ResourceRechargeConfig, resource, regen, cooldown, restore, firstTimeRestore, maxAmount)
FIELDS(ResourceDefaultConfig, id, amount)
FIELDS(BankConfig, id, mainPrize, otherPrizes, isActive, isOneTimeOffer, isPack, desc, image, background)
FIELDS(BoosterConfig, id, duration, value, valueToDay, desc)
FIELDS(LeagueCratesConfig, leagueIndex, isForAllLeagues, type, id, timeToUnlock, cardsTotalAmount, maxSlots, loot,
       money, price, cupsToOpen, cardsGuaranty, blueprintsPool, partsPool, img, name)
FIELDS(LeagueCratesQueueConfig, n, type, period)
FIELDS(CodesConfig, id, code, prize, expireDate)

}  // namespace Game
