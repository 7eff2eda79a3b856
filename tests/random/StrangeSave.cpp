#include "tests/random/StrangeSave.h"

#include <filesystem>
#include <limits>

#include "engine/core/DateTime.h"
#include "game/data/GlobalSettings.h"
#include "game/data/ProfileFiles.h"

using namespace Engine;
using namespace Game;

namespace {

class Change {
public:
    explicit Change(int number) : left(number) {}

    void Visit(const Type& type, void* value, const std::string& path) {
        if (!done.empty()) return;
        if (&type == TypePointer<DateTime>) return Try<DateTime>(value, path, {DateTime(), Far()});
        switch (type.kind) {
            case Kind::Text: return Try<std::string>(value, path, {"gone_since_yesterday", ""});
            case Kind::Int:
                if (type.size == sizeof(int))
                    Try<int>(value, path, {-1, std::numeric_limits<int>::max(), std::numeric_limits<int>::min()});
                return;
            case Kind::Float:
                if (type.size == sizeof(float)) Try<float>(value, path, {-1, 1e30f});
                return;
            case Kind::Record:
                for (const Record* record = &type.record(); record; record = record->Parent())
                    for (const Field& field : record->fields)
                        Visit(*field.type, field.In(value), path + "." + std::string(field.name));
                return;
            case Kind::Pointer:
                if (void* body = type.get(value)) Visit(*type.element, body, path);
                return;
            case Kind::List: return VisitList(type, value, path);
            case Kind::Map: return VisitMap(type, value, path);
            default: return;
        }
    }
    std::string done;  // what was changed

private:
    static DateTime Far() { return DateTimeFromText("9999-12-31T23:59:59Z"); }

    bool IsNext(const std::string& text) {
        if (!done.empty() || left-- != 0) return false;
        done = text;
        return true;
    }
    template <class T>
    void Try(void* value, const std::string& path, std::initializer_list<T> strange) {
        for (const T& one : strange)
            if (IsNext(path + " = " + ToText(Borrow(one)))) *static_cast<T*>(value) = one;
    }
    // The first two entries stand for all.
    void VisitList(const Type& type, void* value, const std::string& path) {
        size_t count = type.count(value);
        for (size_t i = 0; i < std::min<size_t>(count, 2); ++i)
            Visit(*type.element, type.at(value, i), path + "[" + std::to_string(i) + "]");
        if (count == 0) return;
        if (IsNext(path + " emptied")) return type.clear(value);
        if (!IsNext(path + " longer")) return;
        void* last = type.append(value);
        Copy(*type.element, last, type.at(value, 0));
    }
    void VisitMap(const Type& type, void* value, const std::string& path) {
        std::vector<std::pair<std::string, void*>> entries;
        type.each(value, &entries, [](void* context, std::string_view key, void* entry) {
            static_cast<decltype(entries)*>(context)->emplace_back(key, entry);
        });
        for (size_t i = 0; i < std::min<size_t>(entries.size(), 12); ++i)
            Visit(*type.element, entries[i].second, path + "." + entries[i].first);
        if (!entries.empty() && IsNext(path + " emptied")) type.clear(value);
    }
    int left;
};

}  // namespace

std::string StrangeSave::Make(const std::string& original, int number) {
    namespace fs = std::filesystem;
    fs::remove(GlobalSettings::PATH_SAVE_PROFILE_BACKUP);
    fs::copy_file(original, GlobalSettings::PATH_SAVE_PROFILE, fs::copy_options::overwrite_existing);
    std::string faults;
    Ptr<UserData> user = ProfileFiles::Read(faults);
    if (!user) return "";
    Change change(number);
    change.Visit(*TypePointer<ProfileData>, user->UserProfileData.Get(), "profile");
    change.Visit(*TypePointer<List<Ptr<CarData>>>, &user->Cars, "cars");
    if (!change.done.empty()) ProfileFiles::Write(ProfileFiles::ToText(*user), ProfileFiles::NextNumber(), true);
    fs::remove(GlobalSettings::PATH_SAVE_PROFILE_BACKUP);
    return change.done;
}
