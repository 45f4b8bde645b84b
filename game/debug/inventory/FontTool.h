/*
 * Holds the result of a label search as one entry per font, with the settings for editing it: a
 * target depth per entry, a parent to search below and a pair of fonts to convert. The search
 * methods replace the entries, and the editing methods change both labels and entries.
 */
#pragma once

#include "engine/widgets/Label.h"
#include "game/records/Range_Float.h"

#include <string>
#include <vector>

// Groups labels by font and order, and changes the order or font of a group.
class FontTool : public Component {
public:
    struct FontEntry {
        std::string font;        // see LabelFont
        std::string bitmapFont;  // unused
        Range_Int depth;
        // Process sets it to the lowest depth; UpdateTargetDepth gives it to the labels of the
        // entry.
        int targetDepth = 0;
        std::vector<Ref<Label>> l_labels;
        void Bind(Binder& binder);
    };
    struct RightClickToFindAll {};
    struct C_UpdateDepth {};
    struct RightClickToFindInParent {
        Ref<SceneObject> trans;
        void Bind(Binder& binder);
    };
    struct RightClickToConvertFont {
        std::string from, to;
        void Bind(Binder& binder);
    };
    struct RightClickToConvertBitmapFont : RightClickToConvertFont {};

    std::vector<FontEntry> l_entries;
    RightClickToFindAll RClickToFindAll;
    RightClickToFindInParent RClickToFindInParent;
    C_UpdateDepth RClickToUpdateTargetDepth;
    RightClickToConvertFont RClickToConvertFont;
    RightClickToConvertBitmapFont RClickToConvertBitmapFont;

    void _FindAll();
    void _FindParent();
    void Process(const std::vector<Label*>& labels);
    void UpdateTargetDepth();
    void _ConvertFont();
    void _ConvertBitmapFont();

    void Bind(Binder& binder) override;

private:
    // Returns end() if no entry has the font. Don't keep the iterator after adding or erasing
    // entries.
    std::vector<FontEntry>::iterator Find(const std::string& font);
};
