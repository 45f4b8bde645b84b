// The parts of Asio and Beast that can be compiled once, for all that speak to sockets.
#include <boost/asio/impl/src.hpp>
#include <boost/asio/ssl/impl/src.hpp>
#include <boost/beast/src.hpp>
