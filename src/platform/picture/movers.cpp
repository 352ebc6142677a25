#include "platform/picture/movers.hpp"

#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture/frame_light.hpp"
#include "platform/picture/lamps.hpp"
#include "platform/picture/loaded_mesh.hpp"
#include "platform/roof.hpp"
#include "platform/sight/present.hpp"
#include "platform/town_wear.hpp"
#include "platform/world.hpp"

#include <unordered_set>

constexpr float  NearPeople = 10, MiddlePeople = 22, NearThings = 24, FeetShown = 30;            // metres
constexpr size_t FinePeople = 5, PlainPeople = 12;       // in a crowd, only so many of the nearest have their full mesh, or the next one
constexpr int    Soon = 30;                              // frames until it is seen that a thing was fixed or set free
constexpr float FarThing = 12, LostThing = 100;          // times its size
constexpr float Room = 2;                                // metres that a thing may grow, or be drawn from where it is, until then
constexpr float Leap = 30;                               // metres that viewer and thing may come closer until the next look

void Movers::startFrame() {
    usedRows_ = 0;
    drawing_++;
    if (Time::frame() % 300 == 0) {
        std::erase_if(shapes_, [](auto& one) { return !one.second.who; });
        std::erase_if(roofs_, [](auto& one) { return !one.second.who; });
        std::erase_if(faded_, [](auto& one) { return !one.second.who; });
        std::erase_if(vehicles_, [](auto& one) { return one.second.frame < Time::frame() - 1; });
        std::erase_if(floors_, [](auto& one) { return !one.second.who; });
    }
    Ref<Camera> main = Camera::main();
    Vec3        eye = main ? main->object()->position() : Vec3{};
    if (changes_ != Present<Renderer>::changes() || Time::frame() - gathered_ >= Soon || distance(eye, gatheredFor_) > Leap) {
        gatheredFor_ = eye;
        gather();
    }
}

static const Object* rootOf(const SkinnedShape& shape) { return shape.root ? shape.root.get() : shape.object(); }

static const char* const Seated = "SkirtSit";             // the only shape that far meshes keep

void Movers::gather() {
    gathered_ = Time::frame();
    changes_ = Present<Renderer>::changes();
    movers_.clear();
    std::unordered_set<const Object*> whole;             // bodies with a far mesh that has all their parts in it
    std::vector<Shape*>               things;
    std::unordered_map<const Object*, const SkinnedShape*> skirts;
    for (Renderer* one : Present<Renderer>::all()) {
        auto* thing = componentAs<Shape>(one);
        auto* body = thing ? nullptr : componentAs<SkinnedShape>(one);
        if (thing ? thing->fixed : !body) continue;
        movers_.push_back({one, thing, body, false, nullptr, nullptr, nullptr, Room, false, {}});
        if (thing) things.push_back(thing);
        if (body && body->farMeshes[0]) whole.insert(rootOf(*body));
        if (body && body->shapeNamed(Seated) >= 0) skirts[rootOf(*body)] = body;
    }
    if (Time::frame() - joined_ >= Soon || !wholes_.complete()) {        // what has just come is drawn in its parts until then
        joined_ = Time::frame();
        wholes_.gather(things);
    }
    for (Mover& mover : movers_) {
        mover.alone = mover.body && !whole.contains(rootOf(*mover.body));
        mover.whole = wholes_.of(mover.thing);
        if (mover.thing && mover.thing->mesh) {
            constexpr float askew = 1.8f;                // times its size: the box along the axes round a thing that lies askew
            Bounds box = mover.thing->mesh->bounds;
            Vec3   scale = mover.thing->object()->scale();
            float  size = length(box.size() * scale);
            mover.reach = length(box.middle() * scale) + size / 2 + Room;
            mover.lost = distance(mover.thing->object()->position(), gatheredFor_) > size * askew * LostThing + 2 * Leap;
        }
        if (mover.body)
            if (auto skirt = skirts.find(rootOf(*mover.body)); skirt != skirts.end()) mover.skirt = skirt->second;
        if (auto body = mover.body && mover.skirt == mover.body ? mover.body->object()->parent() : Ref<Object>()) mover.legs = body->get<SkinnedShape>().get();
    }
}

