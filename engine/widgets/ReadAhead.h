#pragma once

class SceneObject;

// Reads the pictures of all sprites in a tree in the background, also of hidden ones: for a screen that is about to
// open.
void ReadPicturesAhead(const SceneObject& tree);
