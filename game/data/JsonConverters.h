#pragma once

#include <stdexcept>
#include <string>

#include "engine/core/Json.h"
#include "engine/core/ValueTypes.h"
#include "game/Game.h"

// For JSON whose objects can't be made by their constructor alone, and for lists of places.
namespace Game {

// Decides by the text which instance an object becomes; its fields are filled from the same text.
template <class T>
class JsonCreationConverter {
public:
    virtual ~JsonCreationConverter() = default;
    Ptr<T> Read(const std::string& object) const {
        Ptr<T> made = Create(object);
        FromJson(object, *made);
        return made;
    }
    std::string Write(const T& value) const { return ToJson(value); }

protected:
    virtual Ptr<T> Create(const std::string& object) const = 0;
};

class Vector3ListConverter {  // objects with x, y and z; only writes
public:
    std::string Write(const List<Vector3>& list) const { return ToJson(list); }
    List<Vector3> Read(const std::string&) const {
        throw std::logic_error("Unnecessary because CanRead is false. The type will skip the converter.");
    }
};

}  // namespace Game
