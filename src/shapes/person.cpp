#include "platform/log.hpp"
#include "shapes/person_finish.hpp"
#include "shapes/person_tables.hpp"
#include "shapes/things.hpp"

using namespace tailor;

PersonLook PersonLook::wearing(const std::string& outfit) {
    const Tables& tables = Tables::read();
    auto          it = tables.outfits.find(outfit);
    if (it == tables.outfits.end()) throw std::runtime_error("No outfit is called " + outfit);
    return it->second.wearer;
}

PersonLook PersonLook::ofCast(int id) {
    const Tables& tables = Tables::read();
    auto          it = tables.cast.find(id);
    if (it == tables.cast.end()) throw std::runtime_error("Nobody of the cast has the number " + std::to_string(id));
    return it->second;
}

Person::Grip Person::grip(bool right, float closed) {
    float side = right ? -1 : 1;
    return {Quat::angles(0, 0, side * 85 * closed), Quat::angles(0, 0, side * 105 * closed), Quat::angles(55 * closed, 0, 0)};
}

namespace {

/// Puts one person together from the parts that the other files make.
class Maker {
public:
    explicit Maker(const PersonLook& look) : look(look), f(look), rest(f.rest()) {}

    PersonRef make() {
        const Tables& tables = Tables::read();
        wears = Tables::dyed(row(tables.outfits, look.outfit, f.girl ? "CharaPlayerGirl/vovuziItokoBody(Player" : "CharaPlayerBoy/Boku_Uniform1(Player").pieces, look.colours);
        if (!look.hair.empty()) hairstyle = row(tables.hair, look.hair, f.girl ? "Girl_HairSemilVovuzi_hnum8" : "hairMain_hnum0");
        if (!look.face.empty()) faceStyle = row(tables.faces, look.face, "FaceDaru");

        person->bones = f.skeleton();
        findPlaces();
        dress();
        growHead();
        putOn();
        finish();
        return person;
    }

private:
    const PersonLook&       look;
    const Figure            f;
    std::vector<Mesh::Rest> rest;
    Pieces                  wears;
    Tables::Hairstyle       hairstyle;
    FaceStyle               faceStyle;
    std::shared_ptr<Person> person = std::make_shared<Person>();

    Model       body, skirt, hair;
    Model       crown;                                     // the head under the hair: part of the body, but not from afar
    FacePicture face;
    Model       middleFace, farFace;
    std::vector<std::pair<std::string, Model>> worn;

    /// Who asks for clothes that nobody has sewn is still dressed.
    template <class Row>
    static const Row& row(const std::map<std::string, Row>& table, const std::string& name, const char* otherwise) {
        auto it = table.find(name);
        if (it != table.end()) return it->second;
        logOnce("People have no \"" + name + "\"");
        return table.at(otherwise);
    }

    /// Things are made for a head of 22 cm across and a trunk of 1.56 m.
    void findPlaces() {
        float h = f.head, head = h * .88f / .22f, trunk = f.size;
        person->places = {
            {"hat", "Head", {0, f.chin + .77f * h, -.045f * h}, head},
            {"glasses", "Head", {0, f.chin + (f.child ? .375f : .392f) * h, .375f * h}, h * 4.6f},
            {"mask", "Head", {0, f.chin + .19f * h, .355f * h}, h * 4.2f},
            {"ears", "Head", {0, f.chin + .40f * h, -.03f * h}, head},
            {"wings", "UpperChest", {0, f.heightOf(3.2f), -f.chestGirth.deep - .02f * f.size}, trunk},
            {"tail", "Hips", {0, f.heightOf(1.3f), -f.hipGirth.deep - .01f * f.size}, trunk},
            {"back", "UpperChest", {0, f.heightOf(2.9f), -f.chestGirth.deep - .02f * f.size}, trunk},
            {"front", "Chest", {0, f.heightOf(2.9f), f.chestGirth.deep + .02f * f.size}, trunk},
            {"belt", "Hips", {0, f.heightOf(1.8f), 0}, trunk},
            {"left hand", "LeftHand", f.joints[LeftHand] + Figure::along(false) * (.45f * f.hand), trunk},
            {"right hand", "RightHand", f.joints[RightHand] + Figure::along(true) * (.45f * f.hand), trunk}};
    }

