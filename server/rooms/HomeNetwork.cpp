#include "server/rooms/HomeNetwork.h"

#include "engine/base/AddressScope.h"
#include "engine/base/Log.h"
#include "server/Connection.h"
#include "server/Listener.h"
#include "server/Loop.h"
#include "server/RateLimiter.h"
#include "server/Secret.h"

#include <ifaddrs.h>
#include <net/if.h>

#include <algorithm>
#include <array>
#include <fstream>
#include <sstream>

using Udp = boost::asio::ip::udp;

namespace {

// A question consists of these words, a random token, the room's number and the version of its game. The answer repeats
// it up to the token, then tells the port. So it is never longer than the question, and nobody else can guess it.
constexpr std::string_view WORDS = "veldaria room ";
constexpr size_t TOKEN_LENGTH = 16, NUMBER_LENGTH = 5, NUMBER_AT = WORDS.size() + TOKEN_LENGTH;
constexpr size_t ANSWER_LENGTH = NUMBER_AT + NUMBER_LENGTH, MAX_QUESTION_LENGTH = ANSWER_LENGTH + 64;

constexpr uint16_t QUESTION_PORT = 7350;
constexpr int ATTEMPTS = 8;             // wireless networks lose broadcasts, and busy computers answer late
constexpr int CHECKS_PER_ATTEMPT = 12;  // not seconds: if this computer is busy, the search takes longer
constexpr size_t MAX_NEIGHBOURS = 256;
// Seconds until the next answers or questions are read, and their number: a flood must not keep the server busy, but
// nor may the questions of friends be lost in it.
constexpr double ANSWER_INTERVAL = 0.02, QUESTION_INTERVAL = 0.1, FLOOD_INTERVAL = 0.001;
constexpr int MAX_DATAGRAMS = 300;  // as many as the system keeps for a socket

bool IsNumber(std::string_view text) {
    return text.size() == NUMBER_LENGTH && text.find_first_not_of("0123456789") == std::string_view::npos;
}

bool IsNear(const Udp::endpoint& place) { return ScopeOf(*place.data()) != AddressScope::Internet; }

uint32_t NumberOf(const sockaddr* address) {
    return ntohl(reinterpret_cast<const sockaddr_in*>(address)->sin_addr.s_addr);
}

// The computers whose addresses this one has looked up, and those that have looked up its own.
std::vector<Udp::endpoint> Neighbours() {
    std::vector<Udp::endpoint> places;
    std::ifstream table("/proc/net/arp");
    std::string line, address;
    std::getline(table, line);  // the heading
    for (size_t i = 0; i < MAX_NEIGHBOURS && std::getline(table, line) && std::istringstream(line) >> address; ++i) {
        boost::system::error_code error;
        const Udp::endpoint place(boost::asio::ip::make_address_v4(address, error), QUESTION_PORT);
        if (!error && IsNear(place)) places.push_back(place);
    }
    return places;
}

// All computers of the local networks, and other users of this one.
//
// Usual firewalls drop answers to a broadcast, and only let in those to a question that was sent to the same address.
// But whoever answers a broadcast becomes a neighbour by that, and is asked directly the next time. Asking all
// addresses would look like an attack: some networks disconnect computers that do so.
std::vector<Udp::endpoint> Everybody() {
    std::vector<Udp::endpoint> places = Neighbours();
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return places;
    for (const ifaddrs* one = all; one; one = one->ifa_next) {
        const bool reachesAll = (one->ifa_flags & IFF_UP) && (one->ifa_flags & (IFF_BROADCAST | IFF_LOOPBACK));
        if (!reachesAll || !one->ifa_addr || one->ifa_addr->sa_family != AF_INET) continue;
        if (ScopeOf(*one->ifa_addr) == AddressScope::Internet) continue;
        const uint32_t broadcast = NumberOf(one->ifa_addr) | ~NumberOf(one->ifa_netmask);
        places.emplace_back(boost::asio::ip::address_v4(broadcast), QUESTION_PORT);
    }
    freeifaddrs(all);
    return places;
}

}  // namespace

struct HomeNetwork::Socket {
    Udp::socket m_socket;
    std::array<char, MAX_QUESTION_LENGTH + 1> l_buffer{};
    Udp::endpoint m_sender;

