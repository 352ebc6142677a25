#pragma once
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

[[noreturn]] void throwOutside(long long index, size_t size);

/// An index into any array of the game: throws a readable text when outside.
template<class Array> auto& at(Array& array, long long index) {
    if (index < 0 || static_cast<size_t>(index) >= std::size(array)) throwOutside(index, std::size(array));
    return array[static_cast<size_t>(index)];
}

/// A handle to a shared, index-checked array: assigning shares it, `copy()` does not.
template<class T>
class List {
public:
    List() : items_(std::make_shared<std::vector<T>>()) {}
    List(std::initializer_list<T> items) : items_(std::make_shared<std::vector<T>>(items)) {}
    explicit List(size_t size, T value = {}) : items_(std::make_shared<std::vector<T>>(size, value)) {}

    List   copy() const { List c; *c.items_ = *items_; return c; }
    bool   sharesWith(const List& other) const { return items_ == other.items_; }

    decltype(auto) operator[](long long index) { return at(*items_, index); }
    decltype(auto) operator[](long long index) const { return at(std::as_const(*items_), index); }
    int    size() const { return static_cast<int>(items_->size()); }
    bool   empty() const { return items_->empty(); }
    void   add(T item) { items_->push_back(std::move(item)); }
    void   removeAt(long long index) { at(*items_, index); items_->erase(items_->begin() + index); }
    bool   remove(const T& item) { int i = indexOf(item); if (i >= 0) removeAt(i); return i >= 0; }
    int    indexOf(const T& item) const {
        for (size_t i = 0; i < items_->size(); i++) if ((*items_)[i] == item) return static_cast<int>(i);
        return -1;
    }
    bool   holds(const T& item) const { return indexOf(item) >= 0; }
    void   clear() { items_->clear(); }
    void   resize(size_t size, T value = {}) { items_->resize(size, value); }
    auto   begin() { return items_->begin(); }
    auto   end() { return items_->end(); }
    auto   begin() const { return std::as_const(*items_).begin(); }
    auto   end() const { return std::as_const(*items_).end(); }
    std::vector<T>&       items() { return *items_; }
    const std::vector<T>& items() const { return *items_; }

private:
    std::shared_ptr<std::vector<T>> items_;
};
