#pragma once
#include "platform/content/table.hpp"
#include "platform/registry.hpp"

#include <functional>
#include <string>
#include <vector>

/// The rows of a table below content/ as records whose fields are called as its columns:
///     static const RegisterRecord<Good> row([](Fields<Good>& it) { it.field("price", &Good::price); });
///     auto goods = recordsIn<Good>("things/goods.tsv");
/// An empty cell leaves its field as it is. The first `keys` cells together name a row: none is there twice. Whatever is wrong,
/// also what `check` throws, stops the start with file, row and reason.
template<class T> std::vector<T> recordsIn(const std::string& file, int keys = 1, const std::function<void(T&)>& check = {});

/// Tables that are needed only later are read before the first scene, too, so that their faults stop the start:
///     static const ReadAtStart goods([] { Good::all(); });
struct ReadAtStart {
    explicit ReadAtStart(void (*read)());
    static void all();
};

void readRecords(const std::string& file, int keys, const std::vector<Field>& fields, const std::function<void*()>& add, const std::function<void(void*)>& check);

template<class T> std::vector<T> recordsIn(const std::string& file, int keys, const std::function<void(T&)>& check) {
    std::vector<T> rows;
    readRecords(file, keys, RecordFields<T>::all(), [&] { return &rows.emplace_back(); }, [&](void* row) { if (check) check(*static_cast<T*>(row)); });
    return rows;
}
