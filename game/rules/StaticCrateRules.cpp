#include "game/rules/StaticCrateRules.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/Goods.h"

namespace Game::StaticCrateRules {

Ptr<CrateStaticSlotData> GetSlot(const std::string& type) {
    auto& slots = Profile().CrateStaticSlots;
    if (auto slot = First(slots, [&](auto& one) { return one.crateType == type; })) return slot;
    slots.push_back(New<CrateStaticSlotData>());
    slots.back()->crateType = type;
    SaveGame();
    return slots.back();
}

void AddCups(int cups) {
    for (const char* type : Types) {
        Ptr<CrateStaticSlotData> slot = GetSlot(type);
        slot->cups = std::max(0, slot->cups + cups);
    }
}

int GetCupsToOpen(const CrateStaticSlotData& slot) {
    constexpr int Unset = 999;
    Ptr<LeagueCratesConfig> crate = CratesUtils::GetLeagueCrate(slot.crateType);
    return crate && crate->cupsToOpen > 0 ? crate->cupsToOpen : Unset;
}

static int RoundUp(float value) { return static_cast<int>(std::ceil(value)); }

int GetFullPrice(int cupsToOpen, int cups) {
    int cupsForGold = ConfigurationsExtensions::GetConstantInt("goldForCups", 10);
    return RoundUp(static_cast<float>(std::max(cupsForGold, cupsToOpen - cups)) / static_cast<float>(cupsForGold));
}

int GetDiscountPercent() { return ConfigurationsExtensions::GetConstantInt("crateStaticDiscountPersent", 25); }
int GetDiscountPrice(int fullPrice) {
    return (fullPrice * (100 - GetDiscountPercent()) + 99) / 100;  // up to whole gold: floats would make 28 of 27
}
bool IsCheaper(const CrateStaticSlotData& slot, int fullPrice) {
    return slot.isDiscount && GetDiscountPrice(fullPrice) < fullPrice;
}
int GetPrice(const CrateStaticSlotData& slot) {
    if (slot.cups >= slot.cupsToOpen) return 0;  // full, though the hub may still be counting its cups
    int price = GetFullPrice(slot.cupsToOpen, slot.cups);
    return slot.isDiscount ? GetDiscountPrice(price) : price;
}

static bool Sell(CrateStaticSlotData& slot, const Purse::Price& price, int cupsLeft) {
    Goods crate(CratesUtils::GetLeagueCrate(slot.crateType));
    if (!crate.Sell(price, [&] { slot.cups = cupsLeft; })) return false;
    EventManager::DispatchEvent(EventTypeConstants::LEAGUE_CRATE_STATIC_SLOT_UPDATE);
    return true;
}
bool Open(CrateStaticSlotData& slot) {
    return slot.cups >= slot.cupsToOpen && Sell(slot, {}, slot.cups - slot.cupsToOpen);
}
bool OpenForGold(CrateStaticSlotData& slot, int shownPrice) {
    if (shownPrice != GetPrice(slot)) return false;
    return Sell(slot, {{ResourceIdConstants::GOLD, shownPrice}}, std::max(0, slot.cups - slot.cupsToOpen));
}

TimeSpan GetDiscountLeft(const CrateStaticSlotData& slot) {
    int hours = ConfigurationsExtensions::GetConstantInt("crateStaticDiscountTimeH", 1);
    return std::max(slot.startDiscount + TimeSpan::FromHours(hours) - GameDateTime::UtcNow(), TimeSpan());
}

bool MoveDiscount(const List<Ptr<CrateStaticSlotData>>& slots) {
    if (slots.empty()) return false;
    Ptr<CrateStaticSlotData> next;
    auto old = std::ranges::find_if(slots, [](auto& slot) { return slot->isDiscount; });
    if (old == slots.end())
        next = Extensions::GetRandom(slots);
    else {
        if (GetDiscountLeft(**old) > TimeSpan()) return false;
        (*old)->isDiscount = false;
        int place = static_cast<int>(old - slots.begin()), last = slots.Count() - 1;
        int index = Random::Range(0, slots.Count());
        if (index == place) index = place == last ? std::max(0, place - 1) : place + 1;
        next = slots[index];
    }
    next->isDiscount = true;
    next->startDiscount = GameDateTime::UtcNow();
    SaveGame();
    return true;
}

}  // namespace Game::StaticCrateRules
