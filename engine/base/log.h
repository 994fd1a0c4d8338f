#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

class Object;

/// What the game has to say about itself. Any thread may write.
namespace Log {

enum class Level { Info, Warning, Error };

/// `about` is named in the line; it may be null.
void Info(std::string_view text, const Object* about = nullptr);
void Warning(std::string_view text, const Object* about = nullptr);
void Error(std::string_view text, const Object* about = nullptr);

using Sink = std::function<void(Level, const std::string& line)>;
/// Sends every line to `sink` instead of the terminal; an empty one brings the terminal back. Returns the old
/// one.
Sink SetSink(Sink sink);
/// How many errors were logged since the start.
int ErrorCount();

}  // namespace Log

/// The message of the error that is being handled, or of `error`.
std::string MessageOf(const std::exception_ptr& error);

/// Runs a message, callback or task step. An error ends it there and is logged; the frame goes on.
/// False when there was one.
template <class Call>
bool Guard(const Object* about, Call&& call) {
    try {
        call();
        return true;
    } catch (...) {
        Log::Error(MessageOf(std::current_exception()), about);
        return false;
    }
}

}  // namespace engine
