/*
 * Makes props, finds each a free place before the player, lists them and takes them away again;
 * when the editor is not on props, the same call equips a person instead. A new prop is made
 * solid, given its layers and marked before it is placed, because placing measures its colliders.
 * The selection holds indexes into PropslistObjs, so whatever removes from that list must mend the
 * selection too. While PropsRebuilding is set, placing, selecting and refreshing are left out.
 * Changed areas are collected in one box, and the ways inside it are rebuilt a little later.
 */
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/infinite_scroll.hpp"
#include "editor/made_item.hpp"
#include "editor/worn_item.hpp"
#include "inventory/item_sub.hpp"
#include "looks/markers.hpp"
#include "music/sound_manager.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/character_status.hpp"
#include "people/everybody.hpp"
#include "platform/content/records.hpp"
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/value.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "talk/eat_trigger.hpp"
#include "things/color_changed_script.hpp"
#include "things/desk_obj_manager.hpp"
#include "things/movements.hpp"
#include "things/placed_text.hpp"
#include "things/pointers.hpp"
#include "town/town_memory.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"
#include "ui/show_error.hpp"

static const bool fields = [] {
    Fields<CanvasCharaEditManager> it(typeOf<CanvasCharaEditManager>());
    it.field("PropsParent", &CanvasCharaEditManager::PropsParent);
    it.field("SharePropsParent", &CanvasCharaEditManager::SharePropsParent);
    it.field("PropslistObjs", &CanvasCharaEditManager::PropslistObjs);
    it.field("iScroll", &CanvasCharaEditManager::iScroll);
    it.handler("RefreshPropsList", &CanvasCharaEditManager::RefreshPropsList);
    // WaysChange asks for this handler by its name, so the two must stay the same.
    it.handler("RebuildWays", &CanvasCharaEditManager::RebuildWays);
    return true;
}();

void PropsPlacing::SetItemObj(int itemNum, int parentSel) { SetItemObj(editor().EditChara, itemNum, true, parentSel); }

void PropsPlacing::SetItemObj(Ref<Object> chara, int itemNum, bool rememberSelection, int parentSel) {
    if (rememberSelection) SelectItemNum = itemNum;
    if (editor().itemParentType != ItemParentType::Props) return Equip(chara, itemNum, editor().itemParentType);
    // Number 0 means nothing in hand, so among props it removes the selected ones.
    if (itemNum == 0) return DestroyItemProps(false, false);
    // The lowest bit of parentSel chooses the shared parent: 1 and 3 do, 0 and 2 do not.
    if (MakeProp(itemNum, parentSel & 1) && iScroll && !editor().PropsRebuilding) iScroll->ScrollTo(1);
}

// ---- In the town ----

/// Where new things appear, if not on the ground a metre ahead: the last row of content/interface/props/placing.tsv that names one counts.
struct Spawn {
    float up = 0, ahead = 1;
    bool  loose = false;                               // it falls at once
};

static Spawn spawnOf(int number) {
    struct Row {
        int   first, last;
        Spawn spawn;
    };
    static const auto rows = [] {
        std::vector<Row> all;
        Table::plain(CONTENT_FOLDER "/interface/props/placing.tsv").each(2, [&](auto& row) {
            // Empty cells keep the defaults, 0 up and 1 ahead. The fifth cell must say yes for a
            // thing to fall at once.
            all.push_back({toInt(row[0]), toInt(row[1]), {row[2].empty() ? 0 : toFloat(row[2]), row[3].empty() ? 1 : toFloat(row[3]), !oneOf(row[4], {"yes"}).empty()}});
        });
        return all;
    }();
    Spawn spawn;
    // A later row replaces the whole of an earlier one: with rows for 1 to 100 and 50 to 60,
    // number 55 takes all its values from the second, even those left empty there.
    for (auto& row : rows)
        if (number >= row.first && number <= row.last) spawn = row.spawn;
    return spawn;
}

// The number does not matter here. The call makes spawnOf read its table at the start and not when
// the first thing is placed.
static const ReadAtStart table([] { spawnOf(0); });

