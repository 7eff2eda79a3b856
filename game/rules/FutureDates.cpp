#include <algorithm>
#include <array>

#include "game/data/GlobalData.h"
#include "game/frame/GameDateTime.h"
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

// Every date of the profile, by its field lists, so that a new one can't be forgotten.
void Limit(const Type& type, void* value, DateTime now) {
    if (&type == TypePointer<DateTime>) {
        auto& date = *static_cast<DateTime*>(value);
        date = std::min(date, now);
        return;
    }
    switch (type.kind) {
        case Kind::Record:
            for (const Record* record = &type.record(); record; record = record->base ? &record->base() : nullptr)
                for (const Field& field : record->fields)
                    if (!IsKept(*record, field)) Limit(*field.type, field.In(value), now);
            break;
        case Kind::Pointer:
            if (void* body = type.get(value)) Limit(*type.element, body, now);
            break;
        case Kind::List:
            for (size_t i = 0; i < type.count(value); ++i) Limit(*type.element, type.at(value, i), now);
            break;
        case Kind::Map: {
            std::pair below(type.element, now);
            type.each(value, &below, [](void* context, std::string_view, void* entry) {
                auto& [element, limit] = *static_cast<decltype(below)*>(context);
                Limit(*element, entry, limit);
            });
            break;
        }
        default: break;
    }
}

}  // namespace

void ForgetTheFuture() {
    Limit(*TypePointer<ProfileData>, GlobalData::UserProfile->UserProfileData.Get(), GameDateTime::UtcNow());
}

}  // namespace Game::ShedulledUpdates
