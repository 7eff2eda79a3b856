#include <algorithm>
#include <array>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/LeagueMarket.h"
#include "game/rules/Seasons.h"
#include "game/rules/ShedulledUpdates.h"

namespace Game::ShedulledUpdates {

namespace {

// Bought or begun for a time: with a clock that is behind for one start they would be over at once. And the birthday.
constexpr std::array<std::string_view, 4> Kept = {"Expires", "SubscriptionActivated", "BoosterData.Started", "Created"};

bool IsKept(const Record& record, const Field& field) {
    return std::ranges::any_of(Kept, [&](std::string_view name) {
        size_t dot = name.find('.');
        return dot == name.npos ? name == field.name
                                : name.substr(0, dot) == record.name && name.substr(dot + 1) == field.name;
    });
}

// Every date of the profile, by its field lists, so that a new one can't be forgotten. Tells whether one changed.
bool Limit(const Type& type, void* value, DateTime now) {
    if (&type == TypePointer<DateTime>) {
        auto& date = *static_cast<DateTime*>(value);
        return date > now && (date = now, true);
    }
    bool changed = false;
    switch (type.kind) {
        case Kind::Record:
            for (const Record* record = &type.record(); record; record = record->Parent())
                for (const Field& field : record->fields)
                    if (!IsKept(*record, field)) changed |= Limit(*field.type, field.In(value), now);
            break;
        case Kind::Pointer:
            if (void* body = type.get(value)) changed = Limit(*type.element, body, now);
            break;
        case Kind::List:
            for (size_t i = 0; i < type.count(value); ++i) changed |= Limit(*type.element, type.at(value, i), now);
            break;
        case Kind::Map: {
            std::tuple below(type.element, now, &changed);
            type.each(value, &below, [](void* context, std::string_view, void* entry) {
                auto& [element, limit, any] = *static_cast<decltype(below)*>(context);
                *any |= Limit(*element, entry, limit);
            });
            break;
        }
        default: break;
    }
    return changed;
}

}  // namespace

void StartClock() {
    ProfileData& profile = Profile();
    bool isBehind = GameDateTime::UtcNow() < profile.Updated;
    bool isEmpty = Seasons::GetSeasonNumber(GameDateTime::UtcNow()) < 1;  // nobody has played then
    profile.IsClockBehind = isBehind && (isEmpty || !profile.IsClockBehind);
    if (profile.IsClockBehind) GameDateTime::Initialize(profile.Updated);
}

// An offer ends at a date to come, but never later than one that is made now.
static bool LimitOffers() {
    bool changed = false;
    for (auto& offer : Profile().Bank.SpecialOffers) {
        Ptr<BankSpecialOfferData> made = LeagueMarket::CreateSpecialOfferData(offer->ItemId);
        if (!made->IsExpirable || offer->Expires <= made->Expires) continue;
        offer->Expires = made->Expires;
        changed = true;
    }
    return changed;
}

void ForgetTheFuture() {
    bool changed = Limit(*TypePointer<ProfileData>, &Profile(), GameDateTime::UtcNow());
    changed |= LimitOffers();
    if (changed) SaveGame();
}

}  // namespace Game::ShedulledUpdates
