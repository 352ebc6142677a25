/*
 * Turns one row of the server's JSON into a SharedSet; each value goes through text(), so missing,
 * null or nested ones end as empty, 0 or false instead of failing.
 */
#include "editor/shared_set.hpp"

#include "online/answers.hpp"

#include <nlohmann/json.hpp>

using Json = nlohmann::json;

// Numbers may come as texts and texts as numbers: the server is not the only one who writes them.
static std::string text(const Json& row, const char* name, int longest = SharedSet::LongestName) {
    auto found = row.find(name);
    if (found == row.end() || found->is_null() || found->is_structured()) return "";
    return answers::line(found->is_string() ? found->get<std::string>() : found->dump(), longest);
}

static int64_t number(const Json& row, const char* name) {
    std::string digits = text(row, name);
    // Eighteen digits always fit an int64_t, so std::stoll cannot overflow; a sign, a point or a
    // longer number gives 0.
    return digits.empty() || digits.size() > 18 || digits.find_first_not_of("0123456789") != digits.npos ? 0 : std::stoll(digits);
}

static bool flag(const Json& row, const char* name) {
    std::string value = text(row, name);
    return value == "true" || value == "True" || value == "1";
}

std::string inFours(int64_t number) {
    std::string digits = std::to_string(number), text;
    for (size_t i = 0; i < digits.size(); i++) {
        // 123456789012 becomes 1234 5678 9012; past sixteen digits the last group just grows.
        if (i == 4 || i == 8 || i == 12) text += ' ';
        text += digits[i];
    }
    return text;
}

std::optional<SharedSet> SharedSet::read(const std::string& words) {
    Json row = Json::parse(words, nullptr, false);
    if (!row.is_object()) return {};
    SharedSet set{number(row, "pid"), text(row, "title", LongestTitle), text(row, "name"), static_cast<int>(number(row, "ver")), flag(row, "canedit"), text(row, "date"),
                  text(row, "PropsCnt"), text(row, "pop"), text(row, "filename"), flag(row, "openlist")};
    // 0 stands for no set, so a row without a usable pid is dropped.
    return set.pid ? std::optional(set) : std::nullopt;
}
