/*
 * Keeps one bubble bound to one speaker and decides anew in each late step whether their words
 * float by the head, stand in the shared subtitle or are not shown. ShowUI binds it to the
 * m_Character set beforehand and picks the anchor; onLateStep then counts ChatVisibleTime down, so
 * that has to be above zero by then or the bubble is dismissed at once. Float projects the anchor
 * onto the screen and asks Room for a spot, and Room weighs the areas that Taken gathers. Bubbles
 * read each other's area_, floats_ and away_ through TownTalk, which is how they make room for one
 * another.
 */
#include "talk/chat_hp_ui.hpp"

#include "combat/health.hpp"
#include "people/body/is_rendered.hpp"
#include "people/character_status.hpp"
#include "platform/log.hpp"
#include "platform/picture.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "talk/chat_manager.hpp"
#include "talk/facing.hpp"
#include "town/town_buttons.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"
#include "town/town_talk.hpp"
#include "traffic/agent_race_starter.hpp"
#include "ui/canvas_info_manager.hpp"

static const Register<LifeBarFindScript> lifeBar("LifeBarFindScript");
static const Register<ChatHP_UI> type("ChatHP_UI", [](Fields<ChatHP_UI>& it) {
    it.field("ActiveOnStart", &ChatHP_UI::ActiveOnStart);
    it.field("m_MonitorHealth", &ChatHP_UI::m_MonitorHealth);
    it.field("JimakuON", &ChatHP_UI::JimakuON);
    it.field("_isVisible", &ChatHP_UI::_isVisible);
    it.field("targetBone", &ChatHP_UI::targetBone);
    it.field("m_Character", &ChatHP_UI::m_Character);
    it.field("canvas", &ChatHP_UI::canvas);
    it.field("Jimaku", &ChatHP_UI::Jimaku);
    it.field("m_All_UI", &ChatHP_UI::m_All_UI);
    it.field("NameText", &ChatHP_UI::NameText);
    it.field("ChatText", &ChatHP_UI::ChatText);
    it.field("m_Slider", &ChatHP_UI::m_Slider);
    it.field("m_Health", &ChatHP_UI::m_Health);
    it.field("body_isRender", &ChatHP_UI::body_isRender);
    it.field("offset", &ChatHP_UI::offset);
    it.field("TargetPosition", &ChatHP_UI::TargetPosition);
    it.field("distance", &ChatHP_UI::distance);
    it.field("ChatVisibleTimeMax", &ChatHP_UI::ChatVisibleTimeMax);
    it.field("ChatVisibleTime", &ChatHP_UI::ChatVisibleTime);
    it.lateOrder(110);                         // after the camera
    it.handler("HideUI", &ChatHP_UI::HideUI);
    it.handler("DestroyUI", &ChatHP_UI::DestroyUI);
});

// Both lie outside the picture. The height of SubtitleAway also serves as a sign: onStart takes a
// subtitle at -500 for one that is put away.
constexpr Vec2  Away{-6000, -2000}, SubtitleAway{0, -500};
constexpr float Near = 5;                              // metres within which one hears who is out of view

static void put(const Ref<Object>& thing, Vec2 at) {
    if (auto place = thing ? thing->get<Place>() : Ref<Place>()) place->at = at;
}

// Only what was not set beforehand is looked up. DestroyUI has to come last, since it clears the
// name and switches off the panel found here.
void ChatHP_UI::onWake() {
    if (auto name = object()->findBelow("Name"); name && !NameText) NameText = name->get<Text>();
    if (auto words = object()->find("Fukidashi/ChatText"); words && !ChatText) ChatText = words->get<Text>();
    if (!NameText) logOnce("NameText Null");
    if (!m_All_UI) m_All_UI = object()->find("Fukidashi");
    if (!m_Slider) m_Slider = object()->inChildren<Slider>(true);
    if (!ActiveOnStart) DestroyUI();
}

void ChatHP_UI::onStart() {
    if (!Jimaku && ChatManager::Instance) Jimaku = ChatManager::Instance->Jimaku;
    auto home = Jimaku ? Jimaku->get<Place>() : Ref<Place>();
    // JimakuPosition is shared by all bubbles. One that starts while the subtitle is put away must
    // not store that place, or later lines would be written out of sight.
    if (home && home->at.y != SubtitleAway.y) JimakuPosition = home->at;
}