// Hidden parts and triggers do not count, or a zone around a thing would make it seem larger than
// it is. A thing with neither shown parts nor solid colliders gives an empty box, which callers
// must ask about.
static Bounds boundsOf(const Object& thing) {
    Bounds box;
    for (auto& part : thing.allInChildren<Renderer>())
        if (part->shown()) box.add(part->bounds());
    for (auto& part : thing.allInChildren<Collider>())
        if (!part->isTrigger()) box.add(part->bounds());
    return box;
}

/// Everything can be tapped, and all but buildings, vehicles and creatures can be set loose. Balls roll.
static void makeSolid(Object& prop, DeskObjType kind) {
    Ref<Collider> solid;
    bool          hollow = false;
    for (auto& one : prop.allInChildren<Collider>(true)) {
        if (!one->isTrigger()) solid = one;
        hollow |= dynamic_cast<MeshCollider*>(one.get()) != nullptr;
    }
    auto shape = prop.inChildren<Shape>();
    // The ball takes half the box's width as its radius, so a box 1 wide gives .5. The box goes at
    // once, or its corners would still be in the way.
    if (auto box = kind == DeskObjType::Obj_Sphere ? prop.get<BoxCollider>() : nullptr) {
        auto ball = prop.add<SphereCollider>();
        ball->setCenter(box->center());
        ball->setRadius(box->size().x / 2);
        box->destroyNow();
    } else if (!solid && shape && shape->mesh) {
        // The box belongs on the object that has the shape, since the mesh's bounds are measured
        // in that object's own space.
        auto box = shape->object()->add<BoxCollider>();
        box->setCenter(shape->mesh->bounds.middle());
        box->setSize(shape->mesh->bounds.size());
    }
    // What has a mesh collider, no shape or a body already gets no new body. Later steps take a
    // missing body as the sign of something fixed.
    if (hollow || !shape || prop.get<Body>()) return;
    auto body = prop.add<Body>();
    // The three sides added up, times 4: a cube of .5 weighs 6, one of 5 would weigh 60 and is
    // held at 40.
    body->setMass(std::clamp(dot(shape->bounds().size(), Ones) * 4, .2f, 40.f));
    body->setKinematic(true);
    body->setEnabled(false);                           // scenery until it is set loose
}

static void setLayers(Object& prop) {
    const int own = layerNamed(prop.get<Body>() || prop.layer() != 0 ? "Props" : "PropsHitCamera");    // one cannot look through a house
    prop.visit([&](const Object& part) {
        // Parts that came with a layer of their own keep it.
        if (part.layer() == 0) const_cast<Object&>(part).setLayer(own);
        return true;
    });
}

/// One puts things on carpets and blankets, and into houses. Only those of a sort keep out of each other.
enum class Sort { Thing, Carpet, House };

/// An apple is as flat as a carpet, and a tree as wide as a house.
static Sort sortOf(const Object& prop, const Bounds& box) {
    constexpr float flat = .25f, carpet = .9f, house = 4;      // metres
    float wide = std::max(box.size().x, box.size().z);
    // A blanket 2 wide and .02 high is a carpet, while an apple is flat but not wide. Something 5
    // wide is a house only if it has no body, so makeSolid must have run before.
    return box.size().y < flat && wide > carpet ? Sort::Carpet : wide > house && !prop.get<Body>() ? Sort::House : Sort::Thing;
}

/// Whether that lies over the prop, whichever way it is turned.
static bool liesOver(const Object& prop, Vec3 at) {
    return std::ranges::any_of(prop.allInChildren<Shape>(), [&](auto& part) {
        if (!part->mesh) return false;
        // Taken into the part's own space, the spot is measured against the real edges of a turned
        // carpet and not against the larger box around it. Height does not count.
        Vec3 spot = part->object()->toLocal(at);
        auto& box = part->mesh->bounds;
        return spot.x > box.low.x && spot.x < box.high.x && spot.z > box.low.z && spot.z < box.high.z;
    });
}

