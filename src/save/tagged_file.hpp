#pragma once
#include <functional>

#include "platform/log.hpp"
#include "save/save_type.hpp"

/// Every save file is a row of entries: a tag, the kind of its value, the value.
/// Values, arrays and lists of any `SaveType` go in and out by tag.
///
/// A damaged file is mended when it is opened: entries that still read stay, and the file as it was is kept
/// under another name. Reading never leaves an entry; what is no value of the asked kind throws `InvalidData`.

enum class Collection : uint8_t { None, Array = 81, List = 83 };

/// Writing tags into a file leaves its other tags as they are.
class TaggedFileWriter {
public:
    explicit TaggedFileWriter(std::string identifier) : identifier(std::move(identifier)) {}

    template <class T> void     Write(const T& value, std::string_view tag);
    void                        Write(const char* text, std::string_view tag) { Write(std::string(text), tag); }
    template <class Items> void WriteArray(const Items& items, std::string_view tag);
    /// Rows of one length.
    template <class Rows> void  Write2DArray(const Rows& rows, std::string_view tag);
    template <class Items> void WriteList(const Items& items, std::string_view tag);
    void                        Delete(std::string_view tag) { deleted.emplace_back(tag); }

    /// Nothing is on disk before this. Throws when the file could not be written; it is then what it was.
    void Save();

private:
    template <class Body> void add(std::string_view tag, Collection collection, uint32_t key, Body writeBody);
    size_t                     begin(std::string_view tag, Collection collection, uint32_t key);
    void                       end(size_t begun);

    std::string              identifier;
    BodyWriter               entries;
    std::vector<std::string> deleted;
};

class TaggedFileReader {
public:
    explicit TaggedFileReader(const std::string& identifier);
    /// Reads what came from elsewhere; the identifier only names it in messages.
    TaggedFileReader(std::string bytes, std::string identifier);

    bool                                             TagExists(std::string_view tag) const;
    template <class T> T                             Read(std::string_view tag) const;
    /// What comes from elsewhere is asked for with the most that the game can hold: more throws, before any is made.
    template <class T> std::vector<T>                ReadArray(std::string_view tag, size_t atMost = SIZE_MAX) const;
    template <class T> std::vector<std::vector<T>>   Read2DArray(std::string_view tag) const;
    template <class T> std::vector<T>                ReadList(std::string_view tag) const;
    const std::string&                               ReadRaw() const { return bytes; }

private:
    BodyReader  find(std::string_view tag, Collection collection, uint32_t key) const;
    void        expectEnd(const BodyReader& body, std::string_view tag) const;

    std::string bytes, identifier;
};

/// A single value in a file of its own, and whole files.
struct TaggedFile {
    template <class T> static void     Save(const T& value, const std::string& identifier);
    template <class Items> static void SaveArray(const Items& items, const std::string& identifier);
    template <class Rows> static void  Save2DArray(const Rows& rows, const std::string& identifier);
    template <class Items> static void SaveList(const Items& items, const std::string& identifier);

    template <class T> static T    Load(const std::string& identifier) { return TaggedFileReader(identifier).Read<T>(""); }
    template <class T> static auto LoadArray(const std::string& identifier) { return TaggedFileReader(identifier).ReadArray<T>(""); }
    template <class T> static auto Load2DArray(const std::string& identifier) { return TaggedFileReader(identifier).Read2DArray<T>(""); }
    template <class T> static auto LoadList(const std::string& identifier) { return TaggedFileReader(identifier).ReadList<T>(""); }

    /// The value as it was saved, or as it is where nothing was. A file that does not read costs only itself.
    /// Arrays of a fixed size take what fits.
    template <class T> static bool LoadIfThere(T& value, const std::string& identifier);

    static bool        Exists(const std::string& identifier);
    static void        Delete(const std::string& identifier);
    static void        SaveRaw(std::string_view bytes, const std::string& identifier);
    static void        AppendRaw(std::string_view bytes, const std::string& identifier);
    static std::string LoadRaw(const std::string& identifier);

    /// Told of each damaged file and of the name under which it is kept, for whoever can say it to the player.
    static inline std::function<void(const std::string& identifier, const std::string& copy)> OnDamage;
    /// Told of each file that could not be written, and why; whoever wrote it gets the exception all the same.
    static inline std::function<void(const std::string& identifier, const std::string& reason)> OnFailure;
};

#include "save/tagged_file.inl"
