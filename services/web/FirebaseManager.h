#pragma once
#include "services/start/BaseManager.h"
#include "services/web/Http.h"
#include "services/web/JsonRecord.h"

// The database outside: a tree of JSON, in which a path like "games/oribel" leads to a node.
class FirebaseManager : public BaseManager<FirebaseManager> {
public:
    using Json = JsonRecord::Json;

    class Talk {
    public:
        explicit Talk(HttpRequest request);
        bool IsDone() const { return transfer->IsDone(); }
        const HttpAnswer& GetAnswer() const { return transfer->GetAnswer(); }
        const Json& GetNode() const { return *node; }  // null where there is none, or nobody answered

    private:
        std::shared_ptr<Json> node = std::make_shared<Json>();
        std::shared_ptr<const HttpTransfer> transfer;
    };

    static constexpr TypeName Stored{"Services", "Services.FirebaseManager"};
    static void Describe(Description<FirebaseManager>& type);

    static Talk Read(const std::string& path) { return Ask(path); }
    static Talk Set(const std::string& path, const Json& node) { return Ask(path, "PUT", node); }
    static Talk Update(const std::string& path, const Json& members) { return Ask(path, "PATCH", members); }

private:
    static Talk Ask(const std::string& path, const std::string& method = "", const Json& body = {});
};

inline Wait Answered(const FirebaseManager::Talk& talk) {
    return Until([talk] { return talk.IsDone(); });
}
