#pragma once
#include "platform/registry.hpp"

#include <string_view>
#include <utility>

/// The member's name as it stands in the enumeration.
template<auto Member> std::string memberName() {
    std::string_view text = __PRETTY_FUNCTION__;         // "… [with auto Member = ActionMode::Sit; …]"
    text.remove_prefix(text.find("Member = "));
    text = text.substr(0, text.find_first_of(";]"));
    return std::string(text.substr(text.rfind(':') + 1));
}

/// Registers the names of an enumeration whose members count up without a gap, however many they are:
///     static const RegisterMembers<ActionMode, ActionMode::Talk> actions;
template<class E, E Last, E First = E{}> struct RegisterMembers {
    RegisterMembers() { add(std::make_integer_sequence<int, static_cast<int>(Last) - static_cast<int>(First) + 1>()); }

private:
    template<int... I> void add(std::integer_sequence<int, I...>) {
        constexpr int first = static_cast<int>(First);
        (EnumNames<E>::all().emplace_back(memberName<static_cast<E>(first + I)>(), static_cast<E>(first + I)), ...);
    }
};
