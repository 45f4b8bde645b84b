#include "engine/data/Binder.h"

#include "engine/data/Format.h"

namespace BinderKinds {
namespace {

template <class T>
T Expect(const std::optional<T>& parsed, const std::string& text, const char* kind) {
    if (!parsed) throw std::invalid_argument(fmt::format("'{}' is not {}", text, kind));
    return *parsed;
}

}  // namespace

template <>
bool FromText<bool>(const std::string& text) {
    if (text == "true" || text == "1") return true;
    if (text == "false" || text == "0") return false;
    throw std::invalid_argument(fmt::format("'{}' is not a boolean", text));
}
template <>
int FromText<int>(const std::string& text) {
    return Expect(Parse::Int(text), text, "an integer");
}
template <>
int64_t FromText<int64_t>(const std::string& text) {
    return Expect(Parse::Int64(text), text, "an integer");
}
template <>
float FromText<float>(const std::string& text) {
    return Expect(Parse::Float(text), text, "a number");
}
template <>
double FromText<double>(const std::string& text) {
    return Expect(Parse::Double(text), text, "a number");
}
template <>
std::string FromText<std::string>(const std::string& text) {
    return text;
}

std::string ToText(bool value) { return value ? "true" : "false"; }
std::string ToText(int64_t value) { return std::to_string(value); }
std::string ToText(double value) { return fmt::format("{}", value); }
std::string ToText(float value) { return fmt::format("{}", value); }

}  // namespace BinderKinds