// Hiding does not end the method: with a character set, the anchor, the health and the body are
// still bound anew. Without one, the old anchor stays.
void ChatHP_UI::ShowUI(bool show, float offy, float dis, Ref<Object> trm) {
    distance = dis;
    offset.y = offy;
    setEnabled(show);
    if (!show) HideUI();
    if (!m_Character) return;

    body_isRender = m_Character->inChildren<IsRendered>(true);
    if (!body_isRender) body_isRender = m_Character->inParents<IsRendered>(true);          // the car's, for whoever sits in it
    auto body = m_Character->get<Animator>();
    auto bone = body ? body->bone(targetBone) : Ref<Object>();
    // The given object goes before the bone, and the bone before the character itself, so a body
    // without an Animator or without that bone still gets a bubble.
    anchor_ = trm ? trm : bone ? bone : m_Character;
    m_Health = m_Character->get<Health>();
    if (m_Slider && m_Health) m_Slider->high = m_Health->m_MaxHealth;
}

// Takes the bubble off the picture but keeps speaker, time and subtitle, so the next late step may
// show it again. With floats_ cleared it then appears straight at its spot instead of gliding from
// the old one.
void ChatHP_UI::HideUI() {
    _isVisible = floats_ = false;
    put(object(), Away);
    if (m_All_UI) m_All_UI->setActive(false);
}

// Ends the talk for good: m_Character is forgotten and the late step stops, so the next speaker
// has to be set before ShowUI. The subtitle is released here because HideUI leaves it alone.
void ChatHP_UI::DestroyUI() {
    if (NameText) NameText->text.clear();
    m_Character = {};
    LeaveSubtitle();
    HideUI();
    setEnabled(false);
}

void ChatHP_UI::onLateStep() {
    if (!m_Character || !body_isRender) return DestroyUI();
    // Without an anchor the time does not run down either.
    if (!anchor_) return;
    if (ChatVisibleTime > 0) ChatVisibleTime -= Time::step();
    if (ChatVisibleTime <= 0) return DestroyUI();

    auto town = TownPlayer::here();
    // With no player in town the distance counts as zero, so the bubble is near enough for any
    // distance that is not negative.
    Vec3 toPlayer = town ? anchor_->position() - town->cPos : Vec3{};
    away_ = length(toPlayer);
    bool nextDoor = town && IsNextDoor();
    bool hidesRoad = AgentRaceStarter::isOn();             // who is near is read below it
    _isVisible = away_ <= distance && body_isRender->isRendered && !nextDoor && !hidesRoad;
    bool listens = Time::scale() > 0 && !nextDoor;         // else it would lie over whom one talks to
    // The subtitle goes a little before the time is up: with 15 seconds at most, it is given back
    // once 1.5 are left. Because this is settled before Float, a bubble that finds no room there
    // does not become a subtitle in that frame.
    if (!_isVisible && listens && dot(toPlayer, toPlayer) < Near * Near && ChatVisibleTime > ChatVisibleTimeMax / 10) TakeSubtitle();
    else LeaveSubtitle();

    if (_isVisible) Float();
    else HideUI();
}

// Keeps its answer for ten frames, so a wall may be noticed that much late. The start value of
// -100 lets even frame 0 ask. For the player's own bubble nothing is asked and the stored answer
// stands.
bool ChatHP_UI::IsNextDoor() {
    constexpr int   often = 10;                            // frames between two looks
    constexpr float hair = .2f;                            // metres
    auto player = TownPlayer::now().m_Character;
    if (!player || m_Character == player || Time::frame() - askedNextDoor_ < often) return nextDoor_;
    askedNextDoor_ = Time::frame();
    return nextDoor_ = isWallBetween(*player, anchor_->position() + Up * hair);
}

/// Where somebody's face is seen.
ChatHP_UI::Area ChatHP_UI::Face(const Object& head) const {
    // The width is measured from the middle to one side, so 0.26 high and 0.13 wide make a square:
    // a head 52 pixels high reaches 26 to the left and 26 to the right. Behind the camera the area
    // is empty. Float has made sure that there is a camera before this is reached.
    constexpr float high = 0.26f, wide = 0.13f;            // metres
    auto camera = Camera::main();
    Vec3 chin = camera->toScreen(head.position()), crown = camera->toScreen(head.position() + Up * high);
    float half = (crown.y - chin.y) * wide / high;
    return chin.z > 0 ? Area{{chin.x - half, chin.y}, {chin.x + half, crown.y}} : Area{};
}

static Ref<Object> headOf(const Ref<Object>& body) {
    auto bones = body ? body->get<Animator>() : Ref<Animator>();
    return bones ? bones->bone(Bone::Head) : Ref<Object>();
}

/// From head to foot.
ChatHP_UI::Area ChatHP_UI::Figure(const Ref<Object>& body) const {
    auto head = headOf(body);
    if (!head) return {};
    Area all = Face(*head);
    Vec3 feet = Camera::main()->toScreen(body->position());
    // Only the lower edge moves down to the feet; the sides stay as narrow as the face. Feet
    // behind the camera are ignored, as their projection would mean nothing.
    if (feet.z > 0) all.low.y = std::min(all.low.y, feet.y);
    return all;
}

