/*
 * Turns a chosen width into a render scale, a texture limit and a saved quality, and marks the
 * button of that quality. onStart takes the device's resolution from SettingManager, hides the
 * buttons that the screen is too small for and tints last, because ButtonRefresh steps down past
 * hidden buttons.
 */
#include "ui/resolution_manager.hpp"

#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "save/tagged_file.hpp"
#include "ui/calls.hpp"

static const Register<ResolutionManager> type("ResolutionManager", [](Fields<ResolutionManager>& it) {
    it.field("bLow", &ResolutionManager::bLow);
    it.field("bMiddle", &ResolutionManager::bMiddle);
    it.field("bHigh", &ResolutionManager::bHigh);
    it.field("bVhigh", &ResolutionManager::bVhigh);
});
static const Calls<ResolutionManager> buttons{
    {"SetResolution", &ResolutionManager::SetResolution},
};

namespace {
constexpr Colour Chosen{1, .8f, .8f, 1}, White{1, 1, 1, 1};

void tint(Ref<Button> button, Colour colour) {
    if (button)
        if (auto image = button->object()->get<Image>()) image->colour = colour;
}

void hide(Ref<Button> button) {
    if (button) button->object()->setActive(false);
}
}

void ResolutionManager::onStart() {
    auto settings = SettingManager::Instance;
    cResolution = resoNow = settings->cResolution;
    // Both sides must be short of the limit, so a screen of 1080 by 1920 keeps the button.
    if ((cResolution.width < 1920 && cResolution.height < 1920) || settings->LowSpec70 || settings->LowSpec100) HideButtonVHigh();
    if (cResolution.width < 1280 && cResolution.height < 1280) HideButtonHigh();
    ButtonRefresh();
}

// The interface stays sharp: only the world is drawn narrower and stretched.
void ResolutionManager::SetResolution(int width) {
    auto settings = SettingManager::Instance;
    constexpr int Widths[] = {800, 1024, 1280, 1920};
    // The position in Widths is the number of the quality: 1280 is found at 2. A width that is not
    // listed leaves the quality as it was.
    if (auto step = std::ranges::find(Widths, width); step != std::end(Widths)) settings->mResolutionQuality = ResolutionQuality(step - Widths);
    ButtonRefresh();
    // The height keeps the device's proportions: 1280 on 2400 by 1080 gives 1080 * 1280 / 2400 =
    // 576. A width of 0 must not get here, as it divides.
    if (auto device = settings->cResolution; device.width > 0)
        resoNow = {width, int(int64_t(device.height) * width / device.width)};
    Screen::setRenderScale(std::min(1.f, float(width) / float(std::max(1, Screen::width()))));
    Screen::setTextureLimit(width > 800 && !settings->TextureHalf && !settings->MemorySave ? 0 : 1);
    TaggedFile::Save(settings->mResolutionQuality, "mResolutionQuality");
}

void ResolutionManager::HideButtonVHigh() { hide(bVhigh); }
void ResolutionManager::HideButtonHigh() { hide(bHigh); }

void ResolutionManager::ButtonAllWhite() {
    for (auto& button : {bLow, bMiddle, bHigh, bVhigh}) tint(button, White);
}

void ResolutionManager::ButtonRefresh() {
    ButtonAllWhite();
    const Ref<Button> buttons[] = {bLow, bMiddle, bHigh, bVhigh};
    // Only the mark moves down; the stored quality stays.
    int chosen = int(SettingManager::Instance->mResolutionQuality);
    while (chosen > 0 && !isShown(buttons[chosen] ? buttons[chosen]->object() : nullptr)) chosen--;       // more than this screen has
    tint(buttons[chosen], Chosen);
}
