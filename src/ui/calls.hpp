#pragma once
#include "platform/registry.hpp"

#include <cstring>
#include <initializer_list>

/// One thing that a control does: a plain function of the component that the scene names and of what the control sends, or a
/// method of that component.
template<class Owner> struct Call {
    Handler handler;

    template<class R, class... A> Call(const char* name, R (*function)(Owner&, A...)) {
        handler = {name, sizeof...(A), [](const Handler& own, Component& on, const Value* given) {
            R (*known)(Owner&, A...);
            std::memcpy(&known, own.method.data(), sizeof known);
            [&]<size_t... I>(std::index_sequence<I...>) { known(static_cast<Owner&>(on), argumentFrom<A>(given[I])...); }(std::index_sequence_for<A...>{});
            (void)given;
        }, {}};
        std::memcpy(handler.method.data(), &function, sizeof function);
    }
    template<class Side, class R, class... A> Call(const char* name, R (Side::*method)(A...)) {
        handler = {name, sizeof...(A), [](const Handler& own, Component& on, const Value* given) {
            R (Side::*known)(A...);
            std::memcpy(&known, own.method.data(), sizeof known);
            [&]<size_t... I>(std::index_sequence<I...>) { (static_cast<Owner&>(on).*known)(argumentFrom<A>(given[I])...); }(std::index_sequence_for<A...>{});
            (void)given;
        }, {}};
        std::memcpy(handler.method.data(), &method, sizeof method);
    }
    template<class Lambda> Call(const char* name, Lambda lambda) : Call(name, +lambda) {}
};

/// What buttons, toggles and sliders do stands in such tables alone, each beside its own code. A scene that says
/// "ButtonSetting.ShowLoginID" means the row "ShowLoginID" of a `Calls<ButtonSetting>`:
///
///     static const Calls<ButtonSetting> calls{
///         {"ShowLoginID", [](ButtonSetting&) { open(account().PanelLogin); }},
///         {"SharePropsListNextPrev", [](ButtonSetting&, bool next) { turn(next); }},
///     };
template<class Owner> struct Calls {
    Calls(std::initializer_list<Call<Owner>> all) {
        for (auto& one : all) typeOf<Owner>().handlers[one.handler.name] = one.handler;
    }
};
