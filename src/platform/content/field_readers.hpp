#pragma once
#include "platform/content/data_file.hpp"
#include "platform/object.hpp"

/// Finds what a reference in a data file means: "Arm/Bulb" from its own object, "../Door", "/Canvas/Map" from the
/// scene's root, "template:Obj/Ball" among the resources; "#2" at the end is the second component of the type.
Ref<Object> objectMeant(const std::string& path, const Object& own, const std::string& where);

/// A field's value in a data file.
class JsonReader : public FieldReader {
public:
    JsonReader(const Json& value, Object& own, std::string where) : value_(value), own_(own), where_(std::move(where)) {}

    bool               boolean() override;
    double             number() override;
    std::string        text() override;
    std::vector<float> numbers() override;
    Colour             colour() override;
    Ref<Object>        object() override;
    Ref<Component>     component(bool (*fits)(Component&)) override;
    void               each(const std::function<void(FieldReader&)>& item) override;
    void               members(const std::function<void(const std::string&, FieldReader&)>& member) override;
    std::string        where() const override { return where_; }

private:
    const Json& value_;
    Object&     own_;
    std::string where_;
};

/// A field's value in a table's cell: numbers are parted by blanks, the items of a list by "|". Only one with an object of its own can name others.
class CellReader : public FieldReader {
public:
    CellReader(std::string cell, Object& own, std::string where) : cell_(std::move(cell)), own_(&own), where_(std::move(where)) {}
    CellReader(std::string cell, std::string where) : cell_(std::move(cell)), where_(std::move(where)) {}

    bool               boolean() override;
    double             number() override;
    std::string        text() override { return cell_; }
    std::vector<float> numbers() override;
    Colour             colour() override;
    Ref<Object>        object() override;
    Ref<Component>     component(bool (*fits)(Component&)) override;
    void               each(const std::function<void(FieldReader&)>& item) override;
    void               members(const std::function<void(const std::string&, FieldReader&)>& member) override;
    std::string        where() const override { return where_; }

private:
    const Object& own() const;

    std::string cell_;
    Object*     own_ = nullptr;
    std::string where_;
};