static Ogre::Vector4 tintOf(const Renderer& shape, size_t index = 0) {
    const Material* material = index < shape.shared.size() ? shape.shared[index].get() : nullptr;
    Colour          tint = material ? material->colour() : Colour{};
    return {tint.r, tint.g, tint.b, tint.a};
}

/// Where a turn leads the three axes: quicker than to turn them one by one.
struct Axes {
    Vec3 x, y, z;
    explicit Axes(Quat q) {
        Vec3 twice = Vec3{q.x, q.y, q.z} * 2, squares = twice * Vec3{q.x, q.y, q.z}, own = twice * q.w;
        float xy = twice.x * q.y, yz = twice.y * q.z, zx = twice.z * q.x;
        x = {1 - squares.y - squares.z, xy + own.z, zx - own.y};
        y = {xy - own.z, 1 - squares.x - squares.z, yz + own.x};
        z = {zx + own.y, yz - own.x, 1 - squares.x - squares.y};
    }
    Vec3 operator*(Vec3 v) const { return x * v.x + y * v.y + z * v.z; }
};

static Ogre::Matrix4 placeOf(const Object& object) {
    auto [at, turn] = object.drawn();
    auto [x, y, z] = Axes(turn);
    Vec3 size = object.scale();
    x *= size.x, y *= size.y, z *= size.z;
    return {x.x, y.x, z.x, at.x, x.y, y.y, z.y, at.y, x.z, y.z, z.z, at.z, 0, 0, 0, 1};
}

/// Who sits at a desk is looked over, and seen there.
static bool isBelow(const Object& body, float height) {
    constexpr float hair = .2f, sits = .75f;             // metres; share of one's size
    auto bones = body.get<Animator>();
    auto head = bones ? bones->bone(Bone::Head) : nullptr;
    float top = head ? head->drawn().at.y - body.drawn().at.y + hair : 0;
    return head && top < 1.6f * sits * body.scale().y && body.drawn().at.y + top < height;
}

static bool isShownBy(const Camera& camera, const Object& body) {
    constexpr float same = .1f;                          // metres
    return camera.subject && length(flat(camera.subject->middle - body.drawn().at)) < same;
}

/// Whether somebody stands between the camera and whom it shows, or right before the lens.
static bool isInTheWay(const Camera& camera, const Object& body) {
    constexpr float wide = .2f, high = .8f, lens = 1.4f, inIt = .6f;     // metres; half of a body
    constexpr float inHead = .3f, crown = .95f;          // of whoever is below, nothing nearer than that is seen but their crown
    auto& [middle, half, hidden, wall, inwards, talks] = *camera.subject;
    Vec3  eye = camera.object()->drawn().at;
    if (isShownBy(camera, body))                                         // as long as it is not in their head
        return length(flat(middle - eye)) < inHead && std::abs(eye.y - middle.y) < half + inHead;
    Vec3  way = middle - eye, to = body.drawn().at + Up * (high * body.scale().y) - eye;
    float share = dot(to, way) / dot(way, way), far = length(way);
    if (share < 1 && dot(inwards, body.drawn().at - wall) < 0) return true;          // on the far side of a wall that it looks through
    if (share > 1 - half * .4f / far || share * far < -wide) return false;
    if (isBelow(body, eye.y + way.y * std::max(share, 0.f))) return length(flat(to)) < crown;
    if (length(flat(to)) < inIt) return true;
    Vec3 aside = to - way * share;
    aside.y *= .25f;                                     // people are higher than wide
    return length(aside) < wide * body.scale().y + half * .25f * std::max(share, .3f) || length(flat(to)) < lens;
}

/// Who comes there vanishes at once and altogether: half a body would be mist over whoever is behind.
float Movers::faded(const Camera& camera, const Object& body) {
    if (!camera.subject) return 0;
    constexpr float quick = 12;                          // a second
    Faded& it = faded_[&body];
    float  goal = isInTheWay(camera, body) || (!isShownBy(camera, body) && makingWay_.tookSeatOf(body.position())) ? 1 : 0;
    if (it.who != &body || Time::frame() > it.changed + 1) it = {&body, Time::frame(), goal};
    else if (it.changed != Time::frame()) it = {&body, Time::frame(), moveTowards(it.share, goal, quick * Time::realStep())};       // also while the game waits for an answer
    return it.share;
}

