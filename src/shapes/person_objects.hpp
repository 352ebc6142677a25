#pragma once
#include "platform/component.hpp"
#include "shapes/person.hpp"

#include <optional>

class Object;

/// The person's bones as objects below `parent`, arms stretched sideways. Gives the hips.
Ref<Object> makeSkeleton(const Person& person, Ref<Object> parent);

/// Makes an empty object somebody that clips can move:
///     Mesh / Skirt, hat, wings …      what is worn
///     root / Hips / … / Head          the bones
///     Head: eyes / pupil, face / hair
/// Templates of all outfits are built this way, for the wearer of their row; a bare head waits for its face and hair.
void buildBody(Object& body, const PersonLook& look, bool bareHead = false, const char* root = "root");

/// Whether they can be drawn without a pause. Without a window nobody minds one.
bool isMade(const std::shared_future<PersonRef>& person);

/// Knows what the body it sits on looks like, and where things lie on it.
class PersonLooks : public Component {
public:
    PersonLook look;
    std::vector<Person::Place> places;                 ///< below their bones

    const Person::Place* place(const std::string& name) const;         ///< none if people have no such place

    /// Other hair, eyes or colours on the same bones, as soon as they are made: other processor cores do that.
    /// Until then all stays as it is. The last wish counts.
    void wear(const PersonLook& wanted);
    void wearNow(const PersonLook& wanted);            ///< at once, also if it takes a while
    const PersonLook& wanted() const { return wanted_ ? *wanted_ : look; }

private:
    Routine change(std::shared_future<PersonRef> made);
    std::optional<PersonLook> wanted_;
};
