#include "people/lip_sync_script.hpp"

#include "people/character_status.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"

static const RegisterMembers<MouthKana> sounds;
static const Register<LipSyncScript> type("LipSyncScript");

void LipSyncScript::onWake() { status = object()->get<CharacterStatus>(); }

void LipSyncScript::SetMouth(float speed, std::vector<MouthKana> sounds) {
    spd = speed;
    mouthData = std::move(sounds);
    cnt = -1;
    wait = 0;
}

std::string LipSyncScript::GetNowMouth() const {
    return cnt >= 0 && cnt < static_cast<int>(mouthData.size()) ? enumName(mouthData[static_cast<size_t>(cnt)]) : "";
}

/// What follows a consonant: the last letter of its name says it.
static MouthKana vowelOf(const std::string& name) {
    switch (name[name.find_first_of("aiueo")]) {
    case 'a': return MouthKana::a;
    case 'i': return MouthKana::i;
    case 'u': return MouthKana::u;
    case 'e': return MouthKana::e;
    default: return MouthKana::o;
    }
}

/// One frame's step towards it. A consonant is there for a single frame, then its vowel takes over.
static MouthKana show(CharacterStatus& face, MouthKana sound) {
    switch (sound) {
    case MouthKana::n: face.SetShapeMouthClose(); return sound;
    case MouthKana::a: face.SetShapeMouthA(); return sound;
    case MouthKana::i: face.SetShapeMouthI(); return sound;
    case MouthKana::u: face.SetShapeMouthU(); return sound;
    case MouthKana::e: face.SetShapeMouthE(); return sound;
    case MouthKana::o: face.SetShapeMouthO(); return sound;
    case MouthKana::ng: face.SetShapeMouthOpen50(); return sound;
    default: break;
    }
    auto& name = enumName(sound);
    if (name.empty()) {
        face.SetShapeMouthCloseAnime();
        return sound;
    }
    MouthKana vowel = vowelOf(name);
    if (std::string("mpb").find(name[0]) != std::string::npos) face.SetShapeMouthClose();
    else if (vowel == MouthKana::u) face.SetShapeMouthOpen25();
    else face.SetShapeMouthOpen50();
    return vowel;
}

void LipSyncScript::onLateStep() {
    if (!status) return;
    wait -= spd * Time::step() * 30;
    if (wait <= 0) {
        wait += 1;                             // what a frame was late is not lost: a long line keeps its time
        if (++cnt >= static_cast<int>(mouthData.size())) mouthData.clear();
    }
    if (mouthData.empty()) return status->SetShapeMouthCloseAnime();
    auto& now = mouthData[static_cast<size_t>(cnt)];
    now = show(*status, now);
}