/// Beside the page that lies over the right of it, and not behind the player's back.
static bool inPicture(Vec3 at, const Object& player) {
    constexpr float edge = .05f, waist = .8f, back = .35f;     // shares of the picture's width and height; metres
    auto camera = Camera::main();
    if (!camera) return true;
    Vec3 spot = camera->toScreen(at), middle = player.position() + Up * waist;
    Vec3 body = camera->toScreen(middle), side = camera->toScreen(middle + camera->object()->right() * back);
    // Farther off than the player and within .35 m to either side of their middle, a thing would
    // be hidden by them.
    if (spot.z > body.z && std::abs(spot.x - body.x) < std::abs(side.x - body.x)) return false;
    Vec2 size = camera->size();
    // With a picture 1000 wide of which .6 is free, spots from 50 to 550 count. A depth of 0 or
    // less lies behind the camera.
    return spot.z > 0 && spot.x > edge * size.x && spot.x < (EditOpening::freeShare() - edge) * size.x && spot.y > edge * size.y && spot.y < (1 - edge) * size.y;
}

static bool crosses(const Bounds& box, Vec3 from, Vec3 to) {
    float first = 0, last = 1;
    for (int axis : {0, 1, 2}) {
        // The shares of the way at which it enters and leaves the box along this axis. From 0 to
        // 10, a box from 2 to 3 gives .2 and .3. The way crosses the box only if the last entry
        // comes before the first exit, and starting with 0 and 1 keeps this to the stretch between
        // both ends.
        float way = to[axis] - from[axis], low = (box.low[axis] - from[axis]) / way, high = (box.high[axis] - from[axis]) / way;
        first = std::max(first, std::min(low, high));
        last = std::min(last, std::max(low, high));
    }
    return first <= last;
}

/// Neither the builder nor what stands there already hides its top. Between a bench's boards one sees little, below a tree all.
static bool isSeen(Vec3 top, const Ref<Object>& thing, const std::vector<Bounds>& others) {
    constexpr float touch = .05f, tree = 2;                    // metres
    auto camera = Camera::main();
    if (!camera) return true;
    // The ray stops 5 cm short, so that what merely touches the top does not count as hiding it.
    Vec3 from = camera->object()->position(), way = top - from;
    // Lower things hide by their whole box, even where a ray would slip through a gap. Taller ones
    // hide only where the ray really meets them.
    return !Physics::ray(from, way, nullptr, length(way) - touch, QueryLayers, Triggers::Ignore, thing) &&
           std::ranges::none_of(others, [&](auto& box) { return box.size().y < tree && crosses(box, from, top); });
}

static void addPeople(std::vector<Bounds>& taken, Vec3 around, float far) {
    constexpr float half = .3f, tall = 1.7f;                   // metres
    for (auto& who : everybody()) {
        if (!who || !who->object()->active() || distance(who->object()->position(), around) > far) continue;
        Vec3 at = who->object()->position();
        // People count as upright boxes, .6 wide and 1.7 high, from their feet up, whichever way
        // they face.
        taken.push_back({at - Vec3{half, 0, half}, at + Vec3{half, tall, half}});
    }
}

