/*
 * Turns a path in the database into an HTTP request that Ask builds and Talk sends, with a digest
 * that parses the answer; without an address or a token the transfer is done at once with an
 * error.
 */
#include "services/web/FirebaseManager.h"

#include "serializer/WithoutSavedForm.h"
#include "services/web/ServiceSettings.h"

void FirebaseManager::Describe(Description<FirebaseManager>& type) {
    type.Extends<Component, WithoutSavedForm>();
}

FirebaseManager::Talk::Talk(HttpRequest request) {
    // The digest runs on the worker thread and owns a share of the node, so the Talk may be
    // dropped meanwhile.
    request.digest = [node = node](HttpAnswer& answer) { *node = JsonRecord::Parse(answer.body); };
    transfer = Http::Send(std::move(request));
}

FirebaseManager::Talk FirebaseManager::Ask(const std::string& path, const std::string& method,
                                           const Json& body) {
    const ServiceSettings& settings = ServiceSettings::Get();
    HttpRequest request;
    if (!settings.databaseAddress.empty() && !settings.databaseToken.empty())
        request.address =
            settings.databaseAddress + path + "/.json?auth=" + Http::Encode(settings.databaseToken);
    if (!method.empty()) {
        // A body makes it a POST, and the header names the method that is meant.
        request.body = JsonRecord::ToText(body);
        request.headers = {"Content-Type: application/json", "X-HTTP-Method-Override: " + method};
    }
    return Talk(std::move(request));
}
