/*
 * Fills records from table rows: for each row it asks for a new record, lets the field named like
 * the column read each filled cell, and has the record checked last. ReadAtStart objects note
 * functions in a list, which all() runs in the order they were noted.
 */
#include "platform/content/records.hpp"

#include "platform/content/field_readers.hpp"

void readRecords(const std::string& file, int keys, const std::vector<Field>& fields, const std::function<void*()>& add, const std::function<void(void*)>& check) {
    const Table table = Table::plain(CONTENT_FOLDER "/" + file);
    table.each(keys, [&](auto& cells) {
        // recordsIn hands out the place in a growing vector, so the pointer is good only until the
        // next row asks for its own.
        void* record = add();
        for (size_t i = 0; i < cells.size(); i++) {
            if (cells[i].empty()) continue;
            CellReader cell(cells[i], table.columns[i]);
            fieldNamed(fields, table.columns[i], cell).read(record, cell);
        }
        check(record);
    });
}

static std::vector<void (*)()>& tables() {
    // Made at the first call, so static objects in any source file can add to it, whichever is set
    // up first.
    static std::vector<void (*)()> all;
    return all;
}

ReadAtStart::ReadAtStart(void (*read)()) { tables().push_back(read); }

void ReadAtStart::all() {
    for (auto read : tables()) read();
}
