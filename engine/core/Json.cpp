#include "engine/core/Json.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/core/Errors.h"

namespace Engine {

namespace {

// ------------------------------------------------------------------------------------------------------- writing

class Writer {
public:
    explicit Writer(bool indented) : indented(indented) {}
    std::string text;

    void Write(const Type& type, const void* value) {
        switch (type.kind) {
            case Kind::Bool: text += *static_cast<const bool*>(value) ? "true" : "false"; return;
            case Kind::Int: text += ToText({&type, value}); return;
            case Kind::Float: return WriteFloat(type, value);
            case Kind::Enum: {
                Type number = type;
                number.kind = Kind::Int;
                text += ToText({&number, value});
                return;
            }
            case Kind::Text: return WriteText(*static_cast<const std::string*>(value), "null");
            case Kind::Record: return WriteRecord(type.record(), value);
            case Kind::Pointer: {
                const void* body = type.get(value);
                if (body && type.element)
                    Write(*type.element, body);
                else
                    text += "null";
                return;
            }
            case Kind::List: return WriteList(type, value);
            case Kind::Map: return WriteMap(type, value);
            case Kind::Value:
            case Kind::Asset:
                if (type.numeric)
                    text += type.toText(value);
                else
                    Quote(type.toText(value));
                return;
            case Kind::Observable: return Write(*type.element, type.get(value));
            case Kind::Collection:
            case Kind::Reference: text += "null"; return;
        }
    }

private:
    void WriteFloat(const Type& type, const void* value) {
        double number = type.size == 4 ? *static_cast<const float*>(value) : *static_cast<const double*>(value);
        if (!std::isfinite(number)) throw FormatError("JSON can't hold the number " + ToText({&type, value}));
        std::string digits = ToText({&type, value});
        text += digits;
        if (digits.find_first_of(".e") == digits.npos) text += ".0";
    }
    void WriteText(const std::string& value, const char* empty) {
        if (value.empty())
            text += empty;
        else
            Quote(value);
    }
    void Quote(std::string_view value) {
        static constexpr char hex[] = "0123456789abcdef";
        // A name from outside may be cut inside a letter: written as it is, it would make the whole text unreadable.
        if (std::ranges::any_of(value, [](char c) { return static_cast<unsigned char>(c) >= 0x80; })) {
            text += nlohmann::json(value).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
            return;
        }
        text += '"';
        for (char c : value) {
            auto code = static_cast<unsigned char>(c);
            if (c == '"' || c == '\\')
                text += '\\', text += c;
            else if (c == '\n')
                text += "\\n";
            else if (c == '\r')
                text += "\\r";
            else if (c == '\t')
                text += "\\t";
            else if (code < 32)
                text += "\\u00", text += hex[code >> 4], text += hex[code & 15];
            else
                text += c;
        }
        text += '"';
    }
    void Line() {
        if (!indented) return;
        text += '\n';
        text.append(2 * depth, ' ');
    }
    void Key(std::string_view key, bool& first) {
        if (!first) text += ',';
        first = false;
        Line();
        Quote(key);
        text += indented ? ": " : ":";
    }
    void Open(char bracket) { text += bracket, ++depth; }
    void Close(char bracket, bool empty) {
        --depth;
        if (!empty) Line();
        text += bracket;
    }
    void WriteFields(const Record& record, const void* value, bool& first) {
        if (record.base) WriteFields(record.base(), value, first);
        for (const Field& field : record.fields) {
            Key(field.json, first);
            if (field.emptyText)
                WriteText(*static_cast<const std::string*>(field.In(value)), "\"\"");
            else
                Write(*field.type, field.In(value));
        }
    }
    void WriteRecord(const Record& record, const void* value) {
        bool first = true;
        Open('{');
        WriteFields(record, value, first);
        Close('}', first);
    }
    void WriteList(const Type& type, const void* value) {
        size_t count = type.count(value);
        Open('[');
        for (size_t i = 0; i < count; ++i) {
            if (i) text += ',';
            Line();
            Write(*type.element, type.at(const_cast<void*>(value), i));
        }
        Close(']', count == 0);
    }
    void WriteMap(const Type& type, const void* value) {
        struct Context {
            Writer& writer;
            const Type& element;
            bool first;
        } context{*this, *type.element, true};
        Open('{');
        type.each(value, &context, [](void* place, std::string_view key, void* entry) {
            auto& context = *static_cast<Context*>(place);
            context.writer.Key(key, context.first);
            context.writer.Write(context.element, entry);
        });
        Close('}', context.first);
    }

