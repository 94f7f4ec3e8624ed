#pragma once
#include <optional>
#include <string>

// Where an address on the web or in a store leads, told as browsers tell it.
struct WebAddress {
    static std::optional<WebAddress> Parse(const std::string& text);  // none when it is no whole one

    bool IsHere() const { return host == "127.0.0.1"; }  // on this very machine
    // Nobody on the way can read or change what travels there.
    bool IsSafe() const { return scheme == "https" || (scheme == "http" && IsHere()); }
    std::string ToText() const { return scheme + "://" + host + ":" + port; }
    friend bool operator==(const WebAddress&, const WebAddress&) = default;

    std::string scheme, host, port;
};
