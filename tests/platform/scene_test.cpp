/*
 * Checks how scenes, templates and tables in data files become objects, and how scenes take over
 * from each other. Small component types are registered under the names the files use, and they
 * record what happens to them in their fields or in one shared story. Some tests build a node
 * straight into a scene that stays asleep; others write files and load them by name, where the
 * change only comes with the frames that the test lets pass. The story holds whatever has happened
 * so far, so tests that compare it clear it after their preparations.
 */
#include "platform/content/tree_builder.hpp"
#include "tests/own_content.hpp"
#include "tests/test_world.hpp"

#include <thread>

// Scenes, templates and tables as data files write them.

class Sign : public Component {
public:
    std::string              Text;
    float                    Size = 1;
    Colour                   Paint;
    Ref<Object>              Post;
    Ref<Sign>                Next;
    std::vector<std::string> Words;
    std::vector<Vec3>        Corners;
    // Keeps whether Next already pointed at something when onWake ran, which shows that references
    // are filled in before anybody wakes.
    bool                     foundNext = false;
    void onWake() override { foundNext = static_cast<bool>(Next); }
};
static const Register<Sign> sign("Sign", [](Fields<Sign>& it) {
    it.field("Text", &Sign::Text);
    it.field("Size", &Sign::Size);
    it.field("Paint", &Sign::Paint);
    it.field("Post", &Sign::Post);
    it.field("Next", &Sign::Next);
    it.field("Words", &Sign::Words);
    it.field("Corners", &Sign::Corners);
});

/// Bases that are no components lie somewhere in the middle of one.
struct Bell {
    int  tone = 0, heard = 0;
    int  Tone() const { return tone; }
    void SetTone(int to) { tone = to; }
    void Ring() { heard = tone; }
};
struct Door {
    std::string Number;
};
class House : public Component, public Door, public Bell {};
// A pointer to House's Number or Ring is really one to a member of Door or Bell. The registry must
// go from the component to that part of the House first, or it would read and write at the wrong
// place.
static const Register<House> house("House", [](Fields<House>& it) {
    it.field("Number", &House::Number);
    // A property goes through its getter and setter, where a field is read and written directly; a
    // handler is called by name with send().
    it.property("Tone", &House::Tone, &House::SetTone);
    it.handler("Ring", &House::Ring);
});

// Shared by every Tenant and Dreamer, and kept from one test to the next.
static std::vector<std::string> story;

/// Leaves something behind.
class Tenant : public Component {
public:
    void onWake() override { story.push_back(name() + " wakes"); }
    void onStart() override { story.push_back(name() + " starts"); }
    // Makes a new object while its scene is being cleared, so a test can see whether that object
    // goes too.
    void onDestroy() override {
        story.push_back(name() + " goes");
        makeObject("Rubbish");
    }
};
static const Register<Tenant> tenant("Tenant");

/// Needs longer to wake than one frame has.
class Dreamer : public Component {
public:
    void onWake() override {
        story.push_back(name() + " wakes");
        std::this_thread::sleep_for(std::chrono::milliseconds(30));
    }
    void onStart() override { story.push_back(name() + " starts"); }
    void onStep() override { story.push_back(name() + " steps"); }
};
static const Register<Dreamer> dreamer("Dreamer");

/// Builds what the test has written.
class Data : public testing::Test {
protected:
    // Writes the node to a file under a new name and builds it into a new scene, which is not
    // woken. The scene is stored before anything can throw, so the destructor also clears what a
    // failed build leaves behind. Returns the first object built.
    Ref<Object> build(const std::string& node) {
        static int number = 0;                             // each file is read once
        auto file = DataFile::read(content.write("scenes/test-" + std::to_string(number++) + ".json", node));
        scenes.push_back(std::make_unique<Scene>(true));
        TreeBuilder builder(*scenes.back());
        builder.add(file, file->json, nullptr);
        builder.finish();
        return builder.first();
    }
    // The body of the destructor runs before any member goes, so the scenes are cleared while the
    // test world is still there.
    ~Data() override {
        for (auto& scene : scenes) WorldParts::clearScene(*scene);
    }
    std::vector<std::unique_ptr<Scene>> scenes;
    TestWorld                           town;
    OwnContent                          content;
};

TEST_F(Data, SetsCopiesAndCallsTheSidesOfAComponent) {
    auto first = build(R"({"name": "House", "components": [ {"House": {"Number": "12b", "Tone": 440}} ]})");
    auto second = copy(first)->get<House>();
    second->object()->send("Ring");
    EXPECT_EQ(second->Number, "12b");
    // 440 went in through SetTone, passed to the copy as a property, and Ring took it over into
    // heard.
    EXPECT_EQ(second->heard, 440);
    EXPECT_TRUE(second->enabled());
}