/// Nothing appears inside people or what was put down before, nor out of sight as long as the picture has room: the nearest free
/// place counts, and rather beside the others than behind them. Letters begin a new line below, else above.
static Vec3 wayAside(std::span<const Ref<Object>> group, const Object& player, Vec3 ahead, const List<Ref<Object>>& others) {
    constexpr float gap = .05f, far = 12, behind = 1.3f;       // metres, metres, and how much farther a step back counts
    constexpr int   most = 9, nearer = 3;                      // steps to each side, and those of small things back to the builder's feet
    constexpr float feet = .5f, small = .8f;                   // metres that stay free there; others show beside whatever stands before them
    constexpr float spread = .3f;                              // and how much less a step to a carpet: it is there for that
    Bounds own;
    std::array<bool, 3> sorts{};
    for (auto& one : group)
        if (Bounds box = boundsOf(*one); !box.empty()) {
            // One box for the whole group, which is then moved as one, but each sort in it is
            // noted.
            own.add(box);
            sorts[static_cast<size_t>(sortOf(*one, box))] = true;
        }
    if (own.empty()) return {};
    struct Carpet { const Object* thing; float top; };
    std::vector<Bounds> taken;
    std::vector<Carpet> carpets;
    for (auto& other : others) {
        // Members of the group do not stand in their own way, and what is too far off to matter is
        // not measured.
        if (!other || std::ranges::find(group, other) != group.end() || distance(other->position(), own.middle()) > far + length(own.size())) continue;
        Bounds box = boundsOf(*other);
        if (box.empty()) continue;
        auto sort = sortOf(*other, box);
        // For a chair, other things are obstacles, carpets are something to stand on, and houses
        // do not count at all, so that it can be put inside one.
        if (sorts[static_cast<size_t>(sort)]) taken.push_back(box);
        else if (sort == Sort::Carpet) carpets.push_back({other.get(), box.high.y});
    }
    if (sorts[static_cast<size_t>(Sort::Thing)]) addPeople(taken, own.middle(), far);
    auto onCarpets = [&](Vec3 way) {
        float up = 0;
        // Lifts the group until its lowest point rests on the highest carpet below its middle:
        // from 0 onto a carpet with its top at .03 that is .03. It is not lowered here.
        for (auto& carpet : carpets)
            if (liesOver(*carpet.thing, own.middle() + way)) up = std::max(up, carpet.top - own.low.y - way.y);
        return way + Up * up;
    };
    auto cutsCarpet = [&](Vec3 way) {                  // its edge would stick in one that it does not lie on
        return std::ranges::any_of(carpets, [&](auto& carpet) {
            // Whatever is as high as the carpet's top, or has its middle over it and was lifted by
            // onCarpets, cannot cut its edge. Of the rest, a single corner over the carpet is
            // enough.
            if (own.low.y + way.y >= carpet.top || liesOver(*carpet.thing, own.middle() + way)) return false;
            for (float x : {own.low.x, own.high.x})
                for (float z : {own.low.z, own.high.z})
                    if (liesOver(*carpet.thing, Vec3{x, own.low.y, z} + way)) return true;
            return false;
        });
    };
    auto isFree = [&](Vec3 way) {
        return !cutsCarpet(way) && std::ranges::none_of(taken, [&](const Bounds& one) {
            auto apart = [&](int axis) {
                // Boxes may overlap by 5 cm, but by no more than a third of the thinner one. A
                // plate .03 high may sink in by .01, and so cannot vanish in another.
                float touch = std::min({gap, one.size()[axis] / 3, own.size()[axis] / 3});
                return one.high[axis] <= own.low[axis] + way[axis] + touch || one.low[axis] >= own.high[axis] + way[axis] - touch;
            };
            // Two boxes meet only if they overlap along all three axes, so apart along one is
            // enough.
            return !apart(0) && !apart(1) && !apart(2);
        });
    };
    Vec3  aside = cross(ahead, Up), size = own.size();
    bool  hides = std::max(size.x, size.z) < small;
    // Half the longer side and half the gap: a thing 1 wide moves in steps of .525, and two steps
    // clear one of its own size by the gap. Small things still move by .25.
    float step = std::max(.25f, std::max(size.x, size.z) / 2 + gap / 2);
    struct Way { Vec3 by; float costs; };
    std::vector<Way> ways;
    // Small things may also come up to three steps nearer, since they could be hidden behind what
    // stands before them.
    for (int to = -most; to <= most; to++)
        for (int back = hides ? -nearer : 0; back <= most; back++) {
            Vec3 flatly = (aside * float(to) + ahead * float(back)) * step, by = onCarpets(flatly);
            // Two steps aside cost 2, two steps back 2.6, and the latter only .78 if they end on a
            // carpet. Not moving costs 0, so a free first place wins.
            ways.push_back({by, std::hypot(float(to), float(back) * behind) * (by == flatly ? 1 : spread)});
        }
    bool letters = group.size() == 1 && group[0]->inChildren<PlacedText>(true);
    for (int line = 1; letters && line <= most; line++)
        for (float way : {-1.f, 1.f}) {
            Vec3 by = Up * (way * float(line) * (size.y + 2 * gap));
            // Letters .3 high move by .4 a line. The first line below costs .1, the first above
            // .15 and the second below .2, all less than a plain step aside. No line may go down
            // to the player's feet.
            if (own.low.y + by.y > player.position().y) ways.push_back({by, .1f * float(line) + (way > 0 ? .05f : 0)});
        }
    // Stable, so that of two ways with equal costs the one listed first is tried first.
    std::ranges::stable_sort(ways, {}, &Way::costs);
    std::optional<Vec3> free, pictured;
    for (auto& way : ways) {
        Vec3 at = own.middle() + way.by;
        // Behind the player, too near their feet or not free: such a place is not even kept as a
        // makeshift.
        if (dot(at - player.position(), player.forward()) < 0 || (hides && length(flat(at - player.position())) < feet) || !isFree(way.by)) continue;
        if (!free) free = way.by;
        if (!inPicture(at, player)) continue;
        // Large things need only be in the picture. Small ones must also have their top in sight,
        // or the search goes on.
        if (!hides || isSeen({at.x, own.high.y + way.by.y, at.z}, group[0], taken)) return way.by;
        if (!pictured) pictured = way.by;
    }
    // If no place has everything, one in the picture but hidden comes first, then a free one
    // outside it, and at last the group stays where it is.
    return pictured ? *pictured : free.value_or(Vec3{});
}

