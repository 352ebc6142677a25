/*
 * Takes pictures of dolls for tiles and faces, and keeps them. A WearPicture that finds none in
 * the album asks take() for it; onStep() then dresses a doll in a free booth as soon as its
 * clothes are sewn, and keep() moves the finished picture into the album once a frame was drawn.
 * The wish, made of part, body and number, is the key all along the way. Whatever is looked at
 * renews lastLook, which holds off the clearing of the album.
 */
#include "looks/wear_photos.hpp"

#include "looks/chosen_look.hpp"
#include "looks/doll.hpp"
#include "looks/look_data.hpp"
#include "looks/small_things.hpp"
#include "platform/animation.hpp"
#include "platform/last_drawn.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "shapes/person_objects.hpp"
#include "town/town_player.hpp"

static const Register<WearPhotos> type("WearPhotos");
static const Register<WearPicture, Widget> pictureType("WearPicture");
static const Register<FacePicture, WearPicture> faceType("FacePicture", [](Fields<FacePicture>& it) { it.field("chara", &FacePicture::chara); });

static int lastLook = -1;                      // frame in which a list of them was drawn

/// Given back once nobody has looked at them for a while.
static std::map<WearPhotos::Wish, TextureRef>& album() {
    static std::map<WearPhotos::Wish, TextureRef> kept;
    // A static, so that the album joins the release just once. It is cleared after more than 600
    // frames without a look.
    static const bool joined = (Resources::onRelease([] { if (Time::frame() - lastLook > 600) kept.clear(); }), true);
    (void)joined;
    return kept;
}

TextureRef WearPhotos::taken(const Wish& wish) {
    auto found = album().find(wish);
    return found == album().end() ? nullptr : found->second;
}

// ---- Whom a picture shows ----

static std::string lastWord(const std::string& path) { return path.substr(path.rfind('/') + 1); }

/// None of who is not in town.
static Ref<PersonLooks> looksOf(int chara) {
    auto town = TownPlayer::here();
    auto body = town && chara < std::ssize(town->ChangeCharacter) ? town->ChangeCharacter[static_cast<size_t>(chara)] : Ref<Object>();
    return body ? body->get<PersonLooks>() : Ref<PersonLooks>();
}

static PersonLook modelFor(const WearPhotos::Wish& wish) {
    if (wish.what == EditType::Face) return looksOf(wish.chara)->wanted();
    // Small things are shown on the cast's usual look; pose() puts them on afterwards.
    PersonLook look = PersonLook::ofCast(castOf(wish.chara));
    if (wish.what == EditType::Cloth) look = inOutfit(look, (*LookData::ClothStr(wish.chara))[wish.number], castOf(wish.chara));
    if (wish.what == EditType::Hair) look.hair = lastWord(LookData::HairResStrs[static_cast<size_t>(wish.chara % 2)][wish.number]);
    return look;
}

// ---- Booths ----

constexpr int  Width = 220, Height = 247;       // twice what a phone's tile has: smooth when it is drawn
constexpr Vec3 Under{0, -300, 0};

/// Made for the first picture: most days in town nobody opens a wardrobe.
void WearPhotos::build() {
    for (int i = 0; i < 4; i++) {
        auto room = makeObject("Booth", object());
        // Each booth stands 20 beside the last, the fourth 60 from the first, far below the town.
        room->setPosition(Under + Right * (20.f * static_cast<float>(i)));
        auto ceiling = makeObject("Ceiling", room);    // under a roof people are lit from where one looks
        ceiling->setLocalPosition({0, 4, 0});
        ceiling->add<BoxCollider>()->setSize({6, .2f, 6});
        auto camera = makeObject("Camera", room)->add<Camera>();
        camera->fieldOfView = 16;
        camera->nearPlane = .5f;
        camera->farPlane = 18;
        camera->counts = camera->showsSky = false;
        camera->background = Colour::hex("#dcefe6");
        // Off until somebody poses, so that an empty booth costs no drawing.
        camera->object()->setActive(false);
        booths_.push_back({room, {}, camera, {}, {}, 0});
    }
}

void WearPhotos::take(const std::vector<Wish>& wishes) {
    if (booths_.empty()) build();
    // The first call in a frame starts at the front again, later ones go behind it. With A and B
    // waiting, C and then D asked for in one frame give C, D, A, B.
    if (std::exchange(asked_, Time::frame()) != Time::frame()) first_ = 0;
    for (const Wish& wish : wishes) {
        // Outfits that come ready made get no picture here.
        if (wish.what == EditType::Cloth && !isSewn((*LookData::ClothStr(wish.chara))[wish.number])) continue;
        if (taken(wish) || std::ranges::any_of(booths_, [&](auto& booth) { return booth.who && booth.wish == wish; })) continue;
        // A wish that already waits moves up instead of standing there twice. The list may be
        // shorter then, so the place to insert is held within it.
        std::erase(wishes_, wish);
        first_ = std::min(first_, wishes_.size());
        wishes_.insert(wishes_.begin() + static_cast<std::ptrdiff_t>(first_++), wish);
    }
}

/// Not before it was really drawn: a game in the background draws nothing, nor does one that still gathers a new scene.
void WearPhotos::keep(Booth& booth) {
    if (!booth.who || lastDrawnFrame < booth.posed) return;
    album()[booth.wish] = booth.film;
    booth.who->setActive(false);
    booth.who->destroy();
    // An empty `who` marks the booth as free.
    booth.who = {};
    booth.camera->object()->setActive(false);
    booth.camera->target = nullptr;
}