TEST_F(Data, BuildsATreeWhoseFieldsPointAnywhereInIt) {
    // Paths start at the object that carries the component. "Arm/Board#2" is the second Sign on
    // Board, the one added with "+Sign". From Board, "../../Arm" goes up past Arm to Gate and down
    // to Arm again.
    auto gate = build(R"({
        "name": "Gate", "tag": "Street", "layer": "Player", "at": [1, 2, 3], "turn": 90,
        "components": [ {"Sign": {"Next": "Arm/Board#2", "Post": "Arm", "Paint": "#ff0000", "Words": ["a|b", "c"], "Corners": [[0, 1, 0]]}} ],
        "children": [
            { "name": "Arm", "active": false, "scale": 2, "children": [
                { "name": "Board", "components": ["Sign", {"+Sign": {"Text": "second", "Post": "../../Arm"}}] } ] }
        ] })");
    auto own = gate->get<Sign>();
    EXPECT_EQ(own->Next->Text, "second");
    EXPECT_EQ(own->Next->Post, gate->child(0));
    // In JSON a "|" inside a text stays as it is; only a table's cell is parted by it.
    EXPECT_EQ(own->Words, (std::vector<std::string>{"a|b", "c"}));
    EXPECT_EQ(own->Corners, std::vector<Vec3>{Up});
    EXPECT_EQ(own->Paint, (Colour{1, 0, 0, 1}));
    EXPECT_EQ(gate->layer(), 31);
    EXPECT_FALSE(gate->child(0)->activeSelf());
    EXPECT_FALSE(own->foundNext);                        // asleep until its scene wakes
}

TEST_F(Data, BadDataStopsTheLoadAndSaysWhere) {
    struct { const char* node; const char* reason; } cases[] = {
        {R"({"name": "A", "colour": 1})", "objects have no \"colour\""},
        {R"({"name": "A", "name": "B"})", "\"name\" is given twice"},
        {R"({"name": "A", "components": ["Sing"]})", "no component type \"Sing\""},
        {R"({"name": "A", "components": [{"Sign": {"Txt": "x"}}]})", "Sign has no field \"Txt\""},
        {R"({"name": "A", "components": [{"Sign": {"Size": "x"}}]})", "a number is wanted"},
        {R"({"name": "A", "components": [{"Sign": {"Post": "B/C"}}]})", "there is no \"B\" on the way"},
        {R"({"name": "A", "template": "No/Such"})", "there is no template"},
        {R"({"name": "A", "layer": "Cellar"})", "there is no layer"},
        {R"({"name": "A")", "parse error"},
    };
    for (auto [node, reason] : cases)
        try {
            build(node);
            ADD_FAILURE() << node << " was taken";
        } catch (const std::exception& failure) {
            // The message has to give the reason and, checked next, the file, even where the JSON
            // itself cannot be parsed.
            EXPECT_NE(std::string(failure.what()).find(reason), std::string::npos) << failure.what();
            EXPECT_NE(std::string(failure.what()).find("scenes/test-"), std::string::npos) << failure.what();
        }
}

TEST_F(Data, ATableMakesAThingOfEachRow) {
    content.write("objects/TestSigns.json", R"({"TestSigns/Post": {"components": [{"Sign": {"Text": "plain", "Size": 3}}], "children": [{"name": "Top", "components": ["Sign"]}]}})");
    // The first line names the template, the second the columns, and each further line is one
    // object with its cells parted by tabs. "Top:Sign.Size" sets a field on the child Top.
    content.write("scenes/test-signs.tsv", "TestSigns/Post\nname\tat\tturn\tSign.Text\tSign.Words\tTop:Sign.Size\n"
                                           "North\t1 0 2\t90\tNorth|Gate\ta|b\t5\nSouth\t\t\t\t\t\n");
    auto street = build(R"({"name": "Street", "table": "scenes/test-signs.tsv"})");
    ASSERT_EQ(street->childCount(), 2);
    auto north = street->child(0), south = street->child(1);
    EXPECT_EQ(north->get<Sign>()->Text, "North|Gate");   // "|" never parts a single text
    EXPECT_EQ(north->get<Sign>()->Words.size(), 2u);
    EXPECT_EQ(north->find("Top")->get<Sign>()->Size, 5);
    EXPECT_EQ(south->get<Sign>()->Text, "plain");        // an empty cell keeps the template's value
    EXPECT_EQ(south->get<Sign>()->Size, 3);
    // The template gives Top a bare Sign, so what is left is the value from the class itself.
    EXPECT_EQ(south->find("Top")->get<Sign>()->Size, 1);
}