/// Whoever looks over the player's shoulder sees things beside them, not behind them.
static Vec3 inView(const Object& player) {
    constexpr float hidden = 35, aside = -40;          // degrees
    Vec3 ahead = flat(player.forward());
    auto camera = Camera::main();
    // A camera that looks within 35 degrees of the player's own direction is behind them, and
    // their back would cover what lies straight ahead. The place is then turned 40 degrees aside.
    bool hides = camera && angleBetween(Quat::looking(ahead), Quat::looking(flat(camera->object()->forward()))) < hidden;
    return normalised(hides ? Quat::angles(0, aside, 0) * ahead : ahead);
}

/// At the player's feet, its front towards them, as far away as it needs and square to the map.
static void putBefore(const Object& player, Object& prop, const Spawn& spawn, const List<Ref<Object>>& others) {
    constexpr float square = 45, room = .6f;           // degrees, metres
    // Taking the remainder twice keeps it from being negative. A yaw of 200 leaves 20 and goes
    // back to 180, one of 210 leaves 30 and goes on to 225.
    float yaw = player.angles().y + 180, rest = std::fmod(std::fmod(yaw, square) + square, square);
    yaw += rest > square / 2 ? square - rest : -rest;
    // Turned first and put at the origin, so that its box tells how far it reaches from its own
    // point in the direction it will have.
    prop.setPose({}, Quat::angles(0, yaw, 0));
    Bounds box = boundsOf(prop);
    float  depth = box.empty() ? 0 : std::max({-box.low.x, box.high.x, -box.low.z, box.high.z});
    Vec3   ahead = inView(player);
    // A thing that reaches .8 from its point is put 1.4 away, and one that reaches .2 keeps the
    // usual metre.
    prop.setPosition(player.position() + ahead * std::max(spawn.ahead, depth + room) + Up * spawn.up);
    prop.move(wayAside(std::array{Ref<Object>(&prop)}, player, ahead, others));
}

void PropsPlacing::PutBefore(const Object& player, std::span<const Ref<Object>> group) const {
    constexpr float room = .6f;
    Bounds box;
    for (auto& one : group) box.add(boundsOf(*one));
    if (box.empty()) return;
    Vec3 ahead = inView(player), at = player.position() + ahead * (room + std::max(box.size().x, box.size().z) / 2);
    // Each gets the same step, measured from the box around all of them, so the group keeps its
    // arrangement and its lowest point comes to the height of the player's feet.
    for (auto& one : group) one->move({at.x - box.middle().x, player.position().y - box.low.y, at.z - box.middle().z});
    Vec3 aside = wayAside(group, player, ahead, PropslistObjs);
    for (auto& one : group) one->move(aside);
}

