#pragma once

#include <string>

// What the globe's camera needs from the screen that shows a country. The camera also works without it.
class IGlobePanel {
public:
    virtual ~IGlobePanel() = default;

    virtual void ActiveSimulator(bool active) = 0;
    virtual void ChangeCountryID(const std::string& id, const std::string& nextID, const std::string& lastID) = 0;
    // The progress bars of the country's buildings start again at the next zoom. False: it has no buildings.
    virtual bool PickBuildings(const std::string& id) = 0;
    virtual void OpenWorldMap() = 0;  // opens its view, unless it is already on top

    static inline IGlobePanel* Instance = nullptr;
};
