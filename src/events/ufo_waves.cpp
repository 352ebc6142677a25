/*
 * Reads the enemies' wave programmes from Waves.tsv into lists of Waves, one list for each
 * programme name. The table is read once, on the first call of named, and kept for as long as the
 * program runs; waveOf turns one row into one wave. Waves are added to their programme in the
 * order in which the rows are read.
 */
#include "events/ufo_waves.hpp"

#include "core/string_split.hpp"
#include "platform/content/records.hpp"
#include "platform/enum_members.hpp"

#include <map>

static const RegisterMembers<UFOMoveMode>   modes;
static const RegisterMembers<WaveCondition> conditions;
static const RegisterMembers<UFOWaveKind>   kinds;
static const RegisterMembers<UFOEnemyKind>  enemies;

/// programme, ends, seconds, speed, moves, calls, every, again, theirs, boss, safe, points (where it calls whoever comes next)
static Waves waveOf(const std::vector<std::string>& row) {
    const std::vector<std::string> yes{"yes", "no"};
    Waves wave;
    wave.WaveEndType = enumNamed<WaveCondition>(row[1]);
    wave.TimeLimit = toFloat(row[2]);
    wave.SpeedSet = toFloat(row[3]);
    wave.wmovemode = enumNamed<UFOMoveMode>(row[4]);
    // An empty part, from an empty cell or a double space, names no enemy and is left out.
    for (auto& kind : StringSplit::Split(row[5], " "))
        if (!kind.empty()) wave.enemyTypes.push_back(enumNamed<UFOEnemyKind>(kind));
    wave.SpawnInterval = toFloat(row[6]);
    wave.SpawnLoop = oneOf(row[7], yes) == "yes";
    wave.waveType = enumNamed<UFOWaveKind>(row[8]);
    wave.BossBGMStart = oneOf(row[9], yes) == "yes";
    // One column sets two flags: "yes" gives InvincibleWave, "hits" gives Muteki, "no" gives
    // neither.
    wave.InvincibleWave = oneOf(row[10], {"yes", "no", "hits"}) == "yes";
    wave.Muteki = row[10] == "hits";                   // until it has been hit often enough
    wave.Points = row[11];
    wave.SpawnedOnMoved = !wave.Points.empty();
    return wave;
}

static const ReadAtStart table([] { Waves::named(""); });

const std::vector<Waves>& Waves::named(const std::string& programme) {
    static const auto all = [] {
        std::map<std::string, std::vector<Waves>> programmes;
        Table::plain(CONTENT_FOLDER "/objects/Waves.tsv").each(0, [&](auto& row) { programmes[row[0]].push_back(waveOf(row)); });
        return programmes;
    }();
    // Static, so that the reference returned for an unknown name stays valid.
    static const std::vector<Waves> none;
    auto found = all.find(programme);
    return found == all.end() ? none : found->second;
}
