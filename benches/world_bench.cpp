#include "benches/ratio.hpp"
#include "platform/world.hpp"

#include <cstdlib>

// The world's own cost: walking over all components, and copying a person.

struct Busy : Component {
    float work = 1;
    void toil() { work = work * .999f + .5f * std::sqrt(work); }
    void onStep() override { toil(); }
};
struct Calm : Component {};

/// 20,000 objects with 40,000 components, of which 500 have something to do, against a loop over those 500.
struct Steps : Comparison {
    std::vector<Busy*> busy;

    Steps() {
        World::clear();
        for (int i = 0; i < 20'000; i++) {
            auto object = makeObject("Thing");
            object->add<Calm>();
            if (i % 40) object->add<Calm>();
            else busy.push_back(object->add<Busy>().get());
        }
        World::frame(1 / 30.f);
    }
    ~Steps() override { World::clear(); }
    void ours() override { World::frameSteps(); }
    void bare() override {
        for (Busy* one : busy) one->toil();
    }
};
static const Ratio<Steps> steps("a frame's steps over 40,000 components", 3);

/// About 80 objects with what a body carries, copied and destroyed, against allocating and freeing the same memory.
struct Copies : Comparison {
    Ref<Object> person;

    Copies() {
        World::clear();
        person = makeObject("Person");
        person->setActive(false);
        std::vector<Ref<Object>> all{person};
        for (int i = 1; i < 80; i++) all.push_back(makeObject("LeftForearm" + std::to_string(i), all[static_cast<size_t>(i - 1) / 2]));
        for (int i = 0; i < 20; i++) all[static_cast<size_t>(i)]->add<Calm>();
    }
    ~Copies() override { World::clear(); }
    void ours() override {
        copy(person)->destroyNow();
        World::freeMemory();
    }
    void bare() override {
        std::vector<void*> pieces;
        for (int i = 0; i < 80; i++) {
            for (size_t size : {sizeof(Object), size_t{48}, size_t{24}}) pieces.push_back(std::malloc(size));
            if (i < 20) pieces.push_back(std::malloc(sizeof(Calm)));
        }
        for (void* piece : pieces) {
            *static_cast<volatile char*>(piece) = 1;
            std::free(piece);
        }
    }
};
static const Ratio<Copies> copies("copying a person of 80 objects", 5);
