#pragma once

#include <string>

// What the globe's camera asks of the screen that shows a country. Without one it flies all the same.
class IGlobePanel {
public:
    virtual ~IGlobePanel() = default;

    virtual void ActiveSimulator(bool active) = 0;
    virtual void ChangeCountryID(const std::string& id, const std::string& nextID, const std::string& lastID) = 0;
    // The country's buildings start their bars anew with the next zoom. False: it has none.
    virtual bool PickBuildings(const std::string& id) = 0;
    virtual void OpenWorldMap() = 0;  // its view, unless that is on top already

    static inline IGlobePanel* Instance = nullptr;
};
