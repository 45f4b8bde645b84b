#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Handlers by the beginning of their paths. The longest one wins.
template <class Handler>
class Routes {
public:
    void Add(std::string path, Handler handler) { l_routes.push_back({std::move(path), std::move(handler)}); }

    // Returns nullptr if no route fits.
    const Handler* Find(std::string_view path) const {
        const Route* best = nullptr;
        for (const Route& route : l_routes) {
            if (path.starts_with(route.s_path) && (!best || route.s_path.size() > best->s_path.size())) best = &route;
        }
        return best ? &best->m_handler : nullptr;
    }

private:
    struct Route {
        std::string s_path;
        Handler m_handler;
    };
    std::vector<Route> l_routes;
};