/// By the faces of who speaks and who listens, by the player's own back, by notices, questions, counts, stick and buttons, and by those who speak nearer by.
/// None if the nearest few have the word.
std::vector<ChatHP_UI::Area> ChatHP_UI::Taken() const {
    constexpr int few = 3;
    int  nearer = 0;
    auto town = TownPlayer::here();
    // The speaker's own face is always in the list, so an empty result can only mean that too many
    // others go first. Room relies on that.
    std::vector<Area> taken{Face(*anchor_)};
    if (!town) return taken;
    auto& buttons = TownButtons::now();
    std::vector<Ref<Object>> windows{TownPrompts::now().AbilityIndicatorShare, TownMessages::now().m_CanvasEventNotice, Jimaku, buttons.TouchRig_MoveJoyStick};
    if (auto row = buttons.TouchRig_ButtonTalk ? buttons.TouchRig_ButtonTalk->parent() : nullptr)
        for (auto& button : row->children()) windows.push_back(button);
    auto& talk = TownTalk::now();
    for (auto& questions : {talk.m_CanvasTalk, talk.m_CanvasCommand})
        if (questions) windows.push_back(questions->find("Page"));
    if (auto counts = CanvasInfoManager::Instance; counts && counts->Text_Friend) windows.push_back(counts->Text_Friend->object()->parent());
    for (auto& window : windows)
        if (auto place = window && window->active() ? window->get<Place>() : Ref<Place>()) {
            Spot spot = place->spot();
            Vec2 upperLeft = spot.frame.toScreen({}), lowerRight = spot.frame.toScreen(spot.size);
            // Windows are measured from the top, areas from the bottom, so the edges change
            // places: on a screen 1080 high, a window from 100 to 300 becomes 780 to 980.
            float high = Canvas::wholeScreen().clip.h;
            taken.push_back({{upperLeft.x, high - lowerRight.y}, {lowerRight.x, high - upperLeft.y}});
        }
    if (town->m_Character && m_Character != town->m_Character) taken.push_back(Figure(town->m_Character));
    if (auto head = headOf(town->m_CharacterStatus ? town->m_CharacterStatus->GiveChara : Ref<Object>())) taken.push_back(Face(*head));
    // Whoever talks with the player goes first, then whoever is nearer: a partner 3 metres away
    // ranks before a stranger at 1 metre. The id settles equal distances, so that of two bubbles
    // exactly one gives way.
    auto rank = [&](const ChatHP_UI& one) { return std::tuple(!talk.TalksWithPlayer(one.m_Character), one.away_, one.object()->id()); };
    for (auto& other : talk.ChatBubbles) {
        if (!other || other == this || !other->floats_ || !other->anchor_) continue;
        // The face of another speaker is kept free whatever the rank, but their words only if they
        // rank first. When the third such bubble is found, this one gets no place at all.
        taken.push_back(Face(*other->anchor_));
        if (rank(*other) > rank(*this)) continue;
        taken.push_back(other->area_);
        if (++nearer == few) return {};
    }
    return taken;
}

