/*
 * Gathers frames and real seconds, and once more than half a second is full, publishes the average
 * in PictureQuality::NowFPS, whether or not it is shown.
 */
#include "ui/frame_rate_counter.hpp"

#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "town/picture_quality.hpp"

static const Register<FrameRateCounter> type("FrameRateCounter", [](Fields<FrameRateCounter>& it) {
    it.field("ON", &FrameRateCounter::ON);
    it.field("m_text", &FrameRateCounter::m_text);
});

void FrameRateCounter::onStep() {
    ++frames;
    time += Time::realStep();
    if (time <= 0.5f) return;
    // 31 frames in .52 seconds give 59.6; the text cuts that to 59.
    PictureQuality::NowFPS = std::round(10.0 * frames / time) / 10;
    frames = 0;
    time = 0;
    if (!m_text) return;
    m_text->setEnabled(ON);
    m_text->text = " " + std::to_string(int(PictureQuality::NowFPS));
}