/// A car goes with its wheels and panes, as soon as one of them is in the way.
float Movers::withAllParts(const Object& vehicle, float gone, bool before) {
    if (!before) {                                       // a wheel on the far side follows the others
        auto known = vehicles_.find(&vehicle);
        if (known == vehicles_.end() || known->second.frame < Time::frame() - 1) return gone;
        return known->second.frame == Time::frame() ? known->second.gone : known->second.next;
    }
    Vehicle& it = vehicles_[&vehicle];
    if (it.frame != Time::frame()) it = {Time::frame(), it.frame == Time::frame() - 1 ? it.next : gone, 0};
    it.next = std::max(it.next, gone);
    return std::max(it.gone, gone);
}

/// Whether something that moves may hide whom the camera shows. What they wear, ride or drive does not count.
static bool comesBefore(const Camera& camera, const Object& thing, const Bounds& box, float away) {
    constexpr float theirs = 1.2f, worn = .7f;           // metres from them to its middle; of hats and bags, which stay with whoever wears them
    if (!camera.subject || away - length(box.size()) / 2 > distance(camera.subject->middle, camera.object()->drawn().at)) return false;
    auto body = thing.inParents<Body>();
    if (auto wearer = thing.inParents<Animator>()) return length(box.size()) > worn && (camera.subject->talks || !isShownBy(camera, *wearer->object()));
    return !(body && length(flat(body->object()->position() - camera.subject->middle)) < theirs);
}

/// Whether the way from the camera to whom it shows leads through something large, not only past its corner.
static bool isBetween(const Camera& camera, const Shape& thing) {
    constexpr float corner = .5f;                        // metres
    auto [at, turn] = thing.object()->drawn();
    Vec3   size = thing.object()->scale();
    auto   inside = [&](Vec3 point) { return turn.inverse() * (point - at); };
    Vec3   from = inside(camera.object()->drawn().at), way = inside(camera.subject->middle) - from;
    Bounds box{thing.mesh->bounds.low * size, thing.mesh->bounds.high * size};
    float  enters = 0, leaves = 1;
    for (auto side : {&Vec3::x, &Vec3::y, &Vec3::z}) {
        float low = box.low.*side - from.*side, high = box.high.*side - from.*side;
        if (std::abs(way.*side) < 1e-4f) {
            if (low > 0 || high < 0) return false;
            continue;
        }
        enters = std::max(enters, std::min(low / (way.*side), high / (way.*side)));
        leaves = std::min(leaves, std::max(low / (way.*side), high / (way.*side)));
    }
    Vec3 wide = box.size();
    return enters <= leaves && (leaves - enters) * length(way) >= std::min({corner, wide.x / 2, wide.y / 2, wide.z / 2});
}

void Movers::lookFrom(const Object& eye) {
    eye_ = eye.drawn().at;
    inHouse_ = underRoof(eye_);
    wholes_.look(eye_);
}

/// A floor between hides whoever is upstairs or downstairs, but for those on the stairs close by.
bool Movers::onOtherFloor(const Object& it) {
    constexpr int   often = 20;                          // frames between two looks
    constexpr float eyeLevel = 1.2f, storey = 2.6f, near = 12, foot = .3f;   // metres
    Vec3 way = it.position() - eye_;
    if (!inHouse_ || std::abs(way.y + eyeLevel) < storey || length(flat(way)) < near) return false;
    Floored& known = floors_[&it];
    if (known.who != &it || Time::frame() - known.asked >= often)
        known = {&it, Time::frame() - static_cast<int>(it.id() % often),
                 Physics::ray(it.position() + Up * foot, way.y > 0 ? -Up : Up, nullptr, std::abs(way.y), QueryLayers, Triggers::Ignore, Ref<Object>(const_cast<Object*>(&it)))};
    return known.between;
}

