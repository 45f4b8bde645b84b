#pragma once

#include <string>
#include <string_view>

class SceneObject;

// Calls the method of that name (from the field table) on every component of the object that has one. Methods with one
// parameter get the argument. It is no error if none has it.
void SendMessage(SceneObject& receiver, std::string_view method, const std::string& argument);