/// The place for words of that size that lies nearest to `home`, by the face of whoever speaks. None if there is no room.
std::optional<Vec2> ChatHP_UI::Room(Vec2 home, Vec2 size) const {
    constexpr float edge = 8, buttons = 64, gap = 4;      // units; the play screen has its clock and buttons along the top
    constexpr float aside = 16, above = 130;              // how far from the face
    auto taken = Taken();
    if (taken.empty()) return {};
    float unit = Canvas::unit();
    // Bounds for the lower left corner of the words. With a picture 1000 wide, words 200 wide and
    // a unit of 1 pixel, x runs from 8 to 792.
    Vec2  least = Vec2{edge, edge} * unit, most = Camera::main()->size() - size - Vec2{edge, buttons} * unit;
    Area  face = Face(*anchor_), near{face.low - Vec2{aside, 0} * unit, face.high + Vec2{aside, above} * unit};

    struct Obstacle { Area area; float weight; };          // units that it is worth to go round it
    std::vector<Obstacle> light;
    for (auto& head : TownTalk::now().HeadsAround())       // over somebody else's it would seem to be theirs
        if (head) light.push_back({Face(*head), 80});
    for (auto& other : TownTalk::now().ChatBubbles)        // whoever has just begun to speak; the others make room in the next frame
        if (!floats_ && other && other != this && other->floats_) light.push_back({other->area_, 250});
    // The price is the way from home, plus a third of the way from the present spot while it
    // floats, plus the weight of each light obstacle it covers. At a unit of 1, a new bubble would
    // go 60 aside to clear a head worth 80, but not 90.
    auto cost = [&](Vec2 spot) {
        float all = length(spot - home) + (floats_ ? length(spot - area_.low) / 3 : 0);        // it seldom changes its mind
        for (auto& [area, weight] : light)
            if (area.meets({spot, spot + size})) all += weight * unit;
        return all;
    };

    // Only spots that touch an obstacle's edge, or home, can be worth trying. Words 200 wide and
    // an obstacle from 300 to 400 give x = 96 and x = 404 at a unit of 1. Upwards there is only
    // the edge above it, none below.
    std::vector<float> across{home.x}, up{home.y};
    auto goRound = [&](const Area& it) {
        // What lies further off than the size of the words cannot touch a spot that still meets
        // the surroundings of the face.
        if (!it.meets({near.low - size, near.high + size})) return;
        across.insert(across.end(), {it.low.x - size.x - gap * unit, it.high.x + gap * unit});
        up.push_back(it.high.y + gap * unit);
    };
    for (auto& area : taken) goRound(area);
    for (auto& one : light) goRound(one.area);
    auto free = [&](Vec2 spot) { return std::ranges::none_of(taken, [area = Area{spot, spot + size}](auto& other) { return area.meets(other); }); };
    std::optional<Vec2> best;
    float               cheapest = 0;
    for (float x : across)
        for (float y : up) {
            // The inner max keeps the upper bound from falling below the lower one when the words
            // are larger than the screen, for which clamp is undefined. A spot can be pushed onto
            // an obstacle here, so it is tested only afterwards.
            Vec2 spot{std::clamp(x, least.x, std::max(least.x, most.x)), std::clamp(y, least.y, std::max(least.y, most.y))};
            // Words pushed too far from the face by the edge of the screen are dropped rather than
            // shown away from their speaker.
            if (!near.meets({spot, spot + size})) continue;
            float price = cost(spot);
            if ((best && price >= cheapest) || !free(spot)) continue;
            best = spot;
            cheapest = price;
        }
    if (!best || !floats_) return best;
    constexpr float quick = 12;                            // it glides there rather than jumping about, but not over others
    // At 60 frames a second it covers a fifth of the remaining way in each; from a step of 1/12
    // second on it arrives at once.
    Vec2 gliding = area_.low + (*best - area_.low) * clamp01(quick * Time::step());
    return free(gliding) ? gliding : *best;
}

/// Over the head, or as near to that as there is room.
void ChatHP_UI::Float() {
    auto camera = Camera::main();
    auto place = object()->get<Place>();
    auto panel = m_All_UI ? m_All_UI->get<Place>() : Ref<Place>();
    if (!camera || !place || !panel) return;
    TargetPosition = camera->toScreen(anchor_->position() + offset);
    if (TargetPosition.z <= 0) return HideUI();
    m_All_UI->setActive(true);
    if (m_MonitorHealth && m_Slider && m_Health) m_Slider->setSilently(m_Health->m_CurrentHealth);

    float unit = Canvas::unit();
    // The panel hangs at an offset from this object. It is added here so that Room deals with the
    // panel itself, and taken off again when the object is placed.
    Vec2  size = panel->measured() * unit, home = Vec2{TargetPosition.x, TargetPosition.y} + panel->at * unit;
    auto  at = Room(home, size);
    if (!at) return HideUI();
    // Only now may area_ and floats_ change: Room has just used their old values to glide and to
    // prefer the present spot.
    area_ = {*at, *at + size};
    floats_ = true;
    place->putOnScreen(*at - panel->at * unit);

    constexpr float beside = 30, over = 90, under = 4;     // units: further off its tail would point at somebody else
    // Back in units, so the choice of picture is the same at every screen size: 45 pixels aside at
    // a unit of 1.5 are 30 units, which is already too far for the plain bubble.
    Vec2 off = (*at - home) / unit;
    if (auto paper = m_All_UI->get<Image>()) paper->sprite = std::abs(off.x) < beside && off.y > -under && off.y < over ? "bubble" : "bubble-aside";
}

void ChatHP_UI::TakeSubtitle() {
    // Set even while a scene holds the subtitle. As this is called again in each frame that
    // qualifies, the line appears once the scene lets go.
    JimakuON = true;
    if (JimakuEventON || !Jimaku || !ChatText) return;
    std::string who = NameText && !NameText->text.empty() ? NameText->text + ": " : "";
    if (auto line = Jimaku->inChildren<Text>(true)) line->text = who + ChatText->text;
    put(Jimaku, JimakuPosition);
}

void ChatHP_UI::LeaveSubtitle() {
    // Only a bubble that took the subtitle may put it away; otherwise every other speaker would
    // wipe the line in its own late step.
    if (!JimakuON) return;
    JimakuON = false;
    if (!JimakuEventON) put(Jimaku, SubtitleAway);
}
