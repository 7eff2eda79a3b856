#pragma once

#include <string>
#include <vector>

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

}  // namespace Engine