void Movers::add(const Camera& camera, const View& view, Order& order) {
    bodies_.clear();
    lookFrom(*camera.object());
    const bool sameEye = distance(eye_, gatheredFor_) <= Leap;           // others look at what is far from the player
    for (auto& whole : wholes_.all()) {
        auto   layer = static_cast<size_t>(whole.top->layer());
        float  away = distance(whole.top->drawn().at, view.eye()), most = camera.layerDistances[layer] > 0 ? camera.layerDistances[layer] : 1e30f;
        if (!whole.shown || !(camera.layers >> layer & 1) || away > whole.size * LostThing || !view.holds(whole.top->drawn().at, whole.size, most)) continue;
        addMesh(wholes_.mesh(whole, away > whole.size * FarThing), *whole.parts[0], *whole.top, away, 0, 0, order);
    }
    for (const Mover& mover : movers_) {
        if ((mover.lost && sameEye) || (mover.whole && mover.whole->shown)) continue;
        const Renderer& one = *mover.who;
        auto layer = static_cast<size_t>(one.object()->layer());
        if (!(camera.layers >> layer & 1) || !one.shown()) continue;
        float most = camera.layerDistances[layer] > 0 ? camera.layerDistances[layer] : 1e30f;
        if (mover.thing && !view.holds(one.object()->position(), mover.reach, most)) continue;       // quickly said of most
        Bounds box = one.bounds();
        if (!view.holds(box, most) || onOtherFloor(mover.body ? *rootOf(*mover.body) : *one.object())) continue;
        if (mover.thing) {
            float away = distance(box.middle(), view.eye());
            auto  wearer = one.object()->inParents<Animator>();          // a hat, a bag or an animal's trunk: none goes alone
            if (wearer && faded(camera, *wearer->object()) > .4f) continue;
            constexpr float small = 3, car = 7;                // metres: what is larger keeps its outline round a hole
            Vec3  size = box.size();
            bool  before = comesBefore(camera, *one.object(), box, away);
            auto  vehicle = (before || !vehicles_.empty()) && !wearer ? one.object()->inParents<Body>() : Ref<Body>();
            bool  whole = std::max({size.x, size.y, size.z}) < (vehicle ? car : small);
            auto [at, turn] = one.object()->drawn();
            bool  theirs = before && wearer && isShownBy(camera, *wearer->object());
            float gone = before && whole && (!wearer || theirs) ? makingWay_.share(&one, {mover.thing->mesh, at, turn, one.object()->scale(), box}, theirs) : 0;
            if (vehicle && whole) gone = withAllParts(*vehicle->object(), gone, before);
            if (gone == 1) continue;
            bool always = std::exchange(looks_.seesThrough, whole ? gone > 0 : before && isBetween(camera, *mover.thing));
            addThing(*mover.thing, away, gone, order);
            looks_.seesThrough = always;
        } else {                                               // the same for all its parts; giants are seen from farther, and one looks at whom it shows
            auto body = rootOf(*mover.body);
            bodies_.push_back({&mover, isShownBy(camera, *body) ? 0 : distance(body->position(), view.eye()) / std::max(body->scale().y, .25f)});
        }
    }

    std::vector<float> people;
    for (auto& [mover, away] : bodies_)
        if (mover->body->farMeshes[0]) people.push_back(away);
    auto nearest = [&](size_t count, float most) {
        if (people.size() <= count) return most;
        std::ranges::nth_element(people, people.begin() + static_cast<ptrdiff_t>(count));
        return std::min(most, people[count]);
    };
    float fine = nearest(FinePeople, NearPeople), plain = nearest(PlainPeople, MiddlePeople);
    for (auto& [mover, away] : bodies_) {
        float gone = faded(camera, *rootOf(*mover->body));
        if (gone == 1) continue;
        addBody(*mover, away, away < fine ? 0 : away < plain ? 1 : 2, gone, order);
        if (mover->body->farMeshes[0] && away < FeetShown) addFeet(*rootOf(*mover->body), away, order);
    }
}

/// A soft spot on the floor, paler the higher somebody jumps. Whoever lies has none: it would show on their blanket.
void Movers::addFeet(const Object& body, float away, Order& order) {
    constexpr float highest = 1.5f, step = .4f;          // metres
    auto bones = body.get<Animator>();
    if (auto hips = bones ? bones->bone(Bone::Hips) : nullptr; hips && hips->up().y < .5f) return;
    Vec3   at = body.drawn().at;
    RayHit floor;
    if (!Physics::ray(at + Up * step, -Up, &floor, highest + step, QueryLayers, Triggers::Ignore, Ref<Object>(const_cast<Object*>(&body)))) return;
    float near = clamp01((FeetShown - away) / 6) * (1 - clamp01((at.y - floor.point.y) / highest));
    order.feet.push_back({{at.x, floor.point.y, at.z}, near * std::lerp(.4f, .62f, indoors(body))});
}