    void dress() {
        each(wears, "fur", [&](const Piece& p) { furred = true, fur = p.colour; });
        sewBody(body, f, wears, skin());
        trim(body, f, wears);
        hangSkirts(skirt, f, wears);
        print(skirt, f, wears);
        for (Corner& c : skirt.corners) c.hangs = f.size * std::pow(clamp01((f.hip - c.at.y) / (f.hip - f.knee)), 1.5f);        // all layers alike
    }

    bool   furred = false;                                 // some costumes are coloured all over, face too
    Colour fur;
    Colour skin() const { return furred ? fur : alive(look.skin); }
    static Colour alive(Colour colour) { return {colour.r, colour.g, colour.b, 0}; }       // as Person tells, lamps dye it more than cloth

    void growHead() {
        bool hidden = false, fringe = false;
        each(wears, "hair", [&](const Piece& p) { hidden |= p("hidden") > 0, fringe |= p("fringe") > 0; });
        Colour hairColour = furred ? fur * .9f : alive(look.hairColour);
        each(wears, "wig", [&](const Piece& p) { hairstyle = row(Tables::read().hair, p.thing, "hairMain_hnum0"), hairColour = p.colour; });
        bool   covered = !hairstyle.locks.empty() && !hidden && !fringe;
        Colour scalp = furred || hidden || hairstyle.locks.empty() ? skin() * 1.22f : hairColour;
        Model  head = makeHead(f, faceStyle, skin(), scalp, hairstyle.forehead);
        PersonLook painted = look;
        painted.skin = skin();
        painted.hairColour = hairColour;
        face = drawFace(head, f, faceStyle, painted);
        middleFace = drawFarFace(head, f, faceStyle, painted, false);
        farFace = drawFarFace(head, f, faceStyle, painted, true);
        for (Model* part : {&face.face, &face.pupils, &middleFace, &farFace})
            for (Corner& c : part->corners) c.colour.a = skin().a;
        if (fringe) {
            Piece lock;
            lock.shape = "fringe";
            lock.numbers = {{"end", .575f}, {"lift", 0}, {"thick", .018f}, {"wide", 14}};
            growHair(hair, head, f, {lock}, hairColour);
        } else if (!hidden) {
            growHair(hair, head, f, hairstyle.locks, hairColour);
            if (hairstyle.ears) addEars(head, f, skin());
        }
        bool hat = look.hat;
        each(wears, "worn", [&](const Piece& p) { hat |= p.slot == "hat"; });
        if (hat) flattenFringe();
        each(wears, "hood", [&](const Piece& p) { addHood(body, f, p); });
        if (covered) crown = underHair(head, f, hairstyle.forehead);
        body.append(head);
    }

    /// So that no strand comes through the band of a hat.
    void flattenFringe() {
        float h = f.head;
        for (Corner& c : hair.corners) {
            Vec3  out{c.at.x, 0, c.at.z + .045f * h};
            float away = length(Vec3{out.x / (.395f * h), 0, out.z / (.405f * h)}), under = smooth(.60f, .72f, (c.at.y - f.chin) / h);
            if (away > 1 && out.z > -.05f * h) c.at -= out * ((1 - 1 / away) * under);
        }
    }

