/*
 * Stores tagged values one after another in a file and finds them again by tag. A writer gathers
 * entries in memory, each opened by begin and closed by end, and Save merges them with what the
 * file already holds, so entries with other tags survive. A reader loads the whole file, and find
 * walks it from the front, checking collection and kind before the value is read. Both lean on
 * walk, which steps over damaged bytes; where there are some, mend sets a copy of the file aside
 * and rewrites it with the entries that still read.
 */
#include "save/tagged_file.hpp"

#include "platform/files.hpp"
#include "platform/log.hpp"

#include <unordered_set>

// An entry: mark, tag, length of the rest, collection (or none), kind mark, kind key, value, end mark.
namespace {
constexpr char   EntryMark = 126, EndMark = 123, KindMark = char(255);
constexpr size_t LengthSize = 4, KindSize = 5;

// The views point into the bytes that were walked, so that string must stay unchanged for as long
// as an Entry is used.
struct Entry {
    std::string_view whole, tag, value;
    Collection       collection;
    uint32_t         key;
};

uint32_t numberAt(std::string_view bytes) {
    uint32_t number;
    std::memcpy(&number, bytes.data(), sizeof number);
    return number;
}

// The whole, sound entry at the front of these bytes, if there is one.
std::optional<Entry> entryAt(std::string_view bytes) {
    Entry            entry;
    std::string_view rest = bytes;
    if (rest.empty() || rest[0] != EntryMark)
        return {};
    rest.remove_prefix(1);

    int64_t tagLength = takeTextLength(rest);
    if (tagLength < 0 || uint64_t(tagLength) + LengthSize > rest.size())
        return {};
    entry.tag = rest.substr(0, size_t(tagLength));
    rest.remove_prefix(size_t(tagLength));

    uint32_t length = numberAt(rest);
    rest.remove_prefix(LengthSize);
    // The length counts the collection byte if there is one, five bytes for the kind, the value
    // and the end mark: a plain four-byte value gives 5 + 4 + 1 = 10. It is compared with what is
    // left before the end mark is looked at, or a damaged length would lead past the bytes.
    if (length < KindSize + 1 || length > rest.size() || rest[length - 1] != EndMark)
        return {};
    entry.whole = bytes.substr(0, bytes.size() - rest.size() + length);
    rest = rest.substr(0, length - 1);

    entry.collection = Collection(rest[0]);
    if (entry.collection == Collection::Array || entry.collection == Collection::List) rest.remove_prefix(1);
    else entry.collection = Collection::None;
    if (rest.size() < KindSize || rest[0] != KindMark)
        return {};
    entry.key = numberAt(rest.substr(1));
    entry.value = rest.substr(KindSize);
    return entry;
}

// Calls `visit` with each entry until it says false. Damage is skipped up to the next sound entry.
// True if there was none.
template <class Visit>
bool walk(std::string_view bytes, Visit visit) {
    bool sound = true, afterEntry = true;
    // A zero at the very front or right after a sound entry ends the walk. After damage a zero is
    // skipped like other bytes, since sound entries may follow.
    while (!bytes.empty() && !(afterEntry && bytes[0] == 0)) {
        auto entry = entryAt(bytes);
        afterEntry = entry.has_value();
        sound &= afterEntry;
        if (entry && !visit(*entry)) break;
        bytes.remove_prefix(entry ? entry->whole.size() : 1);
    }
    return sound;
}

bool isSound(std::string_view bytes) {
    return walk(bytes, [](const Entry&) { return true; });
}

void write(const std::string& identifier, std::string bytes) try {
    files::write(identifier, std::move(bytes));
} catch (const std::exception& problem) {
    // Tells of the failure and passes it on, so the caller still learns that nothing was written.
    if (TaggedFile::OnFailure) TaggedFile::OnFailure(identifier, problem.what());
    throw;
}

// Leaves in a damaged file what still reads, and keeps it as it was under another name.
std::string mend(const std::string& identifier, const std::string& damaged) {
    std::string sound;
    walk(damaged, [&](const Entry& entry) { sound += entry.whole; return true; });
    // The copy comes before the write: if it cannot be made, the exception leaves the damaged file
    // as it was.
    std::string copy = files::keepCopy(identifier);
    files::write(identifier, sound);
    logWarning(identifier + " was damaged. What can be read stays; the file as it was is now " + copy);
    if (TaggedFile::OnDamage) TaggedFile::OnDamage(identifier, copy);
    return sound;
}
}