void Movers::addThing(const Shape& shape, float distance, float gone, Order& order) {
    float size = length(shape.bounds().size());
    if (distance > size * LostThing) return;
    float inside = distance < NearThings ? indoors(*shape.object(), shape.bounds().size().y + .1f) : 0;
    addMesh(shape.farMesh && distance > size * FarThing ? shape.farMesh : shape.mesh, shape, *shape.object(), distance, inside, gone, order);
}

void Movers::addMesh(const MeshRef& mesh, const Shape& shape, const Object& at, float distance, float inside, float gone, Order& order) {
    const LoadedMesh& loaded = LoadedMesh::of(mesh);
    Ogre::Matrix4     place = placeOf(at);
    const Material*   material = shape.shared.empty() ? nullptr : shape.shared[0].get();
    order.mark(loaded.spots, place);
    for (size_t i = 0; i < loaded.pieces.size(); i++) {
        Surface surface = loaded.pieces[i].surface;
        Batch&  batch = order.add(Looks::groupOf(surface), looks_.town(surface, material), distance);
        batch.operation = loaded.piece(i);
        batch.world = place;
        batch.own[Batch::Outline] = {1, inside, gone, 0};
        Looks::dress(batch, material);
        if (shape.border.a > 0 && surface != Surface::Clear) addBorder(batch, shape, surface == Surface::Leaves, distance, order);     // panes lie in a frame that has its line
    }
}

/// Leaves would have a line each: so a tree is drawn once to each side, behind itself, and what stands out is a line round it.
void Movers::addBorder(const Batch& thing, const Shape& shape, bool leaves, float distance, Order& order) {
    constexpr int   sides = 8;
    constexpr float wide = 3, branch = 1;                // points; metres: crowns hide the lines of their branches
    const auto operation = thing.operation;              // the order may move it
    const auto place = thing.world;
    bool  leafy = std::ranges::any_of(shape.mesh->pieces, [](auto& piece) { return piece.surface == Surface::Leaves; });
    Vec3  middle = shape.bounds().middle();
    float behind = leaves ? length(shape.bounds().size()) / 2 : branch;
    for (int i = 0; i < (leafy ? sides : 1); i++) {
        float  angle = 2 * Pi * static_cast<float>(i) / sides;
        Batch& line = order.add(Order::Line, leaves ? looks_.leafBorder : leafy ? looks_.barkBorder : looks_.border, distance);
        line.operation = operation;
        line.world = place;
        line.own[Batch::Tint] = {shape.border.r, shape.border.g, shape.border.b, 1};
        line.own[Batch::Middle] = {middle.x, middle.y, middle.z, 1};
        line.own[Batch::Aside] = {wide * std::cos(angle), wide * std::sin(angle), behind, 0};
    }
}

// ---- People ----

/// From where the skin was laid over a bone to where the bone is now.
const Movers::Rows& Movers::bonesOf(const Mover& mover, const Mesh& mesh) {
    if (mover.bent.mesh == &mesh && mover.bent.drawing == drawing_) return *mover.bent.rows;
    if (usedRows_ == rows_.size()) rows_.emplace_back();
    Rows& rows = rows_[usedRows_++];
    mover.bent = {&mesh, &rows, drawing_};
    SkinnedShape& shape = *mover.body;
    auto& bones = shape.bones();
    const Object& root = shape.root ? *shape.root : *shape.object();
    auto [drawnAt, drawnTurn] = root.drawn();            // the bones are shown as far from their true pose as the root is
    Quat  drift = drawnTurn * root.rotation().inverse();
    Axes  drifted(drift);
    Vec3  from = root.position();

    size_t count = std::min({bones.size(), mesh.rest.size(), Batch::MostBones});
    rows.assign(std::max<size_t>(count, 1) * 3, Ogre::Vector4::ZERO);
    for (size_t i = 0; i < count; i++) {
        const Object* bone = bones[i].get();
        if (!bone) bone = &root;
        const Mesh::Rest& rest = mesh.rest[i];
        Vec3 size = bone->scale(), at = drawnAt + drifted * (bone->position() - from);
        Quat now = drift * bone->rotation(), before = rest.turn.inverse();
        Axes bent(now * before);
        if (size.x == size.y && size.y == size.z) bent.x *= size.x, bent.y *= size.x, bent.z *= size.x;          // nearly all bones
        else
            for (auto [axis, along] : {std::pair{&bent.x, Right}, {&bent.y, Up}, {&bent.z, Forward}}) *axis = now * (size * (before * along));
        Vec3 moved = at - bent * rest.at;
        rows[i * 3] = {bent.x.x, bent.y.x, bent.z.x, moved.x};
        rows[i * 3 + 1] = {bent.x.y, bent.y.y, bent.z.y, moved.y};
        rows[i * 3 + 2] = {bent.x.z, bent.y.z, bent.z.z, moved.z};
    }
    return rows;
}

