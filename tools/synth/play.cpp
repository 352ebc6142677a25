#include "play.hpp"

#include <algorithm>
#include <cmath>
#include <tuple>

// ---------------------------------------------------------------- a layer

namespace {

/// How a layer sounds this time.
struct Tone {
    double hertz = 0;                               // what frequencies below 20 multiply; 0: the layer's own
    double length = 0;
    char   vowel = 0;
    double loop = 0;                                // the seconds it fills without beginning or end
    int    grain = 0;                               // no two drops or claps have the same noise
};

struct Mouth {
    double hertz[3], volume[3];                     // its three resonances
};

}

static const std::map<char, Mouth> mouths{
    {'a', {{820, 1300, 2700}, {1, .8, .3}}},  {'i', {{310, 2250, 3000}, {1, .5, .35}}},
    {'u', {{360, 1150, 2300}, {1, .5, .15}}}, {'e', {{520, 1850, 2600}, {1, .55, .3}}},
    {'o', {{500, 900, 2500}, {1, .8, .15}}},  {'n', {{270, 1000, 2200}, {.7, .15, .05}}},
};

static size_t samplesIn(double seconds) {
    return size_t(std::nearbyint(seconds * Rate));
}

static double power(const Samples& x) {
    double sum = 1e-12;
    for (float v : x) sum += v * v;
    return sum;
}

static Samples spoken(const Samples& x, const std::vector<Vowel>& vowels, double size, const Samples& pitch, bool loop) {
    // Every second resonance is upside down, or they would cancel in between.
    static constexpr struct { double sign, sharpness; } resonances[] = {{1, 6}, {-1, 9}, {1, 10}};
    Samples out(x.size());
    for (int r = 0; r < 3; ++r) {
        Course hertz, volume;
        for (const Vowel& vowel : vowels) {
            hertz.push_back({vowel.at, mouths.at(vowel.letter).hertz[r] * size});
            volume.push_back({vowel.at, mouths.at(vowel.letter).volume[r] * resonances[r].sign});
        }
        Samples centre = followInOctaves(hertz, x.size()), level = follow(volume, x.size());
        for (size_t i = 0; i < x.size(); ++i) centre[i] = std::max(centre[i], pitch[i]);
        Samples band = filtered(x, Filter::Band, centre, resonances[r].sharpness, loop);
        for (size_t i = 0; i < x.size(); ++i) out[i] += level[i] * band[i];
    }
    double evened = std::sqrt(power(x) / power(out)) * mouths.at(vowels.back().letter).volume[0];
    for (float& v : out) v *= float(evened);
    return out;
}

/// `copy`: at how many times the pitch; higher copies die sooner.
static Samples playOnce(const Layer& layer, const Tone& tone, double copy) {
    const Envelope& env = layer.envelope;
    double length = layer.length ? layer.length : tone.length, note = tone.hertz ? tone.hertz : layer.voice;
    double sooner = std::max(1., copy), rise = env.rise + 1e-6, fall = env.fall / sooner + 1e-6, end = env.end / sooner;
    size_t count = samplesIn(tone.loop ? tone.loop : env.rings ? rise + fall : length + end);

    auto frequencies = [&](Course course, double times) {
        for (Point& point : course) point.value *= times * (point.value < 20 ? note : 1);
        return followInOctaves(course, count);
    };

    Samples x, pitch(count);
    if (layer.wave == Wave::Noise) {
        x = noise(layer.place + 7919 * tone.grain, count);
    } else {
        pitch = frequencies(layer.pitch, copy);
        if (layer.vibrato.rate) {
            Samples sway = swayed(layer.vibrato, count, tone.loop, layer.place + 50, 0);
            double  grow = layer.vibrato.grow + 1e-6;
            for (size_t i = 0; i < count; ++i) {
                double depth = layer.vibrato.depth / 12 * std::min((i / Rate + 1e-6) / grow, 1.);
                pitch[i] *= std::exp2(float(depth) * sway[i]);
            }
        }
        x = oscillate(layer.wave, pitch, tone.loop);
    }

    for (const Filter& filter : layer.filters) x = filtered(x, filter.kind, frequencies(filter.hertz, 1), filter.sharpness, tone.loop);
    if (layer.speaks)                               // a sung word opens from closed lips
        x = spoken(x, tone.vowel ? std::vector<Vowel>{{0, 'n'}, {.06, tone.vowel}} : layer.vowels, layer.mouth, pitch, tone.loop);
    if (layer.tremolo.rate) {
        Samples sway = swayed(layer.tremolo, count, tone.loop, layer.place + 70, .25);
        for (size_t i = 0; i < count; ++i) x[i] *= 1 - float(layer.tremolo.depth) * (1 - sway[i]) / 2;
    }

    // Straight up, down to the level to hold, and after the end down to nothing.
    auto cube = [](double v) { return v * v * v; };
    auto held = [&](double t) {
        return std::min(t / rise, 1.) * (env.hold + (1 - env.hold) * cube(std::clamp(1 - (t - rise) / fall, 0., 1.)));
    };
    if (!tone.loop)
        for (size_t i = 0; i < count; ++i) {
            double t = i / Rate;
            x[i] *= float(env.rings || t < length ? held(t) : held(length) * cube(std::clamp(1 - (t - length) / end, 0., 1.)));
        }
    Samples volume = follow(layer.volume, count);
    for (size_t i = 0; i < count; ++i) x[i] *= volume[i];
    return x;
}

