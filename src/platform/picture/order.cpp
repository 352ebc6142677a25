#include "platform/picture/order.hpp"

void Order::start() {
    used_ = 0;
    keys_.clear();
    glows.clear();
    blooms.clear();
    tufts.clear();
    feet.clear();
}

void Order::mark(const Spots& spots, const Ogre::Matrix4& place) {
    auto placed = [&](Vec3 at) {
        auto now = place * Ogre::Vector3(at.x, at.y, at.z);
        return Vec3{now.x, now.y, now.z};
    };
    for (auto& one : spots.glows) glows.push_back({placed(one.at), one.size, one.colour, one.inside, one.flat});
    for (auto& tree : spots.blooms) {
        Bounds& now = blooms.emplace_back();
        for (Vec3 corner : {tree.low, tree.high}) now.add(placed(corner));
    }
}

Batch& Order::add(Group group, Ogre::Pass* pass, float distance) {
    if (used_ == pool_.size()) pool_.emplace_back();
    Batch& batch = pool_[used_++];
    batch.pass = pass;
    batch.world = Ogre::Matrix4::IDENTITY;
    static const Batch fresh;
    batch.own = fresh.own;
    batch.bones = nullptr;
    keys_.push_back({group, group >= Clear ? 0 : pass->getParent()->getParent()->getHandle(), group >= Clear ? -distance : distance, &batch});
    return batch;
}

const std::vector<const Batch*>& Order::sorted() {
    std::stable_sort(keys_.begin(), keys_.end(), [](const Key& a, const Key& b) { return std::tie(a.group, a.pass, a.distance) < std::tie(b.group, b.pass, b.distance); });
    sorted_.clear();
    for (auto& key : keys_) sorted_.push_back(key.batch);
    return sorted_;
}
