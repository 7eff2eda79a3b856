#include "engine/core/Type.h"

#include <charconv>
#include <cmath>
#include <cstring>
#include <limits>

#include "engine/core/Errors.h"

namespace Engine {

namespace {

struct Registry {
    std::vector<const Record& (*)()> records;
    std::vector<const Type*> enums;
    std::unordered_map<std::string_view, const Record*> byName;
    std::unordered_map<const Record*, std::vector<std::span<const Handler>>> handlers;
    std::vector<std::pair<const Record& (*)(), std::span<const Handler>>> newHandlers;
};
Registry& TheRegistry() {
    static Registry registry;
    return registry;
}

[[noreturn]] void Refuse(const Type& type, std::string_view text) {
    throw FormatError("\"" + std::string(text) + "\" is no " + type.name);
}

int64_t ReadInt(const Type& type, const void* value) {
    int64_t number = 0;
    std::memcpy(&number, value, type.size);  // little-endian
    if (type.isSigned && type.size < 8) {
        int shift = 64 - 8 * static_cast<int>(type.size);
        number = static_cast<int64_t>(static_cast<uint64_t>(number) << shift) >> shift;
    }
    return number;
}

void WriteInt(const Type& type, void* value, int64_t number) {
    std::memcpy(value, &number, type.size);
    if (ReadInt(type, value) != number) throw FormatError(std::to_string(number) + " does not fit");
}

double ReadFloat(const Type& type, const void* value) {
    return type.size == 4 ? *static_cast<const float*>(value) : *static_cast<const double*>(value);
}

template <class N>
std::string Shortest(N number) {
    char text[40];
    return {text, std::to_chars(text, text + sizeof text, number).ptr};
}

void WriteFloat(const Type& type, void* value, double number) {
    if (type.size == 8) {
        *static_cast<double*>(value) = number;
        return;
    }
    if (std::isfinite(number) && std::abs(number) > std::numeric_limits<float>::max())
        throw FormatError(Shortest(number) + " does not fit");
    *static_cast<float*>(value) = static_cast<float>(number);
}

template <class N>
N Parse(const Type& type, std::string_view text) {
    N number{};
    auto start = text.data() + (text.starts_with('+') ? 1 : 0);
    auto [end, fault] = std::from_chars(start, text.data() + text.size(), number);
    if (fault != std::errc() || end != text.data() + text.size()) Refuse(type, text);
    return number;
}

std::string_view Word(std::string_view& text) {
    auto start = text.find_first_not_of(" ,");
    if (start == text.npos) return text = {};
    text.remove_prefix(start);
    auto word = text.substr(0, text.find_first_of(" ,"));
    text.remove_prefix(word.size());
    return word;
}

}  // namespace

Details::Registration::Registration(const Record& (*record)()) { TheRegistry().records.push_back(record); }
Details::Registration::Registration(const Type* enumeration) { TheRegistry().enums.push_back(enumeration); }
Details::Registration::Registration(const Record& (*record)(), std::span<const Handler> handlers) {
    TheRegistry().newHandlers.push_back({record, handlers});
}

const Field* Record::Find(std::string_view field) const {
    for (const Record* record = this; record; record = record->Parent())
        for (const Field& entry : record->fields)
            if (entry.name == field) return &entry;
    return nullptr;
}

bool Record::IsA(const Record& other) const {
    for (const Record* record = this; record; record = record->Parent())
        if (record == &other) return true;
    return false;
}

const Record* FindRecord(std::string_view name) {
    auto& registry = TheRegistry();
    if (registry.byName.size() != registry.records.size())
        for (auto record : registry.records) registry.byName[record().name] = &record();
    auto found = registry.byName.find(name);
    return found == registry.byName.end() ? nullptr : found->second;
}

std::vector<const Record*> AllRecords() {
    std::vector<const Record*> all;
    for (auto record : TheRegistry().records) all.push_back(&record());
    return all;
}

const Handler* FindHandler(const Record& type, std::string_view name) {
    auto& registry = TheRegistry();
    for (auto& [record, handlers] : registry.newHandlers) registry.handlers[&record()].push_back(handlers);
    registry.newHandlers.clear();
    for (const Record* record = &type; record; record = record->Parent()) {
        auto found = registry.handlers.find(record);
        if (found == registry.handlers.end()) continue;
        for (auto list : found->second)
            for (const Handler& handler : list)
                if (handler.name == name) return &handler;
    }
    return nullptr;
}

std::string ToText(ValueRef value) {
    if (!value) return "";
    const Type& type = *value.type;
    if (type.toText) return type.toText(value.data);
    if (type.kind == Kind::Observable) return ToText({type.element, type.get(value.data)});
    switch (type.kind) {
        case Kind::Bool: return *static_cast<const bool*>(value.data) ? "True" : "False";
        case Kind::Int:
            return type.isSigned ? std::to_string(ReadInt(type, value.data))
                                 : std::to_string(static_cast<uint64_t>(ReadInt(type, value.data)));
        case Kind::Float:
            return type.size == 4 ? Shortest(*static_cast<const float*>(value.data))
                                  : Shortest(*static_cast<const double*>(value.data));
        case Kind::Text: return *static_cast<const std::string*>(value.data);
        case Kind::Enum: {
            int64_t number = ReadInt(type, value.data);
            for (const EnumValue& entry : type.names())
                if (entry.value == number) return std::string(entry.name);
            return std::to_string(number);
        }
        case Kind::Record: {
            std::string text;
            for (const Field& field : type.record().fields)
                text += (text.empty() ? "" : " ") + ToText({field.type, field.In(value.data)});
            return text;
        }
        default: return type.name;
    }
}

void FromText(const Type& type, void* value, std::string_view text) {
    if (type.fromText) return type.fromText(value, text);
    if (type.kind == Kind::Observable) {
        std::string copy(text);
        return type.write(value, Borrow(copy));
    }
    switch (type.kind) {
        case Kind::Bool:
            if (text == "true" || text == "True" || text == "On")
                *static_cast<bool*>(value) = true;
            else if (text == "false" || text == "False" || text == "Off")
                *static_cast<bool*>(value) = false;
            else
                Refuse(type, text);
            return;
        case Kind::Int: return WriteInt(type, value, Parse<int64_t>(type, text));
        case Kind::Float: return WriteFloat(type, value, Parse<double>(type, text));
        case Kind::Text: *static_cast<std::string*>(value) = text; return;
        case Kind::Enum: {
            for (const EnumValue& entry : type.names())
                if (entry.name == text) return WriteInt(type, value, entry.value);
            throw RangeError("\"" + std::string(text) + "\" is no value of " + type.name);
        }
        case Kind::Record: {
            std::string_view rest = text;
            for (const Field& field : type.record().fields) {
                std::string_view word = Word(rest);
                if (word.empty()) Refuse(type, text);
                FromText(*field.type, field.In(value), word);
            }
            if (!Word(rest).empty()) Refuse(type, text);
            return;
        }
        case Kind::List: {
            type.clear(value);
            for (std::string_view rest = text, word = Word(rest); !word.empty(); word = Word(rest))
                FromText(*type.element, type.append(value), word);
            return;
        }
        default: throw FormatError("a " + std::string(type.name) + " can't be written as a text");
    }
}

void Convert(const Type& to, void* target, ValueRef from) {
    if (!from) throw FormatError("no value");
    const Type& type = *from.type;
    if (type.kind == Kind::Observable) return Convert(to, target, {type.element, type.get(from.data)});
    if (to.kind == Kind::Observable) return to.write(target, from);
    if (&type == &to) return to.assign(target, from.data);
    if (to.kind == Kind::Text) {
        *static_cast<std::string*>(target) = ToText(from);
        return;
    }
    if (type.kind == Kind::Text) return FromText(to, target, *static_cast<const std::string*>(from.data));
    bool numbers =
        (type.kind == Kind::Int || type.kind == Kind::Float || type.kind == Kind::Enum || type.kind == Kind::Bool);
    if (numbers && (to.kind == Kind::Float || to.kind == Kind::Int || to.kind == Kind::Enum)) {
        double number =
            type.kind == Kind::Float ? ReadFloat(type, from.data) : static_cast<double>(ReadInt(type, from.data));
        if (to.kind == Kind::Float) return WriteFloat(to, target, number);
        return WriteInt(to, target, type.kind == Kind::Float ? static_cast<int64_t>(number) : ReadInt(type, from.data));
    }
    throw FormatError(std::string("a ") + type.name + " can't be used as a " + to.name);
}

void SetField(const Field& field, void* owner, ValueRef value) {
    if (!field.set) return Convert(*field.type, field.In(owner), value);
    if (value.type == field.type) return field.set(owner, value.data);
    // The setter wants its own type: convert into a copy of the field first.
    alignas(16) char place[64];
    if (field.type->size > sizeof place) throw FormatError(std::string(field.name) + " takes only its own type");
    if (field.type->kind == Kind::Text) {
        std::string text = ToText(value);
        return field.set(owner, &text);
    }
    if (field.type->kind == Kind::Asset) {
        // Assets start as none: a zeroed pointer is one.
        std::memset(place, 0, sizeof place);
        Convert(*field.type, place, value);
        field.set(owner, place);
        return field.type->clear(place);
    }
    std::memcpy(place, field.In(owner), field.type->size);
    Convert(*field.type, place, value);
    field.set(owner, place);
}

void Copy(const Type& type, void* to, const void* from) {
    switch (type.kind) {
        case Kind::Record:
            for (const Record* record = &type.record(); record; record = record->Parent())
                for (const Field& field : record->fields) Copy(*field.type, field.In(to), field.In(from));
            return;
        case Kind::Pointer:
            if (!type.element || !type.make) return type.assign(to, from);
            type.clear(to);
            if (void* body = type.get(from)) Copy(*type.element, type.make(to), body);
            return;
        case Kind::List:
            type.clear(to);
            for (size_t i = 0, count = type.count(from); i < count; ++i)
                Copy(*type.element, type.append(to), type.at(const_cast<void*>(from), i));
            return;
        case Kind::Map: {
            type.clear(to);
            struct Both {
                const Type& type;
                void* to;
            } both{type, to};
            type.each(from, &both, [](void* context, std::string_view key, void* value) {
                auto& both = *static_cast<Both*>(context);
                Copy(*both.type.element, both.type.entry(both.to, key), value);
            });
            return;
        }
        default: type.assign(to, from);
    }
}

}  // namespace Engine
