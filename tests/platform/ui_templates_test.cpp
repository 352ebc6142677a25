/*
 * Paints each interface template found in the content folder, hidden parts included, and expects
 * an empty log, then checks how far a list can scroll as its rows come and go.
 */
#include "platform/content/data_file.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/scroll_view.hpp"
#include "tests/test_world.hpp"

#include <filesystem>

TEST(UiTemplates, AllCanBePaintedWithWhatTheyName) {
    TestWorld town;
    auto screen = makeObject("Screen");
    screen->add<Canvas>();
    for (auto& entry : std::filesystem::directory_iterator(CONTENT_FOLDER "/objects/Interface"))
        for (auto& [path, description] : DataFile::read(entry.path())->json.items()) {
            auto made = copy(Resources::object(path), screen);
            for (auto& text : made->allInChildren<Text>(true)) text->text = "Words";
            for (auto& part : made->allInChildren<Widget>(true)) part->object()->setActive(true);
            paintInterface();
            EXPECT_EQ(town.logged(), "") << path;
            // Gone before the next turn, so each template is painted alone.
            made->destroyNow();
        }
}

TEST(UiTemplates, AListGrowsWithItsRows) {
    TestWorld town;
    auto screen = makeObject("Screen");
    screen->add<Canvas>();
    auto list = copy(Resources::object("Interface/List"), screen);
    auto view = list->get<ScrollView>();
    EXPECT_EQ(view->furthest().y, 0);
    for (int i = 0; i < 13; i++) copy(Resources::object("Interface/Button"), view->content->object());
    // Thirteen buttons, two to a row, need 7 rows: 7 * 63 - 10 (no gap after the last) - 300 in
    // sight = 131. Hiding one leaves twelve in 6 rows, so 68.
    EXPECT_NEAR(view->furthest().y, 7 * 63 - 10 - 300, .1f);
    view->content->object()->child(0)->setActive(false);
    EXPECT_NEAR(view->furthest().y, 6 * 63 - 10 - 300, .1f);
}
