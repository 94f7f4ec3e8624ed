#pragma once
#include <deque>

#include "engine/time/Routine.h"
#include "services/start/BaseManager.h"
#include "services/web/CrossPromoItem.h"

// Fetches pictures of our other apps, one after the other, into the folder that all apps of the group share.
class StorageManager : public BaseManager<StorageManager> {
public:
    using ContentType = CrossPromoItem::ContentType;

    static constexpr TypeName Stored{"Services", "Services.StorageManager"};
    static void Describe(Description<StorageManager>& type);

    void Initialize() override;
    void Download(std::shared_ptr<CrossPromoItem> cpi, ContentType type);
    bool IsDownloading() const { return downloads.IsRunning(); }

private:
    struct Order {
        std::shared_ptr<CrossPromoItem> cpi;
        ContentType type;
        bool operator==(const Order&) const = default;
    };

    Routine YDownload();

    std::deque<Order> orders;
    RoutineHandle downloads;
};