Ref<Object> PropsPlacing::MakeProp(int itemNum, bool shared) {
    auto& it = editor();
    // Asked before adding, so the list can hold MaxProps + 1 things.
    if (PropslistObjs.size() > MaxProps) {
        if (auto town = TownMessages::here()) town->AddSystemMessage(Localize::FindKey("これ以上置けません"), 5);
        if (auto sounds = SoundManager::Instance()) sounds->PlaySe("buis");
        return {};
    }
    auto item = MadeItem::of(itemNum);
    if (!item || !item->isProp() || !DeskObjManager::Instance) return {};
    if (it.PropsAllEdit && !it.PropsRebuilding) it.PropsParentTrmReset();          // else it would be as much larger as all the others
    auto prop = DeskObjManager::Instance->GetObj(shared ? SharePropsParent : PropsParent, item->kind, true, 0);
    if (!prop) return {};
    // A placed meal loses its trigger for eating and the zone that belongs to it. A sphere that is
    // solid stays.
    if (auto meal = prop->inChildren<EatTrigger>(true)) {
        if (auto zone = meal->object()->get<SphereCollider>(); zone && zone->isTrigger()) zone->destroyNow();
        meal->destroyNow();
    }
    // Before setLayers and putBefore: the first asks whether there is a body, the second measures
    // the colliders.
    makeSolid(*prop, item->kind);
    giveMovements(*prop, item->kind);
    if (auto letters = prop->inChildren<PlacedText>(true)) letters->setText(letters->text());          // so that they have a size already
    setLayers(*prop);
    if (!prop->get<ColorChanged2Script>()) prop->add<ColorChanged2Script>();
    auto record = prop->get<ItemSub>();
    record->value = itemNum;
    record->objType = item->kind;
    record->Name = item->kind == DeskObjType::Obj_Text ? "Text" : enumName(item->kind);
    // GetItemEquip finds a prop by this marker, so without it the prop could not be mirrored,
    // resized or coloured.
    auto marker = prop->add<ItemEquipPosemode>();
    marker->ByProps = true;
    // Kept before anything can resize it, as the measure for later changes of size.
    marker->OriginalSize = prop->localScale();

    if (!it.PropsRebuilding) {                         // else it is put where it was
        Spawn spawn = spawnOf(itemNum);
        // The edited person counts first, then the player in the town. With neither, the prop
        // stays where it was made.
        if (auto player = it.EditChara ? it.EditChara : TownPlayer::here() ? TownPlayer::now().m_Character : Ref<Object>())
            putBefore(*player, *prop, spawn, PropslistObjs);
        // Set loose only once it has its place, or it would begin to fall from somewhere else.
        if (auto body = prop->get<Body>(); body && spawn.loose) it.SetItemPropsPhysics(true, prop);
        WaysChange(*prop);
    }
    PropsListAdd(prop);
    return prop;
}

void PropsPlacing::PropsListAdd(Ref<Object> prop) {
    PropslistObjs.add(prop);
    // Done even while a layout is rebuilt, unlike the selection and the list below.
    editor().HoldBack(*prop);
    if (editor().PropsRebuilding) return;
    editor().SetSelectedProps(PropslistObjs.size() - 1, false, true);
    RefreshPropsList();
}

static void fill(CanvasCharaEditManager& it, int index, Object& row) {
    // The first thing speaks for the whole list: if it hangs from the shared parent, no row is
    // shown.
    bool theirs = it.PropslistObjs[0] && it.SharePropsParent && it.PropslistObjs[0]->parent() == it.SharePropsParent;
    auto prop = it.PropslistObjs[index];
    row.setActive(prop && !theirs);
    if (!row.activeSelf()) return;
    auto text = [&](const char* name, const std::string& words) { row.find(name)->get<Text>()->text = words; };
    text("Number", (index < 9 ? "0" : "") + std::to_string(index + 1));
    text("Name", Localize::FindKey(prop->get<ItemSub>()->Name));
    row.setName(std::to_string(index));
    row.get<Toggle>()->setSilently(it.SelectedPropsNum.holds(static_cast<int16_t>(index)));
}

void PropsPlacing::RefreshPropsList() {
    if (!iScroll) return;
    // Given as functions, so that the list asks for the present count and things and not for those
    // of this moment.
    iScroll->Count = [this] { return PropslistObjs.size(); };
    iScroll->Fill = [this](int index, Object& row) { fill(editor(), index, row); };
    iScroll->Refresh();
}

