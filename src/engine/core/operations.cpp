#include "engine/core/operations.h"
#include "engine/core/fields.h"

// Numbers turn into each other, and a text into whatever it reads as.
static bool convert(const Argument &from, Argument &to)
{
    if (from.index() == to.index()) {
        to = from;
        return true;
    }
    return std::visit(
        [&](auto &wanted) {
            using Wanted = std::remove_cvref_t<decltype(wanted)>;
            if constexpr (std::is_arithmetic_v<Wanted>) {
                if (const auto *text = std::get_if<std::string>(&from))
                    return parseField(*text, wanted);
                if (const auto *number = std::get_if<int>(&from))
                    return wanted = Wanted(*number), true;
                if (const auto *number = std::get_if<float>(&from))
                    return wanted = Wanted(*number),
                           std::is_same_v<Wanted, float> || float(wanted) == *number;
            }
            if constexpr (std::is_same_v<Wanted, std::string>) {
                if (std::holds_alternative<std::monostate>(from) || std::holds_alternative<Ref<Object>>(from))
                    return false;
                std::visit(
                    [&](const auto &value) {
                        if constexpr (requires { formatField(value, wanted); })
                            formatField(value, wanted);
                    },
                    from);
                return true;
            }
            return false;
        },
        to);
}

bool Operation::call(Component &on, const Argument &argument) const
{
    Argument wanted = takes;
    if (!std::holds_alternative<std::monostate>(takes) && !convert(argument, wanted))
        return false;
    run(on, wanted);
    return true;
}
