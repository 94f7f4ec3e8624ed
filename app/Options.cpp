/*
 * Turns the command line into an Options by looking each argument up in one table, whose member
 * pointers tell both where a value goes and what type it has. A word that does not fit throws
 * std::invalid_argument, which main answers with exit code 2.
 */
#include "app/Options.h"

#include <charconv>
#include <map>
#include <stdexcept>
#include <variant>

// The kind of pointer decides the reading: a bool stands alone, a string or an int takes the next
// argument.
static const std::map<std::string, std::variant<bool Options::*, int Options::*, std::string Options::*>>
    AllOptions{
        {"--help", &Options::isHelp},       {"--headless", &Options::isHeadless},
        {"--new", &Options::isNew},         {"--frames", &Options::frames},
        {"--log", &Options::log},           {"--screenshot", &Options::screenshot},
        {"--scene", &Options::scene},       {"--room", &Options::room},
        {"--services", &Options::services},
    };

Options Options::Read(std::span<char*> arguments) {
    Options options;
    for (std::size_t i = 1; i < arguments.size(); ++i) {
        const std::string name = arguments[i];
        const auto option = AllOptions.find(name);
        if (option == AllOptions.end()) throw std::invalid_argument("There is no option " + name);
        if (const auto* flag = std::get_if<bool Options::*>(&option->second)) {
            options.** flag = true;
            continue;
        }
        // Whatever follows is the value, even if it looks like an option: after --log --new, log
        // is "--new".
        if (++i == arguments.size()) throw std::invalid_argument(name + " wants something after it");
        const std::string value = arguments[i];
        if (const auto* text = std::get_if<std::string Options::*>(&option->second)) {
            options.** text = value;
            continue;
        }
        const char* end = value.data() + value.size();
        // from_chars stops at the first character it cannot use: 12x yields 12 with ptr at the x,
        // which the comparison with end refuses.
        const auto read =
            std::from_chars(value.data(), end, options.*std::get<int Options::*>(option->second));
        if (read.ec != std::errc() || read.ptr != end)
            throw std::invalid_argument(name + " wants a number, not " + value);
    }
    return options;
}
