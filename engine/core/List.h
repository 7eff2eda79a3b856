#pragma once

#include <string>
#include <vector>

#include "engine/core/Pointers.h"

namespace Engine {

[[noreturn]] void ThrowIndex(std::size_t index, std::size_t size);

// A vector whose indexing is checked and throws: for all lists that data can index.
template <class T>
class List : public std::vector<T> {
public:
    using Base = std::vector<T>;
    using Base::Base;
    List(const Base& other) : Base(other) {}
    List(Base&& other) : Base(std::move(other)) {}

    decltype(auto) operator[](std::size_t index) { return Check(index), Base::operator[](index); }
    decltype(auto) operator[](std::size_t index) const { return Check(index), Base::operator[](index); }
    decltype(auto) front() { return Check(0), Base::front(); }
    decltype(auto) front() const { return Check(0), Base::front(); }
    decltype(auto) back() { return Check(0), Base::back(); }
    decltype(auto) back() const { return Check(0), Base::back(); }
    int Count() const { return static_cast<int>(Base::size()); }

private:
    void Check(std::size_t index) const {
        if (index >= Base::size()) ThrowIndex(index, Base::size());
    }
};

// The first one that matches, or none.
template <class T, class Match>
Ptr<T> First(const List<Ptr<T>>& items, Match match) {
    for (const Ptr<T>& item : items)
        if (match(*item)) return item;
    return nullptr;
}

// All that match.
template <class T, class Match>
List<Ptr<T>> Where(const List<Ptr<T>>& items, Match match) {
    List<Ptr<T>> found;
    for (const Ptr<T>& item : items)
        if (match(*item)) found.push_back(item);
    return found;
}

}  // namespace Engine
