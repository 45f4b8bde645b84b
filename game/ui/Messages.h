#pragma once

#include <string>
#include <string_view>

class SceneObject;

// Calls the method of that name, as their field tables list it, on every component of the object
// that has one. Those with one parameter get the argument. Nobody needs to listen.
void SendMessage(SceneObject& receiver, std::string_view method, const std::string& argument);
