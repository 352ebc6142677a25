#pragma once
#include <bit>
#include <concepts>
#include <cstring>
#include <iterator>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "platform/maths.hpp"

/// What save files can hold. A kind has a key and one list of its fields, which serves writing and reading:
///
///     template <> struct SaveType<Trophy> {
///         static constexpr uint32_t Key = kindKey("Trophy");
///         static void body(auto& it, auto& trophy) { it(trophy.tID, trophy.Clear, trophy.Skip); }
///     };
///
/// Fields have no names in the file. A kind whose list changes can no longer be read: store it under a new tag.
template <class T>
struct SaveType;

/// Damaged or hostile bytes.
struct InvalidData : std::runtime_error {
    using runtime_error::runtime_error;
};

/// The key of a kind that is called so in files.
constexpr uint32_t kindKey(std::string_view name) {
    uint32_t h = uint32_t(name.size());
    size_t   at = 0;
    for (; at + 1 < name.size(); at += 2) {
        h += uint32_t(name[at]);
        h = (h << 16) ^ ((uint32_t(name[at + 1]) << 11) ^ h);
        h += h >> 11;
    }
    if (at < name.size()) {
        h += uint32_t(name[at]);
        h ^= h << 11;
        h += h >> 17;
    }
    h ^= h << 3;
    h += h >> 5;
    h ^= h << 4;
    h += h >> 17;
    h ^= h << 25;
    return h + (h >> 6);
}

static_assert(std::endian::native == std::endian::little, "numbers are stored as they lie in memory");

/// Collects the bodies of values, one after another.
class BodyWriter {
public:
    std::string bytes;

    template <class... T>
    void operator()(const T&... values) { (SaveType<T>::body(*this, values), ...); }

    template <class T>
    void number(T value) { bytes.append(reinterpret_cast<const char*>(&value), sizeof value); }
    template <class Member>
    void member(Member value) { number(int32_t(value)); }
    void text(std::string_view text);
    /// A count, then the items.
    template <class Items>
    void array(const Items& items) {
        using Item = std::remove_cvref_t<decltype(*std::begin(items))>;
        number(int32_t(std::size(items)));
        if constexpr (std::is_arithmetic_v<Item> && std::contiguous_iterator<decltype(std::begin(items))>)
            bytes.append(reinterpret_cast<const char*>(std::to_address(std::begin(items))), std::size(items) * sizeof(Item));
        else
            for (const auto& item : items) (*this)(item);
    }
};

/// Gives them back. Never reads beyond its own bytes, whatever these claim.
class BodyReader {
public:
    explicit BodyReader(std::string_view bytes) : bytes(bytes) {}

    template <class... T>
    void operator()(T&... values) { (SaveType<T>::body(*this, values), ...); }

    template <class T>
    void number(T& value) {
        std::memcpy(&value, take(sizeof value).data(), sizeof value);
        if constexpr (std::floating_point<T>)
            if (!std::isfinite(value))   // would spread through everything it touches
                value = 0;
    }
    void number(bool& value) { value = take(1)[0] != 0; }
    template <class Member>
    void member(Member& value) {
        int32_t stored;
        number(stored);
        value = Member(stored);
    }
    void text(std::string& text);
    /// Into a new array, also where the old one is shared.
    template <class Items>
    void array(Items& items) {
        using Item = std::remove_cvref_t<decltype(*std::begin(items))>;
        items = Items();
        if constexpr (requires { items.items(); }) items.items() = several<Item>(count());
        else items = several<Item>(count());
    }

    /// A new value, as the kind makes it.
    template <class T>
    T one() {
        T value = [] {
            if constexpr (requires { SaveType<T>::make(); }) return SaveType<T>::make();
            else return T();
        }();
        (*this)(value);
        return value;
    }
    /// Grows with what is really there, not with what the file promises.
    template <class T>
    std::vector<T> several(size_t count) {
        std::vector<T> items;
        while (items.size() < count) items.push_back(one<T>());
        return items;
    }
    /// The number of items that follow. Each takes a byte at least.
    size_t count();
    size_t left() const { return bytes.size(); }

private:
    std::string_view take(size_t size);

    std::string_view bytes;
};

/// The length in front of a text, cut off the bytes; -1 if none stands there.
int64_t takeTextLength(std::string_view& bytes);

// The kinds that are no records of the game. Their keys are part of the file format.

template <class T, uint32_t KindKey>
struct NumberSaveType {
    static constexpr uint32_t Key = KindKey;
    static void               body(auto& it, auto& value) { it.number(value); }
};
template <> struct SaveType<bool> : NumberSaveType<bool, 0xAD4D7C9C> {};
template <> struct SaveType<uint8_t> : NumberSaveType<uint8_t, 0x369FC2DB> {};
template <> struct SaveType<int16_t> : NumberSaveType<int16_t, 0x9A709DB9> {};
template <> struct SaveType<int32_t> : NumberSaveType<int32_t, 0xE2A80856> {};
template <> struct SaveType<int64_t> : NumberSaveType<int64_t, 0xBB565D87> {};
template <> struct SaveType<float> : NumberSaveType<float, 0x6E3ED76B> {};

template <class T> requires std::is_enum_v<T>
struct SaveType<T> {
    static constexpr uint32_t Key = 0x84AE0090;
    static void               body(auto& it, auto& value) { it.member(value); }
};

template <> struct SaveType<std::string> {
    static constexpr uint32_t Key = 0xFDE9F1EE;
    static void               body(auto& it, auto& text) { it.text(text); }
};

template <> struct SaveType<Vec3> {
    static constexpr uint32_t Key = 0xEC66DC46;
    static void               body(auto& it, auto& v) { it(v.x, v.y, v.z); }
};

template <> struct SaveType<Colour> {
    static constexpr uint32_t Key = 0x32CF4B31;
    static void               body(auto& it, auto& c) { it(c.r, c.g, c.b, c.a); }
};

/// Where an object stands below its parent, and its tag.
struct SavedTransform {
    Vec3        position;
    Quat        rotation;
    Vec3        scale = Ones;
    std::string tag;
};

template <> struct SaveType<SavedTransform> {
    static constexpr uint32_t Key = 0x097AFA76;
    static void               body(auto& it, auto& transform) {
        uint8_t properties = 4;
        it(properties);
        if (properties > 4) throw InvalidData("A transform with more than four properties");
        if (properties > 0) it(transform.position);
        if (properties > 1) it(transform.rotation.x, transform.rotation.y, transform.rotation.z, transform.rotation.w);
        if (properties > 2) it(transform.scale);
        if (properties > 3) it(transform.tag);
    }
};