TEST_F(Data, ATemplateNeverWakesAndItsCopyDoes) {
    // The raw string needs a delimiter of its own here, because the name ends in a bracket
    // followed by a quote, which would end a plain one.
    content.write("objects/TestLamps.json", R"x({"TestLamps/Lamp (old)": {"components": [{"Sign": {"Next": "Arm"}}], "children": [{"name": "Arm", "components": ["Sign"]}]}})x");
    auto lamp = Resources::object("TestLamps/Lamp (old)");
    EXPECT_EQ(lamp, Resources::object("TestLamps/Lamp (old)"));
    EXPECT_FALSE(World::find("Lamp (old)"));
    EXPECT_FALSE(World::first<Sign>(true));
    // Written to the template itself, so the copy made afterwards carries it.
    lamp->get<Sign>()->Text = "written";
    auto one = copy(lamp);
    EXPECT_EQ(one->name(), "Lamp (old)(Clone)");
    EXPECT_EQ(one->get<Sign>()->Text, "written");
    EXPECT_TRUE(one->get<Sign>()->foundNext);
    // A template that does not exist gives an empty Ref and a line in the log, not an exception.
    EXPECT_FALSE(Resources::object("TestLamps/None"));
    EXPECT_NE(town.logged().find("TestLamps/None"), std::string::npos);
}

TEST_F(Data, ScenesChangeBetweenFramesAndKeptThingsStay) {
    content.write("scenes/TestA.json", R"([{"name": "A", "components": ["Sign"]}])");
    content.write("scenes/TestB.json", R"([{"name": "B"}])");
    content.write("scenes/TestBad.json", R"([{"name": "Bad", "oops": 1}])");
    // Asking does not load at once; the scene changes in the next frame.
    Scenes::load("TestA");
    EXPECT_FALSE(Scenes::isLoaded("TestA"));
    town.frames(1);
    auto a = World::find("A");
    EXPECT_TRUE(a);
    // A child of A, so keeping it has to save it from going down with its parent.
    auto kept = makeObject("Kept", a);
    Scenes::keep(kept);

    auto load = Scenes::loadInBackground("TestB");
    // Held back like this, the load waits at .9 however many frames pass, and B does not appear.
    load->allowActivation = false;
    town.frames(4);
    EXPECT_FLOAT_EQ(load->progress(), .9f);
    EXPECT_FALSE(World::find("B"));
    load->allowActivation = true;
    town.frames(1);
    EXPECT_TRUE(load->done());
    EXPECT_FALSE(a);
    EXPECT_TRUE(kept);
    EXPECT_TRUE(World::find("B"));

    // Three requests wait together. The first two each bring a TestA beside B, and the bad one
    // must not take B away.
    Scenes::loadOnTop("TestA");
    auto quick = Scenes::loadInBackground("TestA", true);
    auto bad = Scenes::load("TestBad");
    town.frames(1);
    EXPECT_FALSE(quick->done());
    town.frames(1);
    EXPECT_TRUE(quick->done());                          // headless: in the second frame
    EXPECT_TRUE(bad->failed());                          // and all stays as it was
    EXPECT_TRUE(World::find("B"));
    // Two scenes called TestA are loaded by now, and one call takes away only one of them.
    Scenes::unload("TestA");
    town.frames(1);
    EXPECT_TRUE(World::find("A"));                       // the other one
    // A name without a file fails right at the call, while bad content shows only later, in the
    // load's failed().
    EXPECT_THROW(Scenes::load("Nowhere"), std::invalid_argument);
}

TEST_F(Data, AllOfASceneGoesBeforeTheNextOneWakesAndAllWakesBeforeItStarts) {
    content.write("scenes/TestOld.json", R"([{"name": "Old", "components": ["Tenant"]}])");
    content.write("scenes/TestNew.json", R"([{"name": "First", "components": ["Tenant"]}, {"name": "Second", "components": ["Tenant"]}])");
    Scenes::load("TestOld");
    town.frames(1);
    // Drops the waking and starting of Old, so that the story begins with the change of scenes.
    story.clear();
    Scenes::load("TestNew");
    town.frames(1);
    EXPECT_EQ(story, (std::vector<std::string>{"Old goes", "First wakes", "Second wakes", "First starts", "Second starts"}));
    EXPECT_FALSE(World::find("Rubbish"));                // what a hook makes goes with its scene
}

TEST_F(Data, WithAWindowALargeSceneWakesOverSeveralFramesAndNobodyStepsBeforeAllAreAwake) {
    content.write("scenes/TestDreams.json", R"([{"name": "First", "components": ["Dreamer"]}, {"name": "Second", "components": ["Dreamer"]}])");
    // Without a window waking is not spread over frames. The setting belongs to the whole World,
    // so it is put back before anything is checked.
    World::setHeadless(false);
    // Someone who is already awake and would step in each frame, so the story also shows whether
    // others step while the new scene is waking.
    Scenes::keep(town.add<Dreamer>("Kept")->object());
    town.frames(1);
    story.clear();
    auto load = Scenes::loadInBackground("TestDreams");
    int  frames = 0;
    for (; !load->done(); frames++) town.frames(1);
    World::setHeadless(true);
    EXPECT_GE(frames, 3);
    // Drops what Kept did before the waking began. From there on no "Kept steps" may stand between
    // the lines, so even those who were awake before have to wait. If nobody woke, the story ends
    // up empty and the comparison fails.
    story.erase(story.begin(), std::find(story.begin(), story.end(), "First wakes"));
    EXPECT_EQ(story, (std::vector<std::string>{"First wakes", "Second wakes", "First starts", "Second starts"}));
}
