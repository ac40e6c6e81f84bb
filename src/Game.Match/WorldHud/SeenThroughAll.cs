using System.Numerics;
using Engine.Rendering;

namespace Game.Match.WorldHud;

/// <summary>Moves a sign towards the camera, so that nothing covers it. Its size and place on the screen stay the same.</summary>
public sealed partial class SeenThroughAll : Behaviour
{
    /// <summary>The share of the distance to the camera by which the sign is moved.</summary>
    private const float ShareOfDistance = 0.45f;

    /// <summary>The offset from the object to which the sign belongs.</summary>
    [Field] private Vector3 _offset;

    protected override void LateUpdate()
    {
        var camera = Camera.Main;
        if (!camera.Exists() || !Transform.Parent.Exists())
            return;

        Transform.Position = Vector3.Lerp(Transform.Parent.Position + _offset, camera.Transform.Position, ShareOfDistance);
        Transform.Rotation = camera.Transform.Rotation;
        Transform.LocalScale = new Vector3((1 - ShareOfDistance) / Transform.Parent.LossyScale.Y);
    }
}