// ---- In hands, on heads and tables ----

void PropsPlacing::Equip(Ref<Object> chara, int itemNum, ItemParentType where) {
    auto& it = editor();
    auto  place = WornItem::placeOn(chara, where);
    if (!place && where == ItemParentType::Table) SettingManager::AddSystemMessage(Localize::FindMessage("Sit down at a table first."), 3);
    if (!place) return;
    // What was there goes first, so a number that makes nothing leaves the place empty.
    WornItem::takeOff(*place, chara, where);
    auto item = MadeItem::of(itemNum);
    if (auto thing = item ? WornItem::make(*item, chara, where, *place) : nullptr) WornItem::hold(it, *thing, *item, *chara, where);
    if (!it.PropsRebuilding) it.RefreshPropsDetailPanels();
}

Ref<ItemEquipPosemode> PropsPlacing::GetItemEquip(Ref<Object> of) try {
    auto& it = editor();
    if (it.itemParentType == ItemParentType::Props) {
        if (!of) {
            // The entry -1 stands for no selection, and gives the lines below something to
            // correct.
            if (it.SelectedPropsNum.empty()) it.SelectedPropsNum.add(-1);
            int16_t& current = it.SelectedPropsNum.items()[0];
            // A reference, so the selection itself is mended: 7 of 5 things becomes 4, and with
            // none left it becomes -1, which finds nothing.
            if (current >= PropslistObjs.size()) current = static_cast<int16_t>(PropslistObjs.size() - 1);
            if (current >= 0) of = PropslistObjs[current];
        }
        return of ? of->inChildren<ItemEquipPosemode>(true) : Ref<ItemEquipPosemode>();
    }
    // Only at a table does the given person count. Elsewhere it is the edited one.
    return WornItem::on(it.itemParentType == ItemParentType::Table && of ? of : it.EditChara, it.itemParentType);
} catch (const std::exception& failure) {
    ShowError("GetItemEquip", failure.what() + std::string(" itemParentType") + enumName(editor().itemParentType));
    return {};
}

// ---- Beams ----

/// How wide the cone is, how it fades, how strong its haze.
static constexpr std::array<std::array<float, 3>, 9> BeamStyles{{{-.066f, 0, .51f}, {.012f, 0, .51f}, {.062f, 0, .51f}, {-.066f, 0, 1}, {.012f, 0, 1},
                                                                 {.062f, 0, 1}, {-.066f, 1, .51f}, {.012f, 1, .51f}, {.062f, 1, .51f}}};

void PropsPlacing::ChangeItemPropsObjType(int step, int propIndex) {
    auto& it = editor();
    auto  prop = propIndex < 0 ? it.Current() : propIndex < PropslistObjs.size() ? PropslistObjs[propIndex] : Ref<Object>();
    auto item = prop ? prop->get<ItemSub>() : Ref<ItemSub>();
    if (!item || item->objType != DeskObjType::BeamLight) return;
    // Recovery holds the number of the style here. As a byte, 0 - 1 becomes 255, so a step below
    // the first ends at 0 just as 8 + 1 does. A step of 0 lays the kept style on again.
    auto style = static_cast<uint8_t>(item->Recovery + step);
    item->Recovery = style < BeamStyles.size() ? style : 0;
    auto& [width, divide, haze] = BeamStyles[static_cast<size_t>(item->Recovery)];
    if (item->CoverObj) {
        // A width of .062 gives 1.372, and -.066 gives .604. A full haze makes the cone 1.3 times
        // as long along z as it is wide.
        float wide = 1 + width * 6;
        item->CoverObj->setLocalScale({wide, divide ? .6f : 1, haze < 1 ? wide : wide * 1.3f});
    }
    if (it.ItemPropsObjTypeNumText && !it.PropsRebuilding) it.ItemPropsObjTypeNumText->text = std::to_string(item->Recovery);
}

// ---- Removing ----

void PropsPlacing::ReleasePeople(const std::vector<Ref<Object>>& props) { WornItem::release(props); }

