/*
 * Turns the command line into one shared Options object, which other code fetches through
 * Options::given. read goes through the words once from left to right, so an option given twice
 * keeps its last value. The clock is stored as typed and checked only when clockSeconds is called,
 * so a bad time passes read and throws there.
 */
#include "platform/options.hpp"

#include "platform/value.hpp"

#include <cstdio>

static const char* const help = R"(./play [options]
  --picture FILE     draw the game into a file, then end
  --seconds N        end after so many seconds
  --clock 18:00      the game's time of day at the start
  --place NAME       where to start: a point of the town's plans, or x,y,z
  --sound FILE       write what one hears into a .wav, also off screen
  --look WHAT        what the picture is of: a number of the cast, a name, or x,y,z seen from --place
  --language NAME    English, Japanese or Chinese
  --scene NAME       where the game begins: Title unless one of the above is given, else Hollowmere
  --seed N           the same number gives the same day
  --size 960x540     of the window
  --mobile           drawn the way phones and tablets do it, and without keys
  --headless         without any picture, as fast as it goes
)";

Options& Options::given() {
    // Made at the first call; later calls return the same object, so what read writes into it is
    // seen by all who ask.
    static Options options;
    return options;
}

// "18:30" gives 18 * 3600 + 30 * 60 = 66600. An empty clock throws too, so ask only when one was
// given.
float Options::clockSeconds() const {
    int hour = 0, minute = 0;
    if (std::sscanf(clock.c_str(), "%d:%d", &hour, &minute) != 2 || hour < 0 || hour > 23 || minute < 0 || minute > 59)
        throw std::invalid_argument("\"" + clock + "\" is no time like 18:30");
    return static_cast<float>(hour * 3600 + minute * 60);
}

void Options::read(int count, char** words) {
    // Starts at 1 because word 0 is the program's own name.
    for (int i = 1; i < count; i++) {
        std::string word = words[i];
        // Moves i on as it takes the value, so that the loop does not read the value as an option.
        auto        next = [&]() -> std::string {
            if (i + 1 == count) throw std::invalid_argument(word + " wants a word after it");
            return words[++i];
        };
        if (word == "--picture") picture = next();
        else if (word == "--seconds") seconds = toFloat(next());
        else if (word == "--clock") clock = next();
        else if (word == "--place") place = next();
        else if (word == "--sound") sound = next();
        else if (word == "--look") look = next();
        else if (word == "--language") language = next();
        else if (word == "--scene") scene = next();
        else if (word == "--seed") seed = static_cast<uint64_t>(toInt(next()));
        else if (word == "--headless") headless = true;
        else if (word == "--mobile") mobile = true;
        else if (word == "--size") {
            std::string size = next();
            if (std::sscanf(size.c_str(), "%dx%d", &width, &height) != 2 || width < 64 || height < 64)
                throw std::invalid_argument("\"" + size + "\" is no size like 960x540");
        } else if (word == "--help") {
            std::fputs(help, stdout);
            // Ends the program at once; words after --help are not looked at.
            std::exit(0);
        } else throw std::invalid_argument("\"" + word + "\" is no option; --help lists them");
    }
}
