/*
 * Weighs a whole save slot against one plain file with as many bytes. The constructor saves once
 * through ours() and gathers what then lies in the folder, so bare() has the same amount to write.
 * It also means that each measured save replaces an earlier one.
 */
#include "benches/ratio.hpp"
#include "platform/files.hpp"
#include "save/tagged_file.hpp"
#include "tests/save/saved_records.hpp"

#include <fcntl.h>
#include <unistd.h>

// A slot of 150 people with ten things each and all that lies beside them, over the one saved before, on a real disk.
struct SaveOfEverybody : Comparison {
    // The process number keeps two runs at the same time out of each other's folder.
    std::filesystem::path       folder = std::filesystem::temp_directory_path() / ("hollowmere-bench-" + std::to_string(getpid()));
    std::vector<SavedCharacter> people{150};
    // Ten copies of one text, not two entries.
    std::vector<std::string>    things{10, "Strawberry cake (sold at the market)"};
    std::string                 bytes;

    SaveOfEverybody() {
        files::setFolder(folder);
        ours();
        for (auto& file : std::filesystem::directory_iterator(folder))
            if (file.is_regular_file()) bytes += files::read(file.path().filename().string());
    }
    ~SaveOfEverybody() override { std::filesystem::remove_all(folder); }

    void ours() override {
        files::Together save("Slot0");
        // Changes with each save, so the new slot never equals the old one.
        int             played = ++people[0].Money;
        TaggedFileWriter file("People.txt");
        for (size_t i = 0; i < people.size(); ++i) {
            file.Write(people[i], "Status" + std::to_string(i));
            file.WriteList(things, "Items" + std::to_string(i));
        }
        file.Save();
        TaggedFile::Save(played, "Day");
        for (int weapon = 0; weapon < 35; ++weapon) TaggedFile::Save(weapon == 0 ? played : -1, "Weapon" + std::to_string(weapon));
        save.keep();
    }

    void bare() override {
        int file = open((folder / "Plain").c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
        // Without fsync the bytes might only have reached the system's memory.
        if (write(file, bytes.data(), bytes.size()) != ssize_t(bytes.size()) || fsync(file) != 0) throw std::runtime_error("The disk takes no saves");
        close(file);
    }
};

static const Ratio<SaveOfEverybody> save("saving 150 people", 3);
