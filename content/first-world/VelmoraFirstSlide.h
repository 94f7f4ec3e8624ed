#pragma once
#include <map>

#include "content/Prop.h"
#include "engine/math/Ease.h"
#include "framework/core/Socket.h"
#include "framework/utility/PresentRoutine.h"

// Whoever sits down at its top soon slides to its end.
class VelmoraFirstSlide : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstSlide"};
    static void Describe(Description<VelmoraFirstSlide>& type);

    Ref<Transform> endPoint;
    float duration = 1;
    Ease easetype = Ease::Linear;
    Ref<AudioClip> slideSound;

protected:
    void Begin() override;
    void Rest() override;  // nobody stays up there

private:
    void Socket_Received(Socket*, SocketHandlerBase* rider);
    void Socket_Removed(Socket*, SocketHandlerBase* rider) { riding[rider].Stop(); }  // also by a finger
    Routine Ride(Ref<SocketHandlerBase> rider);
    Vector3 FindLanding(const SocketHandlerBase& rider) const;

    Ref<Socket> socket;
    std::map<const SocketHandlerBase*, PresentRoutine> riding;  // one after the other
};