Ogre::VertexData* Movers::shaped(SkinnedShape& shape, const MeshRef& mesh, const std::vector<float>& weights, const MeshRef& legs, const Rows& bones) {
    if (!legs && std::all_of(weights.begin(), weights.end(), [](float weight) { return weight == 0; })) return nullptr;
    Shaped& kept = shapes_[&shape];
    bool    other = kept.who != &shape || kept.mesh != mesh;
    if (other) {
        const LoadedMesh& plain = LoadedMesh::of(mesh);
        kept = {&shape, mesh, {}, std::unique_ptr<Ogre::VertexData>(plain.vertices->clone(false)), vertexBuffer(nullptr, 24, mesh->vertices.size()), nullptr, nullptr};
        kept.vertices->vertexDeclaration->addElement(2, 0, Ogre::VET_FLOAT3, Ogre::VES_TEXTURE_COORDINATES, 1);
        kept.vertices->vertexDeclaration->addElement(2, 12, Ogre::VET_FLOAT3, Ogre::VES_TEXTURE_COORDINATES, 2);
        kept.vertices->vertexBufferBinding->setBinding(2, kept.added);
    }
    if (kept.legs != legs) {
        kept.legs = legs;
        kept.draped = legs ? std::make_unique<Draped>(*mesh, *legs) : nullptr;
    }
    if (other || kept.draped || kept.weights != weights) {
        kept.weights = weights;
        struct Added { Vec3 at, normal; };
        std::vector<Added> added(mesh->vertices.size());
        for (size_t i = 0; i < weights.size() && i < mesh->shapes.size(); i++) {
            if (weights[i] == 0) continue;
            const Mesh::Shape& moves = mesh->shapes[i];
            for (size_t k = 0; k < moves.vertex.size(); k++) {
                added[moves.vertex[k]].at += moves.at[k] * (weights[i] / 100);
                if (k < moves.normal.size()) added[moves.vertex[k]].normal += moves.normal[k] * (weights[i] / 100);
            }
        }
        if (kept.draped) {
            std::vector<Draped::Bent> bent;
            for (size_t i = 0; i + 2 < bones.size(); i += 3) {
                auto &x = bones[i], &y = bones[i + 1], &z = bones[i + 2];
                bent.push_back({{x.x, y.x, z.x}, {x.y, y.y, z.y}, {x.z, y.z, z.z}, {x.w, y.w, z.w}});
            }
            std::vector<Vec3> at(added.size());
            for (size_t i = 0; i < at.size(); i++) at[i] = mesh->vertices[i].at + added[i].at;
            kept.draped->lay(bent, at);
            for (size_t i = 0; i < at.size(); i++) added[i].at = at[i] - mesh->vertices[i].at;
        }
        kept.added->writeData(0, added.size() * sizeof(Added), added.data(), true);
    }
    return kept.vertices.get();
}

