// Driver commands for objects and their fields.

#include "engine/platform/Driver.h"
#include "engine/scene/Fields.h"

#include <nlohmann/json.hpp>

#ifdef BUILD_DEVELOPMENT

namespace {

using Driver::Arguments;
using Driver::Value;

Value Tree(const Arguments& given) { return {{"tree", Fields::Tree(given.Count() > 0 ? given.At(0) : "")}}; }

Value Get(const Arguments& given) { return {{"value", Fields::Get(given.At(0))}}; }

Value Set(const Arguments& given) {
    // The text as typed, because JSON contains quotes itself.
    Fields::Set(given.At(0), given.RestFrom(1));
    return {};
}

Value CallMethod(const Arguments& given) {
    const std::string& method = given.At(0);
    return {{"result", Fields::Call(method, {given.l_words.begin() + 1, given.l_words.end()})}};
}

const bool b_objectCommandsAreAdded = Driver::Add("tree", "[PATH]", Tree) &&
                                      Driver::Add("get", "PATH.Component.field", Get) &&
                                      Driver::Add("set", "PATH.Component.field VALUE", Set) &&
                                      Driver::Add("call", "PATH.Component.Method ARGUMENTS", CallMethod);

}  // namespace

#endif
