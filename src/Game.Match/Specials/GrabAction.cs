using System.Numerics;

namespace Game.Match.Specials;

/// <summary>Sends out a claw that catches the first body in its way and returns with it, or with nothing.</summary>
/// <remarks>Only reports the claw's position. The callbacks have to move the caught body.</remarks>
public sealed partial class GrabAction : DataAsset
{
    [Field] private float _grabDistance;

    /// <summary>Duration of each way in seconds.</summary>
    [Field] private float _grabDuration;

    [Field] private float _grabSize;
    [Field] public LayerMask CollisionLayer { get; set; }

    /// <summary>Sends out a claw. The asset stores the given values.</summary>
    public void ExecuteLogic(
        Transform originTransform,
        Vector3 direction,
        float range,
        float duration,
        float radius,
        Action<GrabProperties>? onUpdateGrabCallback,
        Action<GrabProperties>? onGrabbedTargetCallback,
        Action<GrabProperties>? onFinishedGrabCallback)
    {
        _grabDistance = range;
        _grabDuration = duration;
        _grabSize = radius;
        new Claw(originTransform, direction, duration, radius, CollisionLayer, onUpdateGrabCallback, onGrabbedTargetCallback, onFinishedGrabCallback)
            .Send(range);
    }
}