/// Clothes from the ankles up, heads, or backs: so that one sees what it is.
static void frame(const WearPhotos::Wish& wish, Object& doll, Camera& camera) {
    // For clothes on somebody 1.8 tall the middle is at .99 and half the height is .9, so the
    // picture reaches from .09 to 1.89.
    float tall = doll.get<PersonLooks>()->look.height, middle = tall * .55f, half = tall * .5f, turn = 12;
    auto  head = doll.get<Animator>()->bone(Bone::Head);
    if (wish.what != EditType::Cloth && wish.what != EditType::Wings && wish.what != EditType::Tail && head) {
        middle = head->position().y - doll.position().y + .105f;
        half = wish.what == EditType::Hair || wish.what == EditType::HairAcce ? .25f : .19f;
        if (wish.what == EditType::HairAcce) middle += .06f;
        turn = wish.what == EditType::Hair ? 24 : 12;
    } else if (wish.what != EditType::Cloth) {
        middle = tall * (wish.what == EditType::Wings ? .72f : .5f);
        half = tall * .32f;
        turn = 155;
    }
    doll.setLocalAngles({0, turn, 0});
    // Half the height over the tangent of half the angle is the distance at which it just fills
    // the picture: .9 at 8 degrees gives about 6.4.
    camera.object()->setLocalPose({0, middle, half / std::tan(radians(camera.fieldOfView / 2))}, Quat::angles(0, 180, 0));
}

/// False while nobody has sewn what comes next.
bool WearPhotos::pose(Booth& booth) {
    constexpr size_t ahead = 24;
    // Sewing starts for the first 24 wishes at once, and what was started is remembered, so that
    // no wish is sewn twice at a time.
    for (size_t i = 0; i < std::min(wishes_.size(), ahead); i++)
        if (!sewn_.contains(wishes_[i])) sewn_[wishes_[i]] = makePersonLater(modelFor(wishes_[i]));
    // The first that is ready, not simply the first: one slow outfit does not hold up the others.
    // at() relies on the loop above having entered them all.
    auto next = std::find_if(wishes_.begin(), wishes_.begin() + static_cast<std::ptrdiff_t>(std::min(wishes_.size(), ahead)), [&](auto& wish) { return isMade(sewn_.at(wish)); });
    if (next == wishes_.end() || !sewn_.contains(*next) || !isMade(sewn_.at(*next))) return false;
    booth.wish = *next;
    booth.who = makeDoll(booth.wish.chara, modelFor(booth.wish), booth.room);
    if (booth.wish.what == EditType::Face && booth.wish.chara < LookData::Charas) wearChosen(booth.who, booth.wish.chara);
    if (auto small = smallThing(booth.wish.what)) {
        // Hair is settled after the small thing is on, since that may press it.
        small->wear(booth.who, booth.wish.number, booth.wish.chara, -1, true);
        settleHair(*booth.who);
    }
    for (auto& shape : booth.who->allInChildren<SkinnedShape>(true)) shape->outline *= .5f;    // in a picture that small it would break
    booth.who->setActive(true);
    auto animator = booth.who->get<Animator>();
    animator->UpdateWhenUnseen = true;
    animator->play("Move.Idle", Animator::Base, 0);
    // The pose must be there before frame() measures where the head is.
    animator->update(0);
    frame(booth.wish, *booth.who, *booth.camera);
    // `next` points into the wishes and ends with the erase, so from here on the booth's own copy
    // counts.
    sewn_.erase(booth.wish);
    wishes_.erase(next);
    booth.film = std::make_shared<Texture>();
    booth.film->width = Width;
    booth.film->height = Height;
    booth.camera->target = booth.film;
    booth.camera->object()->setActive(true);
    // keep() waits until a frame at least this late was drawn.
    booth.posed = Time::frame();
    return true;
}

void WearPhotos::onStep() {
    // Finished booths are emptied first, so that they can be filled again in the same step. If one
    // cannot be filled, neither can those after it.
    for (auto& booth : booths_) keep(booth);
    for (auto& booth : booths_)
        if (!booth.who && (wishes_.empty() || !pose(booth))) return;
}

/// What somebody looks at is taken before the rest.
void WearPicture::paint(Painter& painter, const Spot& spot) {
    if (shown.what == EditType::None) return;
    // Noted even while the picture is still missing.
    lastLook = Time::frame();
    if (auto picture = WearPhotos::taken(shown)) return painter.picture(spot.area(), 9, picture);
    float top = spot.frame.toScreen({}).y, bottom = top + spot.size.y * spot.frame.scale;
    // A tile scrolled out above or below does not push itself forward.
    bool  seen = top < spot.clip.y + spot.clip.h && bottom > spot.clip.y;
    if (auto photos = WearPhotos::Instance; photos && seen) photos->take({shown});
}

/// Other clothes or hair make it another picture.
void FacePicture::paint(Painter& painter, const Spot& spot) {
    auto looks = looksOf(chara);
    if (!looks) return;
    auto& look = looks->wanted();
    // The shift comes before the ^ and keeps equal colours of hair and eyes from cancelling each
    // other out. The sum serves as the wish's number, so a changed look has no picture yet and
    // asks for one.
    auto  all = std::hash<std::string>()(look.outfit + look.hair + look.face) ^ packed(look.hairColour) ^ packed(look.eyes) << 1;
    shown = {EditType::Face, chara, static_cast<int>(all)};
    WearPicture::paint(painter, spot);
}