    explicit Socket(Loop& loop, uint16_t port) : m_socket(loop.Context(), Udp::v4()) {
        m_socket.non_blocking(true);
        m_socket.set_option(Udp::socket::broadcast(true));
        m_socket.set_option(Udp::socket::reuse_address(port != 0));  // other users of this computer listen, too
        m_socket.bind({Udp::v4(), port});
    }
    void Send(std::string_view text, const Udp::endpoint& place) {
        boost::system::error_code ignored;
        m_socket.send_to(boost::asio::buffer(text), place, 0, ignored);
    }
    // Returns false if nothing more has arrived. The text is valid until the next call.
    bool Receive(std::string_view& text) {
        boost::system::error_code error;
        text = {l_buffer.data(), m_socket.receive_from(boost::asio::buffer(l_buffer), m_sender, 0, error)};
        return !error;
    }
    // Returns the address that answers the question with this start; empty if none has.
    std::string ReceiveAnswer(std::string_view start) {
        std::string_view text;
        for (int i = 0; i < MAX_DATAGRAMS && Receive(text); ++i) {
            if (!text.starts_with(start) || !IsNumber(text.substr(NUMBER_AT)) || !IsNear(m_sender)) continue;
            return fmt::format("ws://{}:{}/rooms", m_sender.address().to_string(), text.substr(NUMBER_AT));
        }
        return {};
    }
};

HomeNetwork::HomeNetwork(Loop& loop, RateLimiter& limiter, Rooms& rooms, Accept accept)
    : m_loop(loop), m_limiter(limiter), m_rooms(rooms), a_accept(std::move(accept)) {
    rooms.a_privateRoomOpened = [this] {
        if (!b_isOpen) Serve();
    };
}

HomeNetwork::~HomeNetwork() = default;

// --- asking

Task<std::string> HomeNetwork::Find(Loop& loop, std::string version, std::string name) {
    if (!IsNumber(name)) co_return "";
    Socket socket(loop, 0);
    const std::string start = std::string(WORDS) + Secret::RandomText(TOKEN_LENGTH);
    for (int attempt = 0; attempt < ATTEMPTS; ++attempt) {
        for (const Udp::endpoint& place : Everybody()) socket.Send(start + name + version, place);
        for (int check = 0; check < CHECKS_PER_ATTEMPT; ++check) {
            co_await loop.Sleep(ANSWER_INTERVAL);
            if (const std::string address = socket.ReceiveAnswer(start); !address.empty()) co_return address;
        }
    }
    co_return "";
}

// --- answering

void HomeNetwork::Serve() {
    if (m_rooms.PrivateRooms().empty()) return Close();
    if (!b_isOpen) Open();
    const bool hasMore = m_listener && AnswerQuestions();
    m_loop.After(hasMore ? FLOOD_INTERVAL : QUESTION_INTERVAL, [this] { Serve(); });
}

void HomeNetwork::Open() {
    b_isOpen = true;
    Listener::Options options;
    options.s_address = "0.0.0.0";
    options.b_onlyNear = true;
    try {
        m_socket = std::make_unique<Socket>(m_loop, QUESTION_PORT);
        m_listener = std::make_unique<Listener>(m_loop, m_limiter, options);
    } catch (const std::exception& error) {
        return Log::Error("server: other computers at home can't find this room: {}", error.what());
    }
    // If they have forgotten this computer, for example by a restart, the system now introduces it to them again.
    for (const Udp::endpoint& place : Neighbours()) m_socket->Send("", place);
    m_listener->ServeSockets("/rooms", [this](Connection& guest) {
        if (!b_isOpen) return guest.Close("");  // was connecting when the last room ended
        std::erase_if(l_guests, [](const auto& other) { return other.expired(); });
        l_guests.push_back(guest.weak_from_this());
        a_accept(guest);
    });
}

void HomeNetwork::Close() {
    b_isOpen = false;
    m_socket.reset();
    m_listener.reset();
    for (const auto& guest : std::exchange(l_guests, {})) {
        if (const auto connection = guest.lock()) connection->Close("");
    }
}

bool HomeNetwork::AnswerQuestions() {
    const std::vector<const Room*> rooms = m_rooms.PrivateRooms();
    std::string_view question;
    for (int i = 0; i < MAX_DATAGRAMS; ++i) {
        if (!m_socket->Receive(question)) return false;
        const Udp::endpoint& sender = m_socket->m_sender;
        const bool isLengthRight = question.size() > ANSWER_LENGTH && question.size() <= MAX_QUESTION_LENGTH;
        if (!isLengthRight || !question.starts_with(WORDS) || !IsNear(sender)) continue;
        RateLimiter::Client client(m_limiter, sender.address().to_string());
        const std::string_view number = question.substr(NUMBER_AT, NUMBER_LENGTH);
        const std::string_view version = question.substr(ANSWER_LENGTH);
        const auto isAsked = [&](const Room* room) { return room->s_name == number && room->s_version == version; };
        if (!client.Allow(Action::WrongName) || std::ranges::none_of(rooms, isAsked)) continue;
        client.Refund(Action::WrongName);
        m_socket->Send(fmt::format("{}{:05}", question.substr(0, NUMBER_AT), m_listener->Port()), sender);
    }
    return true;
}
