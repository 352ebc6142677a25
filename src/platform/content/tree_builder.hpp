#pragma once
#include "platform/content/data_file.hpp"
#include "platform/world_parts.hpp"

#include <deque>

/// Builds objects from data files, asleep and a few at a time, so that a long load can show how far it is.
/// First all objects and components stand, then their fields are set: so any field can refer to any object.
class TreeBuilder {
public:
    explicit TreeBuilder(Scene& scene) : scene_(scene) {}

    void add(std::shared_ptr<const DataFile> file, const Json& node, Object* parent);
    void add(std::shared_ptr<const Table> table, Object* parent);
    void add(std::shared_ptr<const Table> table, const Table::Row& row, Object* parent);
    /// Builds into an object that stands already.
    void fill(std::shared_ptr<const DataFile> file, const Json& node, Object& object);

    bool  step();                              ///< does a little; false when all is built
    void  finish() { while (step()) {} }
    float progress() const;
    Ref<Object> first() const { return first_; }   ///< the first object that hangs on no other

private:
    void build(const std::shared_ptr<const DataFile>& file, const Json& node, Object* parent);
    void describe(const std::shared_ptr<const DataFile>& file, const Json& node, Object& object);
    void buildRow(const Table& table, const Table::Row& row, Object* parent);
    void addComponents(const std::shared_ptr<const DataFile>& file, const Json& list, Object& object);
    Object& start(const std::string& templatePath, Object* parent);

    Scene&                            scene_;
    Ref<Object>                       first_;
    std::deque<std::function<void()>> objects_, fields_;
    size_t                            done_ = 0, all_ = 0;
};