/// What hangs over the end goes on at the beginning of a loop, or is lost.
static void add(Samples& out, const Samples& in, double volume, size_t start, bool loop) {
    for (size_t done = 0; done < in.size() && (start < out.size() || loop);) {
        start %= out.size();
        size_t count = std::min(in.size() - done, out.size() - start);
        for (size_t i = 0; i < count; ++i) out[start + i] += float(volume) * in[done + i];
        done += count;
        start += count;
    }
}

static Samples playLayer(const Layer& layer, const Tone& tone) {
    Samples x = playOnce(layer, tone, 1);
    for (const Copy& copy : layer.copies) add(x, playOnce(layer, tone, copy.times), copy.volume, 0, false);
    return x;
}

// ---------------------------------------------------------------- effects, voices and loops

static Samples playLayers(const Sound& sound) {
    Samples out(samplesIn(sound.seconds));
    for (const Layer& layer : sound.layers) {
        Tone tone;
        tone.length = sound.seconds - layer.start - layer.envelope.end;
        auto play = [&](double when, double hertz, double volume) {
            tone.hertz = hertz;
            add(out, playLayer(layer, tone), volume, samplesIn(layer.start + when), sound.loop);
        };
        if (layer.grains.count) {
            const Grains& grains = layer.grains;
            Dice dice(layer.place + 90);
            auto chance = [&] { return (dice.next() + 1) / 2; };
            for (int i = 0; i < grains.count; ++i) {
                double when = (i + chance()) * grains.seconds / grains.count;
                tone.grain = i;
                double hertz = grains.lowest * std::pow(grains.highest / grains.lowest, chance());
                play(when, hertz, .3 + .7 * chance());
            }
        } else if (!layer.notes.empty()) {
            tone.length = layer.gap;
            for (size_t i = 0; i < layer.notes.size(); ++i)
                if (double note = layer.notes[i]) play(i * layer.gap, note < 20 ? note * layer.voice : note, 1);      // "1" is the speaker's own
        } else {
            tone.loop = sound.loop && layer.steady ? sound.seconds : 0;
            play(0, 0, 1);
        }
    }
    Samples dry = out;
    double  level = sound.echoLevel;
    for (int i = 1; level >= .02; ++i, level *= sound.echoLevel) add(out, dry, level, samplesIn(i * sound.echoSeconds), sound.loop);
    return out;
}

// ---------------------------------------------------------------- tunes

static void addPanned(std::vector<Samples>& sides, const Samples& in, double volume, double pan, size_t start, bool loop) {
    double angle = (pan + 1) * 3.14159265358979 / 4;
    add(sides[0], in, volume * std::cos(angle), start, loop);
    add(sides[1], in, volume * std::sin(angle), start, loop);
}

/// What the walls of a small hall send back: no bass, and softer highs each time. In a loop the end rings on into the beginning.
static Samples answered(const Samples& in, size_t wider, bool loop) {
    struct Wall {
        size_t  away;
        Samples path;
        size_t  at = 0;
        float   soft = 0;

        Wall(size_t away) : away(away), path(away) {}
        float next(float sent, float back) {
            float heard = path[at];
            soft += .6f * (heard - soft);
            path[at] = sent + back * soft;
            at = (at + 1) % away;
            return heard;
        }
        float spread(float sent) {
            float heard = path[at], out = heard - .5f * sent;
            path[at] = sent + .5f * out;
            at = (at + 1) % away;
            return out;
        }
    };
    Wall walls[] = {1117 + wider, 1259 + wider, 1381 + wider, 1499 + wider}, corners[] = {337 + wider, 113 + wider};
    Samples bright = filtered(in, Filter::High, Samples(in.size(), 280), .7, loop), out(in.size());
    for (int round = 0; round < (loop ? 2 : 1); ++round)
        for (size_t i = 0; i < in.size(); ++i) {
            float sum = 0;
            for (Wall& wall : walls) sum += wall.next(bright[i], .8f);
            out[i] = corners[1].spread(corners[0].spread(sum / 4));
        }
    return out;
}