    /// Hats, wings and bags are things of the town, hung on a bone.
    void putOn() {
        each(wears, "worn", [&](const Piece& p) {
            const Colour colours[] = {p.colour, p.other};
            const Thing* thing = Things::find(p.thing, colours);
            auto         place = std::find_if(person->places.begin(), person->places.end(), [&](const Person::Place& it) { return it.name == p.slot; });
            if (!thing || !thing->near || place == person->places.end()) return;
            Model   model;
            Weights weights = bound(jointNamed(place->bone));
            float   size = place->size * p("size", 1);
            for (const Vertex& v : thing->near->vertices) {
                model.add(place->at + v.at * size + Vec3{p("x"), p("y"), p("z")} * (.01f * f.size), unpacked(v.colour), weights);
                model.corners.back().normal = v.normal;
            }
            for (size_t i = 0; i + 2 < thing->near->indices.size(); i += 3)
                model.faces.push_back({static_cast<int>(thing->near->indices[i]), static_cast<int>(thing->near->indices[i + 1]), static_cast<int>(thing->near->indices[i + 2])});
            model.folds.resize(model.faces.size());
            model.pieces = thing->near->pieces;
            auto there = std::ranges::find(worn, p.slot, [](auto& one) { return one.first; });
            if (there == worn.end()) return worn.push_back({p.slot, std::move(model)});
            for (Mesh::Piece piece : model.pieces) {         // a bear's ears and its horns
                piece.first += static_cast<uint32_t>(there->second.faces.size() * 3);
                there->second.pieces.push_back(piece);
            }
            there->second.append(model);
        });
    }

    static constexpr int Near = 4000, Middle = 1000, Far = 300;                // triangles

    static Model withoutGlass(Model m) {
        auto   piece = m.pieces.begin();
        size_t kept = 0;
        for (size_t i = 0; i < m.faces.size(); i++) {
            while (piece != m.pieces.end() && i * 3 >= piece->first + piece->count) ++piece;
            if (piece == m.pieces.end() || piece->surface != Surface::Clear) m.faces[kept++] = m.faces[i];
        }
        m.faces.resize(kept);
        m.folds.resize(kept);
        return m;
    }

    static Model joined(Model body, const Model& part) {
        body.append(part);
        return body;
    }

    void finish() {
        std::vector<Model*> all{&body, &skirt, &hair};
        for (auto& [slot, model] : worn) all.push_back(&model);
        light(all);

        int near = static_cast<int>(face.face.faces.size() + face.pupils.faces.size() + crown.faces.size());
        for (const Model* m : all) near += static_cast<int>(m->faces.size());
        if (near > Near)                                   // much of the body is flat, and prints are finer than they need be
            body = simplified(body, f, static_cast<int>(body.faces.size()) - (near - Near));

        auto finished = [&](const Model& m, const char* name) { return m.corners.empty() ? nullptr : m.finished(name, jointNames(), rest); };
        person->body = joined(body, crown).finished("Mesh", jointNames(), rest);
        person->skirt = finished(skirt, "Skirt");
        person->hair = finished(hair, "hair");
        person->face = finished(face.face, "face");
        person->pupils = finished(face.pupils, "pupil");
        for (auto& [slot, model] : worn)
            person->worn.push_back({slot, finished(model, slot.c_str())});

        // From afar everything is one. Bodies get flatter there, so what is drawn on them must stand off further.
        Model whole;
        for (const Model* m : all) whole.append(withoutGlass(*m));
        for (Corner& c : whole.corners)
            if (c.drawn) c.at += c.normal * .006f;
        whole.shapes.erase(std::remove_if(whole.shapes.begin(), whole.shapes.end(), [](const Model::Shape& s) { return s.name != "SkirtSit"; }), whole.shapes.end());
        whole = simplified(whole, f, Middle - static_cast<int>(middleFace.faces.size()));
        person->middle = joined(whole, middleFace).finished("middle", jointNames(), rest);
        whole = simplified(whole, f, Far - static_cast<int>(farFace.faces.size()));
        person->far = joined(whole, farFace).finished("far", jointNames(), rest);
    }
};

}

PersonRef tailor::makeAnew(const PersonLook& look) {
    return Maker(look).make();
}
