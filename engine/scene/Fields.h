#pragma once

#include <nlohmann/json_fwd.hpp>

#include <string>
#include <string_view>
#include <vector>

// Everything that field tables name, by address, for the driver and the debug pages:
//   "Houses/3.House.f_height"     a component's field; "House#2" is the second of that class
//   "Houses/3.position"           an object's own: name, tag, layer, active, position, rotation, scale
//   "Shop.Shelf.l_prices.0"       a part of a list or record
// All throw std::invalid_argument that says what is wrong.
namespace Fields {

nlohmann::ordered_json Get(std::string_view address);
// JSON, or a plain text where one is asked for.
void Set(std::string_view address, std::string_view value);
// "Houses/3.House.Rise": by the Method lines of the table. "Houses/3.Rise": of the first component that
// has it.
std::string Call(std::string_view address, const std::vector<std::string>& arguments);

// Objects with activity, components and children; without a path all loaded scenes.
nlohmann::ordered_json Tree(std::string_view path = "");

}  // namespace Fields
