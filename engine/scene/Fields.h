#pragma once

#include <nlohmann/json_fwd.hpp>

#include <string>
#include <string_view>
#include <vector>

// Access to all bound fields by address, for the driver and the debug pages:
//   "Houses/3.House.f_height"     a field of a component; "House#2" is the second of that class
//   "Houses/3.position"           a property of the object: name, tag, layer, active, position, rotation, scale
//   "Shop.Shelf.l_prices.0"       an element of a list or record
// Errors throw std::invalid_argument with a message.
namespace Fields {

nlohmann::ordered_json Get(std::string_view address);
// The value is JSON, or plain text for text fields.
void Set(std::string_view address, std::string_view value);
// Calls a bound method. "Houses/3.House.OpenLevelUp" names the component, "Houses/3.OpenLevelUp" uses the first
// component with that method.
std::string Call(std::string_view address, const std::vector<std::string>& arguments);

// The tree of objects with activity, components and children; all loaded scenes if the path is empty.
nlohmann::ordered_json Tree(std::string_view path = "");

}  // namespace Fields
