#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <map>
#include <vector>

class Bystander;
class FirePos;
class VehicleController;

/// Somebody is about wherever the player goes in the open: small scenes of content/town/company.tsv, where no other table has
/// put anybody. Each square of the town has one, another one later in the day.
class Company : public Component {
public:
    struct Scene;

    void onStep() override;

private:
    using Place = std::pair<int, int>;
    struct Square {
        Vec3                        at;
        const Scene*                scene = nullptr;     ///< none: nobody fits in here
        std::vector<Ref<Bystander>> people;
        std::vector<Ref<Object>>    things;
    };

    void         leave();
    void         settle(Place place);
    bool         isBeforeVehicle(Vec3 at) const;
    bool         isByFire(Vec3 at) const;
    bool         findRoom(Place place, Vec3* at) const;
    const Scene* choose(Vec3 at, float dice) const;
    void         begin(Square& square, float turn);
    static void  end(Square& square);

    std::map<Place, Square> squares_;
    std::vector<Ref<VehicleController>> vehicles_;     // as they were a while ago: they are looked for in the whole town
    std::vector<Ref<FirePos>>           fires_;        // the same
    float looksAfter_ = 0;                             // seconds
    Vec3  last_;                                       // where the player was
    float next_ = 0, arrived_ = 0;                     // seconds; arrived_: until then all may come at once
};
