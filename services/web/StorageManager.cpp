#include "services/web/StorageManager.h"

#include "engine/device/Files.h"
#include "serializer/WithoutSavedForm.h"
#include "services/web/ForeignPicture.h"
#include "services/web/Http.h"
#include "services/web/ServiceSettings.h"

constexpr float Pause = 0.2f;  // between two pictures, in seconds

void StorageManager::Describe(Description<StorageManager>& type) {
    type.Extends<Component, WithoutSavedForm>();
}

void StorageManager::Initialize() {
    BaseManager::Initialize();
    IsInitialized = true;
}

void StorageManager::Download(std::shared_ptr<CrossPromoItem> cpi, ContentType type) {
    orders.push_back({std::move(cpi), type});
    if (!IsDownloading()) downloads = StartRoutine(*this, YDownload());
}

Routine StorageManager::YDownload() {
    while (!orders.empty()) {
        const Order order = std::move(orders.front());
        orders.pop_front();
        const std::string& store = ServiceSettings::Get().imageStore;
        const std::string& name = order.cpi->GetTextureName(order.type);
        HttpRequest request{.mostBytes = ForeignPicture::MostBytes, .digest = [](HttpAnswer& answer) {
                                const auto png = PictureFile::EncodePng(ForeignPicture::Decode(answer.body));
                                answer.body.assign(reinterpret_cast<const char*>(png.data()), png.size());
                            }};
        if (!store.empty() && !name.empty()) request.address = store + Http::Encode(name);
        const auto transfer = Http::Send(std::move(request));
        co_await Answered(transfer);
        const HttpAnswer& answer = transfer->GetAnswer();
        const std::string path = order.cpi->GetLocalPath(order.type);
        if (!answer.IsGood()) answer.Report(Tag + "No picture " + path + ": ");
        const bool isThere = answer.IsGood() && Files::ReplaceText(path, answer.body);
        if (isThere) Log::Info(Tag + path);
        co_await Seconds(Pause);
        if (isThere) order.cpi->SetIsDone(order.type);
    }
}