/// The lamp that lights a person most: where it is, how strongly it shines there, and in which colour.
static std::pair<Ogre::Vector4, Ogre::Vector4> lampFor(Vec3 at) {
    std::pair<Ogre::Vector4, Ogre::Vector4> found{Ogre::Vector4::ZERO, Ogre::Vector4::ZERO};
    float most = 0, dark = darkness();
    if (dark == 0) return found;
    for (const Lamp& lamp : lampsNow()) {
        Vec3  way = lamp.at - at;
        float near = 1 - length(way) / (lamp.reach * 1.06f);
        if (near <= 0) continue;
        float strength = std::min(1.f, 2 * near * near) * lamp.share(at);
        if (strength <= most) continue;
        most = strength;
        constexpr float brightest = .96f;                // white ones, too, leave skin its colour
        Vec3 towards = normalised(way), colour = lamp.colour * 1.12f;
        colour = colour * std::min(1.f, brightest / std::max(dot(colour, {.3f, .6f, .1f}), .01f));
        found = {{towards.x, towards.y, towards.z, strength * dark}, {colour.x, colour.y, colour.z, 1}};
    }
    return found;
}

float Movers::indoors(const Object& body, float tall) {
    constexpr int   often = 20;                // frames between two looks up
    constexpr float quick = .08f;              // a frame
    Roofed& it = roofs_[&body];
    bool    other = it.who != &body;
    if (other || Time::frame() - it.asked >= often) {
        it.asked = Time::frame() - (other ? static_cast<int>(body.id() % often) : 0);            // not all in one frame
        it.roof = underRoof(body.position() + Up * tall, Ref<Object>(const_cast<Object*>(&body)));
    }
    if (other) {
        it.who = &body;
        it.share = it.roof;
    } else if (it.changed != Time::frame()) it.share = clamp01(it.share + (it.roof ? quick : -quick));
    it.changed = Time::frame();
    return it.share;
}

/// Which bone bends the face, from 1 on; 0 where light keeps its edge. The skin of the head belongs to the body's mesh.
static float softBone(SkinnedShape& shape, bool face) {
    if (!TownWear::now().softFaces || !(face || shape.farMeshes[0])) return 0;
    auto& bones = shape.bones();
    auto  head = std::ranges::find_if(bones, [](auto& bone) { return bone && bone->name() == "Head"; });
    return head == bones.end() ? 0 : static_cast<float>(head - bones.begin() + 1);
}

/// Which way hems give way to the wind, and how far. None does in a room, on a seat or round who lies: no skirt is ever lifted.
static Ogre::Vector4 hemsIn(Vec3 wind, const SkinnedShape& skirt, const Object& body, const std::vector<Ogre::Vector4>& bones) {
    constexpr float hand = .085f;                        // metres
    float size = body.scale().y, upright = bones[1][1] / std::max(size, .01f);     // of the hips, the first bone
    float free = clamp01((upright - .8f) * 8) * (1 - skirt.weight(skirt.shapeNamed(Seated)) / 100);
    return {wind.x * hand * size * free, 0, wind.z * hand * size * free, length(wind)};
}

void Movers::addBody(const Mover& mover, float distance, size_t rough, float faded, Order& order) {
    SkinnedShape&  shape = *mover.body;
    const MeshRef& mesh = rough == 0 || mover.alone ? shape.mesh : shape.farMeshes[rough - 1];
    if (!mesh) return;                                   // shown by the body's far mesh
    const LoadedMesh& loaded = LoadedMesh::of(mesh);
    const Rows&       bones = bonesOf(mover, *mesh);
    bool              whole = mesh != shape.mesh;
    Ogre::VertexData* own = !whole ? shaped(shape, mesh, shape.weights(), mover.legs ? mover.legs->mesh : nullptr, bones) : mover.skirt && !mesh->shapes.empty() ? shaped(shape, mesh, {mover.skirt->weight(mover.skirt->shapeNamed(Seated))}) : nullptr;
    std::string       shader = shape.shared.empty() || !shape.shared[0] ? "Person" : shape.shared[0]->shader;
    auto              lamp = lampFor(shape.bounds().middle());
    float             inside = indoors(*rootOf(shape));
    float             soft = softBone(shape, shader == "Face");
    Vec3              wind = TownWear::now().wind * (1 - inside);
    Ogre::Vector4     hems = mover.skirt && wind != Vec3{} ? hemsIn(wind, *mover.skirt, *rootOf(shape), bones) : Ogre::Vector4::ZERO;
    auto              put = [&](Order::Group group, Ogre::Pass* pass) {
        for (size_t i = 0; i < loaded.pieces.size(); i++) {
            Batch& batch = order.add(group, pass, distance);
            batch.operation = loaded.piece(i);
            if (own) batch.operation.vertexData = own;
            batch.bones = &bones;
            batch.own[Batch::Tint] = tintOf(shape, i);
            batch.own[Batch::Outline] = {shape.outline, inside, faded, soft};
            std::tie(batch.own[Batch::LampTowards], batch.own[Batch::LampColour]) = lamp;
            batch.own[Batch::Blown] = hems;
        }
    };
    if (shader == "Face" || shader == "Pupils") {
        put(shader == "Face" ? Order::Face : Order::Pupils, looks_.face);
        return;
    }
    put(Order::Body, looks_.person);
    if (rough == 0 && shape.outline > 0) put(Order::Line, looks_.line);
}

