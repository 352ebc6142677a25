#include "events/ufo_waves.hpp"

#include "core/string_split.hpp"
#include "core/table_text_loader.hpp"
#include "platform/enum_members.hpp"

#include <map>

static const RegisterMembers<UFOMoveMode, UFOMoveMode::MoveToPlayerPosInstant> modes;
static const RegisterMembers<WaveCondition, WaveCondition::DestroyMe>          conditions;
static const RegisterMembers<UFOWaveKind, UFOWaveKind::BlackSphere4>           kinds;
static const RegisterMembers<UFOEnemyKind, UFOEnemyKind::ToriSpeed2>           enemies;

/// programme, ends, seconds, speed, moves, calls, every, again, theirs, boss, safe, points (where it calls whoever comes next)
static Waves waveOf(const TableTextLoader::Row& row) {
    Waves wave;
    wave.WaveEndType = enumNamed<WaveCondition>(row[1]);
    wave.TimeLimit = std::stof(row[2]);
    wave.SpeedSet = std::stof(row[3]);
    wave.wmovemode = enumNamed<UFOMoveMode>(row[4]);
    for (auto& kind : StringSplit::Split(row[5], " "))
        if (!kind.empty()) wave.enemyTypes.push_back(enumNamed<UFOEnemyKind>(kind));
    wave.SpawnInterval = std::stof(row[6]);
    wave.SpawnLoop = row[7] == "yes";
    wave.waveType = enumNamed<UFOWaveKind>(row[8]);
    wave.BossBGMStart = row[9] == "yes";
    wave.InvincibleWave = row[10] == "yes";
    wave.Muteki = row[10] == "hits";                   // until it has been hit often enough
    wave.Points = row[11];
    wave.SpawnedOnMoved = !wave.Points.empty();
    return wave;
}

const std::vector<Waves>& Waves::named(const std::string& programme) {
    static const auto all = [] {
        std::map<std::string, std::vector<Waves>> programmes;
        auto rows = TableTextLoader::LoadRecords("objects/Waves").value();
        for (auto& row : rows) programmes[row[0]].push_back(waveOf(row));
        return programmes;
    }();
    static const std::vector<Waves> none;
    auto found = all.find(programme);
    return found == all.end() ? none : found->second;
}
