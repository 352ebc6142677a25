#pragma once
#include "platform/registry.hpp"

#include <string_view>
#include <utility>

/// The member's name as it stands in the enumeration; none for a number that has no member, and for a `Count` behind them all.
template<auto Member> constexpr std::string_view memberName() {
    std::string_view text = __PRETTY_FUNCTION__;         // "… [with auto Member = ActionMode::Sit; …]", "(ActionMode)99" without one
    text.remove_prefix(text.find("Member = ") + 9);
    text = text.substr(0, text.find_first_of(";]"));
    if (text.front() == '(') return {};
    text = text.substr(text.rfind(':') + 1);
    return text == "Count" ? std::string_view() : text;
}

/// Registers the names of an enumeration whose members count up from 0 without a gap, however many they are:
///     static const RegisterMembers<ActionMode> actions;
template<class E> struct RegisterMembers {
    RegisterMembers() { add(std::make_integer_sequence<int, countAbove<1>()>()); }

private:
    template<int I> static constexpr bool isMember() { return !memberName<static_cast<E>(I)>().empty(); }

    /// How many there are: more than half of `Above`. Doubling it and halving the rest looks at few numbers.
    template<int Above> static constexpr int countAbove() {
        if constexpr (isMember<Above>()) return countAbove<Above * 2>();
        else return countBetween<Above / 2, Above>();
    }
    template<int Member, int None> static constexpr int countBetween() {
        constexpr int middle = (Member + None) / 2;
        if constexpr (None - Member <= 1) return None;
        else if constexpr (isMember<middle>()) return countBetween<middle, None>();
        else return countBetween<Member, middle>();
    }
    template<int... I> void add(std::integer_sequence<int, I...>) {
        (EnumNames<E>::all().emplace_back(memberName<static_cast<E>(I)>(), static_cast<E>(I)), ...);
    }
};