// ---- Their shadows ----

/// A big wheel's lies far from where it turns, and nobody sees that of a cup.
bool Movers::shadowComesWithin(float reach, const Shape& thing) const {
    constexpr float large = 4, small = .2f;              // metres: whatever is smaller hardly throws one beyond that
    Vec3  way = thing.object()->position() - eye_;
    float radius = thing.mesh ? length(thing.mesh->bounds.size() * thing.object()->scale()) / 2 : 0;
    if (radius < small) return false;
    if (radius < large) return length(way) <= reach;
    Vec3 sun = normalised(Surroundings::now().sunDirection);
    return length(way - sun * std::max(0.f, dot(way, sun))) <= reach + radius;
}

void Movers::cast(const Object& eye, const std::vector<View>& views, float reach, const Shadows::Square& map, Order& order) {
    constexpr float besides = 2, below = 12;             // metres: the map is placed only when all are gathered; from a roof to the ground
    lookFrom(eye);
    const Vec3 sun = normalised(Surroundings::now().sunDirection);
    auto isSeen = [&](Vec3 middle, float radius) {
        Vec3 ground = middle - sun * ((std::max(middle.y - eye_.y, 0.f) + below) / std::max(sun.y, .1f));
        return map.holds(middle, radius) && std::ranges::any_of(views, [&](auto& view) { return view.holdsWay(middle, ground, radius); });
    };
    for (auto& whole : wholes_.all())
        if (whole.shown && distance(whole.top->position(), eye_) <= reach && isSeen(whole.top->position(), whole.size + besides)) castMesh(wholes_.mesh(whole, true), *whole.top, order);
    for (const Mover& mover : movers_) {
        if (mover.whole && mover.whole->shown) continue;
        const Renderer& one = *mover.who;
        if (!one.castsShadow || !one.shown()) continue;
        if (mover.thing ? !shadowComesWithin(reach, *mover.thing) : distance(rootOf(*mover.body)->position(), eye_) > reach) continue;
        Bounds box = one.bounds();
        if (!isSeen(box.middle(), length(box.size()) / 2 + besides)) continue;
        if (mover.thing) {
            const Shape& thing = *mover.thing;
            if (!onOtherFloor(*thing.object())) castMesh(thing.farMesh ? thing.farMesh : thing.mesh, *thing.object(), order);
        } else {
            const SkinnedShape& body = *mover.body;
            const MeshRef& mesh = mover.alone ? body.mesh : body.farMeshes[1] ? body.farMeshes[1] : body.farMeshes[0];
            if (!mesh || onOtherFloor(*rootOf(body))) continue;
            const LoadedMesh& loaded = LoadedMesh::of(mesh);
            for (size_t i = 0; i < loaded.pieces.size(); i++) {
                Batch& batch = order.add(Order::Body, looks_.castPerson, 0);
                batch.operation = loaded.piece(i);
                batch.bones = &bonesOf(mover, *mesh);
            }
        }
    }
}

void Movers::castMesh(const MeshRef& mesh, const Object& at, Order& order) {
    const LoadedMesh& loaded = LoadedMesh::of(mesh);
    for (size_t i = 0; i < loaded.pieces.size(); i++)
        if (loaded.pieces[i].surface == Surface::Solid || loaded.pieces[i].surface == Surface::Leaves) {
            Batch& batch = order.add(Order::Solid, looks_.castThing, 0);
            batch.operation = loaded.piece(i);
            batch.world = placeOf(at);
        }
}
