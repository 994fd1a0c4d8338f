/*
 * Keeps calls without any effect available to scripts. Each is an empty type over one of two
 * templates: ReservedCall does nothing, and ReservedQuery gives a fixed number. The template
 * arguments are the parameters that the call takes.
 */
#pragma once

#include "game/script/script_builtin.h"

// Numbers that scripts may still call, though nothing happens any more.
namespace mirelane {

template <class... Args>
struct ReservedCall {
    // The parameters have no names because nothing reads them, but their number, order and types
    // make up the signature and have to stay.
    static void Execute(Args...) {}
};
template <int result, class... Args>
struct ReservedQuery {
    // The same number as Execute gives, so a dry run and a real one can't differ.
    static constexpr int dryResult = result;
    static int Execute(Args...) { return result; }
};

struct ReservedMessageCall : ReservedCall<int> {};
// This one and the next have the same base but remain two types, so each can stand for a call of
// its own.
struct ReservedItemCallA : ReservedCall<> {};
struct ReservedItemCallB : ReservedCall<> {};
struct ReservedItemCallC : ReservedCall<int> {};
struct ReservedItemCallD : ReservedCall<int, int, int> {};
struct ReservedItemCallE : ReservedCall<int, int, float, float, int, int, float, float> {};
struct ReservedCodeCall : ReservedCall<int, int> {};

struct ReservedQueryZero : ReservedQuery<0, int> {};
struct ReservedSystemCallA : ReservedCall<int> {};
struct ReservedSystemCallB : ReservedCall<int> {};
struct ReservedSystemCallC : ReservedCall<int, int, int> {};

struct ReservedCameraCall : ReservedCall<int> {};
struct ReservedDisplayCall : ReservedCall<int> {};
struct ReservedObjectCheck : ReservedCall<int> {};
struct ReservedObjectQuery : ReservedQuery<0, int> {};
struct ReservedObjectCallA : ReservedCall<int, int, int> {};
struct ReservedObjectCallB : ReservedCall<int, int, int, int> {};
struct ReservedObjectCallC : ReservedCall<int, int, int, int, int, int> {};

// The only one here that takes a text among its numbers.
struct ReservedMotionCall : ReservedCall<int, int, int, std::string, int, int, int, int> {};
// Answers -1 where the other queries answer 0.
struct ReservedActorQueryA : ReservedQuery<-1, int> {};
struct ReservedActorQueryB : ReservedQuery<0, int, int> {};
struct ReservedActorCallA : ReservedCall<int, int> {};
struct ReservedActorCallB : ReservedCall<int, int> {};
struct ReservedActorCallC : ReservedCall<int, int> {};
struct ReservedActorCallD : ReservedCall<int, int> {};
struct ReservedActorCallE : ReservedCall<int, int, int, int, int> {};

}  // namespace mirelane
