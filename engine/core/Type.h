#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/core/List.h"
#include "engine/core/Pointers.h"

// Lets data reach code by name: the fields of records, components, contexts and authored assets, the names of
// enumeration values, the handlers that a button may call. A field is declared once in its class and listed once
// in its .cpp:
//
//     struct CarCardData { std::string Id; int Level = 1; List<std::string> CarModels;  TYPE(CarCardData) };   // .h
//     FIELDS(CarCardData, Id, Level, CarModels)                                                                // .cpp
//
//     class MessageDialogController : public DialogController {                                                // .h
//         ...
//         TYPE_OF(MessageDialogController, DialogController)
//     };
//     FIELDS(MessageDialogController, title, (text, Set<&MessageDialogController::SetText>()))                 // .cpp
//     HANDLERS(MessageDialogController, Close, SwitchView)
//
//     enum class RaceType { Regular, Drag };  ENUM(RaceType)                                                   // .h
//     ENUM_VALUES(RaceType, Regular, Drag)                                                                     // .cpp
//
// The base named in TYPE_OF must be the class's first base. An entry in parentheses has options: Json("@rid"),
// ReadOnly(), EmptyText(), Set<&Class::Function>(). TYPE is for plain records, TYPE_OF(Class, Base) for classes that
// are reached through a base (components, contexts, assets). FIELDS(Class) stands even where there are no fields. All
// tables are constant data: nothing is built at start-up.
//
// The compiler refuses a plain record that leaves out one of its members. Where that is meant, since the member isn't
// data, the record says so by an empty constructor: CarCardData() {}
namespace Engine {

struct Type;
struct Record;
class Typed;
class Observable;
class SceneObject;
struct ValueRef;

enum class Kind : uint8_t {
    Bool,
    Int,
    Float,
    Text,
    Enum,
    Record,   // a plain record by value
    Pointer,  // Ptr<record>: copied with what it holds
    Asset,    // Ptr<something loaded by name>: shared by copies; text is the resource name
    List,
    Map,
    Reference,   // Ref to an object or component of the same scene
    Observable,  // Property<element>: reading gives its value, writing tells those who watch it
    Collection,  // of contexts
    Value,       // anything with a text form of its own: dates, colours, vectors
};

struct EnumValue {
    std::string_view name;
    int64_t value;
};

// What can be done with a value of one C++ type without knowing it. Unused entries are none.
struct Type {
    Kind kind;
    uint32_t size;
    bool isSigned = true;
    const Type* element = nullptr;                              // of Pointer, List, Map
    const Record& (*record)() = nullptr;                        // of Record
    std::span<const EnumValue> (*names)() = nullptr;            // of Enum
    void (*assign)(void* to, const void* from) = nullptr;       // plain C++ assignment
    size_t (*count)(const void* list) = nullptr;                // List, Map
    void* (*at)(void* list, size_t index) = nullptr;            // List
    void* (*append)(void* list) = nullptr;                      // List: a new last element
    void (*clear)(void* value) = nullptr;                       // List, Map, Pointer, Asset, Reference: none
    void* (*get)(const void* pointer) = nullptr;                // Pointer, Asset: the body or null
    void* (*make)(void* pointer) = nullptr;                     // Pointer: a new body in place of the old
    void* (*entry)(void* map, std::string_view key) = nullptr;  // Map: found or added
    void (*each)(const void* map, void* context,
                 void (*visit)(void* context, std::string_view key, void* value)) = nullptr;
    std::string (*toText)(const void* value) = nullptr;              // Value, Asset
    void (*fromText)(void* value, std::string_view text) = nullptr;  // Value, Asset; throws FormatError
    bool (*refer)(void* reference, SceneObject* target) = nullptr;   // Reference: false when it has no such component
    std::shared_ptr<Typed> (*typed)(const void* pointer) = nullptr;  // Pointer to a class reached through Typed
    void (*write)(void* property, const ValueRef& value) = nullptr;  // Observable
    Observable* (*observable)(void* property) = nullptr;             // Observable
    bool numeric = false;                                            // Value: written as a number in JSON
    const char* name = "";
};

struct Field {
    std::string_view name;
    std::string_view json;  // the key in JSON
    uint32_t offset;
    const Type* type;
    bool readOnly = false;                                  // written to JSON, ignored when reading
    bool emptyText = false;                                 // an empty text is written as "", else as null
    void (*set)(void* owner, const void* value) = nullptr;  // instead of a plain assignment
    void* In(void* owner) const { return static_cast<char*>(owner) + offset; }
    const void* In(const void* owner) const { return static_cast<const char*>(owner) + offset; }
};

// A value seen from outside, borrowed for the length of a call.
struct ValueRef {
    const Type* type = nullptr;
    const void* data = nullptr;
    explicit operator bool() const { return type; }
};

struct Handler {
    std::string_view name;
    const Type* argument;  // none when it takes nothing
    void (*call)(Typed* owner, const void* argument);
};

struct Record {
    std::string_view name;
    std::span<const Field> fields;  // its own, without those of the base
    const Record& (*base)() = nullptr;
    Typed* (*create)() = nullptr;                     // for classes reached through a base
    uint32_t callbacks = 0;                           // of components: which ones the class has
    void* (*fromTyped)(Typed* body) = nullptr;        // where the fields' offsets count from
    const Field* Find(std::string_view field) const;  // also in the bases; none when absent
    bool IsA(const Record& other) const;
    const Record* Parent() const { return base ? &base() : nullptr; }
};

// Root of the classes that documents, bindings and handlers reach by name.
class Typed {
public:
    virtual ~Typed() = default;
    virtual const Record& GetRecord() const = 0;
};

const Record* FindRecord(std::string_view name);  // classes and records by name; none when absent
const Handler* FindHandler(const Record& record, std::string_view name);  // also of the bases
std::vector<const Record*> AllRecords();

// Brings a value into another type: numbers into each other and into text, text into anything that it names.
// Throws FormatError where there is no way.
void Convert(const Type& to, void* target, ValueRef from);
std::string ToText(ValueRef value);                                   // as {0} would show it
void FromText(const Type& type, void* value, std::string_view text);  // strict; throws FormatError
void Copy(const Type& type, void* to, const void* from);              // records inside are copied, assets shared
void SetField(const Field& field, void* owner, ValueRef value);

// ------------------------------------------------------------------------------------------- What is behind the macros

template <class T, class = void>
struct TypeOf;  // an unlisted type ends here: list it with TYPE, ENUM or a TypeOf of its own

template <class T>
inline constexpr const Type* TypePointer = &TypeOf<std::remove_cvref_t<T>>::value;

template <class T>
ValueRef Borrow(const T& value) {
    return {TypePointer<T>, &value};
}

template <class T>
T Copy(const T& value) {
    T copy{};
    Copy(*TypePointer<T>, &copy, &value);
    return copy;
}
namespace Details {
template <class T>
void Assign(void* to, const void* from) {
    if constexpr (std::is_copy_assignable_v<T>) *static_cast<T*>(to) = *static_cast<const T*>(from);
}
template <class T>
constexpr Type Number(Kind kind, const char* name) {
    return {.kind = kind, .size = sizeof(T), .isSigned = std::is_signed_v<T>, .assign = Assign<T>, .name = name};
}
template <class T, class = void>
inline constexpr bool HasRecord = false;
template <class T>
inline constexpr bool HasRecord<T, std::void_t<decltype(&T::StaticRecord)>> = true;
}  // namespace Details

template <>
struct TypeOf<bool> {
    static constexpr Type value = Details::Number<bool>(Kind::Bool, "bool");
};
template <class T>
struct TypeOf<T, std::enable_if_t<std::is_integral_v<T> && !std::is_same_v<T, bool>>> {
    static constexpr Type value = Details::Number<T>(Kind::Int, "int");
};
template <class T>
struct TypeOf<T, std::enable_if_t<std::is_floating_point_v<T>>> {
    static constexpr Type value = Details::Number<T>(Kind::Float, "float");
};
template <>
struct TypeOf<std::string> {
    static constexpr Type value = {
        .kind = Kind::Text, .size = sizeof(std::string), .assign = Details::Assign<std::string>, .name = "text"};
};

template <class E>
struct EnumNames;  // made by ENUM
template <class E>
struct TypeOf<E, std::enable_if_t<std::is_enum_v<E>>> {
    static constexpr Type value = {.kind = Kind::Enum,
                                   .size = sizeof(E),
                                   .isSigned = std::is_signed_v<std::underlying_type_t<E>>,
                                   .names = EnumNames<E>::List,
                                   .assign = Details::Assign<E>,
                                   .name = EnumNames<E>::name};
};

template <class T>
struct TypeOf<T, std::enable_if_t<Details::HasRecord<T>>> {
    static constexpr Type value = {.kind = Kind::Record,
                                   .size = sizeof(T),
                                   .record = T::StaticRecord,
                                   .assign = Details::Assign<T>,
                                   .name = T::TypeName};
};

template <class V>
struct ListType {
    using T = typename V::value_type;
    static constexpr Type value = {
        .kind = Kind::List,
        .size = sizeof(V),
        .element = TypePointer<T>,
        .assign = Details::Assign<V>,
        .count = [](const void* list) { return static_cast<const V*>(list)->size(); },
        .at = [](void* list, size_t index) -> void* { return &static_cast<V*>(list)->at(index); },
        .append = [](void* list) -> void* { return &static_cast<V*>(list)->emplace_back(); },
        .clear = [](void* list) { static_cast<V*>(list)->clear(); },
        .name = "list"};
};
template <class T>
struct TypeOf<List<T>> : ListType<List<T>> {};
template <class T>
struct TypeOf<std::vector<T>> : ListType<std::vector<T>> {};

template <class K>
std::string KeyToText(const K& key) {
    if constexpr (std::is_same_v<K, std::string>)
        return key;
    else
        return ToText(Borrow(key));
}
template <class M>
struct MapType {
    using K = typename M::key_type;
    static constexpr Type value = {
        .kind = Kind::Map,
        .size = sizeof(M),
        .element = TypePointer<typename M::mapped_type>,
        .assign = Details::Assign<M>,
        .count = [](const void* map) { return static_cast<const M*>(map)->size(); },
        .clear = [](void* map) { static_cast<M*>(map)->clear(); },
        .entry = [](void* map, std::string_view text) -> void* {
            K key{};
            FromText(*TypePointer<K>, &key, text);
            return &(*static_cast<M*>(map))[key];
        },
        .each =
            [](const void* map, void* context, void (*visit)(void*, std::string_view, void*)) {
                for (auto& [key, entry] : *static_cast<M*>(const_cast<void*>(map)))
                    visit(context, KeyToText(key), &entry);
            },
        .name = "map"};
};
template <class K, class T, class C>
struct TypeOf<std::map<K, T, C>> : MapType<std::map<K, T, C>> {};
template <class K, class T>
struct TypeOf<std::unordered_map<K, T>> : MapType<std::unordered_map<K, T>> {};

// An authored or built asset has a static function Load(name) that returns a Ptr, and a member `name`.
template <class T>
concept IsAsset = requires { Ptr<T>(T::Load(std::string())); };

template <class T>
inline constexpr bool IsList = false;
template <class T>
inline constexpr bool IsList<List<T>> = true;

template <class T>
struct TypeOf<Ptr<T>> {
    static constexpr Type Make() {
        Type type = {.kind = Kind::Pointer,
                     .size = sizeof(Ptr<T>),
                     .assign = Details::Assign<Ptr<T>>,
                     .clear = [](void* pointer) { *static_cast<Ptr<T>*>(pointer) = nullptr; },
                     .get = [](const void* pointer) -> void* {
                         return const_cast<std::remove_const_t<T>*>(static_cast<const Ptr<T>*>(pointer)->Get());
                     },
                     .name = "pointer"};
        if constexpr (IsAsset<T>) {
            type.kind = Kind::Asset;
            type.name = "resource name";
            type.toText = [](const void* pointer) {
                auto& asset = *static_cast<const Ptr<T>*>(pointer);
                return asset ? std::string(asset->name) : std::string();
            };
            type.fromText = [](void* pointer, std::string_view text) {
                *static_cast<Ptr<T>*>(pointer) = text.empty() ? Ptr<T>() : Ptr<T>(T::Load(std::string(text)));
            };
        } else if constexpr (Details::HasRecord<T> || IsList<T>) {
            type.element = TypePointer<T>;
            if constexpr (std::is_base_of_v<Typed, T>)
                type.typed = [](const void* pointer) -> std::shared_ptr<Typed> {
                    return std::const_pointer_cast<std::remove_const_t<T>>(
                        static_cast<const Ptr<T>*>(pointer)->Shared());
                };
            if constexpr (std::is_default_constructible_v<T>)
                type.make = [](void* pointer) -> void* { return (*static_cast<Ptr<T>*>(pointer) = New<T>()).Get(); };
        }
        return type;
    }
    static constexpr Type value = Make();
};

// What may be absent is none in JSON, like a Ptr.
template <class T>
struct TypeOf<std::optional<T>> {
    using Optional = std::optional<T>;
    static constexpr Type value = {
        .kind = Kind::Pointer,
        .size = sizeof(Optional),
        .element = TypePointer<T>,
        .assign = Details::Assign<Optional>,
        .clear = [](void* optional) { static_cast<Optional*>(optional)->reset(); },
        .get = [](const void* optional) -> void* {
            auto& value = *static_cast<Optional*>(const_cast<void*>(optional));
            return value ? &*value : nullptr;
        },
        .make = [](void* optional) -> void* { return &static_cast<Optional*>(optional)->emplace(); },
        .name = "optional"};
};

// Found by the scene layer: the object itself, or its first component of that type (also of an interface).
template <class T>
T* FindForReference(SceneObject* target);
template <class T>
struct TypeOf<Ref<T>> {
    static constexpr Type value = {.kind = Kind::Reference,
                                   .size = sizeof(Ref<T>),
                                   .assign = Details::Assign<Ref<T>>,
                                   .clear = [](void* reference) { *static_cast<Ref<T>*>(reference) = nullptr; },
                                   .refer =
                                       [](void* reference, SceneObject* target) {
                                           T* found = FindForReference<T>(target);
                                           if (found) *static_cast<Ref<T>*>(reference) = found;
                                           return found != nullptr;
                                       },
                                   .name = "reference"};
};

// For types with a text form: give TypeOf<X> : TextType<X, ToTextFunction, FromTextFunction>.
template <class T, std::string (*To)(const T&), T (*From)(std::string_view)>
struct TextType {
    static constexpr Type value = {
        .kind = Kind::Value,
        .size = sizeof(T),
        .assign = Details::Assign<T>,
        .toText = [](const void* value) { return To(*static_cast<const T*>(value)); },
        .fromText = [](void* value, std::string_view text) { *static_cast<T*>(value) = From(text); },
        .name = "value"};
};

namespace Details {

struct Json {
    std::string_view key;
    constexpr explicit Json(std::string_view key) : key(key) {}
};
struct ReadOnly {};
struct EmptyText {};
template <auto Function>
struct Set {};

constexpr void Apply(Field& field, Json option) { field.json = option.key; }
constexpr void Apply(Field& field, ReadOnly) { field.readOnly = true; }
constexpr void Apply(Field& field, EmptyText) { field.emptyText = true; }
template <auto Function, class Owner, class Argument>
void CallSetter(void* owner, const void* value) {
    (static_cast<Owner*>(owner)->*Function)(*static_cast<const std::remove_cvref_t<Argument>*>(value));
}
template <auto Function, class Owner, class Argument>
constexpr auto SetterOf(void (Owner::*)(Argument)) {
    return &CallSetter<Function, Owner, Argument>;
}
template <auto Function>
constexpr void Apply(Field& field, Set<Function>) {
    field.set = SetterOf<Function>(Function);
}

template <class T, class... Options>
constexpr Field MakeField(std::string_view name, size_t offset, Options... options) {
    Field field{name, name, static_cast<uint32_t>(offset), TypePointer<T>};
    (Apply(field, options), ...);
    return field;
}

template <class X>
Typed* Create() {
    return new X;
}
template <class X>
void* FromTyped(Typed* body) {
    return static_cast<X*>(body);
}
template <class X, class = void>
struct BaseOf {
    static constexpr const Record& (*base)() = nullptr;
};
template <class X>
struct BaseOf<X, std::void_t<typename X::TypeBase>> {
    static constexpr const Record& (*base)() = X::TypeBase::StaticRecord;
};
template <class X>
concept CountsCallbacks = requires { X::template Callbacks<X>(); };

// A field that isn't listed would be lost with each save. A plain record takes one value for each member and one for
// its base, so a record that takes more than are listed has such a field. Constructors hide the members: without one a
// record is safer.
struct AnyValue {
    template <class T>
    operator T() const;
};
template <class X, size_t... Each>
constexpr bool TakesValues(std::index_sequence<Each...>) {
    return requires { X{(void(Each), AnyValue())...}; };
}
template <class X, size_t Listed>
constexpr bool ListsAllFields() {
    constexpr size_t others = requires { typename X::TypeBase; } + IsAsset<X>;  // an asset's name isn't listed
    if constexpr (std::is_aggregate_v<X>)
        return !TakesValues<X>(std::make_index_sequence<Listed + others + 1>());
    else
        return true;
}

template <class X, size_t Listed = 0>
constexpr Record MakeRecord(std::span<const Field, Listed> fields = {}) {
    static_assert(ListsAllFields<X, Listed>(), "a field isn't listed");
    Record record{X::TypeName, fields, BaseOf<X>::base};
    if constexpr (std::is_base_of_v<Typed, X>) {
        record.fromTyped = FromTyped<X>;
        if constexpr (std::is_default_constructible_v<X> && !std::is_abstract_v<X>) record.create = Create<X>;
    }
    if constexpr (CountsCallbacks<X>) record.callbacks = X::template Callbacks<X>();
    return record;
}

struct Registration {  // one static each, so that names find their tables
    explicit Registration(const Record& (*record)());
    explicit Registration(const Type* enumeration);
    Registration(const Record& (*record)(), std::span<const Handler> handlers);
};

// Frame tasks returned by a handler are started by the scene layer.
template <class Result>
void StartResult(Typed* owner, Result&& result);
template <auto Function, class Owner, class Result, class... Argument>
void CallHandler(Typed* typed, [[maybe_unused]] const void* argument) {
    auto* owner = dynamic_cast<Owner*>(typed);
    auto call = [&]() -> Result {
        if constexpr (sizeof...(Argument) == 0)
            return (owner->*Function)();
        else
            return (owner->*Function)(*static_cast<const std::remove_cvref_t<Argument>*>(argument)...);
    };
    if constexpr (std::is_class_v<Result>)
        StartResult(typed, call());
    else
        call();
}
template <auto Function, class Owner, class Result, class... Argument>
constexpr Handler HandlerOf(std::string_view name, Result (Owner::*)(Argument...)) {
    static_assert(sizeof...(Argument) <= 1, "a handler takes nothing or one value");
    const Type* type = nullptr;
    ((type = TypePointer<Argument>), ...);
    return {name, type, &CallHandler<Function, Owner, Result, Argument...>};
}
}  // namespace Details

#define TYPE(Class)                                 \
public:                                             \
    using TypeSelf = Class;                         \
    static constexpr const char* TypeName = #Class; \
    static const ::Engine::Record& StaticRecord();

#define TYPE_OF(Class, Base) \
    TYPE(Class)              \
    using TypeBase = Base;   \
    const ::Engine::Record& GetRecord() const override { return StaticRecord(); }

#define FIELDS(Class, ...)                                                                              \
    const ::Engine::Record& Class::StaticRecord() {                                                     \
        using namespace ::Engine::Details;                                                              \
        __VA_OPT__(static constexpr ::Engine::Field fields[] = {TYPE_EACH(TYPE_FIELD, __VA_ARGS__)};)   \
        static constexpr ::Engine::Record record = MakeRecord<TypeSelf>(__VA_OPT__(std::span(fields))); \
        return record;                                                                                  \
    }                                                                                                   \
    static const ::Engine::Details::Registration TYPE_JOIN(registration, __COUNTER__)(&Class::StaticRecord);

#define HANDLERS(Class, ...)                                                                                     \
    static const ::Engine::Details::Registration TYPE_JOIN(registration, __COUNTER__)(&Class::StaticRecord, [] { \
        static constexpr ::Engine::Handler handlers[] = {TYPE_EACH_WITH(TYPE_HANDLER, Class, __VA_ARGS__)};      \
        return std::span(handlers);                                                                              \
    }());

// In the namespace of the enumeration; one inside a class follows it as ENUM(Class::Enumeration).
#define ENUM(Enumeration)                                        \
    std::span<const ::Engine::EnumValue> EnumList(Enumeration*); \
    constexpr const char* EnumName(Enumeration*) { return #Enumeration; }
// What holds a value without a name couldn't be read again, so the compiler refuses it: "not handled in switch".
#define ENUM_VALUES(Enumeration, ...)                                                                                \
    std::span<const ::Engine::EnumValue> EnumList(Enumeration*) {                                                    \
        static constexpr ::Engine::EnumValue values[] = {TYPE_EACH_WITH(TYPE_ENUM_VALUE, Enumeration, __VA_ARGS__)}; \
        return values;                                                                                               \
    }                                                                                                                \
    [[maybe_unused]] static void ListsAllValues(Enumeration value) {                                                 \
        switch (value) { TYPE_EACH_WITH(TYPE_ENUM_CASE, Enumeration, __VA_ARGS__) }                                  \
    }                                                                                                                \
    static const ::Engine::Details::Registration TYPE_JOIN(registration,                                             \
                                                           __COUNTER__)(::Engine::TypePointer<Enumeration>);

template <class E>
struct EnumNames {
    static std::span<const EnumValue> List() { return EnumList(static_cast<E*>(nullptr)); }
    static constexpr const char* name = EnumName(static_cast<E*>(nullptr));
};

// Throws RangeError for a name that the enumeration does not have.
template <class E>
E EnumFromText(std::string_view name) {
    E value{};
    FromText(*TypePointer<E>, &value, name);
    return value;
}
template <class E>
std::string EnumToText(E value) {
    return ToText(Borrow(value));
}

// A list of macro arguments, each wrapped; up to about 340 of them.
#define TYPE_JOIN_(a, b) a##b
#define TYPE_JOIN(a, b) TYPE_JOIN_(a, b)
#define TYPE_PARENS ()
#define TYPE_EXPAND(...) TYPE_EXPAND4(TYPE_EXPAND4(TYPE_EXPAND4(TYPE_EXPAND4(__VA_ARGS__))))
#define TYPE_EXPAND4(...) TYPE_EXPAND3(TYPE_EXPAND3(TYPE_EXPAND3(TYPE_EXPAND3(__VA_ARGS__))))
#define TYPE_EXPAND3(...) TYPE_EXPAND2(TYPE_EXPAND2(TYPE_EXPAND2(TYPE_EXPAND2(__VA_ARGS__))))
#define TYPE_EXPAND2(...) TYPE_EXPAND1(TYPE_EXPAND1(TYPE_EXPAND1(TYPE_EXPAND1(__VA_ARGS__))))
#define TYPE_EXPAND1(...) __VA_ARGS__
#define TYPE_EACH(macro, ...) __VA_OPT__(TYPE_EXPAND(TYPE_EACH_STEP(macro, __VA_ARGS__)))
#define TYPE_EACH_STEP(macro, first, ...) macro(first), __VA_OPT__(TYPE_EACH_AGAIN TYPE_PARENS(macro, __VA_ARGS__))
#define TYPE_EACH_AGAIN() TYPE_EACH_STEP
#define TYPE_EACH_WITH(macro, with, ...) __VA_OPT__(TYPE_EXPAND(TYPE_WITH_STEP(macro, with, __VA_ARGS__)))
#define TYPE_WITH_STEP(macro, with, first, ...) \
    macro(with, first) __VA_OPT__(TYPE_WITH_AGAIN TYPE_PARENS(macro, with, __VA_ARGS__))
#define TYPE_WITH_AGAIN() TYPE_WITH_STEP

// name or (name, options...)
#define TYPE_IS_LIST(x) TYPE_SECOND(TYPE_PROBE x, 0, )
#define TYPE_PROBE(...) ~, 1
#define TYPE_SECOND(...) TYPE_SECOND_(__VA_ARGS__)
#define TYPE_SECOND_(a, b, ...) b
#define TYPE_FIELD(x) TYPE_JOIN(TYPE_FIELD_, TYPE_IS_LIST(x))(x)
#define TYPE_FIELD_0(x) MakeField<decltype(TypeSelf::x)>(#x, offsetof(TypeSelf, x))
#define TYPE_FIELD_1(x) TYPE_FIELD_WITH x
#define TYPE_FIELD_WITH(x, ...) MakeField<decltype(TypeSelf::x)>(#x, offsetof(TypeSelf, x), __VA_ARGS__)
#define TYPE_HANDLER(Class, x) ::Engine::Details::HandlerOf<&Class::x>(#x, &Class::x),
#define TYPE_ENUM_VALUE(Enumeration, x) ::Engine::EnumValue{#x, static_cast<int64_t>(Enumeration::x)},
#define TYPE_ENUM_CASE(Enumeration, x) \
    case Enumeration::x: break;

}  // namespace Engine
