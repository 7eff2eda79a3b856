#pragma once

#include <functional>

#include "engine/scene/Context.h"
#include "game/Game.h"

namespace Game {

// A field of any record, as text that can be written.
class RecordFieldContext : public Context {
public:
    Property<std::string> Name, Value;
    void SetValue(const std::string& text);  // a text that means nothing to the field changes nothing
    TYPE_OF(RecordFieldContext, Context)

private:
    friend class RecordRows;
    const Field* field = nullptr;
    void* owner = nullptr;
    std::function<void()> changed;
};

// All fields of a record that fit into a line. The record must outlive its rows.
class RecordRows {
public:
    template <class T>
    static void Fill(Collection<RecordFieldContext>& rows, T& record, std::function<void()> changed) {
        Fill(rows, T::StaticRecord(), &record, std::move(changed));
    }

private:
    static void Fill(Collection<RecordFieldContext>& rows, const Record& type, void* owner,
                     std::function<void()> changed);
};

}  // namespace Game
