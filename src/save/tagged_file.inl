// What the templates of tagged_file.hpp do.

template <class Body>
void TaggedFileWriter::add(std::string_view tag, Collection collection, uint32_t key, Body writeBody) {
    size_t before = entries.bytes.size();
    try {
        size_t begun = begin(tag, collection, key);
        writeBody();
        end(begun);
    } catch (...) {
        entries.bytes.resize(before);          // a value that cannot be written leaves no half entry
        throw;
    }
}

template <class T>
void TaggedFileWriter::Write(const T& value, std::string_view tag) {
    add(tag, Collection::None, SaveType<T>::Key, [&] { entries(value); });
}

template <class Items>
void TaggedFileWriter::WriteArray(const Items& items, std::string_view tag) {
    using Item = std::remove_cvref_t<decltype(*std::begin(items))>;
    add(tag, Collection::Array, SaveType<Item>::Key, [&] { entries.array(items); });
}

template <class Rows>
void TaggedFileWriter::Write2DArray(const Rows& rows, std::string_view tag) {
    using Item = std::remove_cvref_t<decltype(*std::begin(*std::begin(rows)))>;
    size_t columns = std::size(rows) ? std::size(*std::begin(rows)) : 0;
    add(tag, Collection::Array, SaveType<Item>::Key, [&] {
        entries(int32_t(2), int32_t(std::size(rows)) - 1, int32_t(columns) - 1);
        for (const auto& row : rows) {
            if (std::size(row) != columns) throw std::invalid_argument("Rows of different lengths under \"" + std::string(tag) + "\"");
            for (const auto& item : row) entries(item);
        }
    });
}

template <class Items>
void TaggedFileWriter::WriteList(const Items& items, std::string_view tag) {
    using Item = std::remove_cvref_t<decltype(*std::begin(items))>;
    add(tag, Collection::List, SaveType<Item>::Key, [&] {
        entries(uint8_t(0));
        entries.array(items);
    });
}

template <class T>
T TaggedFileReader::Read(std::string_view tag) const {
    BodyReader body = find(tag, Collection::None, SaveType<T>::Key);
    T          value = body.one<T>();
    expectEnd(body, tag);
    return value;
}

template <class T>
std::vector<T> TaggedFileReader::ReadArray(std::string_view tag, size_t atMost) const {
    BodyReader body = find(tag, Collection::Array, SaveType<T>::Key);
    size_t     count = body.count();
    if (count > atMost) throw InvalidData(std::to_string(count) + " items under \"" + std::string(tag) + "\" in " + identifier);
    auto items = body.several<T>(count);
    expectEnd(body, tag);
    return items;
}

template <class T>
std::vector<std::vector<T>> TaggedFileReader::Read2DArray(std::string_view tag) const {
    BodyReader body = find(tag, Collection::Array, SaveType<T>::Key);
    int32_t    rank, lastRow, lastColumn;
    body(rank, lastRow, lastColumn);
    int64_t rows = int64_t(lastRow) + 1, columns = int64_t(lastColumn) + 1;
    if (rank != 2 || rows < 0 || columns < 0 || rows * columns > int64_t(body.left()))
        throw InvalidData("No rows and columns under \"" + std::string(tag) + "\" of " + identifier);
    std::vector<std::vector<T>> table;
    for (int64_t row = 0; row < rows && columns > 0; ++row) table.push_back(body.several<T>(size_t(columns)));
    expectEnd(body, tag);
    return table;
}

template <class T>
std::vector<T> TaggedFileReader::ReadList(std::string_view tag) const {
    BodyReader body = find(tag, Collection::List, SaveType<T>::Key);
    uint8_t    unused;
    body(unused);
    auto items = body.several<T>(body.count());
    expectEnd(body, tag);
    return items;
}

template <class T>
void TaggedFile::Save(const T& value, const std::string& identifier) {
    TaggedFileWriter file(identifier);
    file.Write(value, "");
    file.Save();
}

template <class Items>
void TaggedFile::SaveArray(const Items& items, const std::string& identifier) {
    TaggedFileWriter file(identifier);
    file.WriteArray(items, "");
    file.Save();
}

template <class Rows>
void TaggedFile::Save2DArray(const Rows& rows, const std::string& identifier) {
    TaggedFileWriter file(identifier);
    file.Write2DArray(rows, "");
    file.Save();
}

template <class Items>
void TaggedFile::SaveList(const Items& items, const std::string& identifier) {
    TaggedFileWriter file(identifier);
    file.WriteList(items, "");
    file.Save();
}

template <class T>
bool TaggedFile::LoadIfThere(T& value, const std::string& identifier) try {
    if (!Exists(identifier)) return false;
    if constexpr (requires { value.push_back(value[0]); } && !std::is_same_v<T, std::string>) value = LoadArray<typename T::value_type>(identifier);
    else if constexpr (requires { std::tuple_size<T>::value; }) {
        auto saved = LoadArray<typename T::value_type>(identifier);
        std::copy_n(saved.begin(), std::min(saved.size(), value.size()), value.begin());
    } else value = Load<T>(identifier);
    return true;
} catch (const std::exception& problem) {
    logWarning(problem.what());
    return false;
}
