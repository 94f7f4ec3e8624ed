/*
 * Takes an address apart with curl's parser, so that decisions rest on its parts and not on its
 * text.
 */
#include "engine/device/WebAddress.h"

#include <curl/curl.h>

#include <memory>

std::optional<WebAddress> WebAddress::Parse(const std::string& text) {
    if (text.find('\\') != std::string::npos) return {};  // a slash to some, but not to all
    const std::unique_ptr<CURLU, void (*)(CURLU*)> address(curl_url(), curl_url_cleanup);
    // Schemes that curl can't fetch pass too, such as that of a store.
    if (curl_url_set(address.get(), CURLUPART_URL, text.c_str(),
                     CURLU_NON_SUPPORT_SCHEME | CURLU_URLENCODE) != CURLUE_OK)
        return {};
    const auto get = [&](CURLUPart part) {
        char* found = nullptr;
        // Without a port in the text, https gives "443". A part that is absent becomes empty.
        if (curl_url_get(address.get(), part, &found, CURLU_DEFAULT_PORT) != CURLUE_OK) return std::string();
        return std::string(std::unique_ptr<char, void (*)(void*)>(found, curl_free).get());
    };
    return WebAddress{get(CURLUPART_SCHEME), get(CURLUPART_HOST), get(CURLUPART_PORT)};
}