size_t TaggedFileWriter::begin(std::string_view tag, Collection collection, uint32_t key) {
    entries.number(EntryMark);
    entries.text(tag);
    entries.number(int32_t(0));                // the length, as soon as it is known
    // An offset and not a pointer, since the bytes may move as they grow; end uses it to fill in
    // the length.
    size_t begun = entries.bytes.size();
    if (collection != Collection::None) entries.number(collection);
    entries.number(KindMark);
    entries.number(key);
    return begun;
}

void TaggedFileWriter::end(size_t begun) {
    entries.number(EndMark);
    auto length = int32_t(entries.bytes.size() - begun);
    std::memcpy(&entries.bytes[begun - LengthSize], &length, LengthSize);
}

void TaggedFileWriter::Save() {
    auto        there = files::readIfThere(identifier);
    std::string before = there.value_or(""), after;
    after.reserve(entries.bytes.size() + before.size());
    after = entries.bytes;

    // Deleted tags and those written anew count alike: old entries that bear them are left out
    // below.
    std::unordered_set<std::string_view> written(deleted.begin(), deleted.end());
    walk(entries.bytes, [&](const Entry& entry) { written.insert(entry.tag); return true; });
    bool sound = walk(before, [&](const Entry& entry) {
        if (!written.contains(entry.tag)) after += entry.whole;
        return true;
    });
    if (!sound) mend(identifier, before);
    // New entries go first, so saving B into a file of A, B gives B, A. Saving the same B again
    // changes nothing, and the disk is left alone.
    if (!there || after != before) write(identifier, std::move(after));
}

TaggedFileReader::TaggedFileReader(const std::string& identifier) : TaggedFileReader(files::read(identifier), identifier) {
    if (isSound(bytes)) return;
    try {
        // Repairs the file, while this reader keeps the bytes it has read; walk steps over the
        // damage in them.
        mend(identifier, bytes);
    } catch (const std::exception& problem) {   // a full disk, for one: what still reads can be read all the same
        logWarning(problem.what());
    }
}

TaggedFileReader::TaggedFileReader(std::string bytes, std::string identifier) : bytes(std::move(bytes)), identifier(std::move(identifier)) {}

bool TaggedFileReader::TagExists(std::string_view tag) const {
    bool found = false;
    walk(bytes, [&](const Entry& entry) { return !(found = entry.tag == tag); });
    return found;
}

BodyReader TaggedFileReader::find(std::string_view tag, Collection collection, uint32_t key) const {
    std::optional<Entry> found;
    walk(bytes, [&](const Entry& entry) {
        if (entry.tag == tag) found = entry;
        return !found;
    });
    std::string what = "\"" + std::string(tag) + "\" in " + identifier;
    if (!found) throw InvalidData("There is no " + what);
    if (found->collection != collection || found->key != key) throw InvalidData("Another kind of value is stored under " + what);
    return BodyReader(found->value);
}

void TaggedFileReader::expectEnd(const BodyReader& body, std::string_view tag) const {
    if (body.left() > 0) throw InvalidData("More than its value is stored under \"" + std::string(tag) + "\" in " + identifier);
}

bool        TaggedFile::Exists(const std::string& identifier) { return files::exists(identifier); }
void        TaggedFile::Delete(const std::string& identifier) { files::remove(identifier); }
void        TaggedFile::SaveRaw(std::string_view bytes, const std::string& identifier) { write(identifier, std::string(bytes)); }
std::string TaggedFile::LoadRaw(const std::string& identifier) { return files::read(identifier); }

void TaggedFile::AppendRaw(std::string_view bytes, const std::string& identifier) {
    // A missing file counts as empty. The whole content is written again with the new bytes at its
    // end.
    std::string before = files::readIfThere(identifier).value_or("");
    write(identifier, std::move(before.append(bytes)));
}