    bool indented;
    size_t depth = 0;
};

// ------------------------------------------------------------------------------------------------------- reading

using Json = nlohmann::json;

class Reader {
public:
    void Read(const Type& type, void* value, const Json& json) {
        if (json.is_null()) return ReadNull(type, value);
        switch (type.kind) {
            case Kind::Bool:
                if (!json.is_boolean()) Refuse(type, json);
                *static_cast<bool*>(value) = json.get<bool>();
                return;
            case Kind::Int:
            case Kind::Float:
            case Kind::Enum: return ReadNumber(type, value, json);
            case Kind::Record:
                if (json.is_string() && type.fromText) return Parse(type, value, json.get_ref<const std::string&>());
                if (json.is_array()) return ReadShort(type, value, json);
                if (!json.is_object()) Refuse(type, json);
                return ReadRecord(type.record(), value, json);
            case Kind::Pointer:
                if (!type.make) Refuse(type, json);
                return Read(*type.element, type.make(value), json);
            case Kind::List: {
                if (!json.is_array()) Refuse(type, json);
                type.clear(value);
                size_t index = 0;
                for (auto& entry : json)
                    Within("[" + std::to_string(index++) + "]",
                           [&] { Read(*type.element, type.append(value), entry); });
                return;
            }
            case Kind::Map:
                if (!json.is_object()) Refuse(type, json);
                type.clear(value);
                for (auto& [key, entry] : json.items())
                    Within("." + key, [&] {
                        void* place = nullptr;
                        WithPath([&] { place = type.entry(value, key); });
                        Read(*type.element, place, entry);
                    });
                return;
            case Kind::Text:
            case Kind::Value:
            case Kind::Asset:
                if (json.is_string()) return Parse(type, value, json.get_ref<const std::string&>());
                if (type.numeric && json.is_number()) return Parse(type, value, json.dump());
                Refuse(type, json);
            case Kind::Observable:
            case Kind::Collection:
            case Kind::Reference: Refuse(type, json);
        }
    }

private:
    [[noreturn]] void Refuse(const Type& type, const Json& json) {
        std::string shown = json.dump(-1, ' ', false, Json::error_handler_t::replace).substr(0, 60);
        throw FormatError((path.empty() ? "" : path + ": ") + shown + " is no " + type.name);
    }
    template <class F>
    void Within(const std::string& step, F&& read) {
        size_t length = path.size();
        path += step;
        read();
        path.resize(length);
    }
    template <class F>
    void WithPath(F&& read) {  // tells the place of a fault that doesn't know it
        try {
            read();
        } catch (const std::exception& error) {
            throw FormatError((path.empty() ? "" : path + ": ") + error.what());
        }
    }
    void Parse(const Type& type, void* value, const std::string& text) {
        WithPath([&] { FromText(type, value, text); });
    }
    // Lists, pointers and texts become none or empty; a plain number or record can't be none and keeps its value.
    void ReadNull(const Type& type, void* value) {
        if (type.clear)
            type.clear(value);
        else if (type.kind == Kind::Text)
            static_cast<std::string*>(value)->clear();
    }
    void ReadNumber(const Type& type, void* value, const Json& json) {
        if (json.is_string()) return Parse(type, value, json.get_ref<const std::string&>());
        if (!json.is_number()) Refuse(type, json);
        if (type.kind == Kind::Float) return Store(type, value, json.get<double>(), json);
        const bool needsAllBits = json.is_number_unsigned() && json.get<int64_t>() < 0;
        if (needsAllBits && (type.isSigned || type.size < 8)) Refuse(type, json);
        if (!json.is_number_float()) return Store(type, value, json.get<int64_t>(), json);
        double number = json.get<double>();  // 2.0 is a whole number, 2.7 is none
        if (number != std::floor(number) || std::abs(number) > 9e15) Refuse(type, json);
        Store(type, value, static_cast<int64_t>(number), json);
    }
    template <class N>
    void Store(const Type& type, void* value, N number, const Json& json) {
        try {
            Convert(type, value, Borrow(number));
        } catch (const FormatError&) {
            Refuse(type, json);
        }
    }
    // [1, 2, 3] for a vector or colour: its fields in order, the last ones may be missing.
    void ReadShort(const Type& type, void* value, const Json& json) {
        auto fields = type.record().fields;
        if (json.size() > fields.size()) Refuse(type, json);
        for (size_t i = 0; i < json.size(); ++i) Read(*fields[i].type, fields[i].In(value), json[i]);
    }
    void ReadRecord(const Record& record, void* value, const Json& json) {
        if (record.base) ReadRecord(record.base(), value, json);
        for (const Field& field : record.fields) {
            auto entry = json.find(field.json);
            if (entry == json.end() || field.readOnly) continue;
            Within("." + std::string(field.json), [&] { Read(*field.type, field.In(value), *entry); });
        }
    }

    std::string path;  // of the value that is read
};

}  // namespace

std::string ToJson(ValueRef value, JsonStyle style) {
    Writer writer(style == JsonStyle::Indented);
    writer.Write(*value.type, value.data);
    return std::move(writer.text);
}

JsonShape ShapeOfJson(std::string_view text) {
    JsonShape shape;
    int depth = 0;
    bool isInString = false;
    for (size_t i = 0; i < text.size(); ++i) {
        char c = text[i];
        if (c == '"') isInString = !isInString;
        if (isInString && c == '\\') ++i;
        if (isInString) continue;
        bool isBegun = c == '[' || c == '{';
        shape.count += isBegun;
        depth += isBegun - (c == ']' || c == '}');
        shape.depth = std::max(shape.depth, depth);
    }
    return shape;
}

void FromJson(const Type& type, void* value, std::string_view text) {
    constexpr int Deepest = 200;  // a text from outside could have millions, which take all of the stack
    if (ShapeOfJson(text).depth > Deepest) throw FormatError("JSON is nested too deep");
    Json json;
    try {
        json = Json::parse(text);
    } catch (const Json::parse_error& error) {
        auto line = 1 + std::count(text.begin(), text.begin() + std::min(error.byte, text.size()), '\n');
        throw FormatError("broken JSON in line " + std::to_string(line) + ": " + error.what());
    } catch (const Json::exception& error) {  // a number beyond all limits
        throw FormatError(std::string("broken JSON: ") + error.what());
    }
    Reader().Read(type, value, json);
}

}  // namespace Engine
