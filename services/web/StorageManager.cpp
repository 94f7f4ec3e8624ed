/*
 * Works through a queue of picture orders with a single routine. Download adds an order and starts
 * the routine if none runs; the routine fetches, decodes and stores one picture at a time, then
 * tells the item. An order that fails is logged and dropped, not tried again.
 */
#include "services/web/StorageManager.h"

#include "engine/device/Files.h"
#include "serializer/WithoutSavedForm.h"
#include "services/web/ForeignPicture.h"
#include "services/web/Http.h"
#include "services/web/ServiceSettings.h"

namespace {

constexpr float Pause = 0.2f;  // between two pictures, in seconds

void Save(const std::string& path, const Picture& picture) {
    const std::vector<std::byte> png = PictureFile::EncodePng(picture);
    if (!Files::Replace(path, {reinterpret_cast<const std::uint8_t*>(png.data()), png.size()}))
        throw std::runtime_error("it can't be written");
}

}  // namespace

void StorageManager::Describe(Description<StorageManager>& type) {
    type.Extends<Component, WithoutSavedForm>();
}

void StorageManager::Initialize() {
    BaseManager::Initialize();
    IsInitialized = true;
}

void StorageManager::Download(std::shared_ptr<CrossPromoItem> cpi, ContentType type) {
    const Order order{std::move(cpi), type};
    // The order being fetched stays in the queue too, so asking for it again meanwhile adds
    // nothing.
    if (std::ranges::find(orders, order) == orders.end()) orders.push_back(order);
    if (!IsDownloading()) downloads = StartRoutine(*this, YDownload());
}

Routine StorageManager::YDownload() {
    for (; !orders.empty(); orders.pop_front()) {
        // A deque keeps references to its elements when others are pushed at the back, so this one
        // holds through the waits below, while Download may add more.
        const Order& order = orders.front();
        const std::string& store = ServiceSettings::Get().imageStore;
        const std::string& name = order.cpi->GetTextureName(order.type);
        const std::string path = order.cpi->GetLocalPath(order.type);
        const auto transfer = Http::Send({
            .address = store.empty() || name.empty() ? "" : store + Http::Encode(name),
            .mostBytes = ForeignPicture::MostBytes,
            .digest = [path](const HttpAnswer& answer) { Save(path, ForeignPicture::Decode(answer.body)); },
        });
        co_await Answered(transfer);
        const bool isThere = transfer->GetAnswer().IsGood();
        isThere ? Log::Info(Tag + path) : transfer->GetAnswer().Report(Tag + "No picture " + path + ": ");
        co_await Seconds(Pause);
        if (isThere) order.cpi->SetIsDone(order.type);
    }
}