static std::vector<Samples> playTracks(const Sound& tune) {
    std::vector<Samples> sides(2, Samples(samplesIn(tune.seconds)));
    for (const Track& track : tune.tracks) {
        const Instrument& instrument = *track.instrument;
        Samples all(sides[0].size());
        std::map<std::tuple<double, double, char>, std::vector<Samples>> played;    // the same note comes often
        for (const Note& note : track.notes) {
            auto& layers = played[{note.hertz, note.length, note.vowel}];
            if (layers.empty())
                for (const Layer& layer : instrument.layers)
                    layers.push_back(playLayer(layer, {note.hertz, note.length, note.vowel, 0}));
            for (size_t i = 0; i < layers.size(); ++i)
                add(all, layers[i], note.volume, samplesIn(note.start) + samplesIn(instrument.layers[i].start), tune.loop);
        }
        addPanned(sides, all, instrument.volume, instrument.pan, 0, tune.loop);
        double level = instrument.echoLevel;
        for (int i = 1; level >= .02; ++i, level *= instrument.echoLevel)           // answers from right and left in turn
            addPanned(sides, all, instrument.volume * level, i % 2 ? .6 : -.6,
                      samplesIn(i * instrument.echoBeats * tune.beat), tune.loop);
    }
    if (tune.room)
        for (size_t i = 0; i < sides.size(); ++i) add(sides[i], answered(sides[i], i * 23, tune.loop), tune.room, 0, false);
    if (!tune.stereo) {
        add(sides[0], sides[1], 1, 0, false);
        sides.pop_back();
    }
    return sides;
}

// ---------------------------------------------------------------- finishing

/// The loudest stretch of so many seconds, without what small speakers swallow.
static double loudness(const std::vector<Samples>& sides, double seconds) {
    size_t total = sides[0].size(), window = std::min(total, samplesIn(seconds));
    std::vector<double> sums(total + 1);
    for (const Samples& side : sides) {
        Samples heard = filtered(side, Filter::High, Samples(total, 300), .7, false);
        double  sum = 0;
        for (size_t i = 0; i < total; ++i) sums[i + 1] += sum += heard[i] * heard[i] / sides.size();
    }
    double most = 1e-12;
    for (size_t i = window; i <= total; ++i) most = std::max(most, sums[i] - sums[i - window]);
    return std::sqrt(most / window);
}

/// Begins a loop at the stillest of its last samples, so that the first start does not click.
static void turnToStillest(std::vector<Samples>& sides) {
    auto level = [&](size_t i) {
        float sum = 0;
        for (const Samples& side : sides) sum += std::abs(side[i]);
        return std::nearbyint(sum * 1e4);
    };
    size_t total = sides[0].size(), still = total - samplesIn(.02);
    for (size_t i = still; i < total; ++i)
        if (level(i) < level(still)) still = i;
    for (Samples& side : sides) std::rotate(side.begin(), side.begin() + still, side.end());
}

std::vector<Samples> play(const Sound& sound) {
    std::vector<Samples> sides = sound.tune() ? playTracks(sound) : std::vector<Samples>{playLayers(sound)};
    if (!sound.tune()) sides[0] = filtered(sides[0], Filter::High, Samples(sides[0].size(), 110), .7, sound.loop);

    double wanted = sound.loop || sound.tune() ? .1 : .2;
    double gain = wanted * sound.volume / loudness(sides, sound.tune() ? 3 : .05);
    for (Samples& side : sides)
        for (float& v : side) {
            v *= float(gain);
            if (std::abs(v) > .6f)                  // peaks bend instead of breaking off
                v = std::copysign(.6f + .35f * std::tanh((std::abs(v) - .6f) / .35f), v);
        }

    if (sound.loop) turnToStillest(sides);
    else
        for (Samples& side : sides)
            for (size_t i = 0, count = samplesIn(.01); i < count; ++i) side[side.size() - 1 - i] *= float(i) / (count - 1);
    return sides;
}
