#include "game/debug/RecordRows.h"

#include "engine/core/Errors.h"
#include "game/frame/Console.h"

namespace Game {

FIELDS(RecordFieldContext, Name, Value)
HANDLERS(RecordFieldContext, SetValue)

void RecordFieldContext::SetValue(const std::string& text) {
    auto take = [this](const std::string& value) {
        FromText(*field->type, field->In(owner), value);
        changed();
    };
    const std::string before = ToText({field->type, field->In(owner)});
    try {
        take(text);
    } catch (const Error& error) {
        Console::Warning(error.what());
        take(before);
    }
    Value = ToText({field->type, field->In(owner)});
}

void RecordRows::Fill(Collection<RecordFieldContext>& rows, const Record& type, void* owner,
                      std::function<void()> changed) {
    rows.Clear();
    for (const Field& field : type.fields) {
        if (field.type->kind == Kind::List || field.type->kind == Kind::Map || field.type->kind == Kind::Pointer)
            continue;
        auto row = New<RecordFieldContext>();
        row->Name = std::string(field.name);
        row->Value = ToText({field.type, field.In(owner)});
        row->field = &field;
        row->owner = owner;
        row->changed = changed;
        rows.Add(row);
    }
}

}  // namespace Game