void PropsPlacing::RemoveProp(int index) {
    if (auto prop = PropslistObjs[index]) {
        // While it still stands, since a hidden thing has no box to report.
        WaysChange(*prop);
        prop->setActive(false);                        // at once, so that ways are made without it
        prop->destroy();
    }
    PropslistObjs.removeAt(index);
}

void PropsPlacing::DestroyItemProps(bool all, bool keepSharedPanels) {
    auto& it = editor();
    if (PropslistObjs.empty()) return;
    auto town = TownMusic::here();
    auto isCopied = [&](const Ref<Object>& prop) { return it.PropsCopyBuffer.holds(prop); };
    if (all) {
        it.ResetMultiSelectProps(false, false);
        // People are released while the things they use still exist.
        ReleasePeople(PropslistObjs.items());
        while (!PropslistObjs.empty()) RemoveProp(PropslistObjs.size() - 1);
        it.SelectedPropsNum = {-1};
        if (it.ButtonPutCopy) it.ButtonPutCopy->setActive(false);
        RefreshPropsList();
        it.RefreshPropsDetailPanels();
        if (town) town->BattleCheckBGM();
        bool theirs = it.SharePropsParent && !it.SharePropsParent->children().empty();         // and the only button that takes it away
        if (!keepSharedPanels && it.NowCanEdit && !theirs && !it.DLSharePropsPanels.empty() && it.DLSharePropsPanels[0] && it.DLSharePropsPanels[0]->activeSelf()) {
            for (auto& panel : it.DLSharePropsPanels)
                if (panel) panel->setActive(false);
            it.NowPID = 0;
        }
        if (town) TownMemory::now().MemoryFreeInvoke();
        return;
    }

    std::vector<int16_t> chosen;
    // The -1 for no selection and indexes past the end drop out here, so RemoveProp gets only
    // valid ones.
    for (int16_t index : it.SelectedPropsNum)
        if (index >= 0 && index < PropslistObjs.size()) chosen.push_back(index);
    if (chosen.empty()) return it.AskToPick();
    // From the back, so that each removal leaves the indexes still to come as they are: of 2 and
    // 5, 5 goes first.
    std::ranges::sort(chosen, std::greater{});
    std::vector<Ref<Object>> gone;
    bool enemies = false;
    for (int16_t index : chosen) {
        auto prop = PropslistObjs[index];
        gone.push_back(prop);
        // Noted now, for the music is checked only after the removal, when the tag can no longer
        // be asked.
        enemies |= prop && prop->tag() == "Enemy";
        if (prop && isCopied(prop) && it.ButtonPutCopy) it.ButtonPutCopy->setActive(false);
    }
    ReleasePeople(gone);
    for (int16_t index : chosen) RemoveProp(index);
    if (enemies && town) town->BattleCheckBGM();

    // The one placed before the last one takes its turn, so that one can go on and on.
    it.SelectedPropsNum.clear();
    // The lowest removed index is the last of the sorted ones: after 5 went, 4 is selected, and
    // after 0, 0 again. When several are being selected, the selection stays empty.
    if (!it.NowMultiSelect && !PropslistObjs.empty()) it.SetSelectedProps(std::max(chosen.back() - 1, 0), false, true);
    else if (!it.NowMultiSelect) it.SelectedPropsNum = {-1};
    RefreshPropsList();
    it.RefreshPropsDetailPanels();
}

// ---- Ways round all that ----

void PropsPlacing::WaysChange(const Object& around) {
    if (editor().PropsRebuilding) return;
    Bounds box = boundsOf(around);
    if (!box.empty()) changed_.add(box);
    // One call waits at a time, and changes within that half second only widen the box, so
    // dragging a thing about does not rebuild the ways at each step.
    if (!changed_.empty() && !editor().waitsFor("RebuildWays")) editor().later("RebuildWays", .5f);
}

void PropsPlacing::RebuildWays() {
    // The box is emptied as it is taken, so the next change begins a new one. Where no ways were
    // built, it is simply dropped.
    if (Bounds box = std::exchange(changed_, {}); !box.empty() && Navigation::built()) Navigation::rebuildInside(box);
}
